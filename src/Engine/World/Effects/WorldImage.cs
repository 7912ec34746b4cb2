using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A picture made at run time on a thing of the world: a photo, a video, a part of the interface. It looks where its object looks, as wide and high as said.</summary>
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

    /// <summary>Nothing is seen while there is none.</summary>
    public Texture? Texture { get; set; }

    protected internal override void OnEnabled() => s_Shown.Add(this);

    protected internal override void OnDisabled() => s_Shown.Remove(this);
}
