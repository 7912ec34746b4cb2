namespace Pobbles.Game;

/// <summary>A building that fights in invasions. A tap opens the tower popup in place of the building popup.</summary>
public sealed class GameEntity_DefenseTower : GameEntity_Building
{
    const float RANGE_SECONDS = 4;

    double m_HideRangeAt;

    /// <summary>Such as "TowerZippy".</summary>
    public string TowerID => EntityTypeID[(EntityTypeID.LastIndexOf('.') + 1)..];

    public DefenceTowerLvUpIndicator Indicator { get; private set; } = null!;

    /// <summary>The ring on the ground that shows how far the tower reaches.</summary>
    public WorldRing RangeDisplay => field ??= CreateRangeDisplay();

    protected override void OnCreated()
    {
        base.OnCreated();
        Indicator = Templates.Make(nameof(DefenceTowerLvUpIndicator), Owner).Get<DefenceTowerLvUpIndicator>()!;
    }

    protected override void OnFirstFrame() => Indicator.init(this);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Get<DragBehaviour_DefenseTower>()!.IsOverFreeGround)
            ShowRange();
        RangeDisplay.Enabled = Clock.Now < m_HideRangeAt && !Get<DragBehaviour_DefenseTower>()!.IsOverBlockedGround;
    }

    protected override void AddDragBehaviour() => Owner.Add<DragBehaviour_DefenseTower>();

    /// <summary>Shows the range ring for a few seconds.</summary>
    public void ShowRange() => m_HideRangeAt = Clock.Now + RANGE_SECONDS;

    /// <summary>Completes a repair or a construction whose timer has run out. Returns false if there is none.</summary>
    public bool FinishCompletedWork()
    {
        if (IsRepairFinished())
            OnEvent_FinishedRepairBuilding();
        else if (!IsDestroyedOrRepairing() && UpgradeComponent.IsUpgradeComplete)
            UpgradeComponent.ConfirmUpgrade();
        else
            return false;
        return true;
    }

    protected override void OnClicked(Component? a_Source)
    {
        if (!IsOnOwnIsland)
            return;
        Bounce();
        if (IsDestroyed() && a_Source == null)
            OnEvent_BeginRepairBuilding(true);
        else if (!FinishCompletedWork())
            UIPopup_InvasionTowerInfo.Instance!.Open(this);
        CheckForDisplayBubbleIcons();
    }

    WorldRing CreateRangeDisplay()
    {
        WorldRing ring = Templates.Make("TowerRangeDisplay", Owner).Get<WorldRing>()!;
        float tiles = InvasionDatabase.Instance!.GetTower(TowerID)?.GetAttribute("range")?.value ?? 0;
        ring.Radius = tiles * IslandGrid.NODE;
        return ring;
    }
}

/// <summary>Tells the tower when to show its range during a drag.</summary>
public sealed class DragBehaviour_DefenseTower : DragBehaviour_Building
{
    bool m_IsDragged;

    public bool IsOverFreeGround => m_IsDragged && !IsFloating;
    public bool IsOverBlockedGround => m_IsDragged && IsFloating;

    public override void OnEvent_StartDrag(Component a_Source)
    {
        base.OnEvent_StartDrag(a_Source);
        m_IsDragged = true;
    }

    public override void OnEvent_EndDrag(Component a_Source)
    {
        m_IsDragged = false;
        base.OnEvent_EndDrag(a_Source);
    }
}
