namespace Pobbles.Engine;

/// <summary>A flat, level ring around its object, such as a range or a shock wave. The object's x scale multiplies its radius.</summary>
public sealed class WorldRing : Component
{
    static readonly List<WorldRing> s_Shown = [];

    [Authored]
    float m_Radius = 1;

    [Authored]
    float m_Width = .15f;

    [Authored]
    Colour m_Colour = Colour.White;

    [Authored]
    Colour m_Fill = new(0, 0, 0, 0);

    public static IReadOnlyList<WorldRing> Shown => s_Shown;

    /// <summary>The outer radius.</summary>
    public float Radius
    {
        get => m_Radius;
        set => m_Radius = value;
    }

    public float Width
    {
        get => m_Width;
        set => m_Width = value;
    }

    public Colour Colour
    {
        get => m_Colour;
        set => m_Colour = value;
    }

    /// <summary>The colour of the disc inside the ring; transparent for none.</summary>
    public Colour Fill
    {
        get => m_Fill;
        set => m_Fill = value;
    }

    protected internal override void OnEnabled() => s_Shown.Add(this);

    protected internal override void OnDisabled() => s_Shown.Remove(this);
}
