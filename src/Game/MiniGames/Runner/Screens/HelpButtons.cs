namespace Pobbles.Game;

/// <summary>Shows a screen's help pages in place of its controls.</summary>
public sealed class HelpButtonClick : Component
{
    SceneObject m_InstructionGUI,
        m_Controls;
    PageActivator[] m_Pages;

    public void OnClick()
    {
        DisableControls();
        m_InstructionGUI.SetActive(true);
        foreach (PageActivator page in m_Pages)
            page.SetActive(page == m_Pages[0]);
    }

    public void DisableControls() => m_Controls.SetActive(false);

    public void EnableControls()
    {
        m_InstructionGUI.SetActive(false);
        m_Controls.SetActive(true);
    }
}

/// <summary>A button on a help page that turns to another page.</summary>
public sealed class ChangePageButtonClick : Component
{
    PageActivator m_Page;

    public void OnClick()
    {
        m_Page.SetActive(true);
        Owner.Above<PageActivator>()!.SetActive(false);
    }
}

/// <summary>A button that hides the panel that it lies on.</summary>
public sealed class CloseButtonClick : Component
{
    public void OnClick() => Owner.Parent!.SetActive(false);
}

/// <summary>Hides a button for quitting the program, which the window's own close button makes needless.</summary>
public sealed class ShutdownButton : Component
{
    Button m_BtnShutdown;

    protected override void OnFirstFrame() => m_BtnShutdown.Owner.SetActive(false);
}
