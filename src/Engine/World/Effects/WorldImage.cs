using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Shows a run-time texture, such as a photo or a video, on a quad in the world. The quad faces its object's forward direction;
/// Area is its width and height.
/// </summary>
public sealed class WorldImage : Component
{
    static readonly List<WorldImage> s_Shown = [];

    [Authored]
    Vector2 m_Area = Vector2.One;

    public static IReadOnlyList<WorldImage> Shown => s_Shown;
    public Vector2 Area
    {
        get => m_Area;
        set => m_Area = value;
    }

    /// <summary>Nothing is drawn while this is null.</summary>
    public Texture? Texture { get; set; }

    protected internal override void OnEnabled() => s_Shown.Add(this);

    protected internal override void OnDisabled() => s_Shown.Remove(this);
}
