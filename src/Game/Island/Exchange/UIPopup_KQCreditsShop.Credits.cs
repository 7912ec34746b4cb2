namespace Pobbles.Game;

// The balance of learning credits, which the learning server keeps.
public sealed partial class UIPopup_KQCreditsShop
{
    /// <summary>The kinds of timer that credits can finish, as the exchange table names them.</summary>
    public const string COMPLETE_BUILDING = "building",
        COMPLETE_OBSTACLE = "obstacle",
        COMPLETE_HARVEST = "harvest",
        COMPLETE_DECORATION = "decoration",
        COMPLETE_REPAIR = "repair",
        COMPLETE_EXPLORATION = "exploration";

    /// <summary>The saved island counts by this event the credits for which it has received something.</summary>
    const string DELIVERED_EVENT = "EventID.Credits.Delivered";

    /// <summary>Null before the server's first reply.</summary>
    int? m_Credits;

    /// <summary>
    /// Raised with the credits' currency id, the old balance and the new balance. These are equal at the server's first reply.
    /// </summary>
    public event Action<string, int, int>? OnAnyCurrencyChangedE;

    /// <summary>True while the server has not answered a request to spend credits.</summary>
    public bool IsSpending
    {
        get;
        private set
        {
            field = value;
            ShowBalances();
        }
    }

    /// <summary>The last balance that the server reported; 0 before its first reply.</summary>
    public int getCreditBalance() => m_Credits ?? 0;

    public void refreshKQCredits() => ScolaServerManager.GetKQCreditsBalance(OnBalanceReceived, _ => { });

    /// <summary>
    /// Spends credits and runs the action once the server confirms; otherwise tells the player what went wrong. A call made
    /// while <see cref="IsSpending"/> is ignored, so that a double click never pays twice.
    /// </summary>
    public void ConsumeKQCredits(int a_Credits, string a_Message, string a_Label, Action? a_OnSuccess)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(a_Credits);
        if (IsSpending)
            return;
        IsSpending = true;
        ScolaServerManager.ConsumeKQCredits(
            a_Credits,
            a_Message,
            a_Label,
            a_Reply => OnSpendingAnswered(a_Reply, () => Deliver(a_Credits, a_OnSuccess)),
            a_Error => OnSpendingFailed($"An Error Occurred\n{a_Error}")
        );
    }

    void OnBalanceReceived(string a_Reply)
    {
        if (!this.IsAlive())
            return;
        if (ReadBalance(MiniJSON.jsonDecode(a_Reply) as ReplyObject) is not { } balance)
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Error parsing DE Radevus Balance!", a_Reply, "Okay");
            return;
        }
        Log.Info($"refreshKQCredits oldCredits:{m_Credits}  credits:{balance}");
        if (balance != m_Credits)
            SetBalance(balance);
    }

    void OnSpendingAnswered(string a_Reply, Action a_OnSuccess)
    {
        if (MiniJSON.jsonDecode(a_Reply) is not ReplyObject reply)
        {
            OnSpendingFailed($"An Error Occurred, unexpected reply\n{a_Reply}");
            return;
        }
        if (!reply.IsTrue("status"))
        {
            OnSpendingFailed($"Trade status:{reply.Text("status")}\n{reply.Text("message")}");
            return;
        }
        IsSpending = false;
        // The credits are gone, so the purchase is delivered even if the new balance is unreadable.
        if (ReadBalance(reply) is { } balance)
            SetBalance(balance);
        else
            refreshKQCredits();
        a_OnSuccess();
    }

    /// <summary>
    /// Saves the purchase together with its price. If the game ends before that, the credits come back with the next start.
    /// </summary>
    static void Deliver(int a_Credits, Action? a_Purchase) =>
        ServerSaveDataManager.LocalPlayerInstance?.SaveTogether(() =>
        {
            GameEventManager.LocalPlayerInstance!.SetGameEventValue(DELIVERED_EVENT, DeliveredCredits + a_Credits);
            a_Purchase.Raise();
        });

    static int DeliveredCredits =>
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(DELIVERED_EVENT, out int credits) ? credits : 0;

    /// <summary>Gets back what was paid for purchases that are not in the save. Call only when it has just been loaded.</summary>
    public static void ReclaimUndelivered() => ScolaServerManager.ReclaimKQCredits(DeliveredCredits);

    void OnSpendingFailed(string a_Text)
    {
        IsSpending = false;
        // The scene may have changed while the request was under way.
        if (UIPopup_GenericPopup.Instance is { } popup)
            popup.Show1ButtonPopup("Oops!", a_Text, "Okay");
    }

    internal static int? ReadBalance(ReplyObject? a_Reply) =>
        int.TryParse(a_Reply?.Text("credit"), out int balance) ? balance : null;

    void SetBalance(int a_Balance)
    {
        int before = m_Credits ?? a_Balance;
        m_Credits = a_Balance;
        ShowBalances();
        OnAnyCurrencyChangedE.Raise(Constants.CURRENCY_TYPE_KQ_CREDIT, before, a_Balance);
    }
}
