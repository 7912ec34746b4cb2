/*
 * Plays a departure or an arrival as nested coroutines, in which Move shifts the rider or the
 * craft a little each frame and the craft's own navigation covers the open water. The rider is
 * parented to the craft for the crossing and handed back to the FlimboManager once ashore. Depart
 * leaves the craft inactive at sea, and Arrive starts by activating it again. Arrive finishes with
 * Land, which can also be called alone, after the routine has been stopped, to jump to the same
 * end state. Check HasRider before starting, because the steps use the rider without checking it
 * again.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The staged departure or arrival of one rider on one craft.</summary>
/// <param name="a_Flimbo">Null if the rider is only a model.</param>
sealed class BoatSequence(
    GameEntity_Flimbo? a_Flimbo,
    Animator_MovingAgent? a_Model,
    GameEntity_WaterCraft a_Craft,
    ExplorationNode a_Node
)
{
    const float APPROACH_SECONDS = 2,
        LAUNCH_SECONDS = 5,
        EMBARK_SECONDS = 2,
        DOCKING_SECONDS = 5,
        DISEMBARK_SECONDS = 2,
        WAVE_SECONDS = 3;
    const float TURN_DEGREES_PER_SECOND = 180;
    /// <summary>
    /// Upper limit for the starting point of an arrival close to the beach. Other arrivals pass -1,
    /// which means no limit.
    /// </summary>
    const float CLOSE_TO_BEACH_DISTANCE = 25;

    /// <summary>The marker goes once the craft is this near to the beach.</summary>
    const float LANDED_DISTANCE = 20;

    public bool HasRider => a_Flimbo.IsAlive() || a_Model.IsAlive();

    SceneObject Rider => a_Flimbo?.Owner ?? a_Model!.Owner;
    Animator_MovingAgent Animator => a_Flimbo?.ModelAnimator ?? a_Model!;
    /// <summary>
    /// The reverse of the camera's forward direction, reduced to a turn about the vertical axis so
    /// that the rider stays upright. With no camera, forward counts as +Z.
    /// </summary>
    static Quaternion TowardsViewer => Facing(-(Camera.Main?.Owner.Forward ?? Vector3.UnitZ));
    static ExplorationManager Voyages => ExplorationManager.Instance!;

    /// <summary>Ends with the craft and its rider hidden out at sea.</summary>
    public IEnumerator Depart()
    {
        a_Craft.Dock(a_Node);
        TakeControlOfRider();
        // Drawn once and kept, because the point is random and the craft must be sent to the same
        // place that the wait below checks.
        Vector3 destination = a_Node.GetRandomWaterDestinationPosition();
        Rider.Position = a_Node.FlimboIslandDepartureLocation.Position;
        Rider.Rotation = a_Node.FlimboIslandDepartureLocation.Rotation;
        bool isPushed = a_Craft.WatercraftDepartType == WatercraftDepartType.PushIntoWaterAndJumpOntoCraft;
        // A pushed craft is already sailing when the rider jumps. Any other craft lies still until
        // the rider is aboard and sets off after the jump.
        if (isPushed)
            yield return PushIntoWater(destination);
        yield return null;

        Animator.PlayAnimationTrigger(EAnimTrigger.CheerJumpOnly);
        // Move reads the node again each frame, so the jump also lands on a craft that is under
        // way. Only then is the rider parented, and the craft carries it from there.
        yield return Move(Rider, a_Craft.FlimboOnVehicleNode, EMBARK_SECONDS, Interpolator.Mode.Decelerative);
        Rider.SetParent(a_Craft.FlimboOnVehicleNode);
        if (!isPushed)
        {
            yield return Wait.Seconds(.5f);
            a_Craft.PlayWashParticles();
            a_Craft.SailTo(destination);
        }
        Animator.PlayAnimationTrigger(EAnimTrigger.ReturnToDefault);
        // Cut-scene craft are not registered as the scene's craft, so they put no marker on the
        // beach.
        if (a_Craft == Voyages.SceneExplorationVehicle)
            Voyages.CreateExplorationMarker();

        yield return UntilCraftReaches(destination);
        a_Craft.StopWashParticles();
        a_Craft.Owner.SetActive(false);
    }

    /// <summary>Ends with the craft docked and the rider waving on the beach.</summary>
    public IEnumerator Arrive(bool a_CloseToBeach)
    {
        a_Craft.Owner.SetActive(true);
        SeatRider();
        Vector3 landing = a_Node.BoatIslandArrivalLocation.Position;
        a_Craft.NavMeshAgent.Warp(a_Node.GetRandomWaterDestinationPosition(a_CloseToBeach ? CLOSE_TO_BEACH_DISTANCE : -1));
        // Worked out from the craft's position, so it has to follow the warp.
        a_Craft.Owner.Rotation = Facing(landing - a_Craft.Owner.Position);
        a_Craft.SailTo(landing);
        a_Craft.PlayWashParticles();
        yield return UntilCraftReaches(landing);

        yield return Disembark();
        yield return WatchCraftDock();
        yield return Turn(TowardsViewer, .2f);
        // Sets the final state outright, whatever small differences the animated steps have left.
        Land();
    }

    /// <summary>The end of an arrival. Called earlier, it puts the craft and its rider where they would have ended.</summary>
    public void Land()
    {
        a_Craft.Dock(a_Node);
        a_Craft.StopWashParticles();
        Voyages.UpdateExplorationVehiclePointOfInterestMarker(LANDED_DISTANCE);
        // The rider leaves the craft before it is placed. Its final position then no longer
        // depends on where the craft is.
        GoAshore();
        Rider.Position = a_Node.FlimboIslandArrivalLocation.Position;
        Rider.Rotation = TowardsViewer;
        Animator.Animation_ResetFields();
        Animator.PlayAnimationTrigger(EAnimTrigger.Wave);
        // A bare model has no AI or navmesh to give back.
        if (a_Flimbo == null)
            return;
        // Undoes TakeControlOfRider. The wait goes to the front of the stack so that the creature
        // stands for three seconds while it waves. After a real voyage, ShowFlimboReturnedAlert
        // runs next, clears that wait and turns the AI off again until the reward is collected.
        a_Flimbo.AtttachToNavmesh(a_Node.FlimboIslandArrivalLocation.Position);
        a_Flimbo.AIManager.Enabled = true;
        a_Flimbo.ResumeAI();
        a_Flimbo.AIManager.ActionStack_PushFront(new AgentAction_Wait(a_Flimbo.AIManager, WAVE_SECONDS));
    }

    /// <summary>
    /// Also used without a sequence, when a scene loads while the voyage is under way.
    /// </summary>
    public void SeatRider()
    {
        TakeControlOfRider();
        Rider.SetParent(a_Craft.FlimboOnVehicleNode);
        Rider.ResetLocalPositionScaleRotation();
        Animator.PlayAnimationTrigger(EAnimTrigger.ReturnToDefault);
    }

    void TakeControlOfRider()
    {
        // The AI and the navmesh would otherwise go on steering the creature while the sequence
        // sets its position. Land gives both back.
        if (a_Flimbo != null)
        {
            a_Flimbo.AIManager.ActionStack_Clear();
            a_Flimbo.InterruptAI(null);
            a_Flimbo.AIManager.Enabled = false;
            a_Flimbo.DetachFromNavmesh();
            a_Flimbo.AlertBubble = null;
        }
        Animator.Animate_UpdateMovementSpeed(0);
    }

    IEnumerator PushIntoWater(Vector3 a_Destination)
    {
        Animator.Animation_ResetFields();
        Animator.Animate_UpdateMovementSpeed(1);
        yield return Move(Rider, a_Craft.FlimboPushCraftNode, APPROACH_SECONDS, Interpolator.Mode.Linear);
        Rider.SetParent(a_Craft.FlimboPushCraftNode);
        Animator.Animate_UpdateMovementSpeed(0);
        Animator.PlayAnimationTrigger(EAnimTrigger.StartHanging);
        a_Craft.PlayWashParticles();

        // Measured before the push, since afterwards the craft stands at the launch point and the
        // difference would be zero. A path of 10 units in 5 seconds averages 2 units per second,
        // so the craft sails on at 2 * 10 / 5 = 4.
        Vector3 launchPath = a_Node.BoatPushToLocation.Position - a_Craft.Owner.Position;
        yield return Move(a_Craft.Owner, a_Node.BoatPushToLocation, LAUNCH_SECONDS, Interpolator.Mode.Accelerative);
        a_Craft.SailTo(a_Destination);
        // A steady acceleration from rest ends at twice the average speed.
        a_Craft.NavMeshAgent.Velocity = 2 * launchPath / LAUNCH_SECONDS;
    }

    IEnumerator Disembark()
    {
        yield return Wait.Seconds(.5f);
        Animator.PlayAnimationTrigger(EAnimTrigger.StartleHideOnly);
        yield return Wait.Seconds(.7f);
        Animator.Animation_ResetFields();
        yield return Wait.Seconds(.5f);
        Vector3 ashore = a_Node.FlimboIslandArrivalLocation.Position;
        yield return Turn(Facing(ashore - Rider.Position));
        yield return Wait.Seconds(.8f);

        // The craft has reached the landing place but is not docked yet, so the wider distance is
        // passed to let the marker go now.
        Voyages.UpdateExplorationVehiclePointOfInterestMarker(LANDED_DISTANCE);
        Animator.PlayAnimationTrigger(EAnimTrigger.CheerJumpOnly);
        yield return Wait.Seconds(.3f);
        yield return Move(Rider, ashore, Rider.Rotation, DISEMBARK_SECONDS, Interpolator.Mode.Decelerative);
        GoAshore();
        yield return Wait.Seconds(.2f);
        Animator.Animation_ResetFields();
        yield return Wait.Seconds(.2f);
    }

    void GoAshore()
    {
        // From here on, moving or hiding the craft no longer affects the rider.
        Rider.SetParent(FlimboManager.Instance!.Owner);
        Rider.LocalScale = Vector3.One;
    }

    IEnumerator WatchCraftDock()
    {
        yield return Turn(a_Node.FlimboIslandDepartureLocation.Rotation);
        yield return Wait.Seconds(.3f);
        Animator.PlayAnimationTrigger(EAnimTrigger.StartDancing);
        yield return Wait.Seconds(.2f);

        // Move now sets the craft's position itself, and an active agent would compete with it.
        a_Craft.NavMeshAgent.Enabled = false;
        Vector3 dock = a_Node.BoatDockedLocation.Position;
        yield return Move(a_Craft.Owner, dock, a_Craft.DockedRotation(a_Node), DOCKING_SECONDS, Interpolator.Mode.Smooth);
        a_Craft.StopWashParticles();
        yield return Wait.Seconds(.2f);
        Animator.PlayAnimationTrigger(EAnimTrigger.ReturnToDefault);
        yield return Wait.Seconds(.2f);
        Animator.Animation_ResetFields();
    }

    /// <summary>A turn of under one degree snaps, takes one frame and has no pause.</summary>
    IEnumerator Turn(Quaternion a_To, float a_PauseAfter = 0)
    {
        // A rotation and its negated quaternion are the same turn, hence the absolute value. The
        // cap at 1 keeps rounding from making Acos return NaN. For a quarter turn the dot product
        // is about .707, Acos gives 45 degrees, doubled to 90, and at 180 degrees per second the
        // turn takes half a second.
        float cosine = MathF.Min(1, MathF.Abs(Quaternion.Dot(Rider.Rotation, a_To)));
        float degrees = float.RadiansToDegrees(2 * MathF.Acos(cosine));
        if (degrees < 1)
        {
            // Skips Move, where a turn of zero degrees would last zero seconds and make 1 /
            // a_Seconds infinite.
            Rider.Rotation = a_To;
            yield return null;
            yield break;
        }
        Animator.Animate_UpdateMovementSpeed(1);
        yield return Move(Rider, Rider.Position, a_To, degrees / TURN_DEGREES_PER_SECOND, Interpolator.Mode.Linear);
        Animator.Animate_UpdateMovementSpeed(0);
        yield return Wait.Seconds(a_PauseAfter);
    }

    /// <summary>
    /// Compares squares, so the craft has arrived when it is within one unit of the point.
    /// </summary>
    IWait UntilCraftReaches(Vector3 a_Point) => Wait.Until(() => Vector3.DistanceSquared(a_Craft.Owner.Position, a_Point) <= 1);

    static Quaternion Facing(Vector3 a_Direction) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, Steering.Heading(a_Direction));

    /// <summary>The target may itself be moving.</summary>
    static IEnumerator Move(SceneObject a_Mover, SceneObject a_Target, float a_Seconds, Interpolator.Mode a_Easing) =>
        Move(a_Mover, () => (a_Target.Position, a_Target.Rotation), a_Seconds, a_Easing);

    static IEnumerator Move(SceneObject a_Mover, Vector3 a_To, Quaternion a_Turn, float a_Seconds, Interpolator.Mode a_Easing) =>
        Move(a_Mover, () => (a_To, a_Turn), a_Seconds, a_Easing);

    static IEnumerator Move(
        SceneObject a_Mover,
        Func<(Vector3, Quaternion)> a_Target,
        float a_Seconds,
        Interpolator.Mode a_Easing
    )
    {
        // An iterator runs only when it is stepped, so the start is read when the move really
        // begins and not when Move is called.
        Vector3 startPosition = a_Mover.Position;
        Quaternion startRotation = a_Mover.Rotation;
        Interpolator progress = new(a_Easing);
        while (!progress.Completed)
        {
            // Waiting first means that each step uses the time of its own frame, and that a move
            // takes at least one frame.
            yield return null;
            progress.Compute(Clock.Delta, 1 / a_Seconds, true);
            (Vector3 position, Quaternion rotation) = a_Target();
            // Blends from the fixed start to wherever the target is now, so a moving target is
            // still met at the end.
            a_Mover.Position = Vector3.Lerp(startPosition, position, progress.Point);
            a_Mover.Rotation = Quaternion.Slerp(startRotation, rotation, progress.Point);
        }
    }
}
