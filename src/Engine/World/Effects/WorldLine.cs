/*
 * Holds the points, width and colour of one line and draws nothing itself. Enabled lines register
 * in a static list, exposed as Shown, and leave it when disabled, so a reader of Shown meets only
 * enabled lines.
 */
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A polyline in world space, drawn as a ribbon that faces the camera.</summary>
public sealed class WorldLine : Component
{
    static readonly List<WorldLine> s_Shown = [];

    [Authored]
    float m_Width = .1f;

    [Authored]
    Colour m_Colour = Colour.White;

    public static IReadOnlyList<WorldLine> Shown => s_Shown;
    public List<Vector3> Points { get; } = [];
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

    protected internal override void OnEnabled() => s_Shown.Add(this);

    protected internal override void OnDisabled() => s_Shown.Remove(this);
}
