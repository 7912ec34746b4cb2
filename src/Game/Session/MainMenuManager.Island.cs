using System.Collections;

namespace Pobbles.Game;

// Awarding gifts from the learning platform, and loading the island from the main menu.
public sealed partial class MainMenuManager
{
    static readonly string[] s_Names =
    [
        "Zippy",
        "Treeny",
        "Braver",
        "Dreamy",
        "Breezy",
        "Blossom",
        "Glamy",
        "Jolly",
        "Smarty",
        "Specky",
    ];

    /// <summary>Not for a child who comes for the first time.</summary>
    const string RETURN_GREETING = "We missed you, Great One!";
    static readonly string[] s_Greetings =
    [
        "Great One is nearly here! Quick everyone, tidy up!",
        "Look everyone, Great One is here!",
        "What's that? Oh, it's Great One!",
        "Hello, Great One!",
        "Yay!",
        RETURN_GREETING,
    ];

    static ScolaGift? m_GiftBeingProcessed;

    static void CloseLoadingScreen() => UIPopup_LoadingScreen.Instance?.Close();

    /// <summary>Shows the user's unclaimed gifts one by one, each after the open message has closed.</summary>
    public static void ProcessAllGifts()
    {
        ScolaUser? user = ScolaServerManager.GetCurrentUser();
        if (user?.settings is { StudyModeEnabled: true })
        {
            Log.Info("STUDY MODE ENABLED! SKIP PROCESSING OF GIFTS");
            return;
        }
        // A gift claimed while saving is disabled would be lost.
        if (user?.userType == ScolaUserType.child && ServerSaveDataManager.LocalPlayerInstance is not { IsSavingDisabled: false })
            return;
        RoutineHost?.StartRoutine(ShowNextGift());
    }

    static IEnumerator ShowNextGift()
    {
        while (UIPopup_GenericPopup.Instance is { Active: true })
            yield return null;
        yield return null;
        ScolaGift? next = ScolaServerManager
            .GetCurrentUser()
            ?.gifts?.FirstOrDefault(a_Gift => a_Gift?.status == ScolaGift.STATUS_UNCLAIMED);
        if (next != null)
            ProcessGift(next);
    }

    static void ProcessGift(ScolaGift a_GiftToProcess)
    {
        m_GiftBeingProcessed = a_GiftToProcess;
        string text =
            a_GiftToProcess.message + string.Concat(a_GiftToProcess.items.Select(a_Item => "\n - " + a_Item.itemNameToDisplay));
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(a_GiftToProcess.title, text, "Yay!", OnGiftAccepted, OnGiftAccepted);
    }

    static void OnGiftAccepted()
    {
        if (m_GiftBeingProcessed is not { } gift || ScolaServerManager.GetCurrentUser() is not { } user)
            return;
        Log.Info(
            $"You just accepted the gift [{gift.title}]. Awarding it to you now, claiming it, updating claim status, and showing next gifts."
        );
        foreach (ScolaGiftItem item in gift.items)
        {
            bool isEraCurrency = item.item == Constants.CURRENCY_TYPE_CURRENT_AGE;
            if (isEraCurrency || item.itemCodeToAward is Constants.CURRENCY_TYPE_ENERGY or Constants.CURRENCY_TYPE_WISDOM)
            {
                CurrencyManager.LocalPlayerInstance?.AddCurrency(item.itemCodeToAward, item.amount, false);
            }
            else
            {
                Log.Error($"Cannot award gift item of unknown type '{item.itemCodeToAward}' (amount {item.amount}).");
            }
        }
        ScolaServerManager.GiftsClaim(user, gift.id, true);
        user.SetGifts([.. user.gifts!.Select(a_Other => a_Other == gift ? gift.CloneAsClaimedGift() : a_Other)]);
        m_GiftBeingProcessed = null;
        ProcessAllGifts();
    }

    /// <summary>Loads the island's scene. Called once the save has loaded.</summary>
    void LoadIntoGame()
    {
        ServerManager.OnExcessiveTimeDifferenceDetectedE -= GameResetter.RestartGame;
        ServerManager.OnExcessiveTimeDifferenceDetectedE += GameResetter.RestartGame;
        ProgressionPointData story = ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData;
        bool isReturning = story.IsProgressionPointCompleted(EProgressionPoint.Tutorial_StartingTutorial);
        string[] greetings = [.. s_Greetings.Where(a_Greeting => isReturning || a_Greeting != RETURN_GREETING)];
        UIPopup_LoadingScreen.Instance?.SetText(
            ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.child
                ? $"{Chance.Of(s_Names)}: '{Chance.Of(greetings)}'"
                : "Loading the Island"
        );
        bool? isLoading = GameManager.Instance?.LoadIntoEraScene(
            Era.None,
            PlayerProgressManager.LocalPlayerInstance,
            true,
            ProcessAllGifts,
            CloseLoadingScreen
        );
        if (isLoading == true)
            return;

        Log.Error($"[{Owner.Name}] Failed to load into age scene!");
        GameManager.Instance?.OnLoginErrorOccured();
    }
}
