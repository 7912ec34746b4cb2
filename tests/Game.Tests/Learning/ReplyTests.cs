/*
 * Feeds handwritten JSON, XML and damaged packages to the client, mostly through the local server,
 * and checks what the parsers make of them. A typical test sets a one-time reply, makes one call
 * and compares the result, often flattened into a string so that one theory covers both values and
 * error texts. Ask does this for calls with two callbacks, while Report and ReportOrFailure wrap
 * the reply in the fields that reports have in common. The tests share a static child with id 7,
 * whose profile and settings the constructor resets.
 */
using System.Text.Json;

namespace Pobbles.Game.Tests;

/// <summary>Tests the parsing of replies: normal ones, incomplete ones, and those with other value types.</summary>
public sealed class ReplyTests : LearningTest
{
    /// <summary>
    /// The id 7 recurs in the replies and in paths such as "/credit/consume/7"; replies about
    /// another user are refused or leave this child unchanged.
    /// </summary>
    static readonly ScolaUser s_Child = new("7", "Zoe", "", "session", "", ScolaUserType.child);

    public ReplyTests(LearningServer a_Server)
        : base(a_Server)
    {
        // Profile and settings are set anew for each case because tests change them through the
        // client: a profile reply replaces the grade, a credit reply the token.
        s_Child.SetProfile(new(a_GradeID: "3"));
        s_Child.SetUserSettings(new() { token = "old" });
        ScolaServerManager.SetCurrentUser(s_Child);
    }

    /// <summary>Returns the result or the error text for this reply.</summary>
    object Ask<T>(string a_Operation, string a_Reply, Action<Action<T>, Action<string>> a_Ask)
        where T : notnull
    {
        // The reply is valid for one request only and must be set before the call. Both callbacks
        // lead to the same answer, so the caller tells a result from an error by its type.
        Reply(a_Operation, a_Reply);
        return Answer<object>(a_OnAnswer => a_Ask(a_Answer => a_OnAnswer(a_Answer), a_OnAnswer));
    }

    /// <summary>
    /// IsType accepts only exactly T, so a failure response ends the test here; tests that expect
    /// an error use ReportOrFailure.
    /// </summary>
    T Report<T>(
        string a_Path,
        string a_Reply,
        Func<ChildReportQuestion, ScolaServerCallback, ScolaServerRequest> a_Ask,
        ChildReportQuestion? a_Question = null
    ) => Assert.IsType<T>(ReportOrFailure(a_Path, a_Reply, a_Ask, a_Question));

    ScolaServerResponse ReportOrFailure(
        string a_Path,
        string a_Reply,
        Func<ChildReportQuestion, ScolaServerCallback, ScolaServerRequest> a_Ask,
        ChildReportQuestion? a_Question = null
    )
    {
        // The leading fields repeat what the default question asks for, because a report about
        // something else is refused. a_Reply comes last on purpose: when a name occurs twice the
        // later value counts, so a test can override "grade":3 by passing "grade":"4". It must be
        // a list of JSON fields without outer braces, and not empty, or the comma before it would
        // break the JSON.
        Reply(
            $"/report/{a_Path}",
            $$"""{"userName":"7","grade":3,"subject":"8","frequency":"weekly","package":"P","startDate":"2026-01-02T03:04:05Z","endDate":"2026-02-01",{{a_Reply}}}"""
        );
        // The default question matches the fields above: grade 3, weekly, package P. A test that
        // passes its own question has to keep to the values it wants accepted.
        return Response(a_Callback =>
            a_Ask(
                a_Question
                    ?? new(s_Child, "3")
                    {
                        Interval = ReportInterval.weekly,
                        PackageID = "P",
                        ResponseCacheKey = "key",
                    },
                a_Callback
            )
        );
    }

    /// <summary>
    /// The text lists time limit, social, gameplay, practice, dashboard lock and token. Absent and
    /// null fields take defaults, so {} gives "0 True True False False " with an empty token.
    /// Booleans may be strings in any case and numbers may be strings, but a value that cannot be
    /// read, such as "soon", fails the whole reply and names the field.
    /// </summary>
    [Theory]
    [InlineData("{}", "0 True True False False ")]
    [InlineData("""{"lock":true}""", "0 True True False True ")]
    [InlineData("""{"timelimit":null,"social":null,"token":null}""", "0 True True False False ")]
    [InlineData(
        """{"timelimit":"30","social":"false","gameplay":false,"practice":"TRUE","token":5,"other":[]}""",
        "30 False False True False 5"
    )]
    [InlineData("""{"timelimit":"soon"}""", "Unable to parse string [soon] in response field [timelimit]!")]
    [InlineData("""{"errors":[{"code":"500","message":"Not now"}]}""", "Not now")]
    [InlineData("[]", "No content retrieved: Json response does not contain any data.")]
    public void Settings(string a_Reply, string a_Settings) =>
        Assert.Equal(
            a_Settings,
            Ask<ScolaUserSettings>(
                "/user/show",
                a_Reply,
                (a_OnGood, a_OnBad) => ScolaServerManager.GetUserSettings("7", a_OnGood, a_OnBad)
            ) switch
            {
                ScolaUserSettings s => $"{s.timelimit} {s.social} {s.gameplay} {s.practice} {s.dashboardLocked} {s.token}",
                var error => error,
            }
        );

    /// <summary>
    /// The first value is the tutorial argument. With "true" the count of remaining changes is
    /// lenient: absent gives -1, and the unreadable "x" gives 0. With an empty argument both are
    /// errors. A reply for user 8 is refused for its id, although it lacks the other fields as
    /// well.
    /// </summary>
    [Theory]
    [InlineData("", """{"results":{"user_id":7,"status":"True","grade_changes_left":2}}""", "True 2")]
    [InlineData(
        "",
        """{"results":{"user_id":"7","status":"true"}}""",
        "Response is missing field [grade_changes_left] in node [results]!"
    )]
    [InlineData("true", """{"results":{"user_id":"7","status":"true"}}""", "True -1")]
    [InlineData("true", """{"results":{"user_id":"7","status":"true","grade_changes_left":"x"}}""", "True 0")]
    [InlineData(
        "",
        """{"results":{"user_id":"7","status":"false","grade_changes_left":"x"}}""",
        "Unable to parse value [x] to int!"
    )]
    [InlineData("", """{"results":{"user_id":"8"}}""", "Retrieved User ID: [8] does not match requested User ID: [7].")]
    [InlineData("", """{"results":{"user_id":"7","status":"false","grade_changes_left":"0"}}""", "False 0")]
    public void ChangeOfGrade(string a_Tutorial, string a_Reply, string a_End)
    {
        // This one-time reply also serves as a probe. If the client calls the second service, the
        // reply is used up and Next returns null at the end; if it is still there, the service was
        // not called.
        Reply("/user/update/7", "{}");
        Assert.Equal(
            a_End,
            Ask<ScolaServerResponse_ChangeGrade>(
                "changegrade",
                a_Reply,
                (a_OnGood, a_OnBad) => ScolaServerManager.ChangeGrade("7", "4", a_OnGood, a_OnBad, a_Tutorial)
            ) switch
            {
                ScolaServerResponse_ChangeGrade changed => $"{changed.Result} {changed.GradeChangesRemaining}",
                var error => error,
            }
        );
        // The second service is only called once the first has accepted.
        Assert.Equal(a_End.StartsWith("True"), Server.Faults.Next("/user/update/7") == null);
    }

    /// <summary>
    /// An error with code 204, as text or number, means that the child has no parent and gives
    /// null, not an error. Other codes give their description, and a reply of an unexpected shape a
    /// fixed text. From a list, the first entry is taken, so the row with id 8 has no effect.
    /// </summary>
    [Theory]
    [InlineData("""{"error":{"code":"204","description":"d"}}""", null)]
    [InlineData("""{"error":{"code":204}}""", null)]
    [InlineData("""{"error":{"code":"500","description":"Out of order"}}""", "Out of order")]
    [InlineData("""{"error":{}}""", "The server's answer could not be read.")]
    [InlineData("[]", "The server's answer could not be read.")]
    [InlineData("""[{"id":"9","user_name":"Mum","user_type":"1","password":"p"},{"id":"8"}]""", "9 Mum parent")]
    public void ParentOfAChild(string a_Reply, string? a_Parent)
    {
        Reply("parent", a_Reply);
        // A null answer is still an answer here, because Answer counts the calls and not the
        // values.
        object? answer = Answer<object?>(a_OnAnswer => ScolaServerManager.GetParentOfChild(s_Child, a_OnAnswer, a_OnAnswer));
        Assert.Equal(a_Parent, answer is ScolaUser parent ? $"{parent.id} {parent.userName} {parent.userType}" : answer);
    }

    /// <summary>
    /// The first number is the grade stored in the shared child, the rest comes from the response.
    /// A reply for user 7 changes the grade from 3 to 4. One for user 8 is still parsed, as its
    /// type child shows, but leaves the grade at 3. An unreadable user type becomes unknown and
    /// does not fail the reply.
    /// </summary>
    [Theory]
    [InlineData("""{"user_id":7,"user_name":"Zoe","grade_id":4,"user_type":"x"}""", "4 0 normal unknown")]
    [InlineData("""{"user_id":"8","user_name":"Max","grade_id":"5","user_type":2}""", "3 0 normal child")]
    [InlineData("{}", "Response is missing field [user_id]!")]
    public void AProfileGoesToItsOwnUserOnly(string a_Results, string a_End)
    {
        Reply("userprofile", $$"""{"results":{{a_Results}}}""");
        ScolaServerResponse response = Response(a_Callback => ScolaServerManager.GetUserProfile(s_Child, "7", a_Callback));
        Assert.Equal(
            a_End,
            response is ScolaServerResponse_GetUserProfile found
                ? $"{s_Child.profile!.gradeID} {found.profile.gradeChangesLeft} {found.profile.userCategory} {found.userType}"
                : response.Error
        );
    }

    /// <summary>
    /// Shows that a bad entry costs only itself. The list element 7 is skipped, while the gift
    /// whose items are null is kept.
    /// </summary>
    [Fact]
    public void Gifts()
    {
        ScolaGift[] gifts = Assert.IsType<ScolaGift[]>(
            Ask<ScolaGift[]>(
                "/user/gifts/show",
                """
                {"gifts":[{"_id":1,"title":"Hello","status":"Unclaimed","items":[{"item":"currentAgeCurrency"},{"item":"energy","amount":"5"},{"item":"x","amount":"many"}]},
                7,{"_id":"2","items":null}]}
                """,
                (a_OnGood, a_OnBad) => ScolaServerManager.GiftsShow(s_Child, a_OnGood, a_OnBad)
            )
        );
        // The ids come as the number 1 and the text "2", and both end up as text.
        Assert.Equal(["1", "2"], gifts.Select(a_Gift => a_Gift.id));
        // An item without an amount counts as 1, "5" is read as a number, and the item with the
        // amount "many" is left out. Amount and name are joined by a no-break space, so an
        // ordinary space in the expected text would not match.
        Assert.Equal(["1\u00A0currentAgeCurrency", "5\u00A0energy"], gifts[0].items.Select(a_Item => a_Item.itemNameToDisplay));
        // The clone takes the claimed status although the reply said "Unclaimed", and keeps the
        // other data, shown by the title.
        Assert.Equal(
            (ScolaGift.STATUS_CLAIMED, "Hello"),
            (gifts[0].CloneAsClaimedGift().status, gifts[0].CloneAsClaimedGift().title)
        );
    }

    /// <summary>
    /// A credit reply may carry a new token, which replaces the one in the current user's settings.
    /// Without a token, or when the reply is no JSON at all, the old one stays. The result is the
    /// raw reply text in all three cases, so even "sorry" arrives as a good answer.
    /// </summary>
    [Theory]
    [InlineData("""{"credit":3,"token":"new"}""", "new")]
    [InlineData("""{"credit":3}""", "old")]
    [InlineData("sorry", "old")]
    public void CreditTokensRoll(string a_Reply, string a_Token)
    {
        string? seen = null;
        Assert.Equal(
            a_Reply,
            Ask<string>(
                "/credit/consume/7",
                a_Reply,
                (a_OnGood, a_OnBad) =>
                    ScolaServerManager.ConsumeKQCredits(
                        12,
                        "m",
                        "l",
                        a_Text =>
                        {
                            // Read inside the callback, to prove that the token is already
                            // replaced when the caller hears of the reply and could start its next
                            // request.
                            seen = s_Child.settings!.token;
                            a_OnGood(a_Text);
                        },
                        a_OnBad
                    )
            )
        );
        Assert.Equal(a_Token, seen);
    }

    /// <summary>
    /// Ends open after "rewards": so that each case can supply the value and close the object. It
    /// is a constant because attribute arguments must be constants. The value types are mixed on
    /// purpose: a boolean and a number as text, and a list with both text and number.
    /// </summary>
    const string INVASION =
        """{"_id":"i","code":"c","skippable":"TRUE","difficulty":"1.5","monsterType":["Ice",3],"startDate":"2026-01-02T03:00:00Z","endDate":"2026-01-03T03:00:00Z","rewards":""";

    /// <summary>
    /// The schedule shows code, skippable, difficulty, monsters, start hour and rewards. In the
    /// long case, two items share the code wisdom with the amounts 1 and 7; the later one replaces
    /// the earlier, giving wisdom7 and not 8. The energy item is dropped because 1.5 is no whole
    /// number. Rewards that are no list fail the reply, whereas an empty list is fine. The hour 3
    /// is the one written in the UTC start date.
    /// </summary>
    [Theory]
    [InlineData("[]", "")]
    [InlineData($$"""[{{INVASION}}[]}]""", "c True 1.5 Ice,3 3 ")]
    [InlineData(
        $$"""
            [{{INVASION}}[{"_id":"r","points":1,"star":"2","items":[{"_id":1,"code":"wisdom","amount":1,"name":"n"},{"_id":1,"code":"wisdom","amount":"7","name":"n"},
            {"_id":1,"code":"energy","amount":1.5,"name":"n"}]}]}]
            """,
        "c True 1.5 Ice,3 3 2:wisdom7"
    )]
    [InlineData($$"""[{{INVASION}}7}]""", "Unable to parse node [rewards] as JsonArray!")]
    [InlineData("{}", "The response is no list.")]
    public void InvasionSchedule(string a_Reply, string a_Schedule) =>
        Assert.Equal(
            a_Schedule,
            Ask<List<ScheduledInvasionData>>("/multiplayer/show", a_Reply, ScolaServerManager.GetNextInvasion) switch
            {
                List<ScheduledInvasionData> invasions => string.Join(
                    ';',
                    invasions.Select(a_Invasion =>
                        $"{a_Invasion.code} {a_Invasion.skippable} {a_Invasion.difficulty} {string.Join(',', a_Invasion.monsterTypes!)} {a_Invasion.startDate.Hour} "
                        + string.Join(
                            ',',
                            a_Invasion.rewards.Select(a_Reward =>
                                $"{a_Reward.star}:{string.Join(',', a_Reward.items.Select(a_Item => a_Item.Key + a_Item.Value.qty))}"
                            )
                        )
                    )
                ),
                var error => error,
            }
        );

    /// <summary>
    /// The reply is a flat list with one row for each learning objective, and the client builds the
    /// tree of subject, topic and subtopic from it. Flags of topics and subtopics are derived from
    /// the rows below them.
    /// </summary>
    [Fact]
    public void Journey()
    {
        // a_Flags is inserted as raw JSON fields, so that rows can use different value types or
        // leave flags out.
        static string Row(string a_Topic, string a_Subtopic, string a_Objective, string a_Flags) =>
            $$"""{"grade":"3","subject":"8","topic":"{{a_Topic}}","subTopic":"{{a_Subtopic}}","learningObjective":"{{a_Objective}}",{{a_Flags}}}""";

        ScolaSubjectTopicSubtopic tree = Assert.IsType<ScolaSubjectTopicSubtopic>(
            Ask<ScolaSubjectTopicSubtopic>(
                "/learningjourney/subtopic/show",
                $$"""
                {"subtopic":[{{Row("a", "s", "1", "\"active\":true,\"complete\":\"TRUE\",\"free\":\"true\"")}},{{Row(
                    "a",
                    "s",
                    "2",
                    "\"active\":\"true\",\"complete\":false"
                )}},
                {{Row("a", "t", "3", "\"active\":false,\"sequence\":\"4\"")}},{{Row("b", "s", "4", "\"reassess\":true")}},{{Row(
                    "a",
                    "s",
                    "1",
                    "\"active\":false"
                )}},{"learningObjective":"5"}]}
                """,
                (a_OnGood, a_OnBad) => ScolaServerManager.GetUserTopicsAndSubtopics("7", a_OnGood, a_OnBad)
            )
        );
        ScolaTopic topic = tree.GetSubject("8")!.GetTopic("a")!;
        // Topic a has one complete objective among several, which is not enough for complete,
        // while a single free row makes the topic free and active rows make it active. The
        // reassess flag is set in a row of topic b only and must not reach topic a.
        Assert.Equal((true, false, true, false), (topic.active, topic.complete, topic.free, topic.reassess));
        // Subtopic s has three rows, but objective 1 occurs twice and counts once, hence 2. Its
        // sibling t has only an inactive row and stays inactive.
        Assert.Equal(
            (2, true, false),
            (topic.GetSubtopic("s")!.learningObjectives.Count, topic.GetSubtopic("s")!.active, topic.GetSubtopic("t")!.active)
        );
        // The sequence was sent as the text "4". The last row names no subject; it is not dropped
        // but filed under a subject called "nullsubject".
        Assert.Equal(
            (4, "8", "nullsubjectDesc"),
            (
                tree.GetLearningObjective("3")!.sequence,
                tree.GetSubjectForTopic("b")!.id,
                tree.GetSubject("nullsubject")!.description
            )
        );
        Assert.Null(tree.GetLearningObjective("6"));
        // Both topics have a subtopic s. The search without a topic returns the one in topic a,
        // whose rows come first.
        Assert.Equal(("b", "a"), (tree.GetTopic("b")!.id, tree.GetSubtopic("s")!.topicId));

        // Here a bad value is not skipped: "yes" is no boolean, so the whole reply is refused.
        Assert.StartsWith(
            "Exception when trying to parse subtopics json response. [ ",
            (string)
                Ask<ScolaSubjectTopicSubtopic>(
                    "/learningjourney/subtopic/show",
                    """{"subtopic":[{"active":"yes"}]}""",
                    (a_OnGood, a_OnBad) => ScolaServerManager.GetUserTopicsAndSubtopics("7", a_OnGood, a_OnBad)
                )
        );
    }

    [Fact]
    public void Countries()
    {
        // Must stay ahead of LoadCountryList: the lookups are static and give an empty text only
        // as long as the list is not loaded.
        Assert.Equal("", ScolaCountryList.GetCountryCodeFromCountryName("Norway"));
        // No reply is set, so the list is the one that the local server itself provides.
        Assert.True(Answer<bool>(a_OnAnswer => ScolaCountryList.LoadCountryList((a_Success, _) => a_OnAnswer(a_Success))));
        Assert.Equal(
            ("NO", "Chile"),
            (ScolaCountryList.GetCountryCodeFromCountryName("Norway"), ScolaCountryList.GetCountryNameFromCountryCode("CL"))
        );
    }

    /// <summary>
    /// Rows that are null or have an empty topic or objective are skipped, and a repeated row
    /// counts once.
    /// </summary>
    [Fact]
    public void EverythingToLearn()
    {
        static string Row(string a_Objective, string a_Topic) =>
            $$"""{"learningObjective":"{{a_Objective}}","subject":"8","topic":"{{a_Topic}}","subTopic":"s"}""";
        Reply(
            "/system/learningobjective",
            $$"""{"lo":[null,{{Row("1", "a")}},{{Row("2", "")}},{{Row("", "a")}},{{Row("1", "a")}},{{Row("1", "b")}}]}"""
        );
        ScolaServerResponse response = Response(a_Callback =>
            ScolaServerManager.GetFullLearningObjectivesList("7", "3", a_Callback)
        );
        ScolaSubject subject = Assert.Single(Assert.IsType<ScolaServerResponse_GetFullLearningObjectivesList>(response).subjects);
        // Objective 1 occurs under both topics and is kept in each, so it is only a duplicate when
        // the topic is the same too.
        Assert.Equal(["a", "b"], subject.topics.Select(a_Topic => a_Topic.id));
        // Single proves that the repeated row for topic a was merged and the row without an
        // objective dropped. These rows have no progress fields, so the sequence becomes -1 and
        // active false.
        Assert.Equal(
            ("1", -1, false),
            subject
                .topics[0]
                .subtopics[0]
                .learningObjectives.Select(a_Objective => (a_Objective.id, a_Objective.sequence, a_Objective.active))
                .Single()
        );
    }

    /// <summary>
    /// A complete objective with all fields that this reply needs, some as booleans and some as
    /// text. The cases build their lists from it.
    /// </summary>
    const string OBJECTIVE =
        """{"learningObjective":"1","current":false,"complete":"TRUE","reassess":"false","active":true,"sequence":2}""";

    /// <summary>
    /// The list may come bare or under "subtopic". Repeated objectives are kept here, so two equal
    /// ones give 2. In the third case the second row lacks fields, which empties the whole list,
    /// including its readable first row. An object without a list also gives 0 and no failure.
    /// </summary>
    [Theory]
    [InlineData($$"""{"subtopic":[{{OBJECTIVE}}]}""", 1)]
    [InlineData($"[{OBJECTIVE},{OBJECTIVE}]", 2)]
    [InlineData($$"""[{{OBJECTIVE}},{"learningObjective":"2","active":true,"sequence":3}]""", 0)]
    [InlineData("{}", 0)]
    public void ChangedObjectives(string a_Reply, int a_Count)
    {
        Reply("/learningjourney/subtopic/toggle/7", a_Reply);
        ScolaServerResponse response = Response(a_Callback =>
            ScolaServerManager.ToggleSubtopicStatus("7", "3", "8", "a", "s", false, a_Callback)
        );
        Assert.Equal(a_Count, Assert.IsType<ScolaServerResponse_LearningObjectives>(response).learningObjectives.Length);
    }

    /// <summary>
    /// The braces in the address are escaped, so {X1} becomes %7BX1%7D there, while the id keeps
    /// them as sent. Address and reference are required, each with its own error text; the
    /// objective is optional and shows as empty.
    /// </summary>
    [Theory]
    [InlineData("""{"url":"http://a/{X1}/q.zip","ref":"{X1}"}""", "http://a/%7BX1%7D/q.zip {X1} ")]
    [InlineData("""{"url":"u","ref":"{X1}","learningObjective":"lo"}""", "u {X1} lo")]
    [InlineData("""{"ref":"{X1}","subject":"s"}""", "No content quiz retrieved! Json response does not contain the 'url' field")]
    [InlineData("""{"url":"u"}""", "Response is missing field [ref]!")]
    public void NextContent(string a_Reply, string a_Content) =>
        Assert.Equal(
            a_Content,
            Ask<ScolaContentAddress>("/learningjourney/show", a_Reply, ScolaServerManager.GetQuizOrInterventionURL) switch
            {
                ScolaContentAddress content => $"{content.url} {content.id} {content.loDesc}",
                var error => error,
            }
        );

    [Fact]
    public void ReportsKeepTheRowsThatCanBeRead()
    {
        // Left without its closing brace, so that a test can append fields before closing the row.
        const string ROW =
            """{"topic":"a","name":"A","correct":7,"wrong":"3","correct_percentage":"70","wrong_percentage":30.5""";
        // Only the first of the four rows survives. The second repeats "wrong" with the unreadable
        // "few", which overrides the "3"; the third lacks its numbers and the last is null.
        ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject attempted =
            Report<ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject>(
                "questionsattempted",
                $$""" "topics":[{{ROW}}},{{ROW}},"wrong":"few"},{"topic":"b"},null] """,
                ScolaServerManager.GetChildReport_QuestionsAttemptedBySubject
            );
        // The total is not in the reply but calculated: 7 correct and 3 wrong make 10, although
        // one was sent as a number and the other as text.
        Assert.Equal((10, 30.5), (Assert.Single(attempted.Data).QuestionsTotal, attempted.Data[0].QuestionsWrongPercentage));
        // The start date comes from the reply, while the cache key is carried over from the
        // question.
        Assert.Equal((new DateTime(2026, 1, 2, 3, 4, 5), "key"), (attempted.StartDate, attempted.ResponseCacheKey));

        // A question about the topic Practices sends the by-topic report down another path: it
        // asks "/report/practices" and reads its rows from "valo" instead of "topics".
        ChildReportQuestion practices = new(s_Child, "3")
        {
            TopicName = "Practices",
            TopicID = "p",
            Interval = ReportInterval.weekly,
        };
        ScolaServerResponse_GetChildReport_QuestionsAttemptedByTopic practised =
            Report<ScolaServerResponse_GetChildReport_QuestionsAttemptedByTopic>(
                "practices",
                $$""" "valo":[{{ROW}}}] """,
                ScolaServerManager.GetChildReport_QuestionsAttemptedByTopic,
                practices
            );
        // Empty although the row has the topic "a": practice rows do not hand their topic id on.
        Assert.Equal("", practised.Data[0].TopicID);
        // The logged parameters show that the question's topic id p was sent, and that no package
        // is sent when the question has none.
        Assert.Contains(
            Lines,
            a_Line => a_Line.Contains("/report/practices. Params = [ userName,7,grade,3,subject,8,topic,p,frequency,weekly ]")
        );
    }

    /// <summary>
    /// The times are seconds, and the two reports turn them into minutes differently, so they share
    /// one reply to show the contrast.
    /// </summary>
    [Fact]
    public void ReportsCountWholeMinutes()
    {
        const string TIMES =
            """ "total":"5","topics":[{"topic":"a","name":"A","time":61,"percentage":5},{"topic":"b","name":"B","time":119,"percentage":5},{"topic":"c","name":"C","time":61.5,"percentage":5}] """;
        ScolaServerResponse_GetChildReport_TimeSpentBySubject bySubject =
            Report<ScolaServerResponse_GetChildReport_TimeSpentBySubject>(
                "timespent",
                TIMES,
                ScolaServerManager.GetChildReport_TimeSpentBySubject
            );
        // Rounds down: 61 and 119 seconds both give 1 minute. The row with 61.5 is missing because
        // this report reads whole seconds only.
        Assert.Equal([1, 1], bySubject.Data.Select(a_Topic => a_Topic.MinutesSpent));
        // The total is taken over as sent and is neither converted nor added up from the rows.
        Assert.Equal(5, bySubject.TotalMinutes);
        ScolaServerResponse_GetChildReport_TimeSpentByTopic byTopic = Report<ScolaServerResponse_GetChildReport_TimeSpentByTopic>(
            "timespentbytopic",
            TIMES,
            ScolaServerManager.GetChildReport_TimeSpentByTopic
        );
        // Rounds up and accepts fractions: 61, 119 and 61.5 seconds each give 2 minutes, so all
        // three rows remain.
        Assert.Equal([2, 2, 2], byTopic.Data.Select(a_Topic => a_Topic.MinutesSpent));
    }

    [Fact]
    public void AttemptsCanBeReviewed()
    {
        // The XML is put into a JSON string as it is, so it must contain no double quotes or
        // backslashes; that is why the answers below use single quotes.
        static string Attempt(string a_Results) =>
            $$"""{"date":"2026-01-02","score":"4.5","url":"u","test":"t","result":"r","results":"{{a_Results}}"}""";
        // Three items for two questions: P1 twice, with the scores 0 and 5, and P2 with a score
        // that is no number.
        const string ANSWERS =
            "<questestinterop><assessment><section><item ident='P1' title='t' ld_score='0'><response id='FIB_1'><choice id='1'><text>22</text></choice></response></item>"
            + "<item ident='P1' ld_score='5'><response id='x'/></item><item ident='P2' ld_score='few'><response/></item></section></assessment></questestinterop>";
        ScolaServerResponse_GetChildReport_ReviewByPackage report = Report<ScolaServerResponse_GetChildReport_ReviewByPackage>(
            "reviewbypackage",
            $""" "results":[{Attempt(ANSWERS)},{Attempt("<other/>")},{Attempt("<br")},{Attempt("")}] """,
            ScolaServerManager.GetChildReport_ReviewByPackage
        );
        // Three of the four attempts remain. The first has one question, since P1 counts once and
        // P2 is dropped. The other two have no answers but null, so unusable answer data does not
        // fail the report.
        Assert.Equal([1, null, null], report.Data.Select(a_Attempt => a_Attempt.m_QuestionResponseDataDict?.Count));
        ScolaQuestionResponseCondition condition = report.Data[0].m_QuestionResponseDataDict!["P1"];
        // For the repeated question the first item counts: the score is 0 and not 5, and the
        // chosen text 22 is found under its response id.
        Assert.Equal((0, "22", 4.5), (condition.score, condition.AnswersDict!["FIB_1"], report.Data[0].m_Score));
    }

    /// <summary>
    /// Both damaged packages must give a failed response and not an exception. Only the empty one
    /// has a fixed error text; null means that the text is not compared.
    /// </summary>
    [Theory]
    [InlineData("", "Quiz content is empty!")]
    [InlineData("no package", null)]
    public void DamagedPackagesAreFailures(string a_Package, string? a_Error)
    {
        Reply("/quiz.zip", a_Package);
        ScolaServerResponse response = Response(a_Callback =>
            ScolaServerManager.GetQuizContent(Server.Address + "/quiz.zip", "{X}", a_Callback)
        );
        Assert.True(response.Failed);
        if (a_Error != null)
            Assert.Equal(a_Error, response.Error);
    }

    /// <summary>
    /// The folder is the address up to and including its last slash, so that ".../a/b/page.xml"
    /// gives ".../a/b/".
    /// </summary>
    [Fact]
    public void LessonsKnowTheirFolder()
    {
        Reply("/a/b/page.xml", "<lesson/>");
        Assert.Equal(
            new ScolaServerResponse_GetGuidedLearning("<lesson/>", Server.Address + "/a/b/"),
            Response(a_Callback => ScolaServerManager.GetGuidedLearningContent(Server.Address + "/a/b/page.xml", a_Callback))
        );
    }

    /// <summary>
    /// Each case overrides or adds a field after the matching ones from ReportOrFailure and so
    /// spoils one thing only. User, grade, subject and frequency must match the question, and a
    /// null subject counts as a mismatch shown as []. The list must exist under the name this
    /// report uses, so "valo" is no substitute for "topics", and even with a good list an
    /// unreadable date fails the report.
    /// </summary>
    [Theory]
    [InlineData(""" "userName":"8","grade":"4" """, "Retrieved User ID: [8] does not match requested User ID: [7].")]
    [InlineData(""" "grade":"4" """, "Retrieved Grade: [4] does not match user Grade ID: [3].")]
    [InlineData(""" "subject":null """, "Retrieved Subject: [] does not match requested subject ID: [8].")]
    [InlineData(""" "frequency":"daily" """, "Retrieved Frequency: [daily] does not match requested frequency value: [weekly].")]
    [InlineData(""" "topics":7 """, "Unable to parse node [topics] as JsonArray!")]
    [InlineData(""" "valo":[] """, "Response is missing field [topics]!")]
    [InlineData(""" "topics":[],"endDate":"soon" """, "Unable to parse string [soon] in response field [endDate]!")]
    public void ReportsAboutSomethingElseAreRefused(string a_Reply, string a_Error) =>
        Assert.Equal(
            a_Error,
            ReportOrFailure("timespentbytopic", a_Reply, ScolaServerManager.GetChildReport_TimeSpentByTopic).Error
        );

    [Fact]
    public void AReportThatDoesNotSayWhatItIsAboutIsRefused()
    {
        // The common fields contain no topic. As the question names one, its absence is a mismatch
        // and not ignored.
        Assert.Equal(
            "Retrieved Topic: [] does not match requested Topic ID: [a].",
            ReportOrFailure(
                "recommendationsbytopic",
                """ "recommendations":[] """,
                ScolaServerManager.GetChildReport_RecommendationsByTopic,
                new(s_Child, "3") { TopicID = "a" }
            ).Error
        );
        // This report needs a name at its top level, beside the lists, and is refused without it.
        Assert.Equal(
            "Response is missing field [name]!",
            ReportOrFailure(
                "additionalpractices",
                """ "valo":"","attempts":[] """,
                ScolaServerManager.GetChildReport_AdditionalPractices
            ).Error
        );
    }

    /// <summary>
    /// Parses single rows without the server. The score may be called "point" or "score", and
    /// createDate counts milliseconds since 1970. Multiplayer data needs "friendsTowers" as well:
    /// the first row has only the other two counts and gives False. A missing time becomes 0, but a
    /// rank that is no number or a date out of range, such as 9e18, makes the whole row null.
    /// </summary>
    [Theory]
    [InlineData(
        """{"userName":"7","name":"Zoe","rank":"1","point":5,"createDate":1767323045000,"enemiesKilled":1,"buildingsDestroyed":2}""",
        "1 5 0 2026 False"
    )]
    [InlineData(
        """{"userName":"7","rank":1,"score":"5","time":9,"createDate":0,"enemiesKilled":1,"buildingsDestroyed":2,"friendsTowers":"3"}""",
        "1 5 9 1970 True"
    )]
    [InlineData("""{"userName":"7","rank":1,"score":"5","createDate":9e18}""", null)]
    [InlineData("""{"userName":"7","rank":"first","score":"5","createDate":0}""", null)]
    public void RowsOfBoards(string a_Row, string? a_Read) =>
        Assert.Equal(
            a_Read,
            ScolaLeaderboardData.fromJSONDict((Dictionary<string, object?>)a_Row.FromJSON()!) is { } row
                ? $"{row.ranking} {row.score} {row.time} {row.date.Year} {row.hasMultiplayerData}"
                : null
        );

    /// <summary>
    /// The duration splits the seconds: 3725.5 is 1 hour, 2 minutes and 5.5 seconds. The third case
    /// guards against exponents: the float nearest to 60.00001 is about 60.0000114, so the
    /// remainder must appear as 0.0000114 and not as 1.14E-05. The response text has the unsplit
    /// seconds.
    /// </summary>
    [Theory]
    [InlineData(3725.5f, "PT1H2M5.5S", "[{ 'seconds':'3725.5', 'complete':'true'}]")]
    [InlineData(59.25f, "PT0H0M59.25S", "[{ 'seconds':'59.25', 'complete':'true'}]")]
    [InlineData(60.00001f, "PT0H1M0.0000114S", "[{ 'seconds':'60.00001', 'complete':'true'}]")]
    [InlineData(3600, "PT1H0M0S", "[{ 'seconds':'3600', 'complete':'true'}]")]
    public void StatementsOfSeenLessons(float a_Seconds, string a_Duration, string a_Response)
    {
        Reply("/learninglocker/statements", "[]");
        Answer<string>(a_OnAnswer => ScolaServerManager.SendSeenInterventionContent("{AB-12}", a_Seconds, a_OnAnswer));
        const string START = "SendingToLRS => ";
        // The statement is read from the log and not from the server, so this depends on the
        // client logging it in one line after this prefix, with nothing behind the JSON.
        string line = Lines.First(a_Line => a_Line.Contains(START));
        JsonElement statement = System.Text.Json.JsonDocument.Parse(line[(line.IndexOf(START) + START.Length)..]).RootElement;
        JsonElement result = statement.GetProperty("result");
        Assert.Equal(
            (a_Duration, a_Response),
            (result.GetProperty("duration").GetString(), result.GetProperty("response").GetString())
        );
        // The braces around the content id are removed in the activity's id.
        Assert.EndsWith("/expapi/activities/AB-12", statement.GetProperty("object").GetProperty("id").GetString());
    }
}
