namespace Pobbles.Game;

/// <summary>How the camera looks at something during a dialogue. Angles are in degrees, the zoom is a distance.</summary>
public sealed record CameraView(float Rotation, float Tilt, float Zoom)
{
    public static readonly CameraView Building = new(20, 36, 50);
    public static readonly CameraView Character = new(-15, 27, 36);
    public static readonly CameraView Boat = new(-15, 42, 50);

    /// <summary>A low view, from far enough for the top of a tall building to stay below the counters.</summary>
    public static CameraView Wonder(float a_Height) =>
        Building with
        {
            Tilt = 28,
            Zoom = MathF.Max(Building.Zoom, 5.8f * a_Height),
        };
}

public sealed partial class Guidance
{
    bool m_HasMovedCamera;

    /// <summary>
    /// Pans to an object and follows it; at the dialogue's finish the camera returns to where it was. The callback runs on
    /// arrival, or at once if the object is missing.
    /// </summary>
    public void PanTo(SceneObject? a_Target, CameraView a_View, Action? a_Then = null)
    {
        Action arrived = () => a_Dialogue.RunStep(() => a_Then?.Invoke());
        if (!a_Target.IsAlive())
        {
            arrived();
            return;
        }
        ReturnCameraAtFinish();
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        camera.StartCinematicPanEvent(a_Target, true, a_View.Rotation, a_View.Tilt, a_View.Zoom, arrived);
    }

    /// <summary>Pans to the first building of a type. Calls back at once if there is none.</summary>
    public void PanToBuilding(string a_TypeID, Action a_Then) =>
        PanTo(BuildingManager.Instance!.GetAllBuildingsOfType(a_TypeID).FirstOrDefault()?.Owner, CameraView.Building, a_Then);

    /// <summary>Pans to a wonder and sets off fireworks above it. The callback runs as they start.</summary>
    public void ShowWonder(string a_TypeID, Action? a_Then = null)
    {
        GameEntity_Building? wonder = BuildingManager.Instance!.GetAllBuildingsOfType(a_TypeID).FirstOrDefault();
        PanTo(wonder?.Owner, CameraView.Wonder(wonder?.Model?.Shape?.High.Y ?? 0), Celebrate);

        void Celebrate()
        {
            if (wonder?.Owner.IsAlive() == true)
                Particles.Once("Fireworks", wonder.Owner.Position);
            AudioManager.Instance?.PlayUIClip(AudioClip.Find("GameEvent_PlayerLevelUp"));
            a_Then?.Invoke();
        }
    }

    /// <summary>Makes the camera stay at the last place shown. Call it before the first pan.</summary>
    public void KeepCameraAtFinish()
    {
        m_HasMovedCamera = true;
        AtFinish(() => SceneInputManager.Instance!.CameraController!.ReturnToRestConstraints(false));
    }

    /// <summary>Remembers the present view. Only the first call of a dialogue counts.</summary>
    public void ReturnCameraAtFinish()
    {
        if (m_HasMovedCamera)
            return;
        m_HasMovedCamera = true;
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        CameraControllerStateObject before = camera.GetCurrentState();
        AtFinish(() => camera.StartCinematicPanEvent(before, a_ClampToRest: true));
    }
}
