/*
 * Opens a popup of help sections. A sole section starts at once; with several, the popup waits for
 * PlayHelpSection. The end of a section closes the whole popup.
 */
namespace Pobbles.Game;

/// <summary>Explains the game in a few help pages, and closes after the last.</summary>
public sealed class AboutThisGamePopup : UIPopup<AboutThisGamePopup>
{
    HelpOverlayHelper[] m_HelpSections;
    HelpOverlayHelper? m_CurrentHelpOverlay;

    public override void Open()
    {
        if (m_HelpSections.Length == 0)
        {
            Log.Error("AboutThisGamePopup: No help sections have been hooked up in the inspector");
            return;
        }
        m_UIGroup.Open();
        if (m_HelpSections is [var only])
            PlayHelpSection(only);
    }

    public void PlayHelpSection(HelpOverlayHelper? a_Section)
    {
        // Closes the section that is playing, so two never overlap. Passing null just stops it.
        m_CurrentHelpOverlay?.Close();
        m_CurrentHelpOverlay = a_Section;
        a_Section?.StartHelp(Close);
    }

    public override void Close()
    {
        m_UIGroup.Close();
        m_CurrentHelpOverlay = null;
    }
}
