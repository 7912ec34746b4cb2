using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>How the camera looks at something during a dialogue. Angles are in degrees, the zoom is a distance.</summary>
public sealed record CameraView(float Rotation, float Tilt, float Zoom)
{
    /// <summary>Steep enough to look over a building.</summary>
    public const float OVERHEAD_TILT = 62;

    public static readonly CameraView Building = new(20, 36, 50);
    public static readonly CameraView Character = new(-15, 27, 36);
    public static readonly CameraView Boat = new(-15, 42, 50);

    /// <summary>Shows the island's boat from the side while it is docked.</summary>
    public static readonly CameraView DockedBoat = Boat with { Rotation = 25 };

    /// <summary>A low view, from far enough for the top of a tall building to stay below the counters.</summary>
    /// <param name="a_Width">In nodes of the building grid.</param>
    public static CameraView Whole(float a_Height, int a_Width) =>
        Building with
        {
            Tilt = 28,
            Zoom = MathF.Max(Character.Zoom, MathF.Max(5.8f * a_Height, 5.6f * a_Width)),
        };
}

public sealed partial class Guidance
{
    const float FIREWORK_INTERVAL_SECONDS = .35f;
    const float COVER_CHECK_SECONDS = .5f;

    bool m_HasMovedCamera;

    /// <summary>Null while there is no view to return to.</summary>
    CameraControllerStateObject? m_EarlierView;

    /// <summary>
    /// Pans to an object and follows it; at the dialogue's finish the camera returns to where it was. The callback runs on
    /// arrival, or at once if the object is missing.
    /// </summary>
    public void PanTo(SceneObject? a_Target, CameraView a_View, Action? a_Then = null)
    {
        Action arrived = () => a_Dialogue.RunStep(() => a_Then?.Invoke());
        if (!a_Target.IsAlive())
        {
            Log.Warning($"[{a_Dialogue.Owner.Name}] There is nothing to pan to.");
            arrived();
            return;
        }
        ReturnCameraAtFinish();
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        camera.StartCinematicPanEvent(a_Target, true, a_View.Rotation, a_View.Tilt, a_View.Zoom, arrived);
    }

    /// <summary>Like <see cref="PanTo"/>, but from further above or from another side if something hides the entity.</summary>
    public void PanToClearViewOf(GameEntity? a_Entity, CameraView a_View) =>
        PanTo(a_Entity?.Owner, a_Entity == null ? a_View : FindClearView(a_Entity, a_View));

    static CameraView FindClearView(GameEntity a_Entity, CameraView a_View)
    {
        CameraControllerStateObject view = new(a_Entity.Owner.Position, a_View.Rotation, a_View.Tilt, a_View.Zoom);
        CameraControllerStateObject clear = SceneInputManager.Instance!.CameraController!.FindClearView(a_Entity, view);
        return a_View with { Rotation = clear.Rotation, Tilt = clear.Tilt };
    }

    /// <summary>Pans to the first building of a type. Calls back at once if there is none.</summary>
    public void PanToBuilding(string a_TypeID, Action a_Then) =>
        PanTo(BuildingManager.Instance!.GetAllBuildingsOfType(a_TypeID).FirstOrDefault()?.Owner, CameraView.Building, a_Then);

    /// <summary>Pans to a wonder and sets off fireworks until the dialogue ends. The callback runs as they start.</summary>
    public void Celebrate(string a_TypeID, Action? a_Then = null)
    {
        (SceneObject? wonder, CameraView view) = FindWithView(a_TypeID);
        PanTo(wonder, view, Begin);

        void Begin()
        {
            if (wonder.IsAlive())
                a_Dialogue.StartRoutine(SetOffFireworks(wonder.Position, view.Zoom));
            AudioManager.Instance?.PlayUIClip(AudioClip.Find("GameEvent_PlayerLevelUp"));
            a_Then?.Invoke();
        }
    }

    /// <summary>Pans to the first building of a type, from as far away as it takes to see its top.</summary>
    public void ShowWhole(string a_TypeID, Action? a_Then = null)
    {
        (SceneObject? building, CameraView view) = FindWithView(a_TypeID);
        PanTo(building, view, a_Then);
    }

    /// <summary>A building, and the view that shows all of it.</summary>
    static (SceneObject?, CameraView) FindWithView(string a_TypeID)
    {
        if (BuildingManager.Instance!.GetAllBuildingsOfType(a_TypeID).FirstOrDefault() is not { } building)
            return (null, CameraView.Building);
        CameraView view = CameraView.Whole(GetFinishedHeight(building), building.BuildingFootprint.Dimensions.x);
        return (building.Owner, FindClearView(building, view));
    }

    /// <summary>A dialogue can start while the construction site is still shown, just before the finished model replaces it.</summary>
    static float GetFinishedHeight(GameEntity_Building a_Building)
    {
        BuildingModel finished = a_Building.Icon;
        return ModelLibrary.Current.Get(finished.Name, Model.CommonPalette, finished.Level).GetAwaiter().GetResult().High.Y;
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
        m_EarlierView = SceneInputManager.Instance!.CameraController!.GetCurrentState();
        AtFinish(() => ReturnCamera());
    }

    /// <summary>Pans back now instead of at the finish. Calls back on arrival, or at once if the camera has not moved.</summary>
    public void ReturnCamera(Action? a_Then = null)
    {
        Action arrived = () => a_Dialogue.RunStep(() => a_Then?.Invoke());
        CameraControllerStateObject? view = m_EarlierView;
        m_EarlierView = null;
        if (view == null)
            arrived();
        else
            SceneInputManager.Instance!.CameraController!.StartCinematicPanEvent(view, arrived, a_ClampToRest: true);
    }

    /// <summary>Bursts to the left and right in turn. Places are shares of the camera's distance, so they fill any view.</summary>
    static IEnumerator SetOffFireworks(Vector3 a_Centre, float a_Zoom)
    {
        Vector3 forward = Camera.Main!.Forward;
        Vector3 sideways = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, forward));
        while (true)
        {
            sideways = -sideways;
            Vector3 place = sideways * Chance.Between(.07f, .2f) + Vector3.UnitY * Chance.Between(.05f, .13f) - forward * .2f;
            Particles.Once("Fireworks", a_Centre + place * a_Zoom);
            yield return Wait.Seconds(FIREWORK_INTERVAL_SECONDS);
        }
    }

    /// <summary>Pans to an entity, and moves on if something hides it, as a hut hides a creature that walks behind it.</summary>
    IEnumerator KeepInView(GameEntity a_Entity, CameraView a_View)
    {
        bool hasArrived = false;
        PanTo(a_Entity.Owner, a_View, () => hasArrived = true);
        yield return Wait.Until(() => hasArrived);
        while (a_Entity.IsAlive() && !PickManager.Instance!.IsCovered(a_Entity))
            yield return Wait.Seconds(COVER_CHECK_SECONDS);
        if (a_Entity.IsAlive())
            PanToClearViewOf(a_Entity, a_View);
    }
}
