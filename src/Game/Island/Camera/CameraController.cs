using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The island's camera, which orbits a pivot on the ground. One finger moves the pivot. Two fingers zoom by pinching, rotate
/// by sliding sideways and tilt by sliding up or down. The limits are wider during a gesture than at rest, and the camera
/// eases back shortly after the gesture ends.
/// </summary>
public sealed partial class CameraController : InputReceiver
{
    const float STARTING_ROTATION = 25,
        STARTING_TILT = 35,
        PAN = .00025f,
        ZOOM = .175f,
        ROTATION = .35f,
        TILT = -.35f;

    SceneObject m_PivotNode;
    Camera m_MainCamera;

    [Authored]
    Vector3 m_LookTargetOffsetFromPivot;

    [Authored]
    float m_AutoReturnToRestActivationDelay = 1,
        m_CinematicPanEventDuration = 1.5f;

    [Authored]
    Constraint_Vector3 m_PanConstraintsDuringMovement,
        m_PanConstraintsAtRest;

    [Authored]
    Constraint_Float m_RotationConstraintsDuringMovement,
        m_RotationConstraintsAtRest;

    [Authored]
    Constraint_Float m_TiltConstraintsDuringMovement,
        m_TiltConstraintsAtRest;

    [Authored]
    Constraint_Float m_ZoomConstraintsDuringMovement,
        m_ZoomConstraintsAtRest;

    [Authored]
    float m_PanSensitivity = 1,
        m_RotationSensitivity = 1,
        m_TiltSensitivity = 1,
        m_ZoomSensitivity = 1;

    [Authored]
    bool m_EnableRestConstraintClampingAfterInputEventClosure = true;

    [Authored]
    bool m_InvertPanningHorizontal,
        m_InvertPanningVertical,
        m_InvertRotation,
        m_InvertTilt,
        m_InvertZoom;
    bool m_DisableInput;

    public Camera MainCamera => m_MainCamera;
    public Vector3 PivotCurrentPosition { get; private set; }
    public float CurrentRotation { get; private set; }
    public float CurrentTilt { get; private set; }
    public float CurrentZoom { get; private set; }
    public float CinematicPanEventDuration => m_CinematicPanEventDuration;
    public CameraControllerStateObject DefaultView { get; private set; } = new();

    /// <summary>Scales pixel distances so that gestures have the same effect at any window size.</summary>
    public static float PlatformAdjustedSensitivity => Interface.DESIGN_HEIGHT / Camera.Screen.Y;

    /// <summary>The zoom distance divided by the maximum at rest. <see cref="InverseZoom"/> is its reciprocal.</summary>
    public float NormalisedZoom { get; private set; } = 1;
    public float InverseZoom { get; private set; } = 1;

    /// <summary>
    /// While true, no gesture can start, but one in progress continues. Setting it to false eases the camera back within its
    /// rest limits, unless a pan is under way.
    /// </summary>
    public bool DisableInput
    {
        get => m_DisableInput;
        set
        {
            if (m_DisableInput == value)
                return;
            m_DisableInput = value;
            if (!value)
                CloseEvent();
        }
    }

    protected override void OnFirstFrame()
    {
        if (SceneInputManager.Instance is { } manager)
            manager.CameraController = this;
        PivotCurrentPosition = m_PivotNode.LocalPosition;
        CurrentRotation = m_RotationConstraintsAtRest.Clamp(STARTING_ROTATION);
        CurrentTilt = m_TiltConstraintsAtRest.Clamp(STARTING_TILT);
        CurrentZoom = m_ZoomConstraintsAtRest.Clamp(m_MainCamera.Owner.LocalPosition.Length());
        UpdateCamera();
        DefaultView = GetCurrentState();
    }

    protected override void OnDestroyed() => StopCinematicPanEvent();

    void UpdateCamera()
    {
        if (m_ZoomConstraintsAtRest.Max != 0)
            NormalisedZoom = CurrentZoom / m_ZoomConstraintsAtRest.Max;
        if (CurrentZoom != 0)
            InverseZoom = m_ZoomConstraintsAtRest.Max / CurrentZoom;
        m_PivotNode.LocalPosition = PivotCurrentPosition;
        m_PivotNode.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(CurrentRotation));
        m_MainCamera.Owner.LocalPosition = Vector3.Transform(
            new(0, 0, -CurrentZoom),
            Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(CurrentTilt))
        );
        m_MainCamera.LookAt(m_PivotNode.Position + m_LookTargetOffsetFromPivot);
    }

    // ---- gestures

    public bool InitiateEvent(Vector3 a_StartPosition, Vector3 a_CurrentPosition, float a_ScrollDelta)
    {
        if (m_DisableInput)
        {
            Log.Info($"[{Owner.Name}] CameraController is currently disabled, aborting camera movement event initiation attempt");
            return false;
        }
        StopCinematicPanEvent();
        LowerPivot();
        return Active = true;
    }

    /// <summary>
    /// Gestures move the pivot at height 0, but a pan leaves it at the height of its target. Moves it down along the line of
    /// sight, so that the view does not jump.
    /// </summary>
    void LowerPivot()
    {
        Vector3 sight = m_PivotNode.Position - m_MainCamera.Owner.Position;
        if (sight.Y >= 0)
            return;
        float share = PivotCurrentPosition.Y / -sight.Y;
        PivotCurrentPosition += share * sight;
        CurrentZoom += share * CurrentZoom;
        UpdateCamera();
    }

    public override bool ProcessEvent(Vector3 a_CurrentInputPosition)
    {
        if (!Active)
            return false;
        IReadOnlyList<Touch> touches = Input.Touches;
        if (touches.Count == 0)
            return Active = false;
        // The game has begun to show something, and the rest of the gesture must not move the view away from it.
        if (IsInCinematicPanEvent)
            return true;
        if (touches.Count == 1)
        {
            if (touches[0].Phase == TouchPhase.Moved)
            {
                PivotCurrentPosition = m_PanConstraintsDuringMovement.Clamp(
                    PivotCurrentPosition + PAN * PanDelta(touches[0].Movement)
                );
            }
        }
        else if (IsHeld(touches[^2]) && IsHeld(touches[^1]))
        {
            Pinch(touches[^2], touches[^1]);
        }

        UpdateCamera();
        return Active;
    }

    static bool IsHeld(in Touch a_Touch) => a_Touch.Phase is TouchPhase.Moved or TouchPhase.Still;

    /// <summary>Zooms, rotates or tilts, depending on which movement of the two fingers is largest.</summary>
    void Pinch(in Touch a_First, in Touch a_Second)
    {
        Vector2 before = a_First.Position - a_First.Movement - (a_Second.Position - a_Second.Movement);
        Vector2 now = a_First.Position - a_Second.Position;
        Vector2 moved = (a_First.Movement + a_Second.Movement) / 2;
        float apart = before.Length() - now.Length(),
            sensitivity = PlatformAdjustedSensitivity;
        if (MathF.Abs(apart) > MathF.Max(MathF.Abs(moved.X), MathF.Abs(moved.Y)))
            Zoom(sensitivity * apart * m_ZoomSensitivity * ZOOM);
        else if (MathF.Abs(moved.X) > MathF.Abs(moved.Y))
            Rotate(sensitivity * moved.X * m_RotationSensitivity * ROTATION);
        else
            Tilt(sensitivity * moved.Y * m_TiltSensitivity * TILT);
    }

    /// <summary>Converts a finger movement in pixels to a pivot movement, scaled by the zoom distance.</summary>
    Vector3 PanDelta(Vector2 a_Moved)
    {
        Vector3 moved = new(
            m_InvertPanningHorizontal ? -a_Moved.X : a_Moved.X,
            0,
            m_InvertPanningVertical ? -a_Moved.Y : a_Moved.Y
        );
        moved.Z *= 1 + MathF.Abs(.8f * MathF.Cos(float.DegreesToRadians(CurrentTilt)));
        Vector3 ahead = m_MainCamera.Forward with { Y = 0 };
        if (ahead.LengthSquared() < 1e-6f)
            return default;
        Vector3 way = Vector3.Transform(moved, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(ahead.X, ahead.Z)));
        return -way * CurrentZoom * m_PanSensitivity * PlatformAdjustedSensitivity;
    }

    void Zoom(float a_Delta) =>
        CurrentZoom = m_ZoomConstraintsDuringMovement.Clamp(CurrentZoom + (m_InvertZoom ? -a_Delta : a_Delta));

    void Tilt(float a_Delta) =>
        CurrentTilt = m_TiltConstraintsDuringMovement.Clamp(CurrentTilt + (m_InvertTilt ? -a_Delta : a_Delta));

    void Rotate(float a_Delta)
    {
        float rotation = CurrentRotation + (m_InvertRotation ? -a_Delta : a_Delta);
        CurrentRotation = m_RotationConstraintsDuringMovement.Clamp(
            rotation is < -180 or > 180 ? MathF.IEEERemainder(rotation, 360) : rotation
        );
    }

    public override bool CloseEvent()
    {
        if (m_EnableRestConstraintClampingAfterInputEventClosure && !IsInCinematicPanEvent)
            ReturnToRestConstraints(true);
        Active = false;
        return true;
    }

    /// <summary>
    /// Moves the pivot horizontally. With <paramref name="a_ConstrainToBounds"/>, a move that would leave the bounds is
    /// ignored.
    /// </summary>
    public void MoveCameraPivotPosition(Vector3 a_Delta, bool a_ConstrainToBounds)
    {
        if (IsInCinematicPanEvent)
            return;
        Vector3 position = PivotCurrentPosition + a_Delta with { Y = 0 };
        if (a_ConstrainToBounds && Vector3.DistanceSquared(position, m_PanConstraintsDuringMovement.Clamp(position)) >= .001f)
            return;
        PivotCurrentPosition = position;
        UpdateCamera();
    }
}

/// <summary>A camera position that can be stored and restored.</summary>
public sealed record CameraControllerStateObject
{
    [Authored]
    Vector3 m_PivotPosition;

    [Authored]
    float m_Rotation,
        m_Tilt,
        m_Zoom;

    public CameraControllerStateObject() { }

    public CameraControllerStateObject(Vector3 a_PivotPosition, float a_Rotation, float a_Tilt, float a_Zoom)
    {
        m_PivotPosition = a_PivotPosition;
        m_Rotation = a_Rotation;
        m_Tilt = a_Tilt;
        m_Zoom = a_Zoom;
    }

    public Vector3 PivotPosition => m_PivotPosition;
    public float Rotation => m_Rotation;
    public float Tilt => m_Tilt;
    public float Zoom => m_Zoom;

    public void OverridePosition(Vector3 a_Position) => m_PivotPosition = a_Position;
}
