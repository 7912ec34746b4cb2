namespace Pobbles.Game;

/// <summary>A canvas element that belongs to a world object, with an optional lifetime.</summary>
public class UIBubble : Component
{
    SceneObject? m_Root;

    /// <summary>Remaining seconds. Negative means unlimited.</summary>
    [Authored]
    float m_LifeTime = 1;
    bool m_Initialised;

    /// <summary>The world object that it belongs to.</summary>
    public SceneObject? Origin { get; private set; }
    public Rect RectTransform => Owner.Rect!;
    public SceneObject Root => m_Root ?? Owner;
    public Canvas? Canvas { get; private set; }
    public Camera? WorldCamera { get; private set; }

    /// <summary>Canvas units per pixel.</summary>
    public static float InverseCanvasScalar => 1 / Interface.Scale;

    public bool Visible
    {
        get => Root.ActiveSelf;
        set => Root.SetActive(value);
    }

    /// <summary>Moves the bubble onto the canvas. Returns false if it was already initialised.</summary>
    public bool Init(Canvas a_Canvas, Camera? a_WorldCamera, SceneObject? a_Origin, float a_Lifetime)
    {
        if (m_Initialised)
            return false;
        Canvas = a_Canvas;
        WorldCamera = a_WorldCamera;
        Origin = a_Origin;
        m_LifeTime = a_Lifetime;
        Owner.SetParent(a_Canvas.Owner, false);
        return m_Initialised = true;
    }

    protected override void OnFrame()
    {
        if (m_LifeTime < 0)
            return;
        m_LifeTime -= Clock.Delta;
        if (m_LifeTime <= 0)
            Owner.Destroy();
    }
}
