using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

// The craft, its sequences, and the marker that stands on the beach while it is away.
public sealed partial class ExplorationManager
{
    /// <summary>The marker shows while the craft is farther than this from the beach.</summary>
    const float MARKER_DISTANCE = 7;

    /// <summary>The first is the route of the island's own craft; the others serve cut-scenes.</summary>
    ExplorationNode[] m_ExplorationNodes;
    Action? m_SkipArrival;

    public GameEntity_WaterCraft? SceneExplorationVehicle
    {
        get => field.OrNone();
        set
        {
            if (field.IsAlive() && field != value)
            {
                Log.Error(
                    $"[{Owner.Name}] Attempting to register more than one exploration craft in the scene. Only one should exist in each scene, "
                        + "and any other vehicles existing in the scene should not try to register as the exploration craft"
                );
                field.Owner.Destroy();
            }
            field = value;
            value?.Dock(m_ExplorationNodes[0]);
            UpdateExplorationVehiclePointOfInterestMarker();
        }
    }

    /// <summary>The running sequence of the island's own craft, or null. Replacing it stops the previous one.</summary>
    public Routine? ExploreAnimationCoroutine
    {
        get => field is { Running: true } ? field : null;
        set
        {
            if (field != value)
                field?.Stop();
            field = value;
        }
    }

    public GameEntity_PointOfInterest? ExplorationVehiclePointOfInterestGameEntity
    {
        get => field.OrNone();
        private set
        {
            field.OrNone()?.Owner.Destroy();
            field = value;
        }
    }

    public Vector3 GetFlimboArrivalNodeWorldPosition(int a_NodeIndex) =>
        a_NodeIndex < 0
            ? Vector3.Zero
            : m_ExplorationNodes[Math.Min(a_NodeIndex, m_ExplorationNodes.Length - 1)].FlimboIslandArrivalLocation.Position;

    /// <summary>Returns the name of the template.</summary>
    public static string GetWatercraftPrefabForEra(Era a_Era)
    {
        if (EraCurrency.Eras.Contains(a_Era))
            return $"{a_Era}Watercraft";
        Log.Error($"Cannot find watercraft prefab for era: {a_Era}");
        return GetWatercraftPrefabForEra(Era.StoneAge);
    }

    public Routine? PlayBeginExplorationSequence(GameEntity_Flimbo a_Flimbo, Action? a_OnComplete)
    {
        BoatSequence sequence = OnSceneCraft(a_Flimbo);
        return ExploreAnimationCoroutine = Play(sequence, sequence.Depart(), ClearSequence + a_OnComplete);
    }

    public Routine? PlayEndExplorationSequence(GameEntity_Flimbo a_Flimbo, bool a_CloseToBeach, Action? a_OnComplete) =>
        ExploreAnimationCoroutine = PlayArrival(OnSceneCraft(a_Flimbo), a_CloseToBeach, ClearSequence + a_OnComplete);

    /// <summary>Sails a rider away on a new craft of the era, and destroys the craft and its rider afterwards.</summary>
    /// <param name="a_Rider">A <see cref="GameEntity_Flimbo"/> or a bare <see cref="Animator_MovingAgent"/>.</param>
    public Routine? PlayCutsceneBeginExplorationSequence(Component a_Rider, Era a_Era, Action? a_OnComplete)
    {
        BoatSequence sequence = OnNewCraft(a_Rider, a_Era, out GameEntity_WaterCraft craft);
        return Play(sequence, sequence.Depart(), a_OnComplete + craft.Owner.Destroy);
    }

    /// <summary>Lands a rider from a new craft of the era. Stop the routine before destroying either of them early.</summary>
    /// <param name="a_Rider">A <see cref="GameEntity_Flimbo"/> or a bare <see cref="Animator_MovingAgent"/>.</param>
    public Routine? PlayCutsceneEndExplorationSequence(
        Component a_Rider,
        Era a_Era,
        out GameEntity_WaterCraft a_Craft,
        Action? a_OnComplete,
        bool a_DestroyCraft
    )
    {
        BoatSequence sequence = OnNewCraft(a_Rider, a_Era, out a_Craft);
        return PlayArrival(sequence, false, a_DestroyCraft ? a_Craft.Owner.Destroy + a_OnComplete : a_OnComplete);
    }

    /// <summary>Ends the last arrival that was started, if it is still running, with its rider on the beach.</summary>
    public void SkipArrival() => m_SkipArrival?.Invoke();

    public void UpdateExplorationVehiclePointOfInterestMarker(float a_Distance = MARKER_DISTANCE)
    {
        if (InvasionManager.IsDoingInvasion)
            return;
        bool isCraftHome =
            SceneExplorationVehicle is { Owner.Active: true } craft
            && Vector3.Distance(craft.Owner.Position, GetFlimboArrivalNodeWorldPosition(0)) <= a_Distance;
        if (Voyage != null && !isCraftHome && IsExplorationVehicleVisible())
            CreateExplorationMarker();
        else
            ExplorationVehiclePointOfInterestGameEntity = null;
    }

    /// <summary>A visited island has no marker, because it would let the visitor pay for a friend's voyage.</summary>
    public void CreateExplorationMarker()
    {
        if (ExplorationVehiclePointOfInterestGameEntity != null || !ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        GameEntity_PointOfInterest marker = Templates.Make("ExplorationMarker").Get<GameEntity_PointOfInterest>()!;
        marker.Owner.Position = GetFlimboArrivalNodeWorldPosition(0);
        marker.Initialise($"PointOfInterest.{m_Era}.Exploration", _ => ShowTappedOnPointOfInterestHint());
        ExplorationVehiclePointOfInterestGameEntity = marker;
    }

    public void ShowTappedOnPointOfInterestHint() => UIPopup_Explore.Instance!.Open();

    BoatSequence OnSceneCraft(GameEntity_Flimbo a_Flimbo) => new(a_Flimbo, null, SceneExplorationVehicle!, m_ExplorationNodes[0]);

    BoatSequence OnNewCraft(Component a_Rider, Era a_Era, out GameEntity_WaterCraft a_Craft)
    {
        a_Craft = Templates.Make(GetWatercraftPrefabForEra(a_Era)).Get<GameEntity_WaterCraft>()!;
        a_Craft.Owner.Below<PickVolume>()!.Interactable = false;
        ExplorationNode node = m_ExplorationNodes[Chance.HalfOpen(1, m_ExplorationNodes.Length)];
        return new(a_Rider as GameEntity_Flimbo, a_Rider as Animator_MovingAgent, a_Craft, node);
    }

    void ClearSequence() => ExploreAnimationCoroutine = null;

    Routine? PlayArrival(BoatSequence a_Sequence, bool a_CloseToBeach, Action? a_OnComplete)
    {
        Routine? arrival = Play(a_Sequence, a_Sequence.Arrive(a_CloseToBeach), a_OnComplete);
        m_SkipArrival = Skip;
        return arrival;

        void Skip()
        {
            if (arrival is not { Running: true })
                return;
            arrival.Stop();
            a_Sequence.Land();
            a_OnComplete?.Invoke();
        }
    }

    Routine? Play(BoatSequence a_Sequence, IEnumerator a_Steps, Action? a_OnComplete)
    {
        if (a_Sequence.HasRider)
            return StartRoutine(Run());
        Log.Error("Cannot start exploration boat sequence. Selected game entity is null!");
        return null;

        IEnumerator Run()
        {
            yield return a_Steps;
            a_OnComplete?.Invoke();
        }
    }
}
