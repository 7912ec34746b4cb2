using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Classifies touches on the 3D scene: a tap selects, a long press picks an object up, and anything else moves the camera.
/// The chosen receiver gets the rest of the gesture.
/// </summary>
public sealed class SceneInputManager : BehaviourSingleton<SceneInputManager>
{
    /// <summary>The longest pause in a series of taps or drags, such as placing one building after the other.</summary>
    const float TAP_PAUSE_SECONDS = 3;

    /// <summary>Long enough to see a creature sail away or land, or a new one appear.</summary>
    const float WATCH_SECONDS = 12;

    [Authored]
    float m_DragDetectionThreshold = 10,
        m_DragDetectionDelay = .5f;
    CameraController? m_CameraController;
    PickManager m_PickManager;
    InputReceiver? m_ActiveInputReceiver;
    Vector3 m_InputStartPosition;

    /// <summary>Seconds since the touch began; negative while there is no touch.</summary>
    float m_InputHoldTimer = -1;
    double m_PauseEnd = double.NegativeInfinity;
    bool m_DisableInput,
        m_WasScreenOpen;

    /// <summary>Setting this to true ends the current gesture at once.</summary>
    public bool DisableInput
    {
        get => m_DisableInput;
        set
        {
            if (m_DisableInput == value)
                return;
            m_DisableInput = value;
            if (value)
                EndInputEvent();
        }
    }

    public bool IsCurrentlyDoingInput => m_ActiveInputReceiver.IsAlive();

    /// <summary>
    /// Whether the next tap may follow at once: after a tap on the island or its bubbles, and after a drag has ended there. Taps
    /// on screens and dialogues don't count, except those that call <see cref="LeaveTimeToWatch"/>.
    /// </summary>
    public bool IsTapping => Clock.Now < m_PauseEnd;

    /// <summary>Whether the player is watching what <see cref="LeaveTimeToWatch"/> was called for, except its last seconds.</summary>
    public bool IsWatching => Clock.Now + TAP_PAUSE_SECONDS < m_PauseEnd;

    public CameraController? CameraController
    {
        get => m_CameraController.OrNone();
        set
        {
            m_CameraController = value;
            m_PickManager.SceneCamera = value?.MainCamera;
        }
    }

    public PickManager PickManager => m_PickManager;

    static Vector3 CurrentInputPosition => Input.Touches.Count > 0 ? new(Input.Touches[0].Position, 0) : default;
    static bool DetectInputEnded => !Input.Touches.Any(t => t.IsDown);

    protected override void OnCreated()
    {
        base.OnCreated();
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added) => m_DisableInput = false;

    /// <summary>
    /// Call this when a choice on a screen starts something on the island that no announcement should cover. The time ends early if
    /// the player opens another screen.
    /// </summary>
    public void LeaveTimeToWatch() => m_PauseEnd = Clock.Now + WATCH_SECONDS;

    /// <summary>Starts dragging an object from code, for example a building that was just bought.</summary>
    public bool InitiatePickEvent(
        Vector3 a_StartPosition,
        Vector3 a_CurrentPosition,
        PickableEntity? a_Pickable,
        Action? a_Callback
    )
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return false;
        if (!m_PickManager.InitiateEvent(a_StartPosition, a_CurrentPosition, a_Pickable, a_Callback))
            return false;
        m_InputStartPosition = a_StartPosition;
        m_ActiveInputReceiver = m_PickManager;
        return true;
    }

    public void EndInputEvent()
    {
        InputReceiver? receiver = m_ActiveInputReceiver.OrNone();
        m_ActiveInputReceiver = null;
        m_InputStartPosition = default;
        m_InputHoldTimer = -1;
        receiver?.CloseEvent();
    }

    protected override void OnFrame()
    {
        bool isScreenOpen = UIManager.Instance is { StackOccupied: true };
        // Nothing is being watched any more.
        if (isScreenOpen && !m_WasScreenOpen)
            m_PauseEnd = Math.Min(m_PauseEnd, Clock.Now + TAP_PAUSE_SECONDS);
        m_WasScreenOpen = isScreenOpen;
        bool hasTapped =
            Input.Touches is [{ Phase: TouchPhase.Began }, ..]
            && Interruption.IsWelcome(Busy.StoryDue | Busy.Pointer | Busy.Tapping);
        if (hasTapped || IsCurrentlyDoingInput)
            m_PauseEnd = Math.Max(m_PauseEnd, Clock.Now + TAP_PAUSE_SECONDS);
        if (m_ActiveInputReceiver.IsAlive())
        {
            if (m_ActiveInputReceiver.Active)
                m_ActiveInputReceiver.ProcessEvent(CurrentInputPosition);
            else
                EndInputEvent();
        }
        else if (!m_DisableInput)
        {
            DetectGesture();
        }
    }

    void DetectGesture()
    {
        if (m_InputHoldTimer < 0)
        {
            if (Input.Touches.Any(t => t.IsDown && !t.IsOverInterface))
            {
                m_InputStartPosition = CurrentInputPosition;
                m_InputHoldTimer = 0;
            }
        }
        else if (m_InputHoldTimer > m_DragDetectionDelay)
        {
            if (DetectInputEnded)
                EndInputEvent();
        }
        else
        {
            ClassifyTouch();
        }
    }

    void ClassifyTouch()
    {
        m_InputHoldTimer += Clock.Delta;
        Vector3 start = m_InputStartPosition;
        Vector3 current = CurrentInputPosition;
        bool hasMoved = Vector3.DistanceSquared(current, start) > m_DragDetectionThreshold * m_DragDetectionThreshold;
        if (DetectInputEnded)
        {
            EndInputEvent();
            m_PickManager.SelectAtPosition(start);
        }
        else if (Input.Touches.Count > 1 || hasMoved)
        {
            GiveToCamera(start, current);
        }
        else if (m_InputHoldTimer > m_DragDetectionDelay)
        {
            if (!InitiatePickEvent(start, current, null, null) && !GiveToCamera(start, current))
                EndInputEvent();
        }
    }

    bool GiveToCamera(Vector3 a_Start, Vector3 a_Current)
    {
        if (CameraController?.InitiateEvent(a_Start, a_Current, Input.Wheel) != true)
            return false;
        m_ActiveInputReceiver = m_CameraController;
        return true;
    }
}
