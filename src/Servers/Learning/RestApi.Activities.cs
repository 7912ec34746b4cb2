namespace Pobbles.Servers;

// Assessments, which cover one topic, and exercises, which mix topics. Both can be repeated, with new questions in each round.
sealed partial class RestApi
{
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
        HashSet<Subtopic> switchedOff = SwitchedOffSubtopics(a_Form);
        Answer[] answers = a_Records.AnswersOf(Child(a_Form).Id);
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
                            complete = Text(RoundOf(QuizKind.Assessment, a_Topic.Id, answers).Id.Number > 1),
                        }
                ),
        };
    }

    object ListExercises(Form a_Form)
    {
        HashSet<Subtopic> switchedOff = SwitchedOffSubtopics(a_Form);
        Answer[] answers = a_Records.AnswersOf(Child(a_Form).Id);
        return new
        {
            products = Exercise
                .All.Where(a_Exercise => $"{a_Exercise.Grade}" == a_Form["grade"] && !switchedOff.Overlaps(a_Exercise.Subtopics))
                .Select(
                    (a_Exercise, a_Index) =>
                        new
                        {
                            _id = a_Exercise.Code,
                            sequence = $"{a_Index + 1}",
                            description = a_Exercise.Name,
                            grade = a_Form["grade"],
                            subject = Curriculum.SUBJECT,
                            code = a_Exercise.Code,
                            complete = Text(RoundOf(QuizKind.Exercise, a_Exercise.Code, answers).Id.Number > 1),
                            tags = a_Exercise.Group,
                        }
                ),
        };
    }

    /// <summary>The round that a child is in, and how many of its questions are answered.</summary>
    static (QuizId Id, int Answered) RoundOf(QuizKind a_Kind, string a_Code, Answer[] a_Answers)
    {
        Dictionary<int, int> rounds = a_Answers
            .Where(a_Answer => a_Answer.QuizId.Kind == a_Kind && a_Answer.QuizId.Code == a_Code)
            .CountBy(a_Answer => a_Answer.QuizId.Number)
            .ToDictionary();
        int number = rounds.Count == 0 ? 1 : rounds.Keys.Max();
        int answered = rounds.GetValueOrDefault(number);
        return answered < Quizzes.LengthOf(a_Kind)
            ? (new(a_Kind, a_Code, number), answered)
            : (new(a_Kind, a_Code, number + 1), 0);
    }

    object ShowAssessment(Form a_Form)
    {
        Topic topic =
            Curriculum.Topics.FirstOrDefault(a_Topic => a_Topic.Id == a_Form["valo"])
            ?? throw new Refusal(404, "There is no such assessment.");
        (QuizId? id, int answered) = RoundOf(QuizKind.Assessment, topic.Id, a_Records.AnswersOf(Child(a_Form).Id));
        return new
        {
            id = id.InBraces,
            data = LearningFiles.AddressOf(a_Form.Host, id),
            subject = Curriculum.SUBJECT_NAME,
            grade = $"Grade {topic.Grade}",
            valo = topic.Name,
            count = answered,
        };
    }

    object ShowExercise(Form a_Form)
    {
        Exercise exercise =
            Exercise.All.FirstOrDefault(a_Exercise => a_Exercise.Code == a_Form["topical"])
            ?? throw new Refusal(404, "There is no such exercise.");
        (QuizId? id, int answered) = RoundOf(QuizKind.Exercise, exercise.Code, a_Records.AnswersOf(Child(a_Form).Id));
        return new
        {
            url = LearningFiles.AddressOf(a_Form.Host, id),
            id = id.InBraces,
            subject = Curriculum.SUBJECT_NAME,
            grade = $"Grade {exercise.Grade}",
            count = answered,
        };
    }
}
