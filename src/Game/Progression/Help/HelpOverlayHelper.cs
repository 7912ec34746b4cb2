namespace Pobbles.Game;

/// <summary>Help pages over a screen, browsed with two buttons. The pages are the children of the element in its template.</summary>
public sealed class HelpOverlayHelper : Component
{
    SceneObject m_Parent,
        m_OverlaysRoot;
    Button m_PrevButton,
        m_NextButton;
    int m_CurrentHelpScreenNumber;
    Action? m_Callback;

    IReadOnlyList<SceneObject> Pages => m_OverlaysRoot.Children;

    /// <summary>The callback runs when the user leaves the help, also after later openings.</summary>
    public void StartHelp(Action? a_Callback)
    {
        m_Callback = a_Callback;
        StartHelp();
    }

    public void StartHelp()
    {
        Open();
        ShowHelpScreen(0);
    }

    public void Open() => m_Parent.SetActive(true);

    public void Close() => m_Parent.SetActive(false);

    public void ShowHelpScreen(int a_ScreenNumber)
    {
        m_CurrentHelpScreenNumber = Math.Max(0, Math.Min(a_ScreenNumber, Pages.Count - 1));
        foreach ((int number, SceneObject page) in Pages.Index())
            page.SetActive(number == m_CurrentHelpScreenNumber);
        m_PrevButton.Interactable = m_CurrentHelpScreenNumber > 0;
        m_NextButton.Text = m_CurrentHelpScreenNumber < Pages.Count - 1 ? "Next" : "Done";
    }

    public void ShowPrevHelpScreen() => ShowHelpScreen(m_CurrentHelpScreenNumber - 1);

    public void ShowNextHelpScreen()
    {
        if (m_CurrentHelpScreenNumber < Pages.Count - 1)
            ShowHelpScreen(m_CurrentHelpScreenNumber + 1);
        else
            Finish();
    }

    void Finish()
    {
        Close();
        m_Callback.Raise();
    }
}
