/*
 * Shows a solution in the question screen, times how long it stays open and reports that to
 * analytics. ShowQuestionSolution stores where the child came from and when; GoBackToSummaryScreen
 * uses both to report the time and open the right screen. Mistake reports run through the shared
 * popup, which calls SendReport with the comment still in its input field.
 */
namespace Pobbles.Game;

// A question's solution, its video, and reporting a mistake in it.
public sealed partial class QuizUIQuestionScreen
{
    Button m_ReportQnButton,
        m_ViewVideoSolutionButton;
    QuizUIQuestionSummaryScreen m_SummaryScreen;
    bool m_FromSummaryScreen;
    double m_ViewSolutionStartTime;
    Action? m_OnClosed;

    public void ShowQuestionSolution(ScolaQuestion a_Question, bool a_FromSummary, Action? a_OnClosed)
    {
        // Replaces a callback left from an earlier solution, even with null. Close raises it.
        m_OnClosed = a_OnClosed;
        QuizQuestionUI view = ShowView(a_Question);
        view.InitSolution();
        view.ShowResult(true);
        FitView();
        // ShowView switches this group off, so it has to come on afterwards.
        m_Reviewing.SetActive(true);
        m_ReportQnButton.Owner.SetActive(Deployment.TakesFeedback);
        // InitSolution finds the video, so this test is only valid after that call.
        m_ViewVideoSolutionButton.Owner.SetActive(view.VideoSolutionMaterial != null);
        m_FromSummaryScreen = a_FromSummary;
        m_ViewSolutionStartTime = Clock.Real;
        if (ContentManager.ContentAccessType.IsReportedAsQuiz())
        {
            AnalyticsManager.Quiz_ShowSolution(Player.QuizID, a_Question.identifier);
            AnalyticsManager.SetScreen("QuizReview");
        }
        else if (ContentManager.ContentAccessType.IsReportedAsAssessment())
        {
            AnalyticsManager.SetScreen("VALOReview");
        }
    }

    /// <summary>Leaves the solution for the screen that opened it.</summary>
    public void GoBackToSummaryScreen()
    {
        // Without active review controls there is no solution to leave, and no time to report.
        if (!m_Reviewing.Active)
            return;
        // A solution opened at 100 and left at 112.5 is reported as 12.5 seconds.
        ReportSolutionClosed(m_Question!.identifier, (float)(Clock.Real - m_ViewSolutionStartTime));
        // Closing raises m_OnClosed, so that callback runs before the next screen opens.
        Close();
        if (m_FromSummaryScreen)
            m_SummaryScreen.Open();
        else
            Player.ShowAnswersScreen();
    }

    public void ViewVideoSolution()
    {
        // The pattern fails for no view, no video and an empty URL alike, and then nothing plays.
        if (m_CurrentQuestionUI?.VideoSolutionMaterial is { VideoURL: not "" } video)
            VideoSolution.Play(video.VideoURL, this, GoBackToSummaryScreen);
    }

    public void ReportQuestion()
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        popup.Show2ButtonPopup(
            "Report Question Error",
            "Have you detected an error in the question or answer, and would you like to bring it to our attention?"
                + "\n\nType in your comments below:",
            "Yes",
            "No",
            SendReport
        );
        popup.showInputText();
    }

    void SendReport()
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        // The comment is read first because both messages below reuse this popup.
        string comment = popup.getInputText();
        if (string.IsNullOrWhiteSpace(comment))
        {
            popup.Show1ButtonPopup("Error!", "Please enter some description of the error before sending your feedback!", "Okay");
            return;
        }
        AnalyticsManager.Report_QnError(m_Question!.identifier, Player.QuizID, Player.QuizUrl, comment);
        popup.Show1ButtonPopup("Error notice sent!", "Thank you for your feedback!", "Okay");
    }

    /// <summary>
    /// Access types that are reported neither as quiz nor as assessment send nothing.
    /// </summary>
    void ReportSolutionClosed(string a_QuestionID, float a_Seconds)
    {
        if (ContentManager.ContentAccessType.IsReportedAsQuiz())
        {
            AnalyticsManager.Quiz_CloseSolution(Player.QuizID, a_QuestionID, a_Seconds);
            AnalyticsManager.QuizReview("Quiz", Player.QuizID, a_QuestionID, a_Seconds);
        }
        else if (ContentManager.ContentAccessType.IsReportedAsAssessment())
        {
            AnalyticsManager.VALO_CloseSolution(Player.QuizID, a_QuestionID, a_Seconds);
            AnalyticsManager.QuizReview("VALO", Player.QuizID, a_QuestionID, a_Seconds);
        }
    }
}
