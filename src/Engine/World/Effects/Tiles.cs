using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Flat coloured rectangles drawn in one batch, such as the building grid or the footprint of a building being placed.
/// </summary>
public sealed class Tiles : Component
{
    static readonly List<Tiles> s_Shown = [];
    readonly Dictionary<int, (Vector3 Centre, Vector2 Size, Colour Colour)> m_Tiles = [];

    public static IReadOnlyList<Tiles> Shown => s_Shown;

    /// <summary>Centres are in local space.</summary>
    public Dictionary<int, (Vector3 Centre, Vector2 Size, Colour Colour)>.ValueCollection All => m_Tiles.Values;

    public void Set(int a_Index, Vector3 a_Centre, Vector2 a_Size, Colour a_Colour) =>
        m_Tiles[a_Index] = (a_Centre, a_Size, a_Colour);

    public void Remove(int a_Index) => m_Tiles.Remove(a_Index);

    public void Clear() => m_Tiles.Clear();

    protected internal override void OnEnabled() => s_Shown.Add(this);

    protected internal override void OnDisabled() => s_Shown.Remove(this);
}
