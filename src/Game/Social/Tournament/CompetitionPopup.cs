/*
 * Opening opens the UI group and activates the competition window root; closing closes only the
 * group and leaves that root's active flag as it was.
 */
namespace Pobbles.Game;

/// <summary>A notice about competitions.</summary>
public sealed class CompetitionPopup : UIPopup<CompetitionPopup>
{
    SceneObject m_CompetitionWindowRoot;

    public override void Open()
    {
        m_UIGroup.Open();
        ShowCompetitionWindow();
    }

    public void ShowCompetitionWindow() => m_CompetitionWindowRoot.SetActive(true);

    public override void Close() => m_UIGroup.Close();
}
