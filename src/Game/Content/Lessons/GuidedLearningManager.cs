/*
 * Connects the lesson's buttons to a ScolaGL and its screen. Each action changes the lesson's
 * state first and then redraws the page from it, and some also report to analytics when the
 * content manager is in training. StartContent must be given content whose lesson has been parsed,
 * and has to run before any other action. Closing or destroying the player releases the lesson's
 * images.
 */
namespace Pobbles.Game;

/// <summary>Plays a guided lesson inside the learning content popup.</summary>
public sealed class GuidedLearningManager : InterventionPlayer
{
    GuidedLearningDisplayContentScreen m_ContentScreen;
    ScolaGL m_GL = null!;

    public void StartContent(GuidedLearningContent a_Content)
    {
        m_GL = a_Content.gl!;
        Begin(a_Content);
        m_ContentScreen.Open();
        // Also draws the first page shown, since it ends in DisplayContent.
        HideAnswers();
        if (ContentManager.IsTraining)
            AnalyticsManager.GuidedLearning_Show(ResourceID);
    }

    public void DisplayContent() => m_ContentScreen.DisplayPage(m_GL);

    public void ShowAnswers()
    {
        m_GL.ShowAnswers();
        DisplayContent();
        if (ContentManager.IsTraining)
            AnalyticsManager.GuidedLearning_ShowSolution(ResourceID, m_GL.currentSectionNumber);
    }

    public void HideAnswers()
    {
        m_GL.HideAnswers();
        DisplayContent();
    }

    public void NextQuestion()
    {
        // Leaves the choice between question and answer page alone, so with answers showing, the
        // next section opens at its answers too.
        m_GL.NextSection();
        DisplayContent();
        if (ContentManager.IsTraining)
            AnalyticsManager.GuidedLearning_NextPage(m_GL.currentSectionNumber);
    }

    public void PrevQuestion()
    {
        m_GL.PrevSection();
        DisplayContent();
        if (ContentManager.IsTraining)
            AnalyticsManager.GuidedLearning_PrevPage(m_GL.currentSectionNumber);
    }

    public override void Close()
    {
        base.Close();
        // The lesson is null if nothing was ever started. Being destroyed after closing is
        // harmless, as the second release finds no images left.
        m_GL?.ReleaseImages();
    }

    protected override void OnDestroyed() => m_GL?.ReleaseImages();

    protected override void ReportClosed(float a_Seconds) => AnalyticsManager.GuidedLearning_Close(ResourceID, a_Seconds);

    void OnShowAnswersCheckboxToggled(bool a_On)
    {
        if (a_On)
            ShowAnswers();
        else
            HideAnswers();
    }
}
