using System.Numerics;

namespace Pobbles.Game;

/// <summary>Rocks, trees or rubble that occupy part of the grid until the player has them cleared.</summary>
public sealed partial class GameEntity_Obstacle : GameEntity
{
    /// <summary>The height of the box that takes taps. Low, so that it does not cover what stands behind the obstacle.</summary>
    const float BOX_HEIGHT = 2;
    const float BUBBLE_GAP = 1.2f;

    /// <summary>The share of its height that an obstacle has left when the clearing ends.</summary>
    const float CLEARED_HEIGHT = .55f;

    /// <summary>The width of the work site as it is modelled, and of the patch that its effect covers.</summary>
    const float SITE_WIDTH = 4;
    const float FLASH_SECONDS = .25f;

    Model m_Model;
    SceneObject m_WorkSite;
    Particles m_WorkParticles;
    ObstacleSite m_Site = null!;

    public string ObstacleID => m_Site.ID;
    public DBData_Obstacle DBData { get; private set; } = null!;
    public BuildingFootprint BuildingFootprint => Get<BuildingFootprint>()!;
    public Model Model => m_Model;

    /// <summary>An obstacle that still stands and must be cleared before this one; null if there is none.</summary>
    public GameEntity_Obstacle? Blocker =>
        m_Site.Blockers.Select(ObstaclesManager.Instance!.GetActiveObstacleEntity).FirstOrDefault(a_Other => a_Other != null);

    /// <summary>The model that pictures of it show: a single tree or rock, even if a whole patch of them stands here.</summary>
    public string Icon => m_Site.Model.Replace("Patch", "");

    /// <summary>From the obstacle's position to the tip of its bubble.</summary>
    Vector3 IconOffset => new(0, MathF.Max(BOX_HEIGHT, m_Model.Shape?.High.Y ?? 0) + BUBBLE_GAP, 0);

    /// <summary>Takes the site's grid nodes. Returns false if they are not free.</summary>
    internal bool Initialise(ObstacleSite a_Site, DBData_Obstacle a_Row)
    {
        m_Site = a_Site;
        DBData = a_Row;
        Owner.Name = a_Site.ID;
        BuildingFootprint.Dimensions = IslandGrid.SizeOf(a_Site);
        Coordinate_Int node = IslandGrid.MainNodeOf(a_Site);
        if (!BuildingGrid.Instance!.PositionFootprint(BuildingFootprint, node.x, node.y, true))
            return false;

        m_Model.Name = a_Site.Model;
        Vector2 size = BuildingFootprint.Size;
        BoxCollider box = Get<BoxCollider>()!;
        box.Size = new(size.X, BOX_HEIGHT, size.Y);
        box.Centre = new(0, BOX_HEIGHT / 2, 0);
        Get<NavigationObstacle>()!.Size = box.Size;
        m_WorkSite.LocalPosition = new(0, 0, -size.Y / 2);
        m_WorkParticles.Radius = size.X / SITE_WIDTH;

        RegisterOnClickCallback(OnClicked);
        UpdateHintTargetID();
        AdoptTimer(WaitTimeManager.CurrentPlayerInstance!);
        return true;
    }

    public override void UpdateHintTargetID() => SetHintTargetID(ObstacleID);

    protected override void OnFrame()
    {
        if (m_ClearWaitTimer != null)
            m_Model.Owner.LocalScale = new(1, float.Lerp(1, CLEARED_HEIGHT, m_ClearWaitTimer.PercentComplete), 1);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Timers?.OnWaitTimerFinishedE -= OnWaitTimerFinished;
    }

    /// <summary>Whether an obstacle that must go first still stands, or other obstacles surround this one on all four sides.</summary>
    public bool IsBlockedByOtherObstacles()
    {
        if (Blocker != null)
            return true;
        BuildingGrid.Instance!.GetNodesListInRegion(
            BuildingFootprint,
            BuildingFootprint.MainGridNode,
            out List<BuildingGridNode> nodes,
            a_RangeToExtendBeyondFootprintDimensions: 1,
            a_ExcludeCorners: true
        );
        return nodes.All(a_Node => a_Node.OccupantFootprint?.GameEntity is GameEntity_Obstacle);
    }

    public void CheckForDisplayBubbleIcons()
    {
        UIIconManager icons = UIIconManager.Instance!;
        if (m_ClearWaitTimer == null || InvasionManager.IsDoingInvasion)
            AlertBubble = null;
        else if (m_ClearWaitTimer.HasTimeRemaining)
            AlertBubble = icons.SpawnProgressBar(Owner, WaitTimerName, IconOffset);
        else if (ServerSaveDataManager.IsInLocalPlayerInstance)
            AlertBubble = icons.SpawnBubble(UIIconType.eBuildIcon, Owner, IconOffset, -1, () => OnEvent_Click(null), 1, true);
        else
            AlertBubble = null;
    }

    void OnClicked(Component? a_Source)
    {
        if (InvasionManager.IsDoingInvasion || !ServerSaveDataManager.IsInLocalPlayerInstance || m_IsCleared)
            return;
        m_Model.Flash(Colour.White, FLASH_SECONDS);
        if (IsClearEventInProgressAndComplete)
            ConfirmClearing();
        else
            UIPopup_ObstacleInfo.Instance!.Open(this);
    }
}
