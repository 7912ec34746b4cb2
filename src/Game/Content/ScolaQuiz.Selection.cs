namespace Pobbles.Game;

public enum ScolaQuestionOrdering
{
    /// <summary>Harder after a correct answer, easier after a wrong one.</summary>
    DifficultyBased,
    Ordered,
    Random,
}

public sealed partial class ScolaQuiz
{
    const int MAX_PROFESSOR_QUESTIONS = 15;
    const string ALPHABET = "0123456789abcdefghijklmnopqrstuvwxyz";
    const string SEED_WITHOUT_USER = "abcdefghijklmnopqrstuvwxyzabcdefghijklmnopqrstuvwxyz";

    ScolaQuestionOrdering m_QuestionOrdering = ScolaQuestionOrdering.Ordered;
    ScolaQuestionDifficulty m_CurrentDifficulty = ScolaQuestionDifficulty.Medium;

    /// <summary>-1 until the quiz is initialised.</summary>
    public int numQuestionsToAnswer { get; private set; } = -1;
    public int numQuestionsSkipped { get; private set; }
    public int numQuestionsAnswered => m_AnsweredQuestions.Count;
    public int numCorrectAnswers => m_AnsweredQuestions.Count(a_Question => a_Question.areAnswersCorrect);
    public int numIncorrectAnswers => numQuestionsAnswered - numCorrectAnswers;

    public List<ScolaQuestion> GetAnsweredQuestions() => m_AnsweredQuestions;

    /// <summary>Chooses the number and order of the questions according to why the quiz was opened.</summary>
    public void Initialize(ScolaContentAccessType a_AccessType, int a_QuestionsToSkip)
    {
        m_CurrentDifficulty = ScolaQuestionDifficulty.Medium;
        m_QuestionOrdering = ScolaQuestionOrdering.Ordered;
        int count = m_AvailableQuestions.Count;
        switch (a_AccessType)
        {
            case ScolaContentAccessType.TrainFlimbo:
                numQuestionsToAnswer = Math.Min(count / 3 + 1, count);
                m_QuestionOrdering = ScolaQuestionOrdering.DifficultyBased;
                break;
            case ScolaContentAccessType.ProfessorZuv:
                int most = Math.Min(m_QuestionsAskedOfPool ?? MAX_PROFESSOR_QUESTIONS, MAX_PROFESSOR_QUESTIONS);
                numQuestionsToAnswer = Math.Min(count, most);
                if (m_QuestionsAskedOfPool != null)
                    KeepConsecutiveQuestions(numQuestionsToAnswer);
                m_QuestionOrdering = ScolaQuestionOrdering.Random;
                break;
            case ScolaContentAccessType.ZippyChallenge:
                numQuestionsToAnswer = count;
                preRandomize();
                break;
            case ScolaContentAccessType.LearningActivity
            or ScolaContentAccessType.Tutorial
            or ScolaContentAccessType.ParentReportsReview:
                numQuestionsToAnswer = count;
                break;
            default:
                Log.Error("Cannot determine the number of questions to answer for content access type: " + a_AccessType);
                numQuestionsToAnswer = count;
                break;
        }
        // The number to skip comes from the server, and the package may have fewer questions by now.
        numQuestionsSkipped = Math.Clamp(a_QuestionsToSkip, 0, numQuestionsToAnswer);
        numQuestionsToAnswer -= numQuestionsSkipped;
        m_AvailableQuestions.RemoveRange(0, numQuestionsSkipped);
        Log.Info(
            $"Initialized quiz [{id}]. Qns to answer = {numQuestionsToAnswer} | Qns ordering = {m_QuestionOrdering} | Qns to skip = {numQuestionsSkipped}"
        );
        NextQuestion();
    }

    /// <summary>
    /// Keeps some questions that follow each other in the package, from a random start. A pool takes its kinds of questions in
    /// turn, so that no kind repeats before all have been asked.
    /// </summary>
    void KeepConsecutiveQuestions(int a_Count)
    {
        int start = Chance.Below(m_AvailableQuestions.Count - a_Count + 1);
        m_AvailableQuestions.RemoveRange(start + a_Count, m_AvailableQuestions.Count - start - a_Count);
        m_AvailableQuestions.RemoveRange(0, start);
    }

    /// <summary>Shuffles the questions with the user id as the seed, so that a child always gets the same order.</summary>
    public void preRandomize()
    {
        ScolaUser? user = ScolaServerManager.GetCurrentUser();
        string? seed = user?.id.Replace("-", "").ToLowerInvariant();
        if (string.IsNullOrEmpty(seed))
            seed = SEED_WITHOUT_USER;
        List<ScolaQuestion> ordered = [];
        foreach ((int index, ScolaQuestion question) in m_AvailableQuestions.Index())
        {
            int position = Math.Max(0, ALPHABET.IndexOf(seed[(m_AvailableQuestions.Count - index) % seed.Length]));
            ordered.Insert(position % (ordered.Count + 1), question);
        }
        m_AvailableQuestions.Clear();
        m_AvailableQuestions.AddRange(ordered);
    }

    public void NextQuestion()
    {
        if (m_QuestionOrdering == ScolaQuestionOrdering.DifficultyBased && currentQuestion != null)
        {
            if (currentQuestion.areAnswersCorrect && m_CurrentDifficulty <= ScolaQuestionDifficulty.Medium)
                m_CurrentDifficulty++;
            else if (!currentQuestion.areAnswersCorrect && m_CurrentDifficulty > ScolaQuestionDifficulty.Easy)
                m_CurrentDifficulty--;
        }
        if (m_AvailableQuestions.Count == 0)
            Log.Error("Trying to get the next questions but there are no more available questions left!");
        currentQuestion = m_QuestionOrdering switch
        {
            ScolaQuestionOrdering.Ordered => GetNextQuestionInOrder(),
            ScolaQuestionOrdering.Random => GetNextQuestionRandomly(),
            _ => GetNextQuestionForDifficulty(m_CurrentDifficulty),
        };
    }

    public ScolaQuestion? GetNextQuestionInOrder() => m_AvailableQuestions.FirstOrDefault();

    public ScolaQuestion? GetNextQuestionRandomly() => m_AvailableQuestions.Count == 0 ? null : Chance.Of(m_AvailableQuestions);

    /// <summary>Returns a question of this difficulty, or else of the nearest easier one, or else a random question.</summary>
    public ScolaQuestion? GetNextQuestionForDifficulty(ScolaQuestionDifficulty a_Difficulty) =>
        m_AvailableQuestions
            .Where(a_Question => a_Question.difficulty <= a_Difficulty && !a_Question.hasConfirmedAnswers)
            .MaxBy(a_Question => a_Question.difficulty)
        ?? GetNextQuestionRandomly();

    public void ConfirmAnswer(ScolaQuestion a_Question, float a_Seconds)
    {
        if (a_Question != currentQuestion)
        {
            Log.Error("Trying to confirm answer to a question that is not the current question");
            return;
        }
        a_Question.ConfirmAnswers(a_Seconds);
        if (m_AvailableQuestions.Remove(a_Question))
            m_AnsweredQuestions.Add(a_Question);
    }

    /// <summary>
    /// Marks every question as answered, for a review. Only wrong answers are recorded, so the others get the expected ones.
    /// </summary>
    public void RestoreAttempt(IReadOnlyDictionary<string, ScolaQuestionResponseCondition> a_WrongAnswers)
    {
        ScolaQuestion[] questions = [.. m_AvailableQuestions];
        InjectQuestionResponseData(a_WrongAnswers);
        foreach (ScolaQuestion question in m_AvailableQuestions)
        {
            Dictionary<string, string> expected = question.ExpectedAnswers.ToDictionary(
                a_Answers => a_Answers.Key,
                a_Answers => a_Answers.First()
            );
            question.InjectQuestionResponseData(new("", null, null, 1, expected));
            question.ConfirmAnswers(0);
        }
        m_AvailableQuestions.Clear();
        m_AnsweredQuestions.Clear();
        m_AnsweredQuestions.AddRange(questions);
    }

    /// <summary>Loads the answers of an earlier attempt, keyed by question id, for a review.</summary>
    public void InjectQuestionResponseData(IReadOnlyDictionary<string, ScolaQuestionResponseCondition>? a_Stored)
    {
        if (a_Stored == null)
            return;
        foreach (ScolaQuestion question in m_AvailableQuestions.ToArray())
        {
            if (question.identifier == "")
                continue;
            if (!a_Stored.TryGetValue(question.identifier, out ScolaQuestionResponseCondition? stored))
                continue;
            question.InjectQuestionResponseData(stored);
            m_AvailableQuestions.Remove(question);
            m_AnsweredQuestions.Add(question);
        }
    }
}
