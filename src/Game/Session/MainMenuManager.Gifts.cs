using System.Collections;

namespace Pobbles.Game;

// Awarding gifts from the learning platform.
public sealed partial class MainMenuManager
{
    static ScolaGift? s_GiftBeingProcessed;
    static Routine? s_GiftPass;

    /// <summary>Shows the user's unclaimed gifts one by one, each after the open message has closed.</summary>
    public static void ProcessAllGifts()
    {
        if (ScolaServerManager.GetCurrentUser()?.settings is { StudyModeEnabled: true })
        {
            Log.Info("STUDY MODE ENABLED! SKIP PROCESSING OF GIFTS");
            return;
        }
        s_GiftPass?.Stop();
        s_GiftPass = RoutineHost?.StartRoutine(ShowNextGift());
    }

    /// <summary>A gift claimed while a child's island is not being saved would be lost.</summary>
    static bool CanKeepGifts =>
        ScolaServerManager.GetCurrentUser()?.userType != ScolaUserType.child
        || ServerSaveDataManager.LocalPlayerInstance is { IsSavingDisabled: false };

    static IEnumerator ShowNextGift()
    {
        // Parents get their gifts in the main menu, which is a popup itself.
        Busy ignored = Busy.Transition | (HelperFunctions.IsInMainMenuScene() ? Busy.Screen : Busy.None);
        // Check last of all: during a further frame, another announcement could open.
        do yield return null;
        while (UIPopup_GenericPopup.Instance is { Active: true } || !CanKeepGifts || !Interruption.IsWelcome(ignored));
        ScolaGift? next = ScolaServerManager
            .GetCurrentUser()
            ?.gifts?.FirstOrDefault(a_Gift => a_Gift?.status == ScolaGift.STATUS_UNCLAIMED);
        if (next == null)
            yield break;
        // The game may have ended after it saved the gift and before it claimed it.
        if (GameEventManager.LocalPlayerInstance?.IsEventRecorded(PaidEventOf(next)) == true)
            ClaimAndContinue(next);
        else
            ProcessGift(next);
    }

    /// <summary>In the event log from the payment of a gift until the server has marked the gift as claimed.</summary>
    static string PaidEventOf(ScolaGift a_Gift) => "EventID.Gift.Paid." + a_Gift.id;

    static void ProcessGift(ScolaGift a_GiftToProcess)
    {
        s_GiftBeingProcessed = a_GiftToProcess;
        string text =
            a_GiftToProcess.message + string.Concat(a_GiftToProcess.items.Select(a_Item => "\n+ " + a_Item.itemNameToDisplay));
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(a_GiftToProcess.title, text, "Yay!", OnGiftAccepted, OnGiftAccepted);
    }

    static void OnGiftAccepted()
    {
        if (s_GiftBeingProcessed is not { } gift || ServerSaveDataManager.LocalPlayerInstance is not { } save)
            return;
        Log.Info(
            $"You just accepted the gift [{gift.title}]. Awarding it to you now, claiming it, updating claim status, and showing next gifts."
        );
        s_GiftBeingProcessed = null;
        save.SaveTogether(() => Pay(gift));
        ClaimAndContinue(gift);
    }

    static void Pay(ScolaGift a_Gift)
    {
        GameEventManager.LocalPlayerInstance?.SetGameEventValue(PaidEventOf(a_Gift), 1);
        foreach (ScolaGiftItem item in a_Gift.items)
        {
            bool isEraCurrency = item.item == Constants.CURRENCY_TYPE_CURRENT_AGE;
            if (isEraCurrency || item.itemCodeToAward is Constants.CURRENCY_TYPE_ENERGY or Constants.CURRENCY_TYPE_WISDOM)
            {
                CurrencyManager.LocalPlayerInstance?.AddCurrency(item.itemCodeToAward, item.amount, true);
            }
            else
            {
                Log.Error($"Cannot award gift item of unknown type '{item.itemCodeToAward}' (amount {item.amount}).");
            }
        }
    }

    static void ClaimAndContinue(ScolaGift a_Gift)
    {
        if (ScolaServerManager.GetCurrentUser() is not { } user)
            return;
        RoutineHost?.StartRoutine(ClaimOnceSaved(user, a_Gift));
        user.SetGifts([.. user.gifts!.Select(a_Other => a_Other == a_Gift ? a_Gift.CloneAsClaimedGift() : a_Other)]);
        ProcessAllGifts();
    }

    /// <summary>If the game ends before the server has the save, the gift is still unclaimed at the next start.</summary>
    static IEnumerator ClaimOnceSaved(ScolaUser a_User, ScolaGift a_Gift)
    {
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        // A parent has no island to save.
        while (a_User.userType == ScolaUserType.child && (save.IsSavingDisabled || save.IsSaving))
        {
            yield return null;
            if (!save.IsAlive())
                yield break;
        }
        ScolaServerManager.GiftsClaim(
            a_User,
            a_Gift.id,
            true,
            () => save.Manager<GameEventManager>()?.DeleteGameEvent(PaidEventOf(a_Gift))
        );
    }
}
