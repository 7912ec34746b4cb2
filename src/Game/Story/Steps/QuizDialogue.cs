namespace Pobbles.Game;

/// <summary>A dialogue with a guide's quiz. Its flowchart can greet a child who has tried before with other lines.</summary>
/// <param name="a_Folder">With the name, selects the quiz file as in <see cref="Guidance.QuizPath"/>.</param>
public abstract class GuideDialogue(string a_Folder, string a_Name) : Dialogue
{
    readonly string m_TriedEvent = $"EventID.TriedQuiz.{a_Name}";

    protected override void OnDialogueStarted() =>
        SetVariable("HasTried", GameEventManager.LocalPlayerInstance!.IsEventRecorded(m_TriedEvent));

    /// <summary>The results are null if there was no quiz.</summary>
    protected void PlayQuiz(Action<QuizResults?> a_Then)
    {
        GameEventManager.LocalPlayerInstance!.SetGameEventValue(m_TriedEvent, 1);
        Guidance.PlayQuiz(Guidance.QuizPath(a_Folder, a_Name), null, a_Then);
    }
}

/// <summary>A guide's quiz, which is passed without a wrong answer. The subclass gives the reward.</summary>
public abstract class QuizDialogue(string a_Folder, string a_Name) : GuideDialogue(a_Folder, a_Name)
{
    const string MESSAGE_QUIZ_SUCCESSFUL = "OnQuizSuccessful";
    const string MESSAGE_QUIZ_FAILED = "OnQuizFailed";

    public void StartQuiz() =>
        PlayQuiz(a_Results => Send(a_Results is { questionsIncorrect: 0 } ? MESSAGE_QUIZ_SUCCESSFUL : MESSAGE_QUIZ_FAILED));

    /// <summary>Gives the reward and finishes the dialogue.</summary>
    public abstract void FinishDialogueSuccessfully();

    public void FinishDialogueUnsuccessfully() => FinishDialogue();

    /// <summary>
    /// Gives the tome and completes the quiz's point before the message opens, so that closing the game loses neither. Finishes
    /// the dialogue when the message has closed.
    /// </summary>
    protected void AwardTome(string a_TomeID, EProgressionPoint a_Point, string a_Title, string a_Text)
    {
        Guidance.GiveTome(a_TomeID, a_Title, a_Text, "Awesome!", FinishDialogue);
        ProgressionPointManager.Instance!.CompleteProgressionPoint(a_Point, true);
    }
}
