using System.Numerics;

namespace Pobbles.Game;

/// <summary>Finds the entity under a screen position, and sends it taps and drags.</summary>
public sealed partial class PickManager : InputReceiver
{
    /// <summary>Without ears and leaves.</summary>
    const float CREATURE_HEIGHT = 1.5f;

    /// <summary>Points on a body, to the right of its middle and above its feet, as shares of its size.</summary>
    static readonly Vector2[] s_CoverSamples = [new(0, .25f), new(-.3f, .5f), new(0, .5f), new(.3f, .5f), new(0, .75f)];

    readonly HashSet<GameEntity> m_SelectionWhitelist = [];

    /// <summary>Layer names separated by spaces; empty means all.</summary>
    [Authored]
    string m_PickableLayerMask = "";
    bool m_DisableInput,
        m_WhitelistEnabled;

    /// <summary>Null in a scene without an island.</summary>
    public static PickManager? Instance => SceneInputManager.Instance?.PickManager;

    public Camera? SceneCamera { get; set; }

    /// <summary>While true, taps and drags are refused. Setting it cancels the drag in progress.</summary>
    public bool DisableInput
    {
        get => m_DisableInput;
        set
        {
            if (m_DisableInput == value)
                return;
            m_DisableInput = value;
            if (value)
                CancelDrag();
            else
                CloseEvent();
        }
    }

    protected override void OnCreated() => Scenes.Loaded += OnSceneLoaded;

    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    // A scene change in mid-drag must still run the entity's drag-end handlers.
    protected override void OnDisabled() => CancelDrag();

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added) => DisableInput = false;

    /// <summary>Restricts picking to the whitelist. The list keeps its contents while it is disabled.</summary>
    public void EnableSelectionWhitelist() => m_WhitelistEnabled = true;

    public void DisableSelectionWhitelist() => m_WhitelistEnabled = false;

    public void AddToSelectionWhitelist(GameEntity a_Entity) => m_SelectionWhitelist.Add(a_Entity);

    public void RemoveFromSelectionWhitelist(GameEntity a_Entity) => m_SelectionWhitelist.Remove(a_Entity);

    public void ClearSelectionWhitelist() => m_SelectionWhitelist.Clear();

    /// <summary>Clicks the entity at a screen position. Returns false if there is none, or it has no click handler.</summary>
    public bool SelectAtPosition(Vector3 a_Position)
    {
        if (RefusesInput())
            return false;
        Log.Info($"[{Owner.Name}] Attempting to click entity...");
        return Pick(a_Position)?.OnEvent_Click(this) == true;
    }

    /// <summary>Whether scenery or other entities hide a third of this entity from the camera, or more.</summary>
    public bool IsCovered(GameEntity a_Entity) => CountHiddenPoints(a_Entity) * 3 >= s_CoverSamples.Length;

    /// <summary>Whether nothing hides any part of this entity from the camera.</summary>
    public bool IsWhollyVisible(GameEntity a_Entity) => CountHiddenPoints(a_Entity) == 0;

    int CountHiddenPoints(GameEntity a_Entity)
    {
        Vector3 up = a_Entity is GameEntity_Building building ? building.IconOffset : Vector3.UnitY * CREATURE_HEIGHT;
        Vector3 right = Vector3.Transform(Vector3.UnitX, SceneCamera!.Owner.Rotation) * CREATURE_HEIGHT;
        return s_CoverSamples.Count(IsHidden);

        bool IsHidden(Vector2 a_Share) =>
            IsBehindSomething(a_Entity, a_Entity.Owner.Position + right * a_Share.X + up * a_Share.Y);
    }

    bool IsBehindSomething(GameEntity a_Entity, Vector3 a_Point)
    {
        Ray ray = SceneCamera!.ScreenToRay(SceneCamera.WorldToScreen(a_Point).AsVector2());
        float distance = Vector3.Distance(ray.From, a_Point);
        if (Ground.Current?.HitScenery(ray) < distance)
            return true;
        return Physics
            .RayCastAll(ray, a_Layers: m_PickableLayerMask)
            .Select(a_Hit => a_Hit.Collider.Get<PickVolume>()?.PickableEntity?.Owner)
            .Where(a_Other => a_Other != null && a_Other != a_Entity.Owner)
            .SelectMany(a_Other => a_Other!.AllBelow<Model>())
            .Any(a_Model => a_Model.EnabledAndActive && a_Model.Hit(ray) < distance);
    }

    bool RefusesInput()
    {
        if (m_DisableInput)
            Log.Info($"[{Owner.Name}] PickManager is currently disabled, aborting pick attempt");
        return m_DisableInput;
    }

    internal PickableEntity? Pick(Vector3 a_Position)
    {
        if (SceneCamera == null)
            return null;
        if (FindShownEntity(a_Position.AsVector2()) is { } covered)
            return covered;
        Ray ray = SceneCamera.ScreenToRay(a_Position.AsVector2());
        PickableEntity[] hits =
        [
            .. Physics
                .RayCastAll(ray, a_Layers: m_PickableLayerMask)
                .Select(a_Hit => a_Hit.Collider.Get<PickVolume>() is { Interactable: true } volume ? volume.PickableEntity : null)
                .OfType<PickableEntity>()
                .Where(IsAllowed),
        ];
        // A creature that passes in front of what a hint pointer shows must not get the touch. A building that hides it does.
        PickableEntity? shown = HintTarget.ActiveHintTarget?.Owner.Above<PickableEntity>();
        if (shown != null && hits.Contains(shown) && IsModelHit(shown, ray))
            hits = [.. hits.Where(a_Entity => a_Entity == shown || a_Entity.Get<NavigationAgent>() == null)];
        // Among equal priorities, a model under the pointer beats the empty corner of a tall building's box. After that the
        // nearest wins, because the hits are sorted by distance.
        return hits.MinBy(a_Entity => (a_Entity.PickPriority, IsModelHit(a_Entity, ray) ? 0 : 1));
    }

    /// <summary>The entity whose hint pointer covers a position. What lies behind that must not get the touch.</summary>
    internal PickableEntity? FindShownEntity(Vector2 a_Pixel)
    {
        if (HintTarget.ActiveHintTarget is not { } target || target.HintPointer.OrNone()?.Covers(a_Pixel) != true)
            return null;
        return target.Owner.Above<PickableEntity>() is { } entity && IsAllowed(entity) ? entity : null;
    }

    static bool IsModelHit(PickableEntity a_Entity, Ray a_Ray) =>
        a_Entity.Owner.AllBelow<Model>().Any(a_Model => a_Model.EnabledAndActive && a_Model.Hit(a_Ray) != null);

    bool IsAllowed(PickableEntity a_Pickable) =>
        !m_WhitelistEnabled || (a_Pickable.Get<GameEntity>() is { } entity && m_SelectionWhitelist.Contains(entity));
}
