/*
 * Chooses the next quiz or lesson for a child, and shows and changes the state of each subtopic in
 * its journey. Progress comes from m_Progress, which NextStep, ShowJourney, Change and the
 * recommendations all read anew on each request. NextStep turns the current step into a QuizId,
 * whose address is sent to the game. The only state kept here is m_LastQuiz, which numbers journey
 * quizzes in memory and starts from the recorded answers. Subtopic reports are built from those
 * answers, and the list of objectives from the curriculum alone.
 */
using System.Collections.Concurrent;

namespace Pobbles.Servers;

// The learning journey: what a child learns next, and the parent's settings for it.
sealed partial class RestApi
{
    /// <summary>
    /// Exclusive upper limit for random numbers. A first journey quiz lies between 1 and
    /// 100,000,000, because NextQuizNumber adds 1 to its random start. Counting on from there may
    /// pass this limit.
    /// </summary>
    const int QUIZ_NUMBERS = 100_000_000;

    // The number of the quiz that each child was last given in a subtopic, answered or not.
    readonly ConcurrentDictionary<(string Child, string Subtopic), int> m_LastQuiz = [];

    /// <summary>
    /// The toggle and reassess paths share Change, and each passes only its own setting. Their
    /// replies differ in shape: toggle wraps the list in "subtopic", while reassess returns the
    /// bare list.
    /// </summary>
    IEnumerable<(string Path, Operation Operation)> JourneyOperations() =>
        [
            ("/learningjourney/show", NextStep),
            ("/learningjourney/subtopic/show", ShowJourney),
            ("/learningjourney/{part}/toggle/{id}", a_Form => new { subtopic = Change(a_Form, a_Active: a_Form.Flag("status")) }),
            ("/learningjourney/{part}/reassess/{id}", a_Form => Change(a_Form, a_Reassess: a_Form.Flag("status"))),
            ("/learningjourney/recommendation/show", ShowRecommendations),
            ("/learningjourney/report/show", ShowSubtopicReports),
            ("/learningjourney/report/email/{id}", a_Form => throw Refusal.EmailNotSupported),
            ("/system/sendmail", a_Form => throw Refusal.EmailNotSupported),
            ("/system/learningobjective", ListObjectives),
        ];

    /// <summary>Counts on from the child's last quiz, because quizzes with consecutive numbers avoid each other's questions.</summary>
    int NextQuizNumber(Account a_Child, Subtopic a_Subtopic)
    {
        // The highest number, not the latest: answers to a quiz that was answered before would be ignored as repeated ones.
        int LastAnswered() =>
            a_Records
                .AnswersOf(a_Child.Id)
                .Where(a_Answer => a_Answer.Subtopic == a_Subtopic.Id && a_Answer.QuizId.Kind == QuizKind.Journey)
                .Max(a_Answer => (int?)a_Answer.QuizId.Number)
            ?? Random.Shared.Next(QUIZ_NUMBERS);

        // The records are read only when the child has no entry for this subtopic. If the highest
        // answered number is 41, the first call gives 42 and the next 43, even if 42 was never
        // answered. AddOrUpdate retries when two requests collide, so both still get different
        // numbers.
        return m_LastQuiz.AddOrUpdate((a_Child.Id, a_Subtopic.Id), _ => LastAnswered() + 1, (_, a_Last) => a_Last + 1);
    }

    /// <summary>
    /// Returns a new quiz on each call, or a lesson first if the child is struggling with the subtopic. If a parent has switched
    /// all topics off, returns a notice for the child.
    /// </summary>
    object NextStep(Form a_Form)
    {
        Account child = Child(a_Form);
        // Uses the grade from GradeOf, not one sent in the form. No current step means that there
        // is nothing to offer, and the reply then holds just a notice, without a url.
        SubtopicProgress? step = m_Progress.Of(child.Id, GradeOf(child)).FirstOrDefault(a_Step => a_Step.IsCurrent);
        if (step == null)
            return new { notice = "All topics are switched off. A parent can switch them on again." };
        // A lesson gets a random number and leaves m_LastQuiz alone, so it does not use up a
        // number in the sequence of quizzes.
        QuizId id = new(
            step.NeedsLesson ? QuizKind.Lesson : QuizKind.Journey,
            step.Subtopic.Id,
            step.NeedsLesson ? Random.Shared.Next(1, QUIZ_NUMBERS) : NextQuizNumber(child, step.Subtopic)
        );
        // Here learningObjective is the text of the aim, whereas Objective and ListObjectives send
        // the objective's id under that name and the aim as learningObjectiveDesc.
        return new
        {
            url = LearningFiles.AddressOf(a_Form.Host, id),
            @ref = id.InBraces,
            subject = Curriculum.SUBJECT_NAME,
            grade = $"Grade {step.Subtopic.Topic.Grade}",
            topic = step.Subtopic.Topic.Id,
            topicDesc = step.Subtopic.Topic.Name,
            subTopic = step.Subtopic.Id,
            subTopicDesc = step.Subtopic.Name,
            learningObjective = step.Subtopic.Aim,
        };
    }

    object ShowJourney(Form a_Form)
    {
        Account child = Child(a_Form);
        SubtopicProgress[] journey = m_Progress.Of(child.Id, GradeOf(child));
        return new { subtopic = journey.Select(a_Step => Objective(a_Step, journey)) };
    }

    /// <summary>
    /// The step must come from the given journey, since its sequence is its position there plus 1;
    /// a step that is not found would get "0". Pass the whole journey even when showing a few
    /// steps, so that the fourth step remains "4".
    /// </summary>
    static object Objective(SubtopicProgress a_Step, SubtopicProgress[] a_Journey) =>
        new
        {
            grade = $"{a_Step.Subtopic.Topic.Grade}",
            gradeDesc = $"Grade {a_Step.Subtopic.Topic.Grade}",
            subject = Curriculum.SUBJECT,
            subjectDesc = Curriculum.SUBJECT_NAME,
            topic = a_Step.Subtopic.Topic.Id,
            topicDesc = a_Step.Subtopic.Topic.Name,
            subTopic = a_Step.Subtopic.Id,
            subTopicDesc = a_Step.Subtopic.Name,
            learningObjective = a_Step.Subtopic.ObjectiveId,
            learningObjectiveDesc = a_Step.Subtopic.Aim,
            sequence = $"{Array.IndexOf(a_Journey, a_Step) + 1}",
            current = Text(a_Step.IsCurrent),
            complete = Text(a_Step.IsComplete),
            active = Text(a_Step.Active),
            reassess = Text(a_Step.Reassess),
            free = Text(true),
        };

    /// <summary>
    /// Replies carry these flags as lower-case text; bool.ToString() would give "True" and "False".
    /// </summary>
    static string Text(bool a_Value) => a_Value ? "true" : "false";

    /// <summary>Changes one subtopic, or all subtopics of a topic, and returns their new state.</summary>
    IEnumerable<object> Change(Form a_Form, bool? a_Active = null, bool? a_Reassess = null)
    {
        Account child = a_Accounts.Get(a_Form.Path("id"));
        // Any part other than "topic" is handled as a single subtopic.
        bool isTopic = a_Form.Path("part") == "topic";
        Subtopic[] changed =
        [
            .. Curriculum.Subtopics.Where(a_Subtopic =>
                isTopic ? a_Subtopic.Topic.Id == a_Form["topic"] : a_Subtopic.Id == a_Form["subTopic"]
            ),
        ];
        // Also guarantees that changed[0] exists below.
        if (changed.Length == 0)
            throw new Refusal(404, "There is no such topic.");
        // Must come before the journey is read, or the reply would show the old state.
        m_Progress.Choose(child.Id, changed, a_Active, a_Reassess);
        // Takes the grade from the changed subtopics rather than from the child, because the
        // search above covers the whole curriculum and may have found another grade's topic.
        SubtopicProgress[] journey = m_Progress.Of(child.Id, $"{changed[0].Topic.Grade}");
        return [.. journey.Where(a_Step => changed.Contains(a_Step.Subtopic)).Select(a_Step => Objective(a_Step, journey))];
    }

    /// <summary>
    /// Gives one recommendation with a single item for each weak subtopic. The diagnosis depends on
    /// the rating: one below MASTERED counts as almost there, and any other as many wrong answers.
    /// </summary>
    object ShowRecommendations(Form a_Form) =>
        new
        {
            recommendation = WeakSubtopics(Child(a_Form), a_Form["grade"], a_Form["topic"], a_Form["subTopic"])
                .Select(a_Step => new
                {
                    items = new[]
                    {
                        new
                        {
                            // Scales the star rating, so 3 stars are sent as 60.
                            score = a_Step.Rating * 20,
                            desc = a_Step.Subtopic.Aim,
                            url = LessonOf(a_Form, a_Step.Subtopic),
                            recommendation = $"Read the lesson \"{a_Step.Subtopic.Name}\" together. "
                                + $"To open it, choose \"{a_Step.Subtopic.Topic.Name}\" in the reports and press \"Help\".",
                            diagnosis = a_Step.Rating == StarRating.MASTERED - 1
                                ? "Almost there: a few more right answers are needed."
                                : "Many of the last answers were wrong.",
                        },
                    },
                }),
        };

    /// <summary>
    /// The lesson number is fixed at 1, so a subtopic's recommendation links to the same lesson
    /// each time, unlike the random lessons of NextStep.
    /// </summary>
    static string LessonOf(Form a_Form, Subtopic a_Subtopic) =>
        LearningFiles.AddressOf(a_Form.Host, new(QuizKind.Lesson, a_Subtopic.Id, 1));

    /// <summary>An empty filter matches everything.</summary>
    IEnumerable<SubtopicProgress> WeakSubtopics(Account a_Child, string a_Grade, string a_Topic = "", string a_Subtopic = "") =>
        m_Progress
            .Of(a_Child.Id, a_Grade)
            .Where(a_Step => a_Step.IsWeak)
            .Where(a_Step =>
                (a_Topic == "" || a_Step.Subtopic.Topic.Id == a_Topic) && (a_Subtopic == "" || a_Step.Subtopic.Id == a_Subtopic)
            );

    /// <summary>Lists the trainings of a subtopic, each with the stars that the child had after it.</summary>
    object ShowSubtopicReports(Form a_Form)
    {
        // Copied into an array because it is searched again for the date of each training.
        Answer[] answers = [.. a_Records.AnswersOf(Child(a_Form).Id).Where(a_Answer => a_Answer.Subtopic == a_Form["subTopic"])];
        // The key of a training is its quiz, and its date is that of the last answer to that quiz
        // in the array. Last throws if there is none, so the trainings must be built from these
        // same answers.
        return new
        {
            report = StarRating
                .AfterEachTraining(answers)
                .Select(a_Training => new
                {
                    id = a_Training.Key,
                    date = Date(answers.Last(a_Answer => a_Answer.Quiz == a_Training.Key).At),
                    mastery = a_Training.Value,
                    url = "",
                }),
        };
    }

    /// <summary>
    /// Reads no account or progress, so the reply depends on the grade alone and has none of the
    /// flags that Objective adds.
    /// </summary>
    object ListObjectives(Form a_Form) =>
        new
        {
            lo = Curriculum
                .OfGrade(a_Form["grade"])
                .Select(a_Subtopic => new
                {
                    learningObjective = a_Subtopic.ObjectiveId,
                    learningObjectiveDesc = a_Subtopic.Aim,
                    subject = Curriculum.SUBJECT,
                    subjectDesc = Curriculum.SUBJECT_NAME,
                    grade = $"{a_Subtopic.Topic.Grade}",
                    gradeDesc = $"Grade {a_Subtopic.Topic.Grade}",
                    topic = a_Subtopic.Topic.Id,
                    topicDesc = a_Subtopic.Topic.Name,
                    subTopic = a_Subtopic.Id,
                    subTopicDesc = a_Subtopic.Name,
                }),
        };

    /// <summary>
    /// A whole of 0 gives 0 instead of NaN or infinity. Otherwise rounds to one decimal: 2 of 3
    /// gives 66.7. Exact halves go to the even digit, so 1 of 16, which is 6.25, gives 6.2.
    /// </summary>
    static double Percent(double a_Part, double a_Whole) => a_Whole == 0 ? 0 : Math.Round(a_Part * 100 / a_Whole, 1);
}
