namespace Pobbles.Game;

/// <summary>The two halves of the tutorial's visit to the default friend. Whichever half ends the section gives the presents.</summary>
public abstract class FriendsVisitDialogue : Dialogue
{
    public const int GIFT_AMOUNT = 50;

    public void ReceiveGiftFromFriends()
    {
        Log.Info($"Giving {GIFT_AMOUNT} gold to player");
        CurrencyManager.LocalPlayerInstance!.AddCurrency(SceneEraHelper.CurrentEra.Currency(), GIFT_AMOUNT, true);
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_AddCoins);
    }

    /// <summary>The tome itself is added by the section that unlocks it.</summary>
    protected void AnnounceTome(Action a_Then) =>
        Guidance.Announce("New Tome", "Cleo Pobble has given you\na Tome of Workshop!", "Woohoo!", a_Then);
}
