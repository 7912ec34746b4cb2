namespace Pobbles.Game;

public partial class GameEntity_Building
{
    public string PayoutTimerTag => EntityUniqueID + ":Payout";

    /// <summary>Null while an upgrade runs, and at a level that pays nothing.</summary>
    public WaitTimer? PayoutWaitTimer { get; private set; }

    /// <summary>The fraction that the island's decorations add to this building's payouts.</summary>
    public float PayoutModifier { get; private set; }

    public bool HasPayoutBonus => PayoutModifier > 0;

    /// <summary>The era's currency, unless the building pays only another one.</summary>
    public string PayoutCurrency =>
        Payouts.Any(a_Payout => a_Payout.m_ResourceType == EraCurrencyID)
            ? EraCurrencyID
            : Payouts.FirstOrDefault()?.m_ResourceType ?? EraCurrencyID;

    /// <summary>The sprite of <see cref="PayoutCurrency"/>.</summary>
    public string PayoutIcon =>
        PayoutCurrency == EraCurrencyID ? SceneEraHelper.CurrentEra.CurrencyIcon() : "Icons/" + PayoutCurrency;

    IEnumerable<UpgradePayout> Payouts =>
        UpgradeComponent
            .GetCurrentUpgrade()
            ?.UpgradePayouts.Where(a_Payout => a_Payout is { m_ResourceAmount: > 0, m_ResourceType: not "" })
        ?? [];

    public bool HasPayoutReady() => PayoutWaitTimer is { HasTimeRemaining: false };

    /// <summary>Returns false, with zeros, unless the payout timer has time left.</summary>
    public bool GetPayoutProgressData(out float a_Progress, out TimeSpan a_TimeRemaining) =>
        WaitTimer.GetProgress(PayoutWaitTimer, out a_Progress, out a_TimeRemaining);

    /// <summary>Does nothing on a visited island, whose timers may have the same names as the player's own.</summary>
    public void ResetPayoutTimer()
    {
        if (IsOnOwnIsland && Payouts.Any())
        {
            float seconds = UpgradeComponent.GetCurrentUpgrade()!.m_ResourceTimer;
            if (GlimraRewardsManager.harvestFurryExists)
                seconds *= GlimraRewardsManager.BOOSTED_TIME_FACTOR;
            ClearPayoutTimer();
            PayoutWaitTimer = m_LocalTimers!.AddNewWaitTimer(PayoutTimerTag, WaitTimer.EndAfter(seconds), false);
        }
        OnEvent_BuildingDataChanged();
    }

    public void ClearPayoutTimer()
    {
        RemoveTimer(PayoutTimerTag);
        PayoutWaitTimer = null;
    }

    /// <summary>Collects a payout that is ready. If some of it would be lost to a cap, the player is asked first.</summary>
    public void OnCollectPayout()
    {
        if (PayoutWaitTimer == null)
            ResetPayoutTimer();
        if (!HasPayoutReady())
            return;
        UpgradePayout[] overflowing = OverflowingPayouts;
        if (overflowing.Length == 0)
        {
            Collect();
            return;
        }
        UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
            $"Max {overflowing[0].m_ResourceType} capacity reached!",
            string.Join('\n', overflowing.Select(LossWarning)),
            "YES",
            "NO",
            Collect
        );
    }

    /// <summary>What the decorations add to a payout, rounded up.</summary>
    public int GetPayoutBonus(int a_Amount)
    {
        // In float arithmetic, 15 % of 20 is slightly more than 3 and would be rounded up to 4.
        return HasPayoutBonus ? (int)Math.Ceiling((decimal)PayoutModifier * a_Amount) : 0;
    }

    /// <summary>The fraction that this building adds to the payouts of all others. Only decorations add one.</summary>
    public float GetAdjacencyProductionBonus(string a_Currency) =>
        BuildingCategory == BuildingCategory.Decoration
            ? UpgradeComponent.GetCurrentUpgrade()?.GetProductionBonus(a_Currency) ?? 0
            : 0;

    public void CalculatePayoutBonusModifier()
    {
        string currency = EraCurrencyID;
        PayoutModifier = Registry
            .GetAllInstantiatedBuildings()
            .Where(a_Other => a_Other != this)
            .Sum(a_Other => a_Other.GetAdjacencyProductionBonus(currency));
    }

    UpgradePayout[] OverflowingPayouts => [.. Payouts.Where(a_Payout => AmountLost(a_Payout) > 0)];

    int AmountWithBonus(UpgradePayout a_Payout) => a_Payout.m_ResourceAmount + GetPayoutBonus(a_Payout.m_ResourceAmount);

    int AmountLost(UpgradePayout a_Payout)
    {
        int room = Purse.GetCurrencyCap(a_Payout.m_ResourceType) - Purse.GetCurrency(a_Payout.m_ResourceType);
        return Math.Max(0, AmountWithBonus(a_Payout) - Math.Max(0, room));
    }

    string LossWarning(UpgradePayout a_Payout) =>
        $"{CurrencyTypeDataManager.Describe(AmountLost(a_Payout), a_Payout.m_ResourceType)} will be lost if you collect now.";

    void Collect()
    {
        if (!this.IsAlive() || !HasPayoutReady())
            return;
        ResetPayoutTimer();
        CheckForDisplayBubbleIcons();
        Particles.Once(
            PayoutCurrency == Constants.CURRENCY_TYPE_WISDOM ? "CollectWisdom" : "CollectGold",
            Owner.Position + IconOffset
        );
        string eventID = $"{Constants.EVENT_STR_ANY_BUILDING_PAYOUT_COLLECTED}.{UpgradeComponent.UniqueUpgradableTag}";
        foreach (UpgradePayout payout in Payouts)
        {
            Purse.AddCurrency(payout.m_ResourceType, AmountWithBonus(payout));
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(eventID, false);
        }
    }
}
