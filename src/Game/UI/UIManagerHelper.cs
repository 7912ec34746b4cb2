namespace Pobbles.Game;

/// <summary>Toggles the UI's visibility with a hot key, for example for screenshots.</summary>
public sealed class UIManagerHelper : Component
{
    UIManager? m_UIManager;

    [Authored]
    Key m_HotKey;

    protected override void OnFrame()
    {
        if (m_HotKey == Key.None || !Input.WentDown(m_HotKey))
            return;
        if ((m_UIManager ?? UIManager.Instance) is { } manager)
            manager.Visible = !manager.Visible;
    }
}
