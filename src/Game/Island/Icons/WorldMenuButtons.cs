namespace Pobbles.Game;

/// <summary>The island's menu buttons, which are hidden while something is dragged.</summary>
public sealed class WorldMenuButtons : BehaviourSingleton<WorldMenuButtons>
{
    SceneObject m_Root,
        m_Like;

    protected override void OnFirstFrame()
    {
        PickManager.Instance?.DraggingChanged += OnDraggingChanged;
        // A parent only looks on.
        m_Like.SetActive(ScolaServerManager.GetCurrentUser()?.userType != ScolaUserType.parent);
    }

    void OnDraggingChanged(bool a_Dragging) => m_Root.SetActive(!a_Dragging);

    public void Show() => m_Root.SetActive(true);

    public void Hide() => m_Root.SetActive(false);
}
