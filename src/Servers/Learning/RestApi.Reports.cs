/*
 * Builds the replies to the "/report/" requests. ReportOperations ties each path to a Fill method;
 * Answer loads the child's answers and lessons for the requested grade and period into a Report,
 * writes the common fields, and then runs the Fill, which adds its own rows and may replace common
 * fields or set HasData. The no-data message is written last because it depends on HasData.
 * Ratings by topic come from the child's progress, so the period does not limit them. FillAttempts
 * and FillReview also go back to the child's whole history, for stars and for wrong answers.
 */
using System.Xml.Linq;

namespace Pobbles.Servers;

// The learning reports for parents, computed from the child's answers.
sealed partial class RestApi
{
    /// <summary>The name of the row that groups all assessments and exercises, listed beside the topics.</summary>
    const string PRACTICES = "Practices";

    /// <summary>
    /// Copied from the form under the same names before the Fill runs, so a Fill that lists rows
    /// under one of these names would replace the echo.
    /// </summary>
    static readonly string[] s_Echoed =
    [
        "userName",
        "grade",
        "subject",
        "topic",
        "subTopic",
        "package",
        "frequency",
        "valo",
        "premium",
    ];

    /// <summary>
    /// Adds the content of one report to Reply. It runs after the common fields are set and before
    /// HasData is read.
    /// </summary>
    delegate void Fill(Report a_Report);

    /// <summary>
    /// A report being built. Every reply echoes the request's fields, states its period, and has a message if there is no
    /// data.
    /// </summary>
    sealed class Report
    {
        public required Form Form { get; init; }
        public required Account Child { get; init; }
        /// <summary>
        /// The keys are the field names of the reply. Later writes replace earlier ones, and some
        /// reports rely on that.
        /// </summary>
        public required Dictionary<string, object> Reply { get; init; }

        /// <summary>The answers in the requested grade and period.</summary>
        public required Answer[] Answers { get; init; }

        /// <summary>The lessons in the requested grade and period.</summary>
        public required TimeSpent[] Lessons { get; init; }

        /// <summary>Whether there is anything to report. Lessons count only in the reports on time.</summary>
        public bool HasData { get; set; }

        /// <summary>The time spent on the journey, in quizzes and in lessons.</summary>
        public IEnumerable<TimeSpent> JourneyTime =>
            Journey.Select(a_Answer => new TimeSpent(a_Answer.About, a_Answer.Seconds, a_Answer.At)).Concat(Lessons);

        public IEnumerable<Answer> Journey => Answers.Where(a_Answer => a_Answer.QuizId.Kind == QuizKind.Journey);
        /// <summary>
        /// Takes in each kind but Journey, tournaments included. Journey and Practices thus split
        /// the answers without gap or overlap, which keeps the sums over topics plus practices
        /// complete.
        /// </summary>
        public IEnumerable<Answer> Practices => Answers.Where(a_Answer => a_Answer.QuizId.Kind != QuizKind.Journey);

        /// <summary>
        /// ToArray computes the rows at once, while the Fill is still running, and not when the
        /// reply is written out. No rows give an empty array, so the field is still present.
        /// </summary>
        public void List(string a_Name, IEnumerable<object> a_Rows) => Reply[a_Name] = a_Rows.ToArray();
    }

    IEnumerable<(string Path, Operation Operation)> ReportOperations()
    {
        (string Path, Fill Fill)[] reports =
        [
            ("overview", FillOverview),
            ("learningpractices", FillLearning),
            ("timenquestions", FillTimeAndQuestions),
            ("learningbytopic", FillTopic),
            // Without rows, because no screen shows this report.
            ("learningbysubtopic", _ => { }),
            ("learningbysubtopicdetails", FillRecommendations),
            ("recommendationsbytopic", FillRecommendations),
            ("recommendationsbysubtopic", FillRecommendations),
            ("questionsattempted", FillQuestions),
            ("questionsattemptedbytopic", FillQuestionsOfTopic),
            ("questionsattemptedbysubtopic", FillAttempts),
            ("practices", FillPractices),
            ("timespent", FillTime),
            ("timespentbytopic", FillTimeOfTopic),
            ("timespentbysubtopic", FillTimeOfTopic),
            ("timespentbyvalo", FillTimeOfPractices),
            ("reviewbypackage", FillReview),
            ("additionalpractices", FillAssessment),
            ("premiumpractices", FillExercise),
        ];
        // The Fill is run for each request, not here. The cast is needed because the lambda would
        // otherwise get a general function type, and the tuples would not match the return type.
        return reports.Select(a_Report => ($"/report/{a_Report.Path}", (Operation)(a_Form => Answer(a_Form, a_Report.Fill))));
    }

    /// <summary>
    /// Shares its name with the Answer type: with an argument list it is this method, elsewhere the
    /// record of one answered question.
    /// </summary>
    object Answer(Form a_Form, Fill a_Fill)
    {
        Account child = Child(a_Form);
        DateTime now = ServerClock.UtcNow;
        // The start shown in the reply. AddMonths stays within the shorter month, so "monthly" on
        // 31 March starts at the end of February. An unlisted frequency starts when the child was
        // first seen.
        DateTime start = a_Form["frequency"] switch
        {
            "daily" => now.AddDays(-1),
            "weekly" => now.AddDays(-7),
            "monthly" => now.AddMonths(-1),
            "quarterly" => now.AddMonths(-3),
            _ => FirstSeen(child),
        };
        // The limit used for loading, which can differ from the start shown. Without a frequency,
        // or with "invalid", it is the earliest possible date, so nothing is cut off, while the
        // reply still names the first-seen date.
        DateTime since = a_Form["frequency"] is "" or "invalid" ? default : start;
        // Compares the grade of the subtopic, not the child's present grade, so answers from an
        // earlier grade can still be reported. An empty grade lets all through.
        bool IsInGrade(Subtopic a_Subtopic) => a_Form["grade"] == "" || $"{a_Subtopic.Topic.Grade}" == a_Form["grade"];

        Answer[] answers = [.. a_Records.AnswersOf(child.Id, since).Where(a_Answer => IsInGrade(a_Answer.About))];
        // HasData starts from the answers alone. Reports that show time raise it themselves when
        // there are lessons.
        Report report = new()
        {
            Form = a_Form,
            Child = child,
            Answers = answers,
            Lessons = [.. a_Records.LessonsOf(child.Id, since).Where(a_Lesson => IsInGrade(a_Lesson.About))],
            HasData = answers.Length > 0,
            Reply = [],
        };
        foreach (string name in s_Echoed)
            report.Reply[name] = a_Form[name];
        report.Reply["startDate"] = Date(start);
        report.Reply["endDate"] = Date(now);
        // Must be set before the Fill, because FillTime replaces it with minutes.
        report.Reply["total"] = answers.Length;
        // In seconds, with lessons and practices included. It is summed from the rounded parts, so
        // it equals the sum of the rows in the time report by topic.
        report.Reply["timeSpent"] = TimeByTopic(report).Sum(a_Part => a_Part.Seconds);
        a_Fill(report);
        // Read after the Fill, which may have turned HasData on.
        report.Reply["noDataMessageTitle"] = report.HasData ? "" : "Insufficient Data";
        report.Reply["noDataMessageBody"] = report.HasData
            ? ""
            : "Not enough quiz data. Play and do more quizzes to generate a report.";
        return report.Reply;
    }

    /// <summary>
    /// Groups the child's progress, not the answers of the period. Ratings built on it therefore
    /// show the present standing, whichever frequency was requested.
    /// </summary>
    IEnumerable<IGrouping<Topic, SubtopicProgress>> TopicsOf(Report a_Report) =>
        m_Progress.Of(a_Report.Child.Id, a_Report.Form["grade"]).GroupBy(a_Step => a_Step.Subtopic.Topic);

    /// <summary>
    /// The rows do not depend on the period, but the no-data message does: both can appear in one
    /// reply.
    /// </summary>
    void FillOverview(Report a_Report) =>
        a_Report.List(
            "overview",
            TopicsOf(a_Report)
                .Select(a_Topic => new
                {
                    topic = a_Topic.Key.Id,
                    name = a_Topic.Key.Name,
                    rating = StarRating.OfTopic(a_Topic),
                    learningObjectives = a_Topic.Select(a_Step => new
                    {
                        subTopic = a_Step.Subtopic.Id,
                        learningObjective = a_Step.Subtopic.ObjectiveId,
                        description = a_Step.Subtopic.Aim,
                    }),
                })
        );

    /// <summary>
    /// The practice and premium rows differ in the key that holds the code. FillAssessment and
    /// FillExercise read that code back from the form field of the same name, "valo" or "premium".
    /// </summary>
    void FillLearning(Report a_Report)
    {
        a_Report.List(
            "learning",
            TopicsOf(a_Report)
                .Select(a_Topic => new
                {
                    topic = a_Topic.Key.Id,
                    name = a_Topic.Key.Name,
                    rating = StarRating.OfTopic(a_Topic),
                })
        );
        a_Report.List(
            "practice",
            PracticesOf(a_Report, QuizKind.Assessment)
                .Select(a_Practice => new
                {
                    a_Practice.name,
                    a_Practice.attempts,
                    a_Practice.score,
                    valo = a_Practice.code,
                })
        );
        a_Report.List(
            "premium",
            PracticesOf(a_Report, QuizKind.Exercise)
                .Select(a_Practice => new
                {
                    a_Practice.name,
                    a_Practice.attempts,
                    a_Practice.score,
                    premium = a_Practice.code,
                })
        );
    }

    /// <summary>
    /// Attempts broken off midway are dropped, so they count neither as attempts nor in the scores.
    /// </summary>
    static IEnumerable<Attempt> FinishedAttempts(Report a_Report, QuizKind a_Kind) =>
        Attempt.In(a_Report.Answers, a_Kind).Where(a_Attempt => a_Attempt.IsFinished);

    /// <summary>
    /// The score pools the answers of all finished attempts instead of averaging their percentages.
    /// With 5 of 10 and 20 of 20 right, it is 25 of 30, about 83 percent, not 75. First cannot
    /// fail, since a group has at least one attempt.
    /// </summary>
    static IEnumerable<(string name, int attempts, double score, string code)> PracticesOf(Report a_Report, QuizKind a_Kind) =>
        FinishedAttempts(a_Report, a_Kind)
            .GroupBy(a_Attempt => a_Attempt.Id.Code)
            .Select(a_Practice =>
                (
                    NameOf(a_Practice.First().Id),
                    a_Practice.Count(),
                    PercentCorrect(a_Practice.SelectMany(a_Attempt => a_Attempt.Answers)),
                    a_Practice.Key
                )
            );

    /// <summary>
    /// A code that is no longer found yields null and falls back to the code itself, so old answers
    /// still get a label. Tournaments share one fixed name, whatever their grade or week.
    /// </summary>
    static string NameOf(QuizId a_Id) =>
        a_Id.Kind switch
        {
            QuizKind.Assessment => Curriculum.Topics.FirstOrDefault(a_Topic => a_Topic.Id == a_Id.Code)?.Name,
            QuizKind.Exercise => Exercise.All.FirstOrDefault(a_Exercise => a_Exercise.Code == a_Id.Code)?.Name,
            QuizKind.Tournament => "Zippy's Challenge",
            _ => Curriculum.Find(a_Id.Code)?.Name,
        } ?? a_Id.Code;

    /// <summary>
    /// Enumerates the answers twice, so the sequence must give the same items each time.
    /// </summary>
    static double PercentCorrect(IEnumerable<Answer> a_Answers) =>
        Percent(a_Answers.Count(a_Answer => a_Answer.Correct), a_Answers.Count());

    void FillTimeAndQuestions(Report a_Report)
    {
        // The reply also states the time spent, so lessons alone are enough to report.
        a_Report.HasData |= a_Report.Lessons.Length > 0;
        int correct = a_Report.Answers.Count(a_Answer => a_Answer.Correct);
        a_Report.Reply["questionsAttempted"] = new
        {
            correct,
            wrong = a_Report.Answers.Length - correct,
            total = a_Report.Answers.Length,
        };
    }

    /// <summary>
    /// The rating is the present one, but "package" looks only at the requested period: it is the
    /// quiz of the last journey answer for the subtopic, in the order of the records, or empty if
    /// there was none.
    /// </summary>
    void FillTopic(Report a_Report) =>
        a_Report.List(
            "subTopics",
            TopicsOf(a_Report)
                .Where(a_Topic => a_Topic.Key.Id == a_Report.Form["topic"])
                .SelectMany(a_Topic => a_Topic)
                .Select(a_Step => new
                {
                    subTopic = a_Step.Subtopic.Id,
                    name = a_Step.Subtopic.Name,
                    rating = a_Step.Rating,
                    package = a_Report.Journey.LastOrDefault(a_Answer => a_Answer.Subtopic == a_Step.Subtopic.Id)?.Quiz ?? "",
                })
        );

    /// <summary>Recommends a lesson for the requested subtopic or, if none is given, for each weak subtopic.</summary>
    void FillRecommendations(Report a_Report)
    {
        // Three cases: no subtopic asks for the weak ones, a known one gives just itself, and an
        // unknown one leaves the list empty.
        string asked = a_Report.Form["subTopic"];
        IEnumerable<Subtopic> subtopics = [];
        if (asked == "")
        {
            subtopics = WeakSubtopics(a_Report.Child, a_Report.Form["grade"], a_Report.Form["topic"])
                .Select(a_Step => a_Step.Subtopic);
        }
        else if (Curriculum.Find(asked) is { } subtopic)
        {
            subtopics = [subtopic];
        }
        // The sequence is sent as text and counts from 1.
        a_Report.List(
            "recommendations",
            subtopics.Select(
                (a_Subtopic, a_Index) =>
                    new
                    {
                        learningObjective = a_Subtopic.ObjectiveId,
                        learningObjectiveDesc = a_Subtopic.Aim,
                        type = "GL",
                        url = LessonOf(a_Report.Form, a_Subtopic),
                        sequence = $"{a_Index + 1}",
                    }
            )
        );
    }

    /// <summary>
    /// The row shape shared by the reports on questions and on practices. Wrong is whatever is not
    /// correct, so 7 right out of 10 gives 7 and 3.
    /// </summary>
    static object CountRow(string a_Id, string a_Name, IReadOnlyCollection<Answer> a_Answers)
    {
        int correct = a_Answers.Count(a_Answer => a_Answer.Correct);
        return new
        {
            topic = a_Id,
            name = a_Name,
            correct,
            wrong = a_Answers.Count - correct,
            correct_percentage = Percent(correct, a_Answers.Count),
            wrong_percentage = Percent(a_Answers.Count - correct, a_Answers.Count),
        };
    }

    /// <summary>Groups the answers: one group for each journey topic, in order, then one for all practices.</summary>
    static IEnumerable<(string Id, string Name, Answer[] Answers)> Parts(Report a_Report)
    {
        // Ordinal order compares the ids as text, so "10" would come before "2". TimeByTopic sorts
        // the same way; change both together, or the two reports list their topics differently.
        IEnumerable<IGrouping<Topic, Answer>> topics = a_Report
            .Journey.GroupBy(a_Answer => a_Answer.About.Topic)
            .OrderBy(a_Topic => a_Topic.Key.Id, StringComparer.Ordinal);
        foreach (IGrouping<Topic, Answer> topic in topics)
            yield return (topic.Key.Id, topic.Key.Name, [.. topic]);

        // Without this check, a child with no practices would get a row of zeros.
        if (a_Report.Practices.Any())
            yield return (PRACTICES, PRACTICES, [.. a_Report.Practices]);
    }

    /// <summary>
    /// Practice answers are left out even if their questions belong to the topic; they appear only
    /// in the practices row of Parts. An unknown topic gives no groups.
    /// </summary>
    static IEnumerable<IGrouping<Subtopic, Answer>> PartsOfTopic(Report a_Report) =>
        a_Report
            .Journey.Where(a_Answer => a_Answer.About.Topic.Id == a_Report.Form["topic"])
            .GroupBy(a_Answer => a_Answer.About)
            .OrderBy(a_Subtopic => a_Subtopic.Key.Position);

    /// <summary>Two reports share this path. A "subTopic" field selects the list of attempts.</summary>
    void FillQuestions(Report a_Report)
    {
        if (a_Report.Form["subTopic"] != "")
            FillAttempts(a_Report);
        else
            a_Report.List("topics", Parts(a_Report).Select(a_Part => CountRow(a_Part.Id, a_Part.Name, a_Part.Answers)));
    }

    void FillQuestionsOfTopic(Report a_Report) =>
        a_Report.List("topics", PartsOfTopic(a_Report).Select(a_Part => CountRow(a_Part.Key.Id, a_Part.Key.Name, [.. a_Part])));

    /// <summary>
    /// Groups by display name, so all weekly challenges fall into one row. PracticesOf groups by
    /// code instead and drops unfinished attempts, while this counts their answers too, so the
    /// figures of the two reports can differ.
    /// </summary>
    void FillPractices(Report a_Report) =>
        a_Report.List(
            "valo",
            a_Report
                .Practices.GroupBy(a_Answer => NameOf(a_Answer.QuizId))
                .Select(a_Practice => CountRow(a_Practice.Key, a_Practice.Key, [.. a_Practice]))
        );

    /// <summary>Lists the trainings of a subtopic, each with the stars that the child had after it.</summary>
    void FillAttempts(Report a_Report)
    {
        string subtopic = a_Report.Form["subTopic"];
        // Uses the whole history, because the stars after a training depend on the trainings
        // before it, and those may lie outside the period. The attempts below are looked up here
        // by quiz; a quiz missing from the result would throw.
        Dictionary<string, int> ratings = StarRating.AfterEachTraining([
            .. a_Records.AnswersOf(a_Report.Child.Id).Where(a_Answer => a_Answer.Subtopic == subtopic),
        ]);
        a_Report.List(
            "attempts",
            a_Report
                .Journey.Where(a_Answer => a_Answer.Subtopic == subtopic)
                .GroupBy(a_Answer => a_Answer.Quiz)
                .Select(a_Attempt =>
                {
                    int total = a_Attempt.Count();
                    int correct = a_Attempt.Count(a_Answer => a_Answer.Correct);
                    // The date is that of the latest answer in the attempt. "reviewable" passes on
                    // only the items answered wrongly, so it depends on whether any of those is
                    // still among the quiz's questions.
                    return new
                    {
                        package = a_Attempt.Key,
                        date = Date(a_Attempt.Max(a_Answer => a_Answer.At)),
                        rating = ratings[a_Attempt.Key],
                        correct,
                        wrong = total - correct,
                        total,
                        correct_percentage = Percent(correct, total),
                        wrong_percentage = Percent(total - correct, total),
                        reviewable = Quizzes.HasAny(
                            a_Attempt.First().QuizId,
                            a_Attempt.Where(a_Answer => !a_Answer.Correct).Select(a_Answer => a_Answer.Item)
                        ),
                    };
                })
        );
    }

    /// <summary>
    /// Lists the wrong answers of one attempt, regardless of grade. The game counts every other question in the package as
    /// correct, so the package URL includes only the questions that were asked.
    /// </summary>
    void FillReview(Report a_Report)
    {
        // Searches all records instead of the report's answers, which are already limited to the
        // grade and period.
        Answer[] attempt =
        [
            .. a_Records.AnswersOf(a_Report.Child.Id).Where(a_Answer => a_Answer.Quiz == a_Report.Form["package"]),
        ];
        // ReviewRow reads the first and last answer, so an unknown package must give an empty list
        // and not reach it.
        a_Report.List("results", attempt.Length == 0 ? [] : [ReviewRow(attempt, a_Report.Form.Host)]);
    }

    /// <summary>
    /// Needs at least one answer, all from the same quiz. The score and the address cover the whole
    /// attempt, while the XML holds just the wrong answers. If all were right, the section is
    /// empty.
    /// </summary>
    static object ReviewRow(Answer[] a_Attempt, string a_Host)
    {
        XElement section = new("section", a_Attempt.Where(a_Answer => !a_Answer.Correct).Select(Given));
        // The XML travels as a string field. Formatting is off so that no line breaks or indents
        // are added to it.
        return new
        {
            date = Date(a_Attempt[^1].At),
            score = PercentCorrect(a_Attempt),
            test = a_Attempt[0].QuizId.InBraces,
            result = a_Attempt[0].Quiz,
            url = LearningFiles.AddressOf(a_Host, a_Attempt[0].QuizId, a_Attempt.Select(a_Answer => a_Answer.Item)),
            results = new XElement("questestinterop", new XElement("assessment", section)).ToString(
                SaveOptions.DisableFormatting
            ),
        };
    }

    /// <summary>
    /// Blanks and Given are parallel lists joined by "~". Blanks "a~b" with Given "3~4" make two
    /// responses, a with 3 and b with 4. Zip stops at the shorter list, so a blank without a
    /// partner is dropped. The text must pass through Printable, because writing the XML throws on
    /// characters it does not allow.
    /// </summary>
    static XElement Given(Answer a_Answer) =>
        new(
            "item",
            new XAttribute("ident", a_Answer.Item),
            new XAttribute("title", a_Answer.About.Name),
            new XAttribute("ld_score", 0),
            a_Answer
                .Blanks.Split('~')
                .Zip(a_Answer.Given.Split('~'))
                .Select(a_Blank => new XElement(
                    "response",
                    new XAttribute("id", a_Blank.First),
                    new XElement("choice", new XAttribute("id", 1), new XElement("text", Printable(a_Blank.Second)))
                ))
        );

    /// <summary>Removes the characters that XML does not allow.</summary>
    static string Printable(string a_Text) => string.Concat(a_Text.Where(System.Xml.XmlConvert.IsXmlChar));

    /// <summary>
    /// The "valo" field holds a topic's id, by which NameOf finds an assessment's name.
    /// </summary>
    void FillAssessment(Report a_Report) => FillPractice(a_Report, QuizKind.Assessment, a_Report.Form["valo"]);

    /// <summary>
    /// The "premium" field holds the code of an exercise.
    /// </summary>
    void FillExercise(Report a_Report) => FillPractice(a_Report, QuizKind.Exercise, a_Report.Form["premium"]);

    static void FillPractice(Report a_Report, QuizKind a_Kind, string a_Code)
    {
        // The number 1 only completes the id, as NameOf reads just the kind and the code. The name
        // is set even if no finished attempt follows.
        a_Report.Reply["name"] = NameOf(new(a_Kind, a_Code, 1));
        // Here "score" is the number of right answers and "percentage" the share, whereas the
        // score in FillLearning is a percentage. "topic" holds the full id of the attempt, so
        // several attempts at one code can be told apart.
        a_Report.List(
            "attempts",
            FinishedAttempts(a_Report, a_Kind)
                .Where(a_Attempt => a_Attempt.Id.Code == a_Code)
                .Select(a_Attempt => new
                {
                    topic = $"{a_Attempt.Id}",
                    score = a_Attempt.Answers.Count(a_Answer => a_Answer.Correct),
                    percentage = PercentCorrect(a_Attempt.Answers),
                    date = Date(a_Attempt.Answers.Max(a_Answer => a_Answer.At)),
                })
        );
    }
}
