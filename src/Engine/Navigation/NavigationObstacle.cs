using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A box that agents walk around. It follows its object and can be resized or disabled.</summary>
public sealed class NavigationObstacle : Component
{
    [Authored]
    Vector3 m_Centre;

    [Authored]
    Vector3 m_Size = Vector3.One;

    List<int>? m_Covered;
    Solid3 m_BlockedBox;

    /// <summary>In local space, like <see cref="Size"/>.</summary>
    public Vector3 Centre
    {
        get => m_Centre;
        set
        {
            m_Centre = value;
            Navigation.Recheck();
        }
    }

    public Vector3 Size
    {
        get => m_Size;
        set
        {
            m_Size = value;
            Navigation.Recheck();
        }
    }

    protected internal override void OnEnabled() => Navigation.Add(this);

    protected internal override void OnDisabled() => Navigation.Remove(this);

    /// <summary>Blocks the cells under the box, if it has moved or changed size.</summary>
    internal void UpdateBlockedCells(WalkGrid a_Grid)
    {
        Matrix4x4 world = Owner.WorldMatrix;
        Solid3 box = new(
            Vector3.Transform(m_Centre, world),
            Vector3.TransformNormal(new(m_Size.X / 2, 0, 0), world),
            default,
            Vector3.TransformNormal(new(0, 0, m_Size.Z / 2), world),
            0
        );
        if (m_Covered != null && box == m_BlockedBox)
            return;
        Free(a_Grid);
        m_BlockedBox = box;
        m_Covered = a_Grid.Covered(box);
        a_Grid.Block(m_Covered);
    }

    internal void Free(WalkGrid a_Grid)
    {
        if (m_Covered != null)
            a_Grid.Free(m_Covered);
        m_Covered = null;
    }

    /// <summary>Drops the blocked cells without freeing them, because the grid has been replaced.</summary>
    internal void ForgetGrid() => m_Covered = null;
}
