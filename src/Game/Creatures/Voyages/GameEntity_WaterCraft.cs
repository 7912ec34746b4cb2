/*
 * Controls a craft at the dock and on its route, and links the registered one to the explore
 * popup. On its first frame that craft registers with ExplorationManager and, in the local
 * player's instance, subscribes to game events and progression points. Each of these reruns
 * UpdateVisibleState, which settles visibility, marker and invitation bubble. Dock and SailTo
 * switch the navigation agent off and on, so the craft is either placed directly or steered.
 */
using System.Numerics;

namespace Pobbles.Game;

public enum WatercraftDepartType
{
    PushIntoWaterAndJumpOntoCraft,
    JumpOntoCraft,
}

/// <summary>A raft or boat. The one that is registered with the exploration manager opens the explore popup when tapped.</summary>
public sealed class GameEntity_WaterCraft : GameEntity
{
    static readonly Vector3 s_BubbleOffset = new(0, 2, 0);

    [Authored]
    bool m_RegisterAsExplorationVehicle;

    [Authored]
    WatercraftDepartType m_DepartType;

    /// <summary>Degrees by which the craft lies across its route while it is docked.</summary>
    [Authored]
    float m_DockedTurn;

    ParticleController? m_WashParticles;
    SceneObject m_FlimboPushCraftNode,
        m_FlimboOnVehicleNode;

    /// <summary>Enabled only while the craft sails.</summary>
    public NavigationAgent NavMeshAgent => Get<NavigationAgent>()!;
    public SceneObject FlimboPushCraftNode => m_FlimboPushCraftNode;
    public SceneObject FlimboOnVehicleNode => m_FlimboOnVehicleNode;
    public WatercraftDepartType WatercraftDepartType => m_DepartType;

    static ExplorationManager Voyages => ExplorationManager.Instance!;
    GameEventManager? Events { get; set; }
    ProgressionPointManager? Gates { get; set; }

    protected override void OnCreated()
    {
        RegisterOnClickCallback(OnClicked);
        NavMeshAgent.Enabled = false;
    }

    protected override void OnFirstFrame()
    {
        // Returning here also skips registration and subscription, so events cannot show the craft
        // again during an invasion.
        if (InvasionManager.IsDoingInvasion)
        {
            Owner.SetActive(false);
            return;
        }
        if (!m_RegisterAsExplorationVehicle)
            return;
        UpdateHintTargetID();
        // Must come before UpdateVisibleState, which does nothing for a craft that is not the
        // registered one.
        Voyages.SceneExplorationVehicle = this;
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        // Both managers are kept so that OnDestroyed unsubscribes from the same objects, whatever
        // the static instances hold by then. They stay null on a craft that never subscribed.
        Events = GameEventManager.LocalPlayerInstance;
        Gates = ProgressionPointManager.Instance;
        Events?.m_OnAnyGameEventOccured += OnGameEvent;
        Gates?.OnProgressionPointCompletedE += OnProgressionPointCompleted;
        UpdateVisibleState();
    }

    protected override void OnDestroyed()
    {
        Events?.m_OnAnyGameEventOccured -= OnGameEvent;
        Gates?.OnProgressionPointCompletedE -= OnProgressionPointCompleted;
        base.OnDestroyed();
    }

    public override void UpdateHintTargetID() => SetHintTargetID($"{SceneEraHelper.CurrentEra}.ExplorationCraft");

    public void PlayWashParticles() => m_WashParticles?.Play();

    public void StopWashParticles() => m_WashParticles?.Stop();

    /// <summary>
    /// The turn is the right-hand factor, so it is applied first, about the dock's own up axis. A
    /// turn of 90 at an unrotated dock gives a yaw of 90 degrees.
    /// </summary>
    public Quaternion DockedRotation(ExplorationNode a_Node) =>
        a_Node.BoatDockedLocation.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(m_DockedTurn));

    public void Dock(ExplorationNode a_Node)
    {
        NavMeshAgent.Enabled = false;
        Owner.Position = a_Node.BoatDockedLocation.Position;
        Owner.Rotation = DockedRotation(a_Node);
    }

    public void SailTo(Vector3 a_Destination)
    {
        NavMeshAgent.Enabled = true;
        NavMeshAgent.Destination = a_Destination;
    }

    public void UpdateVisibleState()
    {
        if (Voyages.SceneExplorationVehicle != this)
            return;
        // During a voyage, its sequences decide whether the craft shows.
        bool isVoyaging = Voyages.IsExploreEventInProgress(SceneEraHelper.CurrentEra);
        if (!isVoyaging)
            Owner.SetActive(Voyages.IsExplorationVehicleVisible());
        Voyages.UpdateExplorationVehiclePointOfInterestMarker();
        // An existing bubble is kept, because this runs on each game event and would otherwise
        // spawn another one every time. A voyage in progress or a completed first voyage sets it
        // to null.
        AlertBubble = !isVoyaging && InvitesToFirstVoyage() ? AlertBubble ?? this.SpawnStoryBubble(s_BubbleOffset) : null;
    }

    public void OnClicked(Component? a_Source)
    {
        Log.Info($"[{Owner.Name}] Raft on-click event");
        if (ServerSaveDataManager.IsInLocalPlayerInstance && !Voyages.IsExploreEventInProgress(SceneEraHelper.CurrentEra))
            UIPopup_Explore.Instance!.Open();
    }

    /// <summary>
    /// If Gates is null, the comparison with true fails and no bubble invites the player.
    /// </summary>
    bool InvitesToFirstVoyage() =>
        SceneEraHelper.CurrentEra == Era.StoneAge
        && Voyages.IsExplorationUnlocked()
        && Gates?.IsProgressionPointCompleted(EProgressionPoint.StoneAge_DiscoverTomeOfVillageEldersHut) == true
        && !ExplorationManager.HasCompletedAnyVoyage;

    void OnGameEvent(string a_ID) => UpdateVisibleState();

    void OnProgressionPointCompleted(EProgressionPoint a_Point) => UpdateVisibleState();
}
