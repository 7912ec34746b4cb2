using System.Numerics;

namespace Pobbles.Game;

/// <summary>What taps and held fingers reach in the world.</summary>
public interface IScenePicker
{
    Camera? SceneCamera { set; }

    /// <summary>Takes up what lies under the finger, or the given thing; false when there is nothing to take.</summary>
    bool InitiateEvent(Vector3 a_StartPosition, Vector3 a_CurrentPosition, Component? a_Pickable, Action? a_Callback);
    bool SelectAtPosition(Vector3 a_Position);
}

/// <summary>
/// Decides what a touch on the world is: a tap selects, a held finger takes something up, anything else moves the camera.
/// The whole gesture then belongs to one receiver until it lets go.
/// </summary>
public sealed class SceneInputManager : BehaviourSingleton<SceneInputManager>
{
    [Authored]
    float m_DragDetectionThreshold = 10,
        m_DragDetectionDelay = .5f;
    CameraController? m_CameraController;
    InputReceiver? m_EntityPicker,
        m_ActiveInputReceiver;
    Vector3 m_InputStartPosition;

    /// <summary>Seconds since the touch began; below 0 while there is none.</summary>
    float m_InputHoldTimer = -1;
    bool m_DisableInput;

    /// <summary>Switched off, a gesture under way ends at once.</summary>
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

    public CameraController? CameraController
    {
        get => m_CameraController.OrNone();
        set
        {
            m_CameraController = value;
            if (Picker is { } picker)
                picker.SceneCamera = value?.MainCamera;
        }
    }

    IScenePicker? Picker => m_EntityPicker.OrNone() as IScenePicker;

    static Vector3 CurrentInputPosition => Input.Touches.Count > 0 ? new(Input.Touches[0].Position, 0) : default;
    static bool DetectInputEnded => !Input.Touches.Any(t => t.IsDown);

    protected override void OnCreated()
    {
        base.OnCreated();
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added) => m_DisableInput = false;

    /// <summary>Begins to drag a thing on behalf of other code, such as a building that was just bought.</summary>
    public bool InitiatePickEvent(Vector3 a_StartPosition, Vector3 a_CurrentPosition, Component? a_Pickable, Action? a_Callback)
    {
        if (
            !ServerSaveDataManager.IsInLocalPlayerInstance
            || Picker?.InitiateEvent(a_StartPosition, a_CurrentPosition, a_Pickable, a_Callback) != true
        )
        {
            return false;
        }

        (m_InputStartPosition, m_ActiveInputReceiver) = (a_StartPosition, m_EntityPicker);
        return true;
    }

    public void EndInputEvent()
    {
        InputReceiver? receiver = m_ActiveInputReceiver.OrNone();
        (m_ActiveInputReceiver, m_InputStartPosition, m_InputHoldTimer) = (null, default, -1);
        receiver?.CloseEvent();
    }

    protected override void OnFrame()
    {
        if (m_ActiveInputReceiver.IsAlive())
        {
            if (m_ActiveInputReceiver.Active)
                m_ActiveInputReceiver.ProcessEvent(CurrentInputPosition);
            else
                EndInputEvent();
        }
        else if (!m_DisableInput)
        {
            Detect();
        }
    }

    void Detect()
    {
        if (m_InputHoldTimer < 0)
        {
            if (Input.Touches.Any(t => t.IsDown && !t.IsOverInterface))
                (m_InputStartPosition, m_InputHoldTimer) = (CurrentInputPosition, 0);
        }
        else if (m_InputHoldTimer > m_DragDetectionDelay)
        {
            if (DetectInputEnded)
                EndInputEvent();
        }
        else
        {
            Examine();
        }
    }

    void Examine()
    {
        m_InputHoldTimer += Clock.Delta;
        (Vector3 start, Vector3 current) = (m_InputStartPosition, CurrentInputPosition);
        if (DetectInputEnded)
        {
            EndInputEvent();
            Picker?.SelectAtPosition(start);
        }
        else if (
            Input.Touches.Count > 1
            || Vector3.DistanceSquared(current, start) > m_DragDetectionThreshold * m_DragDetectionThreshold
        )
        {
            GiveToCamera(start, current);
        }
        else if (
            m_InputHoldTimer > m_DragDetectionDelay
            && !InitiatePickEvent(start, current, null, null)
            && !GiveToCamera(start, current)
        )
        {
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
