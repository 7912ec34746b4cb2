namespace Pobbles.Engine;

/// <summary>
/// An interface layer that fills the window. Higher canvases are drawn later and hit-tested first. A nested canvas behaves as an
/// ordinary child of the outer one.
/// </summary>
[Requires(typeof(Rect))]
public sealed class Canvas : Component
{
    [Authored]
    int m_SortingOrder;

    /// <summary>Sorts above all normal canvases and keeps working while the interface is locked or hidden.</summary>
    [Authored]
    bool m_Above;

    /// <summary>Whether its elements mark things in the world. The wheel and the right button move the view over them too.</summary>
    [Authored]
    bool m_InWorld;

    static readonly List<Canvas> s_All = [];
    bool m_Inner;

    public int SortingOrder
    {
        get => m_SortingOrder;
        set => m_SortingOrder = value;
    }
    public bool IsAbove
    {
        get => m_Above;
        set => m_Above = value;
    }

    internal bool IsInWorld => m_InWorld;

    /// <summary>Whether its controls accept input.</summary>
    internal bool Works => m_Above || !Interface.Locked;
    internal bool Shows => !m_Inner && (m_Above || Interface.Visible);

    /// <summary>The enabled canvases, sorted from bottom to top.</summary>
    internal static List<Canvas> All
    {
        get
        {
            // Insertion sort: it is stable, and the list is nearly always sorted already.
            for (int i = 1; i < s_All.Count; i++)
            {
                for (int j = i; j > 0 && s_All[j].Rank < s_All[j - 1].Rank; j--)
                    (s_All[j], s_All[j - 1]) = (s_All[j - 1], s_All[j]);
            }

            return s_All;
        }
    }

    long Rank => m_SortingOrder + (m_Above ? 1L << 40 : 0);

    /// <summary>
    /// Updates and returns whether it is nested in another canvas. Called each frame, because it may be reparented.
    /// </summary>
    internal bool IsInner() => m_Inner = Owner.Parent?.Above<Canvas>() != null;

    protected internal override void OnEnabled() => s_All.Add(this);

    protected internal override void OnDisabled() => s_All.Remove(this);
}

/// <summary>Sets the opacity of its subtree as one image, and whether the subtree receives or blocks input.</summary>
public sealed class CanvasGroup : Component
{
    [Authored]
    float m_Alpha = 1;

    [Authored]
    bool m_Interactable = true,
        m_BlocksTouches = true;

    public float Alpha
    {
        get => m_Alpha;
        set => m_Alpha = Math.Clamp(value, 0, 1);
    }

    /// <summary>Whether its controls accept input. Does not change their appearance.</summary>
    public bool Interactable
    {
        get => m_Interactable;
        set => m_Interactable = value;
    }

    /// <summary>If false, touches pass through the whole group, including its controls.</summary>
    public bool BlocksTouches
    {
        get => m_BlocksTouches;
        set => m_BlocksTouches = value;
    }
}

/// <summary>Clips drawing and hit testing of its subtree to its object's area.</summary>
public sealed class Clip : Component;
