/*
 * Walks a child list in order, with MoveNext skipping inactive children and those without a Rect,
 * so Count must walk it too.
 */
namespace Pobbles.Engine;

/// <summary>Enumerates the active children that have a <see cref="Rect"/>, without allocating.</summary>
struct ActiveChildren(List<SceneObject> a_Children)
{
    readonly List<SceneObject> m_Children = a_Children;
    int m_At = -1;

    public Rect Current { get; private set; } = null!;

    /// <summary>
    /// Hands out a copy, so one value can be looped over repeatedly, each loop starting before the
    /// first child.
    /// </summary>
    public readonly ActiveChildren GetEnumerator() => this;

    public bool MoveNext()
    {
        while (++m_At < m_Children.Count)
        {
            SceneObject child = m_Children[m_At];
            if (!child.ActiveSelf || child.Rect is not { } rect)
                continue;
            Current = rect;
            return true;
        }
        return false;
    }

    public readonly int Count()
    {
        int count = 0;
        foreach (Rect _ in this)
            count++;
        return count;
    }
}
