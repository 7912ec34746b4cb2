namespace Pobbles.Game;

/// <summary>A random amount of a currency, or learning credits instead if the learning server grants a bonus.</summary>
public sealed class ExploreReward_Currency : ExploreReward
{
    [Authored]
    string m_CurrencyName = "";

    [Authored]
    Constraint_Int m_CurrencyAmountConstraints;

    bool m_IsBonus;

    public string CurrencyName => m_IsBonus ? Constants.CURRENCY_TYPE_KQ_CREDIT : m_CurrencyName;
    public Constraint_Int CurrencyAmountConstraints => m_CurrencyAmountConstraints;
    public int CurrencyAmount { get; private set; }
    public string CurrencyIcon => IsCredits ? "Icons/credit" : CurrencyTypeDataManager.GetCurrencyIcon(m_CurrencyName);

    bool IsCredits => CurrencyName == Constants.CURRENCY_TYPE_KQ_CREDIT;

    /// <summary>Draws a new amount. The amount of credits is the server's to decide.</summary>
    public void ResetReward()
    {
        if (!IsCredits)
            CurrencyAmount = m_CurrencyAmountConstraints.RandomValueInclusive;
    }

    /// <summary>Calls back whatever the server answers. Without a readable bonus, the reward is its own currency.</summary>
    public void CheckForKQCreditsReward(Action a_Then)
    {
        m_IsBonus = false;
        // The bonus is the difference of two balances, and the cached one may lack credits that the server has paid since.
        int cached = UIPopup_KQCreditsShop.Instance!.getCreditBalance();
        ScolaServerManager.GetKQCreditsBalance(a_Reply => AskForBonus(ReadBalance(a_Reply) ?? cached), OnError);

        void AskForBonus(int a_Before) =>
            ScolaServerManager.AwardKQCreditsExplore(
                a_Reply =>
                {
                    ReadBonus(a_Reply, a_Before);
                    a_Then();
                },
                OnError
            );

        void OnError(string a_Error)
        {
            Log.Warning($"AwardKQCreditsExplore error:{a_Error}");
            a_Then();
        }
    }

    public override void ApplyReward()
    {
        ResetReward();
        if (IsCredits)
        {
            // The server has paid already.
            UIPopup_KQCreditsShop.Instance!.refreshKQCredits();
            return;
        }
        CurrencyManager currencies = CurrencyManager.LocalPlayerInstance!;
        if (CurrencyAmount <= 0)
            return;
        currencies.AddCurrency(m_CurrencyName, CurrencyAmount, a_AllowOvercap: true);
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(
            $"{Constants.EVENT_STR_EXPLORE_REWARD_CURRENCY_FOUND}.{m_CurrencyName}",
            true
        );
    }

    internal void ReadBonus(string a_Reply, int a_BalanceBefore)
    {
        ReplyObject? reply = MiniJSON.jsonDecode(a_Reply) as ReplyObject;
        if (reply?.IsTrue("bonus") == false)
            return;
        if (ReadBalance(a_Reply) is not { } balance)
        {
            Log.Warning($"AwardKQCreditsExplore error parsing Json:{a_Reply}");
            return;
        }
        if (balance <= a_BalanceBefore)
            return;
        m_IsBonus = true;
        CurrencyAmount = balance - a_BalanceBefore;
        AnalyticsManager.KQCreditsAward("Exploration", CurrencyAmount);
    }

    static int? ReadBalance(string a_Reply) => UIPopup_KQCreditsShop.ReadBalance(MiniJSON.jsonDecode(a_Reply) as ReplyObject);
}
