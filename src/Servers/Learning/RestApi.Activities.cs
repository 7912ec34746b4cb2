/*
 * Lists the assessments and exercises of a grade and opens the round of one that the child is in.
 * Both lists leave out activities that touch a switched-off subtopic, and both show handlers look
 * up an activity by the code that its list sent. All four rely on RoundOf, which works out the
 * round from the child's recorded answers. Nothing is stored here, so opening an activity again
 * gives the same round until its answers finish it.
 */
namespace Pobbles.Servers;

// Assessments, which cover one topic, and exercises, which mix topics. Both can be repeated, with new questions in each round.
sealed partial class RestApi
{
    /// <summary>
    /// The list's _id comes back as "valo" for an assessment and as "topical" for an exercise, so
    /// the lists and the show handlers must keep using the same codes.
    /// </summary>
    IEnumerable<(string Path, Operation Operation)> ActivityOperations() =>
        [
            ("/learningactivity/valo/show", ListAssessments),
            ("/learningactivity/show", ShowAssessment),
            ("/learningactivity/topical/playstore", ListExercises),
            ("/learningactivity/topical/show", ShowExercise),
        ];

    /// <summary>An activity that would ask about one of these is not offered.</summary>
    HashSet<Subtopic> SwitchedOffSubtopics(Form a_Form) =>
        [.. m_Progress.Of(Child(a_Form).Id, a_Form["grade"]).Where(a_Step => !a_Step.Active).Select(a_Step => a_Step.Subtopic)];

    object ListAssessments(Form a_Form)
    {
        // One shared subtopic is enough to hide a whole topic, because Overlaps looks for any
        // common element.
        HashSet<Subtopic> switchedOff = SwitchedOffSubtopics(a_Form);
        Attempt[] attempts = AttemptsOf(Child(a_Form), QuizKind.Assessment);
        // The sequence is counted after filtering, so it has no gaps but shifts when a topic is
        // switched off. An assessment is complete once its round number exceeds 1: finishing round
        // 1 makes RoundOf return round 2, and it stays complete while round 2 is under way.
        return new
        {
            valo = Curriculum
                .Topics.Where(a_Topic => $"{a_Topic.Grade}" == a_Form["grade"] && !switchedOff.Overlaps(a_Topic.Subtopics))
                .Select(
                    (a_Topic, a_Index) =>
                        new
                        {
                            _id = a_Topic.Id,
                            sequence = $"{a_Index + 1}",
                            description = a_Topic.Name,
                            grade = a_Form["grade"],
                            subject = Curriculum.SUBJECT,
                            code = a_Topic.Id,
                            complete = Text(RoundOf(QuizKind.Assessment, a_Topic.Id, attempts).Id.Number > 1),
                        }
                ),
        };
    }

    object ListExercises(Form a_Form)
    {
        HashSet<Subtopic> switchedOff = SwitchedOffSubtopics(a_Form);
        Attempt[] attempts = AttemptsOf(Child(a_Form), QuizKind.Exercise);
        // Exercises have two codes: the game sees ListedCode, while attempts are stored under
        // Code. Swapping them would make RoundOf find no attempts.
        return new
        {
            products = Exercise
                .All.Where(a_Exercise => $"{a_Exercise.Grade}" == a_Form["grade"] && !switchedOff.Overlaps(a_Exercise.Subtopics))
                .Select(
                    (a_Exercise, a_Index) =>
                        new
                        {
                            _id = a_Exercise.ListedCode,
                            sequence = $"{a_Index + 1}",
                            description = a_Exercise.Name,
                            grade = a_Form["grade"],
                            subject = Curriculum.SUBJECT,
                            code = a_Exercise.ListedCode,
                            complete = Text(RoundOf(QuizKind.Exercise, a_Exercise.Code, attempts).Id.Number > 1),
                            tags = a_Exercise.Group,
                        }
                ),
        };
    }

    /// <summary>The round that the child is in: the last one, or a new one if that is finished.</summary>
    static Attempt RoundOf(QuizKind a_Kind, string a_Code, IEnumerable<Attempt> a_Attempts)
    {
        // MaxBy gives null if the activity has no attempts yet.
        Attempt? last = a_Attempts.Where(a_Attempt => a_Attempt.Id.Code == a_Code).MaxBy(a_Attempt => a_Attempt.Id.Number);
        if (last is { IsFinished: false })
            return last;
        // With no attempts this is round 1; after a finished round 3 it is round 4. It starts
        // without answers.
        return new(new(a_Kind, a_Code, (last?.Id.Number ?? 0) + 1), []);
    }

    Attempt[] AttemptsOf(Account a_Child, QuizKind a_Kind) => [.. Attempt.In(a_Records.AnswersOf(a_Child.Id), a_Kind)];

    object ShowAssessment(Form a_Form)
    {
        Topic topic =
            Curriculum.Topics.FirstOrDefault(a_Topic => a_Topic.Id == a_Form["valo"])
            ?? throw new Refusal(404, "There is no such assessment.");
        // An unfinished round keeps its id, so the child resumes at the same address with the
        // answered count so far.
        Attempt round = RoundOf(QuizKind.Assessment, topic.Id, AttemptsOf(Child(a_Form), QuizKind.Assessment));
        return new
        {
            id = round.Id.InBraces,
            data = LearningFiles.AddressOf(a_Form.Host, round.Id),
            subject = Curriculum.SUBJECT_NAME,
            grade = $"Grade {topic.Grade}",
            valo = topic.Name,
            count = round.Answered,
        };
    }

    object ShowExercise(Form a_Form)
    {
        Exercise exercise =
            Exercise.All.FirstOrDefault(a_Exercise => a_Exercise.ListedCode == a_Form["topical"])
            ?? throw new Refusal(404, "There is no such exercise.");
        Attempt round = RoundOf(QuizKind.Exercise, exercise.Code, AttemptsOf(Child(a_Form), QuizKind.Exercise));
        return new
        {
            url = LearningFiles.AddressOf(a_Form.Host, round.Id),
            id = round.Id.InBraces,
            subject = Curriculum.SUBJECT_NAME,
            grade = $"Grade {exercise.Grade}",
            count = round.Answered,
        };
    }
}
