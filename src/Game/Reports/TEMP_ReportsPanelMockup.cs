namespace Pobbles.Game;

/// <summary>A preview of report screens with made-up figures. Only the gallery opens it.</summary>
public sealed class TEMP_ReportsPanelMockup : UIPopup<TEMP_ReportsPanelMockup>
{
    SceneObject[] m_Panes;

    public override void Open()
    {
        m_UIGroup.Open();
        Show("Reports01");
    }

    public override void Close() => m_UIGroup.Close();

    void Show(string a_Pane)
    {
        foreach (SceneObject pane in m_Panes)
            pane.SetActive(pane.Name == a_Pane);
    }
}
