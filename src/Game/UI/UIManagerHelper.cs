namespace Pobbles.Game;

/// <summary>A key that takes the interface away and brings it back: to look at the island alone, or to take its picture.</summary>
public sealed class UIManagerHelper : Component
{
    UIManager? m_UIManager;

    [Authored]
    Key m_HotKey;

    protected override void OnFrame()
    {
        if (m_HotKey == Key.None || !Input.Strokes.Contains(m_HotKey))
            return;
        if ((m_UIManager ?? UIManager.Instance) is { } manager)
            manager.Visible = !manager.Visible;
    }
}
