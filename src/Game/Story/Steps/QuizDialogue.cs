namespace Pobbles.Game;

/// <summary>A guide's quiz, which is passed without a wrong answer. The subclass gives the reward.</summary>
/// <param name="a_Folder">With the name, selects the quiz file as in <see cref="Guidance.QuizPath"/>.</param>
public abstract class QuizDialogue(string a_Folder, string a_Name) : Dialogue
{
    const string MESSAGE_QUIZ_SUCCESSFUL = "OnQuizSuccessful";
    const string MESSAGE_QUIZ_FAILED = "OnQuizFailed";

    public void StartQuiz() =>
        Guidance.PlayQuiz(
            Guidance.QuizPath(a_Folder, a_Name),
            null,
            a_Results => Send(a_Results is { questionsIncorrect: 0 } ? MESSAGE_QUIZ_SUCCESSFUL : MESSAGE_QUIZ_FAILED)
        );

    /// <summary>Gives the reward and finishes the dialogue.</summary>
    public abstract void FinishDialogueSuccessfully();

    public void FinishDialogueUnsuccessfully() => FinishDialogue();
}
