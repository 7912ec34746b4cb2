using System.Numerics;

namespace Pobbles.Game;

/// <summary>Shows a live clone of an entity, and any props, in its UI rectangle. Clones face the viewer.</summary>
[Requires(typeof(RawImage))]
public sealed class EntityOverlayCameraHelper : Component
{
    /// <summary>Leaves room for the frame, and for the entity's turn.</summary>
    const float WHOLE_MARGIN = 1.1f;

    readonly List<SceneObject> m_Clones = [];

    [Authored]
    Vector3 m_EntityOffset,
        m_EntityScale = Vector3.One;

    /// <summary>In degrees, away from facing the viewer.</summary>
    [Authored]
    float m_EntityRotationAroundY;

    /// <summary>The visible height and the part of it below the ground, in world units. A creature is about 2 units high.</summary>
    [Authored]
    float m_High = 3.2f,
        m_Below = .35f;

    /// <summary>The camera's downward pitch in degrees.</summary>
    [Authored]
    float m_Pitch = 8;

    /// <summary>Whether the camera moves back for an entity that would be cut off. The ground stays at its place in the picture.</summary>
    [Authored]
    bool m_ShowsWhole;

    /// <summary>Created on first use.</summary>
    public EntityOverlayCamera OverlayCamera => Stage = Stage.OrNone() ?? EntityOverlayCamera.CreateFor(Owner);

    /// <summary>The clone made by the last <c>Initialise</c>, or null.</summary>
    public SceneObject? Entity { get; private set; }

    EntityOverlayCamera? Stage { get; set; }

    /// <summary>Replaces the entity and all props with a clone of the component's object, and returns the clone's component.</summary>
    public T Initialise<T>(T a_Template, Shade? a_Shade = null)
        where T : Component
    {
        SceneObject clone = a_Template.Owner.Copy();
        clone.Name += $":[{Owner.Parent?.Name}:{Owner.Name}]";
        SetEntity(clone, a_Shade);
        clone.Get<AnimatorBase>()?.SetToolsActiveState(false);
        return clone.Get<T>()!;
    }

    /// <summary>Replaces the entity and all props with a model from the assets.</summary>
    public Model Initialise(string a_Model, int a_Level = 1, Shade? a_Shade = null)
    {
        Model model = new SceneObject(a_Model).Add<Model>();
        model.Level = a_Level;
        model.Name = a_Model;
        SetEntity(model.Owner, a_Shade);
        return model;
    }

    /// <summary>Adds a clone of a prop beside the entity.</summary>
    public SceneObject AddObject(SceneObject a_Template)
    {
        Log.Info($"AddObject({a_Template.Name})");
        SceneObject clone = a_Template.Copy();
        PutOnStage(clone);
        return clone;
    }

    /// <summary>Adds a prop made from the component's template beside the entity.</summary>
    public T AddObject<T>()
        where T : Component, new()
    {
        T prop = Templates.Make<T>();
        PutOnStage(prop.Owner);
        return prop;
    }

    /// <summary>Destroys the entity and all props.</summary>
    public void DestroyTarget()
    {
        foreach (SceneObject clone in m_Clones)
        {
            clone.SetActive(false);
            clone.Destroy();
        }
        m_Clones.Clear();
        Entity = null;
    }

    public void SetAnimationTrigger(string a_Trigger)
    {
        foreach (Animator animator in Entity?.AllBelow<Animator>() ?? [])
            animator.Trigger(a_Trigger);
    }

    void SetEntity(SceneObject a_Clone, Shade? a_Shade)
    {
        DestroyTarget();
        PutOnStage(a_Clone);
        Entity = a_Clone;
        foreach (Model model in a_Clone.AllBelow<Model>(true))
            model.Shade = a_Shade ?? model.Shade;
    }

    void PutOnStage(SceneObject a_Clone)
    {
        OverlayCamera.AttachTransformAsChild(a_Clone);
        a_Clone.LocalPosition = m_EntityOffset;
        a_Clone.LocalScale = m_EntityScale;
        EntityOverlayCamera.FaceCamera(a_Clone, m_EntityRotationAroundY);
        a_Clone.SetActive(Owner.Active);
        m_Clones.Add(a_Clone);
    }

    protected override void OnEnabled() => m_Clones.SetAllActive(true);

    protected override void OnDisabled()
    {
        m_Clones.SetAllActive(false);
        Stage.OrNone()?.DisableCamera();
    }

    protected override void OnDestroyed() => Stage.OrNone()?.Owner.Destroy();

    protected override void OnLateFrame()
    {
        if (!Stage.IsAlive())
            return;
        float zoom = m_ShowsWhole ? ZoomToShowWhole() : 1;
        Stage.Aim(new(0, (m_High / 2 - m_Below) * zoom, 0), m_High * zoom, m_Pitch);
        Stage.ShowIn(Get<RawImage>()!);
    }

    /// <summary>The factor by which the view must grow; at least 1.</summary>
    float ZoomToShowWhole()
    {
        Area area = Owner.Rect!.Area;
        if (Entity?.Get<Model>()?.ReadyShape is not { } shape || area is not { Width: > 0, Height: > 0 })
            return 1;
        float across = 2 * MathF.Max(-shape.Low.X, shape.High.X) / (m_High * area.Width / area.Height);
        float up = shape.High.Y / (m_High - m_Below);
        return MathF.Max(1, MathF.Max(across, up) * WHOLE_MARGIN);
    }
}
