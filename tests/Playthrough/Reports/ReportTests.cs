/*
 * Opens the reports popup on learning that LearningFamily has produced on the test server, and
 * checks its figures, the ways between its pages, the review of quizzes and the handling of bad
 * replies. Most tests begin with OpenMirasReports, press buttons by their name or text and call
 * Read, which waits until loading has ended and then looks for texts in Page. Replies are
 * replaced, delayed or made to fail through Servers.Http.Faults, which has to be set before the
 * press that sends the request.
 */
namespace Pobbles.Playthrough;

/// <summary>A parent reads the reports on the month in <see cref="LearningFamily"/>.</summary>
public class ReportTests : Computer
{
    const string MIRAS_TOPIC = "Fractions";

    LearningFamily m_Family = null!;

    static UIPopup_Reports Popup => UIPopup_Reports.Instance!;

    /// <summary>All texts in the popup, in reading order.</summary>
    static string Page =>
        $"|{string.Join('|', Popup.Owner.AllBelow<Text>().Select(a_Text => a_Text.Value).Where(a_Text => a_Text != ""))}|";

    /// <summary>
    /// Goes by whoever is signed in at the moment, so it means the family's children only while the
    /// parent is the current user.
    /// </summary>
    static ScolaUser[] Children => ScolaServerManager.GetCurrentUser()!.children!;

    static bool IsLoading => Popup.Owner.Below<WaitingDots>() != null;

    /// <summary>
    /// The learning has to be done before the parent signs in, so that there is something to
    /// report. The last Read makes sure that callers start on a loaded page.
    /// </summary>
    void OpenMirasReports()
    {
        Start();
        Until(() => IsAtMainMenu);
        m_Family = new(Servers.Http.Address);
        m_Family.Learn();
        SignIn(LearningFamily.PARENT);
        EnterParentsMenu();
        Press("Reports");
        Choose("Dropdown", "Mira");
        Read(MIRAS_TOPIC, "1h 35m");
    }

    /// <summary>
    /// The first press opens the list, the second picks from it, so the option needs to exist only
    /// after the list is open.
    /// </summary>
    void Choose(string a_List, string a_Option)
    {
        Press(a_List);
        Press(a_Option);
    }

    /// <summary>Waits for the page and checks its texts. Texts that must follow each other are joined with "|".</summary>
    void Read(params string[] a_Texts)
    {
        // A popup without any text gives "||". Waiting dots or a text of just "…" mean that
        // figures are still to come.
        WaitFor(() => Page != "||" && !IsLoading && !Page.Contains("|…|"));
        // The bars on both sides make this a match of whole texts: "24" is not found in "24
        // questions", and "A|B" is found only if B comes right after A.
        foreach (string text in a_Texts)
            Assert.True(Page.Contains($"|{text}|"), $"'{text}' is not in {Page}");
    }

    /// <summary>
    /// Presses a button in the row whose name starts with the given text. The first such row
    /// counts, so the text must be long enough to tell rows apart. An empty button text finds a
    /// button without a caption.
    /// </summary>
    void PressBeside(string a_Row, string a_Button)
    {
        FrameLoop.Run(.5f);
        Text name = Popup
            .Owner.AllBelow<Text>()
            .First(a_Text => a_Text.Owner.Name == "NameText" && a_Text.Value.StartsWith(a_Row));
        SceneObject row = name.Owner;
        // Climbs from the name to the object directly below "Rows", which holds the whole row and
        // so also its buttons.
        while (row.Parent!.Name != "Rows")
            row = row.Parent;
        // Rows further down may be outside the visible part, where a press would miss them.
        row.Above<Scroll>()!.Reveal(row.Rect!);
        FrameLoop.Run(.1f);
        Press(row.AllBelow<Button>().First(a_Other => a_Other.Text == a_Button));
    }

    /// <summary>The angle is clockwise from the top; the radius is a share of half the chart's width.</summary>
    static void TapDonut(float a_Degrees, float a_Radius)
    {
        FrameLoop.Run(.5f);
        Rect donut = Popup.Owner.Below<UICompositeRadial>()!.Owner.Rect!;
        (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(a_Degrees));
        // Sine goes to x and cosine to y, so 0 degrees points up and 90 to the right. For 240
        // degrees and a radius of .65 on a chart 200 wide, the offset is about (-56, -33) before
        // scaling, which is on the ring at the lower left.
        Tap(donut.ScreenCentre + new System.Numerics.Vector2(sin, cos) * a_Radius * donut.Area.Width / 2 * Interface.Scale);
    }

    /// <summary>
    /// One tour through all tabs, so that figures which belong together are checked against the
    /// same data.
    /// </summary>
    [Fact]
    public void EveryPageShowsWhatTheChildDid()
    {
        OpenMirasReports();
        Read("Fractions|Needs help|Help", "Numbers to 10,000|Excellent", "Numbers to 10,000|2 attempts|95% right");
        // There is no closing bar here, so the text may go on after the topic's name.
        Assert.Contains("|Needs help with|Fractions", Page);
        PressBeside("Fractions", "Help");
        Read("Recommended activities", "Open lesson");
        Press("BackButton");
        Press("Fractions");
        Read("Equivalent fractions|Needs help", "Adding and comparing|Needs help");
        PressBeside("Equivalent fractions", "Quizzes");
        // Three attempts of 6 questions make 18, with 1 + 2 + 3 = 6 right. These come back further
        // down as "6 of 18 right" and 33%.
        Read("18 questions attempted", "1 of 6 right|17%|83%", "2 of 6 right|33%|67%", "3 of 6 right|50%|50%");
        Choose("ChoiceDropdown", "Adding and comparing");
        Choose("FormatDropdown", "Absolute");
        // Absolute figures are right and wrong answers: 2 and 4 of 6. With the 18 above, the topic
        // has 24 questions and 8 right, as the Questions tab has to show.
        Read("6 questions attempted", "2 of 6 right|2|4");
        Press("BackButton");
        Press("BackButton");
        // The button in this row has no caption, hence the empty text.
        PressBeside("Numbers to 10,000, Adding", "");
        Read("Mixed practice", "Score", "8");
        Press("BackButton");
        Popup.Owner.Below<Scroll>()!.VerticalPosition = 0;
        Press("2 attempts");
        Choose("FormatDropdown", "Percentage");
        Read("Additional practice", "90%", "100%");

        // Lessons count as time, even in a topic without a quiz.
        Press("Time");
        // The shares are parts of 95 minutes: 25m 30s is 26.8% and shows as 27%, and 48s is 0.8%
        // and shows as 1%.
        Read("1h 35m", "Fractions|25m 30s|27%", "Measures|48s|1%", "Area and perimeter|2m 30s|3%", "Practices|15m 50s|17%");
        // The middle of the ring belongs to no topic, so this tap must leave the page as it is.
        TapDonut(0, 0);
        Read("1h 35m");
        // This tap lands on the slice for fractions and opens its parts, which add up to the
        // topic's time: 20m 30s + 5m = 25m 30s.
        TapDonut(240, .65f);
        Read("Equivalent fractions|20m 30s", "Adding and comparing|5m");

        Press("Questions");
        Read("132|questions\n75% right", "Fractions|24|8 (33%)|16 (67%)", "Practices|30|27 (90%)|3 (10%)");
        Press("Practices");
        Read("30 questions attempted", "Numbers to 10,000|19 of 20 right|95%|5%");
        Press("Totals");
        // 99 of 132 is the 75% of the Questions tab, and the 33 wrong answers are the rest.
        Read("1h 35m", "132 questions", "99 of 132 right|99|33");
        Choose("IntervalDropdown", "Weekly");
        Read("28m", "24 questions");

        // The list offers the quarter's topics, yet the way back stays in the chosen week.
        Press("Questions");
        Press("Fractions");
        Read("Equivalent fractions|6 of 18 right|33%|67%");
        Choose("ChoiceDropdown", "Dividing");
        Read("Mira has done no quiz on this topic in the last 7 days.");
        Press("BackButton");
        Read("24|questions\n33% right");

        Press("Overview");
        Read("Fractions|Needs help", "Shapes and graphs|Not started");
        // The other grade must bring its own topics, so Mira's topic has to disappear from the
        // page.
        Choose("Grade_Dropdown", "Grade 2");
        Read("Maths, grade 2");
        Assert.DoesNotContain(MIRAS_TOPIC, Page);
        // The totals are always those of the current grade.
        Press("Totals");
        Read("28m", "24 questions");
        Assert.DoesNotContain("|By topic|", Page);
        // Lena has learned too little for a report, so nothing of Mira's may be left on the page.
        Choose("Dropdown", "Lena");
        Read("Grade 1", "Insufficient Data");
    }

    /// <summary>
    /// Compares each reviewed question with the quiz that was played, then opens a lesson as the
    /// parent and checks that the child's time has not grown.
    /// </summary>
    [Fact]
    public void AReviewShowsTheChildsOwnAnswersAndAParentsLessonIsNotTheChildsTime()
    {
        OpenMirasReports();
        Press("Fractions");
        using TrackedEvents tracked = new();
        foreach ((string subtopic, string quiz) in new[] { ("Equivalent", "J-3.5.1-1"), ("Adding", "J-3.5.2-1") })
        {
            PressBeside(subtopic, "Quizzes");
            Read("Review");
            PressBeside("Attempt 1", "Review");
            CheckReview(m_Family.Quizzes[quiz]);
            Press("BackButton");
        }
        // Each of the two reviews must have been reported once with its duration. The pattern ">
        // 3f" matches only a float, so the type of the value is checked as well.
        Assert.Equal(
            2,
            tracked.Events.Count(a_Event =>
                a_Event.Name == "Report_View"
                && a_Event.Parameters["PageName"] is "ReviewByPackage"
                && a_Event.Parameters["Duration"] is > 3f
            )
        );

        PressBeside("Equivalent", "Help");
        Read("Open lesson");
        // There is a single recommendation here, so a button for all of them would have no use.
        Assert.DoesNotContain("|All activities|", Page);
        Press("Open lesson");
        Press("StartButton");
        FrameLoop.Run(5);
        PressKey(Key.Escape);
        Press("Time");
        Choose("IntervalDropdown", "Monthly");
        // The same figures as before the lesson: the time the parent spent in it must not be added
        // to Mira's.
        Read("Fractions|25m 30s|27%");
    }

    [Fact]
    public void ARecommendedVideoLeadsBackToTheRecommendationsEvenIfItIsMissing()
    {
        OpenMirasReports();
        ScolaUser mira = Children.Single(a_Child => a_Child.userName == "Mira");
        string row = $$"""
            {"learningObjective":"O","learningObjectiveDesc":"Halves","type":"LE","url":"{{Servers.Http.Address}}/halves.mp4"}
            """;
        // The reply has to carry Mira's own ID, because a reply that names another user is treated
        // as a failed report.
        string reply = $$"""{"userName":"{{mira.id}}","grade":"3","subject":"8","topic":"3.5","recommendations":[{{row}}]}""";
        Servers.Http.Faults.Set("/report/recommendationsbytopic", new() { Reply = reply });
        PressBeside("Fractions", "Help");
        Read("1. Halves", "Watch video");
        Press("Watch video");
        Press("StartButton");
        Press("Finish");
        // The video's session has to end first, since only then can the page with the
        // recommendations be back.
        WaitFor(() => !Content.IsSessionRunning);
        Read("1. Halves");
    }

    [Fact]
    public void SeveralRecommendedActivitiesAreAlsoOfferedInOneList()
    {
        OpenMirasReports();
        ScolaUser mira = Children.Single(a_Child => a_Child.userName == "Mira");
        string asked = $$"""
            "userName":"{{mira.id}}","grade":"3","subject":"8","topic":"3.5","subTopic":"3.5.1","package":"J-3.5.1-3"
            """;
        const string ROWS = """
            {"learningObjective":"O","learningObjectiveDesc":"Halves","type":"GL","url":"http://a/b.xml","sequence":"1"},
            {"learningObjective":"P","learningObjectiveDesc":"Thirds","type":"GL","url":"http://a/c.xml","sequence":"2"}
            """;
        // Both reports get the same reply. Of the three braces at the start, the first belongs to
        // the JSON and the other two open the inserted value.
        foreach (string report in new[] { "learningbysubtopicdetails", "recommendationsbysubtopic" })
            Servers.Http.Faults.Set("/report/" + report, new() { Reply = $$"""{{{asked}},"recommendations":[{{ROWS}}]}""" });
        Press("Fractions");
        PressBeside("Equivalent", "Help");
        // This button is offered because there are two activities; the page behind it must list
        // both in their sequence.
        Press("All activities");
        Read("Recommended activities", "1. Halves", "2. Thirds");
    }

    /// <summary>
    /// Opens each of the 6 answers in the review and compares it with the played quiz. It has to
    /// start on the score page and leaves the review at the end.
    /// </summary>
    void CheckReview(ScolaQuiz a_Played)
    {
        WaitFor(() => Shows($"Score: {a_Played.numCorrectAnswers}/6"));
        List<ScolaQuestion> reviewed = ((QuizContent)Content.CurrentContent!).quiz!.GetAnsweredQuestions();
        Assert.Equal(6, reviewed.Count);
        foreach ((int index, ScolaQuestion question) in reviewed.Index())
        {
            // Goes by identifier and not by position. Single also fails if a question is missing
            // or appears twice.
            ScolaQuestion played = a_Played.GetAnsweredQuestions().Single(a_Other => a_Other.identifier == question.identifier);
            Assert.Equal(played.areAnswersCorrect, question.areAnswersCorrect);
            WaitFor(() => FindButton("ReviewButton") != null);
            FrameLoop.Run(.5f);
            // The answer buttons stand in the order of the reviewed questions, so the index finds
            // the right one.
            Press(Content.Owner.AllBelow<QuizUIAnswerButton>().ElementAt(index).Owner.Below<Button>()!);
            WaitFor(() => Shows("Solution"));
            if (played is ScolaQuestionFIB blanks)
            {
                // A blank can consist of several fields, as in a fraction. Their texts are joined
                // with "_", so 3 and 4 become "3_4", the form in which the played answers are
                // kept.
                IEnumerable<string> shown = Content
                    .Owner.AllBelow<QuizBlank>()
                    .Select(a_Blank => string.Join('_', a_Blank.Fields.Select(a_Field => a_Field.Text)));
                Assert.Equal(blanks.Answers.Values, shown);
            }
            else
            {
                Assert.Equal(((ScolaQuestionMC)played).choiceId, ((ScolaQuestionMC)question).choiceId);
            }
            // Returns to the score page, where the button for the next question is.
            Press("FinishReviewButton");
        }
        Press("ContinueButton");
    }

    /// <summary>
    /// Delays one child's report and chooses another child meanwhile. This is done both ways, so
    /// that the late reply once brings Mira's topic and once comes while her page is open.
    /// </summary>
    [Fact]
    public void ALateReplyNeverShowsUnderAnotherNameOrAfterClosing()
    {
        OpenMirasReports();
        foreach (string slowChild in new[] { "Benjamin", "Mira" })
        {
            string next = slowChild == "Mira" ? "Benjamin" : "Mira";
            // Starts from a third child, so that choosing the slow one is a real change and sends
            // a request.
            Choose("Dropdown", "Lena");
            Read("Insufficient Data");
            // Only the first request is slow. The next child's reply therefore comes first and the
            // slow one arrives after it.
            Servers.Http.Faults.Set("/report/learningpractices", new() { Delay = TimeSpan.FromSeconds(2), Times = 1 });
            Choose("Dropdown", slowChild);
            // The condition is never true, so this runs for the full time and lets the slow
            // request set out before the next choice.
            FrameLoop.RunUntil(() => false, .3f);
            Choose("Dropdown", next);
            Read(next, next == "Mira" ? "1h 35m" : "54s");
            string page = Page;
            // Waits longer than the 2 seconds of delay. The frames after it give the late reply
            // its chance to be handled, and the page must stay exactly the same.
            Thread.Sleep(2200);
            FrameLoop.Run(1);
            Assert.Equal(next == "Mira", Page.Contains(MIRAS_TOPIC));
            Assert.Equal(page, Page);
        }

        Servers.Http.Faults.Set("/report/overview", new() { Delay = TimeSpan.FromSeconds(1) });
        Press("Overview");
        PressKey(Key.Escape);
        // The reply arrives after the popup has been closed. It must not open it again, and the
        // next opening has to work as usual.
        Thread.Sleep(1200);
        FrameLoop.Run(1);
        Assert.False(Popup.Active);
        Press("Reports");
        WaitFor(() => Popup.Active);
        Read("Progress so far");
    }

    /// <summary>
    /// Tries an error status with an empty body, JSON that breaks off and a reply meant for another
    /// user. All three have to end in the same message.
    /// </summary>
    [Fact]
    public void AFailedRequestSaysSoAndCanBeRepeated()
    {
        OpenMirasReports();
        (string Tab, string Report, Fault Fault, string Figure)[] cases =
        [
            ("Questions", "questionsattempted", new() { HttpStatus = 500, EmptyBody = true }, "132"),
            ("Totals", "timenquestions", new() { Reply = "{\"userName\":" }, "132 questions"),
            ("Overview", "overview", new() { Reply = """{"userName":"other","overview":[]}""" }, MIRAS_TOPIC),
        ];
        foreach ((string tab, string report, Fault fault, string figure) in cases)
        {
            // The fault holds for one request only, so "Try again" gets the real report.
            Servers.Http.Faults.Set($"/report/{report}", fault with { Times = 1 });
            Press(tab);
            Read("Report Not Available");
            // Old figures must not stay on the page beside the message.
            Assert.DoesNotContain(MIRAS_TOPIC, Page);
            Press("Try again");
            Read(figure);
        }

        Press("Progress");
        Press("Fractions");
        PressBeside("Adding", "Quizzes");
        string childId = Children.Single(a_Child => a_Child.userName == "Mira").id;
        // Well formed and for the right child, but without any answers in its results, so there is
        // nothing to review.
        string withoutAnswers = $$"""
            {"userName":"{{childId}}","package":"J-3.5.2-1","results":[{"date":"2020-01-01","score":33,"test":"T","result":"R",
            "url":"{{Servers.Http.Address}}/quizzes/J-3.5.2-1.zip","results":"<questestinterop/>"}]}
            """;
        foreach (
            Fault fault in new Fault[]
            {
                new() { ErrorCode = 500 },
                new() { Reply = withoutAnswers },
            }
        )
        {
            Servers.Http.Faults.Set("/report/reviewbypackage", fault);
            Press("Review");
            WaitFor(() => Shows("No Content Found"));
            Press("Okay");
            // The list of attempts has to be usable again, both for the next round and for a
            // parent who closes the message.
            WaitFor(() => FindButton("Review") != null);
            Assert.False(Content.IsSessionRunning);
        }
    }

    [Fact]
    public void AQuizWhoseQuestionsHaveChangedSinceOffersNoReview()
    {
        OpenMirasReports();
        string childId = Children.Single(a_Child => a_Child.userName == "Mira").id;
        // One number serves as attempt, day and count of right answers: Attempt(2, false) has 2
        // right and 4 wrong and cannot be reviewed. The percentages stay at 50, as nothing here
        // reads them.
        string Attempt(int a_Right, bool a_IsReviewable) =>
            $$"""
                {"package":"J-3.5.2-{{a_Right}}","date":"2026-01-0{{a_Right}}","rating":2,"correct":{{a_Right}},"wrong":{{6
                    - a_Right}},"total":6,
                "correct_percentage":50,"wrong_percentage":50,"reviewable":{{(a_IsReviewable ? "true" : "false")}}}
                """;
        Press("Progress");
        Press("Fractions");
        Servers.Http.Faults.Set(
            "/report/questionsattempted",
            new()
            {
                Reply = $$"""
                {"userName":"{{childId}}","grade":"3","subject":"8","startDate":"2026-01-01","endDate":"2026-01-31",
                "attempts":[{{Attempt(1, true)}},{{Attempt(2, false)}}]}
                """,
            }
        );
        PressBeside("Adding", "Quizzes");
        Read("1 of 6 right", "2 of 6 right");
        // There are two attempts but only the first is reviewable, so exactly one button may be
        // there. Reading both scores first makes sure that both rows are shown.
        Assert.Single(Popup.Owner.AllBelow<Text>(), a_Text => a_Text.Value == "Review");
    }

    [Fact]
    public void AParentWithoutChildrenOrWithoutTheirProfileIsToldWhyThereIsNoReport()
    {
        Start();
        Until(() => IsAtMainMenu);
        ScolaUser parent = LearningFamily.RegisterParent("Peter55");
        SignIn("Peter55");
        EnterParentsMenu();
        Press("Reports");
        WaitFor(() => Popup.Active);
        Read("No Children Yet");
        Press("PanelClose");

        ScolaUser child = LearningFamily.AddChild(parent, "Oskar", "2");
        // Gives the signed-in parent the child without its profile, so the popup has to ask the
        // server for the grade.
        ScolaServerManager.GetCurrentUser()!.SetChildren([new(child.id, child.userName, "", "", "", ScolaUserType.child)]);
        // The first request for the profile fails and the second succeeds, so the grade is unknown
        // until "Try again" is pressed.
        Servers.Http.Faults.Set("userprofile", new() { ErrorCode = 500, Times = 1 });
        WaitFor(() => !Popup.Active);
        Popup.Open();
        Read("Oskar", "Grade Not Known");
        Press("Try again");
        Read("Grade 2", "Insufficient Data");
    }

    [Fact]
    public void AChildReadsItsOwnReportsEvenIfItsParentCannotBeLoaded()
    {
        OpenMirasReports();
        Press("PanelClose");
        WaitFor(() => !Popup.Active);
        // The child is looked up before the current user changes, so Children still means the
        // parent's children here.
        ScolaServerManager.SetCurrentUser(Children.Single(a_Child => a_Child.userName == "Mira"));
        Servers.Http.Faults.Set("parent", new() { ErrorCode = 500 });
        Popup.Open();
        WaitFor(() => Shows("Error getting Parent"));
        Press("Okay");
        Press("Time");
        Read("Mira", "1h 35m");
        // A child has no one else to choose, so the list of children must be absent.
        Assert.Null(FindButton("Dropdown"));
        Press("PanelClose");
        WaitFor(() => !Popup.Active);
        DashboardPopup.Instance!.Open();
        WaitFor(() => FindButton("Subtopics") != null && Shows(MIRAS_TOPIC));
        // The chain is null only if neither the list nor one of the two arrows is found.
        Assert.Null(FindButton("Dropdown") ?? FindButton("LeftArrowButton") ?? FindButton("RightArrowButton"));
    }

    [Fact]
    public void ChildListsShareTheirChoiceAndTellNamesakesApart()
    {
        Start();
        Until(() => IsAtMainMenu);
        ScolaUser parent = new("p", "Parent", "", "", "", ScolaUserType.parent);
        ScolaServerManager.SetCurrentUser(parent);
        List<string> reported = [];
        // Makes a new list for the given children. Name and ID are the same, so the recorded IDs
        // can be read as names.
        DropDown OpenList(params string[] a_UserNames)
        {
            parent.SetChildren([.. a_UserNames.Select(a_Name => new ScolaUser(a_Name, a_Name, "", "", "", ScolaUserType.child))]);
            // The first three letters serve as the profile's name: Sam1 and Sam2 both become "Sam"
            // and have to be shown by user name, while Ann1 can be shown as "Ann".
            foreach (ScolaUser child in Children)
                child.SetProfile(new(child.userName[..3]));
            ChildSelectionDropdown list = Templates.Make<ChildSelectionDropdown>(Interface.Above);
            // Listens before Init, because Init itself reports the first choice.
            list.OnChildSelectionChangedE += a_Child => reported.Add(a_Child.id);
            list.Init();
            return list.Owner.Below<DropDown>()!;
        }

        DropDown first = OpenList("Ann1", "Sam1", "Sam2");
        Assert.Equal(["Ann", "Sam1", "Sam2"], first.Choices);
        first.Chosen = 2;
        // A list without children reports nothing and must not make the others forget the choice.
        OpenList();
        OpenList("Ann1", "Sam2");
        OpenList("Sam1", "Ann1");
        // The first list starts with Ann1, then Sam2 is chosen. The next list with children takes
        // over Sam2. The last one does not have Sam2, so it falls back on its first child, Sam1.
        Assert.Equal(["Ann1", "Sam2", "Sam2", "Sam1"], reported);
    }
}
