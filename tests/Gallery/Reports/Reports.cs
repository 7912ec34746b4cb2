/*
 * Tours the parents' reports for several children and takes a picture of each stop. Arrive creates
 * the learning data and signs in as the parent; Run then skips through the introduction with the
 * help of Parents and opens the reports. Choose switches child, format or grade through the
 * drop-downs, while Show clicks, waits for loading to end and takes the picture. The route is one
 * long session: the chosen child, grade and format carry over until something changes them.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Every page of the parents' reports, after a month of learning.</summary>
sealed class Reports : GameExhibit
{
    protected override void Arrive()
    {
        new LearningFamily(Viewer.Current.Servers.Http.Address).Learn();
        LearningFamily.SignIn(LearningFamily.PARENT);
    }

    protected override void Run()
    {
        Parents.PassIntroduction();
        Click("Reports");
        Wait(1);
        Choose("Dropdown", "Mira");
        Show("progress");
        Show("recommendations", "RecommendationsButton");
        Click("BackButton");
        Show("subtopics", "Fractions");
        Show("what-to-practise", "Help");
        Click("Open lesson");
        Click("StartButton");
        Show("lesson");
        // Reports the lesson as finished directly, instead of working through its content, so that
        // the tour can go back.
        Scenes.FindAll<GuidedLearningManager>().First().FinishedContent();
        Click("BackButton");
        Show("quizzes", "Quizzes");
        Click("Review");
        // The review opens behind a transition, so both the content manager and the overlay are
        // checked before the picture.
        Until(() => ScolaContentManager.Instance!.IsOpen() && TransitionOverlay.Instance is { Active: false });
        Show("review");
        Show("solution", "ReviewButton");
        Click("FinishReviewButton");
        Click("ContinueButton");
        Show("time", "Time");
        Show("time-of-topic", "Fractions");
        Show("topic-list", "ChoiceDropdown");
        Click("Dividing");
        Show("questions", "Questions");
        Show("questions-of-topic", "Times tables");
        Click("BackButton");
        Click("Practices");
        Choose("FormatDropdown", "Absolute");
        Show("practices");
        Show("totals", "Totals");
        Choose("Grade_Dropdown", "Grade 2");
        Show("totals-in-earlier-grade", "Totals");
        Choose("Grade_Dropdown", "Grade 3");
        Show("overview", "Overview");
        Click("Progress");
        // Position 0 is the bottom of the list, where the attempts clicked below are found.
        UIPopup_Reports.Instance!.Owner.Below<Scroll>()!.VerticalPosition = 0;
        Show("progress-end");
        Show("practice", "2 attempts");
        Click("BackButton");
        // Scrolls down again after coming back from the practice, so that the next entry is within
        // reach.
        UIPopup_Reports.Instance!.Owner.Below<Scroll>()!.VerticalPosition = 0;
        Wait();
        Show("exercise", "1 attempt");
        UIPopup_Reports.Instance!.ComingSoon_ShowWindow();
        Show("coming-soon");
        Click("BackButton");
        Choose("Dropdown", "Benjamin");
        Show("one-quiz", "Time");
        Choose("Dropdown", "Lena");
        Show("no-data");
        // Stays last because it renames a child, and earlier steps choose children by name.
        ShowLongName();
    }

    /// <summary>
    /// Closes the popup before changing the first child's name and opens it again afterwards, so
    /// that the report is filled with the long name.
    /// </summary>
    static void ShowLongName()
    {
        Click("PanelClose");
        ScolaUser child = ScolaServerManager.GetCurrentUser()!.children![0];
        child.profile!.firstName = "Maximiliane-Wilhelmina Annabella";
        UIPopup_Reports.Instance!.Open();
        Show("long-name");
    }

    /// <summary>
    /// Picks by the visible text of the option. The list must exist, or First throws; an option
    /// that isn't in it gives the index -1.
    /// </summary>
    static void Choose(string a_List, string a_Option)
    {
        DropDown list = Scenes.FindAll<DropDown>().First(a_Other => a_Other.Owner.Name == a_List);
        list.Chosen = list.Choices.ToList().IndexOf(a_Option);
        Wait();
    }

    static void Show(string a_Label, string? a_Button = null)
    {
        if (a_Button != null)
            Click(a_Button);
        Input.MoveTo(default);
        // Reports load their data after the click, so the picture waits until no waiting dots are
        // left below the popup. The popup must exist by then.
        Until(() => UIPopup_Reports.Instance!.Owner.Below<WaitingDots>() == null);
        Wait(1);
        Picture(a_Label);
    }
}
