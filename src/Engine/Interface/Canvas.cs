namespace Pobbles.Engine;

/// <summary>A layer of the interface that fills the window. Higher ones are drawn later and touched first. Canvases within a canvas are ordinary parts of it.</summary>
[Requires(typeof(Rect))]
public sealed class Canvas : Component
{
    [Authored]
    int m_SortingOrder;

    /// <summary>Lies above all others, and keeps working while the interface is locked or hidden.</summary>
    [Authored]
    bool m_Above;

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

    /// <summary>Takes part in input and drawing now.</summary>
    internal bool Works => m_Above || !Interface.Locked;
    internal bool Shows => !m_Inner && (m_Above || Interface.Visible);

    /// <summary>From the lowest to the highest.</summary>
    internal static List<Canvas> All
    {
        get
        {
            // Nearly always in order already; equal ones keep theirs.
            for (int i = 1; i < s_All.Count; i++)
            {
                for (int j = i; j > 0 && s_All[j].Rank < s_All[j - 1].Rank; j--)
                    (s_All[j], s_All[j - 1]) = (s_All[j - 1], s_All[j]);
            }

            return s_All;
        }
    }

    long Rank => m_SortingOrder + (m_Above ? 1L << 40 : 0);

    /// <summary>Once a frame: it may have been put into another canvas.</summary>
    internal bool IsInner() => m_Inner = Owner.Parent?.Above<Canvas>() != null;

    protected internal override void OnEnabled() => s_All.Add(this);

    protected internal override void OnDisabled() => s_All.Remove(this);
}

/// <summary>Fades all below it as one picture, and switches its controls off or lets touches through.</summary>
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

    /// <summary>Its controls react. They look the same when they do not.</summary>
    public bool Interactable
    {
        get => m_Interactable;
        set => m_Interactable = value;
    }

    /// <summary>What lies behind it is not touched through it. When false, nothing in it can be touched.</summary>
    public bool BlocksTouches
    {
        get => m_BlocksTouches;
        set => m_BlocksTouches = value;
    }
}

/// <summary>Cuts off what lies outside its object.</summary>
public sealed class Clip : Component;
