using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

// Scripted camera moves (pans). A pan's callbacks run when it arrives or is interrupted.
public sealed partial class CameraController
{
    /// <summary>In degrees of tilt.</summary>
    const float RISE = 12;

    /// <summary>In degrees, in the order in which they are tried.</summary>
    static readonly float[] s_Turns = [0, 45, -45, 90, -90];

    Routine? m_CinematicPanRoutine;
    Action? m_OnCinematicPanEventCompleted;

    /// <summary>What the latest pan follows after its arrival, if anything.</summary>
    SceneObject? m_ToFollow;
    bool m_IsFollowing,
        m_IsReturningToRest;
    float m_FinalRotation;

    /// <summary>Handlers are called once and then removed.</summary>
    public event Action? m_OnCinematicPanEventCompletedE
    {
        add => m_OnCinematicPanEventCompleted += value;
        remove => m_OnCinematicPanEventCompleted -= value;
    }

    public bool IsInCinematicPanEvent => m_CinematicPanRoutine is { Running: true };

    /// <summary>Whether the latest pan has arrived and only follows its target, until another pan or a gesture.</summary>
    public bool IsFollowing => m_IsFollowing && IsInCinematicPanEvent;

    /// <summary>Whether the game moves the view to something, rather than easing it back after a gesture.</summary>
    public bool IsShowingSomething => IsInCinematicPanEvent && !m_IsFollowing && !m_IsReturningToRest;

    /// <summary>The rotation to which a pan is turning the view, or the current one.</summary>
    public float FinalRotation => IsInCinematicPanEvent ? m_FinalRotation : CurrentRotation;

    public CameraControllerStateObject GetCurrentState() => new(PivotCurrentPosition, CurrentRotation, CurrentTilt, CurrentZoom);

    /// <summary>Returns the closest view within the limits to which the camera returns after a gesture.</summary>
    public CameraControllerStateObject ClampToRest(CameraControllerStateObject a_State) =>
        new(
            m_PanConstraintsAtRest.Clamp(a_State.PivotPosition),
            m_RotationConstraintsAtRest.Clamp(a_State.Rotation),
            m_TiltConstraintsAtRest.Clamp(a_State.Tilt),
            m_ZoomConstraintsAtRest.Clamp(a_State.Zoom)
        );

    /// <summary>
    /// Returns the view if nothing hides the entity in it. Otherwise returns the first clear view from further above or, behind
    /// a tall building, from another side.
    /// </summary>
    /// <param name="a_PrefersWhole">Looks first for a view in which not even a part of the entity is hidden.</param>
    public CameraControllerStateObject FindClearView(
        GameEntity a_Entity,
        CameraControllerStateObject a_View,
        bool a_PrefersWhole = false
    )
    {
        // Move the camera there for the measurement only: nothing is drawn before it is back.
        CameraControllerStateObject present = GetCurrentState();
        PickManager picking = PickManager.Instance!;
        CameraControllerStateObject? clear = a_PrefersWhole ? Find(picking.IsWhollyVisible) : null;
        clear ??= Find(a_Shown => !picking.IsCovered(a_Shown));
        SetCurrentState(present);
        return clear ?? new(a_View.PivotPosition, a_View.Rotation, CameraView.OVERHEAD_TILT, a_View.Zoom);

        CameraControllerStateObject? Find(Predicate<GameEntity> a_IsClear) =>
            GetViewsAround(a_View).FirstOrDefault(a_Candidate => SetCurrentState(a_Candidate) && a_IsClear(a_Entity));
    }

    IEnumerable<CameraControllerStateObject> GetViewsAround(CameraControllerStateObject a_View)
    {
        foreach (float turn in s_Turns)
        {
            float rotation = m_RotationConstraintsDuringMovement.Clamp(a_View.Rotation + turn);
            for (float tilt = a_View.Tilt; tilt < CameraView.OVERHEAD_TILT; tilt += RISE)
                yield return new(a_View.PivotPosition, rotation, tilt, a_View.Zoom);
            yield return new(a_View.PivotPosition, rotation, CameraView.OVERHEAD_TILT, a_View.Zoom);
        }
    }

    public bool SetCurrentState(CameraControllerStateObject? a_State)
    {
        if (a_State == null)
            return false;
        PivotCurrentPosition = a_State.PivotPosition;
        CurrentRotation = a_State.Rotation;
        CurrentTilt = a_State.Tilt;
        CurrentZoom = a_State.Zoom;
        UpdateCamera();
        return true;
    }

    public void StartCinematicPanEvent(
        Vector3 a_Position,
        float a_Rotation,
        float a_Tilt,
        float a_Zoom,
        Action? a_Callback = null,
        float a_Duration = -1,
        bool a_UseDelay = false,
        bool a_ClampToRest = false
    ) => Pan(null, false, new(a_Position, a_Rotation, a_Tilt, a_Zoom), a_Callback, a_Duration, a_UseDelay, a_ClampToRest);

    public void StartCinematicPanEvent(
        SceneObject? a_Target,
        bool a_FollowWhenComplete,
        float a_Rotation,
        float a_Tilt,
        float a_Zoom,
        Action? a_Callback = null,
        float a_Duration = -1,
        bool a_UseDelay = false,
        bool a_ClampToRest = false
    )
    {
        if (a_Target.IsAlive())
        {
            Pan(
                a_Target,
                a_FollowWhenComplete,
                new(a_Target.Position, a_Rotation, a_Tilt, a_Zoom),
                a_Callback,
                a_Duration,
                a_UseDelay,
                a_ClampToRest
            );
        }
        else
        {
            Log.Warning($"[{Owner.Name}] There is nothing to pan to.");
        }
    }

    public void StartCinematicPanEvent(
        SceneObject? a_Target,
        bool a_FollowWhenComplete,
        CameraControllerStateObject? a_State,
        Action? a_Callback = null,
        float a_Duration = -1,
        bool a_UseDelay = false,
        bool a_ClampToRest = false
    )
    {
        if (a_State != null)
        {
            StartCinematicPanEvent(
                a_Target,
                a_FollowWhenComplete,
                a_State.Rotation,
                a_State.Tilt,
                a_State.Zoom,
                a_Callback,
                a_Duration,
                a_UseDelay,
                a_ClampToRest
            );
        }
    }

    public void StartCinematicPanEvent(
        CameraControllerStateObject? a_State,
        Action? a_Callback = null,
        float a_Duration = -1,
        bool a_UseDelay = false,
        bool a_ClampToRest = false
    )
    {
        if (a_State != null)
            Pan(null, false, a_State, a_Callback, a_Duration, a_UseDelay, a_ClampToRest);
    }

    public void ReturnToDefaultView(Action? a_Callback) => StartCinematicPanEvent(DefaultView, a_Callback, a_ClampToRest: true);

    public void ReturnToRestConstraints(bool a_UseDelay)
    {
        StartCinematicPanEvent(GetCurrentState(), a_UseDelay: a_UseDelay, a_ClampToRest: true);
        m_IsReturningToRest = true;
    }

    /// <summary>Stops the pan at its current position and runs its callbacks.</summary>
    public void StopCinematicPanEvent()
    {
        if (m_CinematicPanRoutine == null)
            return;
        m_CinematicPanRoutine.Stop();
        m_CinematicPanRoutine = null;
        Complete();
    }

    /// <summary>Lets the view stay where it is, or where a pan is taking it, when the object moves on.</summary>
    public void StopFollowing(SceneObject a_Target)
    {
        if (m_ToFollow == a_Target)
            m_ToFollow = null;
    }

    void Complete() => Guard.RaiseOnce(ref m_OnCinematicPanEventCompleted);

    void Pan(
        SceneObject? a_Target,
        bool a_Follow,
        CameraControllerStateObject a_To,
        Action? a_Callback,
        float a_Duration,
        bool a_UseDelay,
        bool a_ClampToRest
    )
    {
        if (a_ClampToRest)
            a_To = ClampToRest(a_To);

        Routine? interrupted = m_CinematicPanRoutine;
        interrupted?.Stop();
        m_ToFollow = a_Follow ? a_Target : null;
        m_IsFollowing = false;
        m_IsReturningToRest = false;
        m_FinalRotation = a_To.Rotation;
        m_CinematicPanRoutine = StaticBehaviourEvents.Instance?.StartRoutine(
            Move(a_Target, a_To, a_Duration <= .01f ? m_CinematicPanEventDuration : a_Duration, a_UseDelay)
        );
        // Run the interrupted pan's callbacks only now, so that a pan they start replaces this one instead of running alongside
        // it.
        if (interrupted != null)
            Complete();
        if (IsInCinematicPanEvent)
            m_OnCinematicPanEventCompleted += a_Callback;
        else
            a_Callback?.Invoke();
    }

    /// <summary>A dragged target follows the pointer, so a camera that followed it would run away with it.</summary>
    static bool IsInterruptedByDrag(SceneObject? a_Target) =>
        DragBehaviour.IsDragEventInProgress && a_Target.OrNone()?.Get<DragBehaviour>() != null;

    IEnumerator Move(SceneObject? a_Target, CameraControllerStateObject a_To, float a_Duration, bool a_UseDelay)
    {
        yield return a_UseDelay ? Wait.Seconds(m_AutoReturnToRestActivationDelay) : null;
        CameraControllerStateObject from = GetCurrentState();
        Vector3 target = a_To.PivotPosition;
        for (float t = 0; t < 1 && !IsInterruptedByDrag(a_Target); )
        {
            t = MathF.Min(1, t + Clock.Delta / a_Duration);
            float s = t * t * (3 - 2 * t);
            // If the target is destroyed during the pan, keep moving to its last position.
            if (a_Target.IsAlive())
                target = a_Target.Position;
            SetCurrentState(
                new(
                    Vector3.Lerp(from.PivotPosition, target, s),
                    Between(from.Rotation, a_To.Rotation),
                    Between(from.Tilt, a_To.Tilt),
                    Between(from.Zoom, a_To.Zoom)
                )
            );
            yield return null;
            float Between(float a_From, float a_Goal) => a_From + (a_Goal - a_From) * s;
        }
        if (m_ToFollow.IsAlive())
        {
            Routine? thisPan = m_CinematicPanRoutine;
            Complete();
            if (thisPan != m_CinematicPanRoutine)
                yield break;
            m_IsFollowing = true;
            // Any drag ends it, because a building can only be placed accurately while the view stands still.
            while (m_ToFollow.IsAlive() && !DragBehaviour.IsDragEventInProgress)
            {
                PivotCurrentPosition = m_ToFollow.Position;
                UpdateCamera();
                yield return null;
            }
        }
        StopCinematicPanEvent();
    }
}
