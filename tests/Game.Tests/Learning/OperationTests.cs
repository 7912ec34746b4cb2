/*
 * Runs a table of client operations through good, broken and malformed replies and checks that
 * each ends in exactly one callback. The table maps a fault switch of the local server to a
 * delegate that starts the operation; OneShot, InJourney and Report adapt the client's different
 * callback shapes to that delegate. Both theories that use the table take their child from Family,
 * which registers a child and a parent once and caches them in a static field. Further tests cover
 * the time limits for a silent server and the name that a parent's single sign-on needs.
 */
using Pobbles.Servers;

namespace Pobbles.Game.Tests;

/// <summary>Tests every operation with a good reply from the local server and with each kind of failure.</summary>
public sealed class OperationTests(LearningServer a_Server) : LearningTest(a_Server)
{
    /// <summary>
    /// Marks error texts, so that Run can return either outcome as one string and the assertions
    /// can still tell them apart.
    /// </summary>
    const string FAILED = "failed: ";

    /// <summary>How to call each operation, keyed by its fault switch. The call returns its result or its error as text.</summary>
    delegate void Ask(ScolaUser a_Child, Action<object?> a_OnGood, Action<string> a_OnBad);

    /// <summary>
    /// Adapts calls that have a single callback for both outcomes. The response is sorted into good
    /// or bad here, so the tests see the same two callbacks as for the other calls.
    /// </summary>
    static Ask OneShot(Func<ScolaUser, ScolaServerCallback, ScolaServerRequest> a_Send) =>
        (a_Child, a_OnGood, a_OnBad) =>
            a_Send(
                a_Child,
                (_, a_Response) =>
                {
                    // A refusal to resend the email arrives as a response whose Failed is false,
                    // so its Result has to be checked too; without that branch a refusal would
                    // count as good. The order matters, as a failed response carries its text in
                    // Error and a refusal in Message.
                    if (a_Response.Failed)
                        a_OnBad(a_Response.Error);
                    else if (a_Response is ScolaServerResponse_ResendEmailVerification { Result: false } refusal)
                        a_OnBad(refusal.Message);
                    else
                        a_OnGood(a_Response);
                }
            );

    /// <summary>
    /// Adapts calls that need a real topic and subtopic. It first loads the child's journey and
    /// starts the operation under test from that callback, so one run makes two requests. If the
    /// journey cannot be loaded, that error ends the run through a_OnBad and a_Send is never
    /// called.
    /// </summary>
    static Ask InJourney(Func<ScolaUser, ScolaTopic, ScolaSubtopic, ScolaServerCallback, ScolaServerRequest> a_Send) =>
        (a_Child, a_OnGood, a_OnBad) =>
            ScolaServerManager.GetUserTopicsAndSubtopics(
                a_Child.id,
                a_Journey =>
                {
                    // The first entry of each level is used, so the server's journey must have at
                    // least one subject, one topic in it and one subtopic in that.
                    ScolaTopic topic = a_Journey.subjects[0].topics[0];
                    OneShot((a_User, a_Callback) => a_Send(a_User, topic, topic.subtopics[0], a_Callback))(
                        a_Child,
                        a_OnGood,
                        a_OnBad
                    );
                },
                a_OnBad
            );

    /// <summary>
    /// Asks about the child's grade 2, the grade that SignInNewChild registers by default. If that
    /// default changes, this has to follow, as reports about another grade are refused.
    /// </summary>
    static Ask Report(Func<ChildReportQuestion, ScolaServerCallback, ScolaServerRequest> a_Send) =>
        OneShot((a_Child, a_Callback) => a_Send(new(a_Child, "2") { Interval = ReportInterval.monthly }, a_Callback));

    /// <summary>
    /// Each key names the test case and is also the switch under which the fault is set; {id} in a
    /// key stands for the child's id and is filled in before the switch is set. Names come from
    /// NewName inside the lambdas, so each run registers a fresh one. This matters because one test
    /// runs the same entry many times. Entries must leave the shared child usable: the password is
    /// changed to the same password, for example. Operations with separate good and bad callbacks
    /// are called directly, the others through an adapter.
    /// </summary>
    static readonly Dictionary<string, Ask> s_Operations = new()
    {
        ["login"] = (c, good, bad) =>
            ScolaServerManager.Login(c.userName, Password, null, null, null, default, good, a_Response => bad(a_Response.Error)),
        ["forgetpassword"] = (c, good, bad) => ScolaServerManager.ForgotPassword(c.userName, good, bad),
        ["loginwithqc"] = OneShot(
            (c, a) => ScolaServerManager.LoginParentUserViaQuentaConnect(NewName(), Password, "p@example.org", true, true, a)
        ),
        ["registration"] = (c, good, bad) => ScolaServerManager.RegisterChildUser(NewName(), Password, "3", good, bad),
        ["stu_regist_by_parent"] = OneShot(
            (c, a) => ScolaServerManager.RegisterUserbyParent(NewName(), Password, "", c.Parent!.id, a)
        ),
        ["ssoregistration"] = OneShot(
            (c, a) =>
                ScolaServerManager.ParentSSORegistration(
                    "",
                    "Mum",
                    $"{NewName()}@example.org",
                    Password,
                    "",
                    default,
                    true,
                    true,
                    true,
                    false,
                    a
                )
        ),
        ["resendmailverify"] = OneShot((c, a) => ScolaServerManager.ResendEmailVerification(c.userName, a)),
        ["pcheckusername"] = (c, good, bad) => ScolaServerManager.CheckUserNameExists(c.userName, a => good(a), bad),
        ["pcheckemailvalid"] = (c, good, bad) => ScolaServerManager.CheckEmailValid("new@example.org", a => good(a), bad),
        ["grade"] = (c, good, bad) => ScolaServerManager.GetGradesList(good, bad),
        ["country"] = (c, good, bad) => ScolaServerManager.GetCountryList(good, bad),
        ["gradehistory"] = OneShot((c, a) => ScolaServerManager.GetUserExistingGrade(c, c.id, a)),
        ["changegrade"] = (c, good, bad) => ScolaServerManager.ChangeGrade(c.id, "4", good, bad),
        ["getssotoken"] = OneShot((c, a) => ScolaServerManager.GetSSOToken(c.userName, Password, a)),
        ["changepwd"] = OneShot((c, a) => ScolaServerManager.ChangePassword(c, c.userName, Password, Password, null, a)),
        ["changeemail"] = (c, good, bad) => ScolaServerManager.ChangeEmail(c.id, $"{NewName()}@example.org", c.token, good, bad),
        ["userprofile"] = OneShot((c, a) => ScolaServerManager.GetUserProfile(c, c.id, a)),
        ["update"] = OneShot((c, a) => ScolaServerManager.SaveUserProfile(c.id, c.token, new("Zoe", "A"), a)),
        ["/user/show"] = (c, good, bad) => ScolaServerManager.GetUserSettings(c.id, good, bad),
        ["/user/lock/{id}"] = OneShot((c, a) => ScolaServerManager.SaveUserSettings(c.id, new(), a)),
        ["/user/social/{id}"] = OneShot((c, a) => ScolaServerManager.ChangeAUserSetting(c.id, "social", "false", a)),
        ["parentchildrel"] = (c, good, bad) => ScolaServerManager.SetParentChildRelationship(c.Parent!.id, c.id, good, bad),
        ["childlist"] = OneShot((c, a) => ScolaServerManager.GetChildrenRegisteerdToParent(c.Parent!.id, a)),
        ["parent"] = (c, good, bad) => ScolaServerManager.GetParentOfChild(c, good, bad),
        ["pcreldelete"] = OneShot((c, a) => ScolaServerManager.DeleteParentChildRelationship(c.Parent!.id, c.id, a)),
        ["search"] = (c, good, bad) => ScolaServerManager.FindUser(c.userName, good, bad),
        ["/user/gifts/show"] = (c, good, bad) => ScolaServerManager.GiftsShow(c, good, bad),
        ["/user/gifts/{id}"] = (c, good, bad) => ScolaServerManager.GiftsClaim(c, "1", true, () => good("claimed"), bad),
        ["/system/avatar/list"] = (c, good, bad) => ScolaServerManager.ScolaServerRequest_GetAvatarsList(good, bad),
        ["/credit/show"] = (c, good, bad) => ScolaServerManager.GetKQCreditsBalance(good, bad),
        ["/credit/consume/{id}"] = (c, good, bad) => ScolaServerManager.ConsumeKQCredits(1, "message", "label", good, bad),
        ["/credit/award/explore"] = (c, good, bad) => ScolaServerManager.AwardKQCreditsExplore(good, bad),
        ["/credit/award/quiz"] = (c, good, bad) => ScolaServerManager.AwardKQCreditsQuiz(good, bad),
        ["/multiplayer/show"] = (c, good, bad) => ScolaServerManager.GetNextInvasion(good, bad),
        ["/tournament/show"] = (c, good, bad) => ScolaServerManager.GetTournamentStatus(good, bad),
        ["/tournament/leaderboard/show"] = (c, good, bad) => ScolaServerManager.GetTournamentLeaderboard(good, bad),
        ["/tournament/accumulator/user/show"] = (c, good, bad) => ScolaServerManager.GetUserGlimraPoints(good, bad),
        ["/tournament/glimra/linked-parents"] = (c, good, bad) => ScolaServerManager.LinkedParentRewards(c, good, bad),
        ["/leaderboard/weekly/show"] = (c, good, bad) => ScolaServerManager.GetLeaderboards(good, bad),
        ["/leaderboard/b2b/show"] = (c, good, bad) => ScolaServerManager.GetB2BLeaderboard(3, "NoClass", good, bad),
        ["/multiplayer/leaderboard/show"] = (c, good, bad) => ScolaServerManager.GetMultiplayerLeaderboard(good, bad),
        ["/point/glimra/show"] = (c, good, bad) => ScolaServerManager.GetGlimraLeaderboard(3, 12, good, bad),
        [ActionEndpoint.PATH] = (c, good, bad) => ScolaServerManager.GetClassListBySchoolGrade("", "2", good, bad),
        ["/quizzes/J-2.2.1-1.zip"] = OneShot(
            (c, a) => ScolaServerManager.GetQuizContent($"{Deployment.LearningServer}/quizzes/J-2.2.1-1.zip", "{J}", a)
        ),
        ["/lessons/L-2.2.1-1/lesson.xml"] = OneShot(
            (c, a) => ScolaServerManager.GetGuidedLearningContent($"{Deployment.LearningServer}/lessons/L-2.2.1-1/lesson.xml", a)
        ),
        ["/learningjourney/show"] = (c, good, bad) => ScolaServerManager.GetQuizOrInterventionURL(good, bad),
        ["/learningjourney/subtopic/show"] = (c, good, bad) => ScolaServerManager.GetUserTopicsAndSubtopics(c.id, good, bad),
        ["/system/learningobjective"] = OneShot((c, a) => ScolaServerManager.GetFullLearningObjectivesList(c.id, "2", a)),
        ["/system/sendmail"] = OneShot((c, a) => ScolaServerManager.EmailTestReport("subject", "content", a)),
        ["/learningactivity/valo/show"] = (c, good, bad) => ScolaServerManager.GetLearningActivitiesVALOList(good, bad),
        ["/learningactivity/topical/playstore"] = (c, good, bad) => ScolaServerManager.GetTopicalActivitiesList(good, bad),
        ["/learninglocker/statements"] = (c, good, bad) => ScolaServerManager.SendSeenInterventionContent("{A}", 5, good, bad),
        ["/learningactivity/show"] = (c, good, bad) =>
            ScolaServerManager.GetLearningActivitiesVALOList(
                a_List => OneShot((_, a) => ScolaServerManager.GetLearningActivityURL(a_List[0].code, a))(c, good, bad),
                bad
            ),
        ["/learningactivity/topical/show"] = (c, good, bad) =>
            ScolaServerManager.GetTopicalActivitiesList(a => ScolaServerManager.GetTopicalActivityURL(a[0].code, good, bad), bad),
        ["/learningjourney/topic/toggle/{id}"] = InJourney(
            (c, t, s, a) => ScolaServerManager.ToggleTopicStatus(c.id, "2", t.subjectId, t.id, false, a)
        ),
        ["/learningjourney/subtopic/toggle/{id}"] = InJourney(
            (c, t, s, a) => ScolaServerManager.ToggleSubtopicStatus(c.id, "2", t.subjectId, t.id, s.id, false, a)
        ),
        ["/learningjourney/topic/reassess/{id}"] = InJourney(
            (c, t, s, a) => ScolaServerManager.ReAssessTopic(c.id, "2", t.subjectId, t.id, true, a)
        ),
        ["/learningjourney/subtopic/reassess/{id}"] = InJourney(
            (c, t, s, a) => ScolaServerManager.ReAssessSubtopic(c.id, "2", t.subjectId, t.id, s.id, true, a)
        ),
        ["/learningjourney/recommendation/show"] = InJourney(
            (c, t, s, a) => ScolaServerManager.GetRecommendationForSubTopic(c.id, "2", t.subjectId, t.id, s.id, a)
        ),
        ["/learningjourney/report/show"] = InJourney(
            (c, t, s, a) => ScolaServerManager.GetSubtopicReport(c.id, "2", t.subjectId, t.id, s.id, a)
        ),
        ["/learningjourney/report/email/{id}"] = OneShot((c, a) => ScolaServerManager.EmailSubtopicReport(c.id, "1", a)),
        ["/report/overview"] = Report(ScolaServerManager.GetChildReport_Overview),
        ["/report/learningpractices"] = Report(ScolaServerManager.GetChildReport_LearningPractices),
        ["/report/timenquestions"] = Report(ScolaServerManager.GetChildReport_TimeAndQuestions),
        ["/report/learningbytopic"] = Report(ScolaServerManager.GetChildReport_LearningByTopic),
        ["/report/learningbysubtopic"] = Report(ScolaServerManager.GetChildReport_LearningBySubtopic),
        ["/report/learningbysubtopicdetails"] = Report(ScolaServerManager.GetChildReport_LearningBySubtopicDetails),
        ["/report/recommendationsbytopic"] = Report(ScolaServerManager.GetChildReport_RecommendationsByTopic),
        ["/report/recommendationsbysubtopic"] = Report(ScolaServerManager.GetChildReport_RecommendationsBySubtopic),
        ["/report/questionsattempted"] = Report(ScolaServerManager.GetChildReport_QuestionsAttemptedBySubject),
        ["/report/questionsattemptedbytopic"] = Report(ScolaServerManager.GetChildReport_QuestionsAttemptedByTopic),
        ["/report/practices"] = Report(ScolaServerManager.GetChildReport_Practices),
        ["/report/timespent"] = Report(ScolaServerManager.GetChildReport_TimeSpentBySubject),
        ["/report/timespentbytopic"] = Report(ScolaServerManager.GetChildReport_TimeSpentByTopic),
        ["/report/timespentbysubtopic"] = Report(ScolaServerManager.GetChildReport_TimeSpentBySubtopic),
        ["/report/reviewbypackage"] = Report(ScolaServerManager.GetChildReport_ReviewByPackage),
        ["/report/additionalpractices"] = Report(ScolaServerManager.GetChildReport_AdditionalPractices),
        ["/report/premiumpractices"] = Report(ScolaServerManager.GetChildReport_TopicalExercises),
    };

    /// <summary>These leave parsing to their callers, or treat an unreadable reply as "no".</summary>
    static readonly string[] s_Unread =
    [
        "forgetpassword",
        "pcheck",
        "search",
        ActionEndpoint.PATH,
        "/user/gifts/{id}",
        "/credit/",
        "/tournament/show",
        "/tournament/leaderboard/",
        "/tournament/accumulator/",
        "/leaderboard/",
        "/multiplayer/leaderboard/",
        "/point/",
        "/learninglocker/",
        "/lessons/",
    ];

    /// <summary>
    /// Gives one test case for each key, so a new entry in the table is tested without further
    /// changes. If the new operation does not report a server error as a failure, its key also
    /// needs a matching prefix in s_Unread.
    /// </summary>
    public static TheoryData<string> Operations => [.. s_Operations.Keys];

    /// <summary>
    /// Static because xUnit creates a new test object for each case, while the fixture's server,
    /// which knows this child, lives as long as the class's tests run.
    /// </summary>
    static ScolaUser? s_Family;

    /// <summary>A child with a parent, shared by all operations; none removes what another needs.</summary>
    static ScolaUser Family()
    {
        if (s_Family != null)
        {
            // Dispose signed the user out after the previous case, so the cached child has to
            // become the current user again.
            ScolaServerManager.SetCurrentUser(s_Family);
            return s_Family;
        }
        // The parent logs in before the child is created, because SignInNewChild makes its child
        // the current user and the operations are to run as the child.
        ScolaServerResponse parent = Response(a =>
            ScolaServerManager.LoginParentUserViaQuentaConnect(NewName(), Password, "", false, true, a)
        );
        ScolaUser child = SignInNewChild();
        // Must come before the next call and before any table entry that reads c.Parent, as they
        // all use the parent's id without a null check.
        child.SetParentScolaUser(Assert.IsType<ScolaServerResponse_UserLoginRegisQC>(parent).scolaUser);
        Answer<object>(a => ScolaServerManager.SetParentChildRelationship(child.Parent!.id, child.id, a, a));
        // The returned response is not needed: the call also writes the profile into the child it
        // is given.
        Response(a => ScolaServerManager.GetUserProfile(child, child.id, a));
        Answer<object>(a =>
            ScolaServerManager.GetUserSettings(
                child.id,
                a_Settings =>
                {
                    // The settings are put into the child before the answer is passed on, so they
                    // are in place when Answer returns. They carry the token that credit replies
                    // replace.
                    child.SetUserSettings(a_Settings);
                    a(a_Settings);
                },
                a
            )
        );
        // The cache is filled only after the last step. If an earlier one throws, the next case
        // starts again with new names instead of using a half-prepared family.
        return s_Family = child;
    }

    /// <summary>
    /// Sends one operation through four stages: a slow good reply, transport and status failures,
    /// an error reported by the server, and replies that are malformed or have an unexpected shape.
    /// The stages differ in how much they expect: the first three check the outcome, the last only
    /// that there is one.
    /// </summary>
    [Theory]
    [MemberData(nameof(Operations))]
    public void AnswersOnceWhateverHappens(string a_Operation)
    {
        ScolaUser child = Family();
        // Folds both callbacks into one text. Answer fails the test when no callback comes or a
        // second one follows, so each use of Run checks that, even where its result is ignored.
        string Run() => Answer<string>(a_End => s_Operations[a_Operation](child, a => a_End($"{a}"), a => a_End(FAILED + a)));

        // The good run gets a delay of 30 ms and one byte per segment, so it also shows that a
        // reply arriving in pieces is put together before it is read.
        Server.Faults.Set("*", new() { Delay = TimeSpan.FromMilliseconds(30), OneBytePerSegment = true });
        string good = Run();
        // The local server sends no email and reports that.
        Assert.Equal(a_Operation is "/learningjourney/report/email/{id}" or "/system/sendmail", good.Contains(FAILED));
        // Some operations pass the raw reply on as their result. An error handed over as a good
        // answer would not carry the prefix, but its JSON field would show up here.
        Assert.DoesNotContain("\"error", good);

        // Removes the delay and the splitting, so that the following runs meet only the fault set
        // for this operation.
        Server.Faults.Clear();
        foreach (
            Fault fault in new Fault[]
            {
                new() { CutConnection = true },
                new() { HttpStatus = 503, EmptyBody = true },
                new() { HttpStatus = 500, Reply = "{}" },
            }
        )
        {
            // The switch contains the real id: for a child with id 12, "/user/gifts/{id}" becomes
            // "/user/gifts/12". Keys without {id} stay as they are.
            Server.Faults.Set(a_Operation.Replace("{id}", child.id), fault);
            // No operation is exempt here, not even those in s_Unread: a cut connection or a
            // status of 500 is a failure even when the body is readable JSON such as {}.
            Assert.StartsWith(FAILED, Run());
        }

        Server.Faults.Set(a_Operation.Replace("{id}", child.id), new() { ErrorCode = 500 });
        // Failure is expected exactly when no prefix in s_Unread fits. "/credit/show" starts with
        // "/credit/", so it must end as good; "changegrade" fits none, so it must fail. An
        // operation that starts or stops reporting such errors therefore breaks this line until
        // the list is adjusted.
        Assert.Equal(!s_Unread.Any(a_Operation.StartsWith), Run().StartsWith(FAILED));

        // Some operations pass on or ignore the server's error, but all of them call back.
        foreach (
            string? reply in new[]
            {
                "",
                "sorry",
                "[]",
                "[7]",
                "{}",
                """{"results":{}}""",
                """{"results":[]}""",
                """{"error":{}}""",
                """{"error":7}""",
                """{"errors":[{}]}""",
                "null",
                "\"x\"",
            }
        )
        {
            Server.Faults.Set(a_Operation.Replace("{id}", child.id), new() { Reply = reply });
            // The text is not compared, because operations differ in what they make of such
            // replies. The check is the single callback that Answer insists on.
            Run();
        }
        // .NET prints the frames of a stack trace as " at Namespace.Type.Method", so a logged
        // exception with a trace through Pobbles code fails the test even if the operation called
        // back properly.
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains(" at Pobbles."));
    }

    /// <summary>
    /// Checks each operation's time limit from both sides. The second value is the limit, which
    /// differs between operations. Keys are used as switches unchanged here, so one that contains
    /// {id} would not match a real path.
    /// </summary>
    [Theory]
    [InlineData("/multiplayer/show", 20)]
    [InlineData("/learninglocker/statements", 20)]
    [InlineData("/report/overview", 20)]
    [InlineData("registration", 20)]
    [InlineData("userprofile", 100)]
    [InlineData("/quizzes/J-2.2.1-1.zip", 30)]
    public void NobodyWaitsForASilentServer(string a_Operation, float a_Seconds)
    {
        ScolaUser child = Family();
        // An hour is far beyond each limit, so only the client itself can end the request.
        Server.Faults.Set(a_Operation, new() { Delay = TimeSpan.FromHours(1) });
        List<string> ends = [];
        // Calls the table entry directly and not through Answer, which would wait for the end and
        // leave no chance to look at the list shortly before the limit.
        s_Operations[a_Operation](child, _ => ends.Add("good"), ends.Add);
        // With a limit of 20, a step of 18 and a short run of .1 must bring no callback; the next
        // step of 2 makes 20.1, after which the request must end.
        FrameLoop.Step(a_Seconds - 2);
        FrameLoop.Run(.1f);
        Assert.Empty(ends);
        FrameLoop.Step(2);
        FrameLoop.RunUntil(() => ends.Count > 0, 5);
        // Comparing the whole list checks the error text and that it came once; a good result
        // would have added "good" instead.
        Assert.Equal([ScolaServerManager.REQUEST_FAILED], ends);
    }

    /// <summary>
    /// With the name in the reply, the sign-in succeeds and hands over the session key. Without it,
    /// the same reply with user id and key must not give a sign-in response.
    /// </summary>
    [Theory]
    [InlineData("\"user_name\":\"Mum\",", "key")]
    [InlineData("", null)]
    public void AParentsSingleSignOnNeedsTheNameInTheReply(string a_NameField, string? a_SessionKey)
    {
        string reply = "{\"results\":{" + a_NameField + "\"user_id\":\"7\",\"login_session_id\":\"key\"}}";
        Server.Faults.Set("loginwithqc", new() { Reply = reply });
        Server.Faults.Set("/user/create", new() { Reply = "{}" });
        ScolaServerResponse response = Answer<ScolaServerResponse>(a_OnAnswer =>
            ScolaServerManager.LoginParentUserViaQuentaConnect(
                "Mum",
                Password,
                "",
                false,
                true,
                (_, a_Response) => a_OnAnswer(a_Response)
            )
        );
        // For any other type of response the cast gives null and so does the whole expression,
        // which is what the case without a name expects.
        Assert.Equal(a_SessionKey, (response as ScolaServerResponse_UserLoginRegisQC)?.LoginSessionKey);
    }
}
