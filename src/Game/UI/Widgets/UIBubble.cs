namespace Pobbles.Game;

/// <summary>Something on a canvas that belongs to a thing of the world, for a time or for good.</summary>
public class UIBubble : Component
{
    SceneObject? m_Root;

    /// <summary>Seconds that are left; below 0 it stays.</summary>
    [Authored]
    float m_LifeTime = 1;
    bool m_Initialised;

    protected SceneObject? Origin { get; private set; }
    public Rect RectTransform => Owner.Rect!;
    public SceneObject Root => m_Root ?? Owner;
    public Canvas? Canvas { get; private set; }
    public Camera? WorldCamera { get; private set; }

    /// <summary>Canvas units of a pixel.</summary>
    public static float InverseCanvasScalar => 1 / Interface.Scale;

    public bool Visible
    {
        get => Root.ActiveSelf;
        set => Root.SetActive(value);
    }

    /// <summary>Once: lies on that canvas from now on.</summary>
    public bool Init(Canvas a_Canvas, Camera? a_WorldCamera, SceneObject? a_Origin, float a_Lifetime)
    {
        if (m_Initialised)
            return false;
        (Canvas, WorldCamera, Origin, m_LifeTime) = (a_Canvas, a_WorldCamera, a_Origin, a_Lifetime);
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
