namespace Pobbles.Game;

/// <summary>The arrival in a later era, which brings its first creatures, its first tome and some coins.</summary>
public abstract class ArrivalDialogue(string a_TomeID, int a_StartingCash) : Dialogue
{
    const string MESSAGE_TOME_RECEIVED = "OnTomeReceived";
    const int STARTING_CREATURES = 3;

    protected virtual string GiftText => $"You have received a {TomesDatabase.Instance!.GetData(a_TomeID)!.m_TomeName}!";

    protected override void OnDialogueStarted() => FlimboManager.Instance!.SpawnStartingFlimbos(STARTING_CREATURES);

    public void GiveTome() => Guidance.GiveTome(a_TomeID, "Tome awarded", GiftText, "Yay!", () => Send(MESSAGE_TOME_RECEIVED));

    /// <summary>Pays once, although the dialogue plays again if the game is closed before its end.</summary>
    public void ReceiveCash()
    {
        Era era = SceneEraHelper.CurrentEra;
        string paidEvent = $"EventID.{era}.ReceivedStartingCash";
        GameEventManager events = GameEventManager.LocalPlayerInstance!;
        if (events.IsEventRecorded(paidEvent))
            return;
        Log.Info($"Giving {a_StartingCash} gold to player");
        ServerSaveDataManager.LocalPlayerInstance!.SaveTogether(() =>
        {
            CurrencyManager.LocalPlayerInstance!.AddCurrency(era.Currency(), a_StartingCash);
            events.RecordGameEvent(paidEvent, true);
        });
    }
}
