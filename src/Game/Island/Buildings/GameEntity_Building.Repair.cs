namespace Pobbles.Game;

// Repairing a building that an invasion has destroyed.
public partial class GameEntity_Building
{
    bool m_IsDestroyed;

    /// <summary>Held from the start of a repair until the player taps the repaired building.</summary>
    public WaitTimer? RepairWaitTimer { get; private set; }

    bool LacksHelpers => Collaboration != null && !Registry.CanCompleteCollaborativeBuildEvent(this);

    /// <summary>The level whose cost and build time a repair takes a share of.</summary>
    SingleUpgrade? RepairedLevel => UpgradeComponent.GetCurrentUpgrade() ?? UpgradeComponent.GetNextUpgrade();

    static DBData_InvasionConstants? RepairRules => InvasionDatabase.Instance?.GetInvasionContants();

    public bool IsDestroyed() => m_IsDestroyed;

    public bool IsRepairing() => RepairWaitTimer != null;

    public bool IsRepairFinished() => RepairWaitTimer is { HasTimeRemaining: false };

    public bool IsDestroyedOrRepairing() => m_IsDestroyed || IsRepairing();

    public string GetRepairTimerTag() => EntityUniqueID + ":Repair";

    /// <summary>
    /// In the era's currency. A site that still waits for friends is repaired for free. While no building has coins to collect, a
    /// repair costs no more than the player has: after a lost battle there may be no other way to earn any.
    /// </summary>
    public int GetRepairCost()
    {
        int cost = !LacksHelpers && RepairedLevel is { } level ? RepairRules?.RepairCost(level) ?? 0 : 0;
        bool canCollect = QuestTargets.PayingBuilding(EraCurrencyID)?.HasPayoutReady() == true;
        return canCollect ? cost : Math.Min(cost, Purse.GetCurrency(EraCurrencyID));
    }

    /// <summary>In whole seconds.</summary>
    public float GetRepairTime() => RepairedLevel is { } level ? RepairRules?.RepairTime(level) ?? 0 : 0;

    /// <summary>Returns false if the building is not destroyed, or the player cannot pay and has been told so.</summary>
    public bool OnEvent_BeginRepairBuilding(bool a_CheckCanAfford)
    {
        if (!m_IsDestroyed)
            return false;
        int cost = GetRepairCost();
        string currency = EraCurrencyID;
        if (a_CheckCanAfford && Purse.GetCurrency(currency) < cost)
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
                "Unable to Repair",
                $"You do not have enough {currency}s to repair this building! "
                    + $"Complete quests and collect {currency}s from other buildings to repair.",
                "Okay"
            );
            CheckForDisplayBubbleIcons();
            return false;
        }
        Purse.AddCurrency(currency, -cost);
        m_IsDestroyed = false;
        Registry.RepairBuilding(this);
        if (!LacksHelpers)
        {
            float seconds = GetRepairTime();
            if (seconds <= 0)
            {
                OnEvent_FinishedRepairBuilding();
                return true;
            }
            RepairWaitTimer = m_LocalTimers!.AddNewWaitTimer(GetRepairTimerTag(), WaitTimer.EndAfter(seconds), false);
        }
        RestoreState();
        Bounce();
        return true;
    }

    /// <summary>Also completes an upgrade that was running when the building was destroyed.</summary>
    public void OnEvent_FinishedRepairBuilding()
    {
        RemoveTimer(GetRepairTimerTag());
        RepairWaitTimer = null;
        if (UpgradeComponent.IsUpgrading)
        {
            UpgradeComponent.ConfirmUpgrade();
        }
        else
        {
            RestoreState();
            Celebrate();
            Registry.AnyBuildingConditionChanged();
        }
        Owner.Below<DefenceTowerLvUpIndicator>()?.show();
    }
}
