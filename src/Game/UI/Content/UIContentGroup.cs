using System.Numerics;

namespace Pobbles.Game;

/// <summary>A list of items with an optional header that collapses it. Destroying the group destroys its items.</summary>
public sealed class UIContentGroup : UIContent
{
    SceneObject m_ContentNode;
    SceneObject? m_FoldArrow;
    Text? m_HeaderText_Left,
        m_HeaderText_Center,
        m_HeaderText_Right;

    [Authored]
    bool m_ContentVisible;
    readonly List<UIContent> m_ChildContentObjects = [];

    public string LeftText
    {
        get => m_HeaderText_Left?.Value ?? "";
        set => SetText(m_HeaderText_Left, value);
    }
    public string CenterText
    {
        get => m_HeaderText_Center?.Value ?? "";
        set => SetText(m_HeaderText_Center, value);
    }
    public string RightText
    {
        get => m_HeaderText_Right?.Value ?? "";
        set => SetText(m_HeaderText_Right, value);
    }

    public int ChildCount => m_ChildContentObjects.Count;
    public IReadOnlyList<UIContent> ChildContentObjects => m_ChildContentObjects;

    public bool ContentVisible
    {
        get => m_ContentVisible;
        set
        {
            m_ContentNode.SetActive(m_ContentVisible = value);
            // The arrow points down when expanded and right when collapsed.
            if (m_FoldArrow != null)
                m_FoldArrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, value ? 0 : MathF.PI / 2);
        }
    }

    static void SetText(Text? a_Text, string? a_Value)
    {
        if (a_Text != null)
            a_Text.Value = a_Value ?? "";
    }

    protected override void OnCreated() => ContentVisible = m_ContentVisible;

    protected override void OnDestroyed() => Clear();

    /// <summary>
    /// Appends an item, removing it from its previous group. Returns false if it is null, destroyed or already here.
    /// </summary>
    public bool AddChild(UIContent? a_Content)
    {
        m_ChildContentObjects.RemoveAll(static c => !c.IsAlive());
        if (!a_Content.IsAlive() || m_ChildContentObjects.Contains(a_Content))
            return false;
        a_Content.ParentUIContentGroup.OrNone()?.RemoveChild(a_Content);
        a_Content.SetParent(this);
        a_Content.SetAnchor(m_ContentNode, Vector2.Zero);
        m_ChildContentObjects.Add(a_Content);
        return true;
    }

    /// <summary>Removes an item from the list without destroying or reparenting it.</summary>
    public void RemoveChild(UIContent? a_Content)
    {
        if (a_Content != null)
            m_ChildContentObjects.Remove(a_Content);
    }

    /// <summary>Destroys all items.</summary>
    public void Clear()
    {
        for (int i = m_ChildContentObjects.Count - 1; i >= 0; i--)
        {
            if (m_ChildContentObjects[i].IsAlive())
                m_ChildContentObjects[i].Owner.DestroyNow();
        }

        m_ChildContentObjects.Clear();
    }

    /// <summary>Click handler of the header button.</summary>
    public void ToggleContentVisibility() => ContentVisible = !ContentVisible;
}
