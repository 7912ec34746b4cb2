namespace Pobbles.Game;

// What a tap does, and the bubble that invites it.
public partial class GameEntity_Building
{
    double m_TappedAt = double.NegativeInfinity;

    /// <summary>
    /// Many children click everything twice. The second half of a double click must not open a screen over what the first has done.
    /// On bubbles and buttons, the interface sees to that.
    /// </summary>
    void OnTapped(Component? a_Source)
    {
        if (a_Source != null)
        {
            // A pointer that has stayed asks for the next tap.
            if (Clock.Real - m_TappedAt < Interface.DOUBLE_CLICK_SECONDS && HintTarget != HintTarget.ActiveHintTarget)
                return;
            m_TappedAt = Clock.Real;
        }
        OnClicked(a_Source);
    }

    protected virtual void OnClicked(Component? a_Source)
    {
        Log.Info($"[{Owner.Name}] On click event detected.");
        if (!IsOnOwnIsland && !HasOnClickOverride)
            return;
        Bounce();
        // A full purse must not keep the player from upgrading: the bubble and the screen's button still collect.
        bool opensInfoInstead = a_Source != null && OverflowingPayouts.Length > 0;
        if (IsOnOwnIsland && HasOnClickOverride && !opensInfoInstead)
            OnClickOverrideE();
        else if (IsRepairFinished())
            OnEvent_FinishedRepairBuilding();
        else if (m_IsDestroyed && a_Source == null)
            OnEvent_BeginRepairBuilding(true);
        else if (IsDestroyedOrRepairing())
            OpenInfo();
        else if (Get<GenericActivator>() is { } activator && UpgradeComponent.CurrentLevel > 0)
            activator.OnEvent_Activate();
        else if (Collaboration != null && IsOnOwnIsland)
            OpenCollaboration();
        else if (UpgradeComponent.IsUpgradeComplete && IsOnOwnIsland)
            UpgradeComponent.ConfirmUpgrade();
        else
            OpenInfo();
        CheckForDisplayBubbleIcons();
    }

    void OpenInfo() => UIPopup_BuildingInfo.Instance!.Open(this);

    public void OpenCollaboration() => UIPopup_Collaboration.Instance!.Open(this);

    /// <summary>Replaces the bubble with the one for the building's state, and drops any click override.</summary>
    public void CheckForDisplayBubbleIcons()
    {
        ClearOnClickOverrideE();
        AlertBubble = IsOnOwnIsland ? SpawnAlert() : null;
    }

    UIBubble? SpawnAlert()
    {
        if (m_IsDestroyed)
            return SpawnBubble(UIIconType.eRepair);
        if (RepairWaitTimer != null)
            return SpawnTimerAlert(RepairWaitTimer, UIIconType.eRepairFinished);
        if (Collaboration is { } collaboration)
            return SpawnCollaborationBubble(collaboration);
        if (UpgradeComponent.WaitTimer is { } upgrade)
            return SpawnTimerAlert(upgrade, UIIconType.eBuildIcon);
        if (!HasPayoutReady())
            return null;
        m_OnClick_OverrideE += OnCollectPayout;
        return SpawnBubble(UIIconType.eGold, PayoutIcon);
    }

    UIBubble? SpawnTimerAlert(WaitTimer a_Timer, UIIconType a_FinishedIcon) =>
        a_Timer.HasTimeRemaining
            ? UIIconManager.Instance!.SpawnProgressBar(Owner, a_Timer.Name, IconOffset)
            : SpawnBubble(a_FinishedIcon);

    UIIconBubble? SpawnCollaborationBubble(SingleBuildingCollaborationData a_Collaboration)
    {
        if (Registry.CanCompleteCollaborativeBuildEvent(this))
            return SpawnBubble(UIIconType.eBuildIcon);
        if (a_Collaboration.HasCooldownExpired)
            return SpawnBubble(UIIconType.eExclamationMark_Red);
        return UIIconManager.Instance!.SpawnBubble(UIIconType.eCollaboration, Owner, IconOffset, -1, () => AlertBubble = null);
    }

    UIIconBubble? SpawnBubble(UIIconType a_Icon, string? a_Sprite = null) =>
        UIIconManager.Instance!.SpawnBubble(
            a_Icon,
            Owner,
            IconOffset,
            -1,
            () => OnEvent_Click(null),
            1,
            true,
            a_Sprite,
            a_Sprite
        );
}
