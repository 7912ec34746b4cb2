/*
 * Holds three exhibits that play opening dialogues as a player would. The film and the password
 * dialogue click through lines between pictures. The starting tutorial is longer and runs as a
 * loop: wait until something needs an answer, photograph it, then pass it to the method for
 * quizzes, lines or pointers, until the game reports the tutorial as completed.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The opening film: two pictures during each section and one of its lines.</summary>
sealed class IntroFilm : GameExhibit
{
    protected override void Run()
    {
        DialogueManager dialogues = DialogueManager.Instance!;
        dialogues.PlayDialogue_StoneAge_Intro(null);
        // The number goes up by five for each section, so the pictures are 00a, 00b, 05a, 05b and
        // so on.
        for (int section = 0; dialogues.IsAnyDialogueActive; section += 5)
        {
            Wait(1.4f);
            Picture($"{section:00}a");
            Until(() => dialogues.SayBox.IsShowing);
            Wait(1.5f);
            Picture($"{section:00}b");
            while (dialogues.SayBox.IsShowing)
                Click("Advance");
        }
    }
}

/// <summary>The starting tutorial, with a picture of each pointer and of the first of each run of lines.</summary>
sealed class StartingTutorialSteps : GameExhibit
{
    int m_Count;

    protected override bool PlaysStory => true;
    protected override bool PlaysTutorial => true;
    static SayBox Box => DialogueManager.Instance!.SayBox;
    /// <summary>
    /// This and the next property count a missing instance as not open, so the loop can ask before
    /// these screens exist.
    /// </summary>
    static bool IsAnnouncing => UIPopup_GenericPopup.Instance is { Active: true };
    static bool IsInQuiz => ScolaContentManager.Instance?.IsOpen() == true;

    protected override void Run()
    {
        Click("Skip");
        while (!StartingTutorial.IsCompleted)
        {
            // Ends on any of the four things that the branches below can handle. If it has gone
            // again after the fixed wait, no branch runs and the loop waits anew.
            Until(() =>
                DialogueManager.Instance?.SayBox.IsShowing == true
                || HintTarget.ActiveHintTarget != null
                || IsAnnouncing
                || IsInQuiz
            );
            Wait(2.5f);
            Picture($"{++m_Count:00}");
            // The order decides when several are present: a quiz or an announcement is dealt with
            // before the lines, and the lines before a pointer.
            if (IsInQuiz)
                PlayQuiz();
            else if (IsAnnouncing)
                Click("Woohoo!");
            else if (Box.IsShowing)
                ReadLines();
            else if (HintTarget.ActiveHintTarget != null)
                FollowPointer();
        }
        Wait(3);
        Picture("end");
    }

    /// <summary>
    /// Clicks on to the end of the lines or to a menu. A line with "Which" in it is answered with a
    /// grade, any other question with "Yes".
    /// </summary>
    static void ReadLines()
    {
        while (Box.IsShowing && !Box.Choices.Any())
            Click("Advance");
        if (Box.IsShowing)
            Click(Box.Line.Contains("Which") ? "Grade 3" : "Yes");
    }

    static void FollowPointer()
    {
        Press(HintTarget.ActiveHintTarget!.HintPointer!.TargetPixel);
        // With the build menu open, the press becomes a drag to the middle of the screen, 60%
        // down; otherwise it stays a click.
        if (UIBuildMenu.ActiveBuildMenu != null)
            MoveTo(Camera.Screen * new Vector2(.5f, .6f));
        Release();
    }

    /// <summary>
    /// Answers questions until none is left, confirms each one, and returns once the quiz has
    /// closed, so that the main loop does not take it for a new one.
    /// </summary>
    static void PlayQuiz()
    {
        ScolaContentManager content = ScolaContentManager.Instance!;
        Click("StartButton");
        while (content.Owner.Below<QuizUIQuestionScreen>() is { IsAnsweringQuestion: true })
        {
            Wait();
            ScolaQuestion question = content.QuizManager.CurrentQuestion!;
            // The button's name is made from a prefix and the first expected answer, so multiple
            // choice is answered correctly.
            if (question is ScolaQuestionMC choices)
                Click(QuizQuestionUI.MC_BUTTON_NAME_PREFIX + question.ExpectedAnswers[choices.typeId].First());
            // Blanks get a "1" whatever the question expects. The fields are copied to an array
            // first, so that clicking and typing cannot disturb the search through the screen.
            foreach (TextField field in content.Owner.AllBelow<QuizBlank>().SelectMany(a_Blank => a_Blank.Fields).ToArray())
            {
                Click(field.Owner.Rect!.ScreenCentre);
                Type("1");
            }
            Click("ConfirmAnswerButton");
            // Practice asks for an extra click after each answer, while a quiz has one button at
            // its very end.
            if (content.QuizManager.QuizType == EQuizType.Practice)
                Click("OkayButton");
        }
        if (content.QuizManager.QuizType == EQuizType.Quiz)
            Click("ContinueButton");
        Until(() => !IsInQuiz);
    }
}

/// <summary>
/// Clicks through the lines of one tutorial dialogue and, a second later, photographs the form that
/// follows.
/// </summary>
sealed class PasswordDialogue : GameExhibit
{
    protected override void Run()
    {
        DialogueManager dialogues = DialogueManager.Instance!;
        dialogues.PlayStartingTutorialDialogue06(null);
        Until(() => dialogues.SayBox.IsShowing);
        while (dialogues.SayBox.IsShowing)
            Click("Advance");
        Wait(1);
        Picture("form");
    }
}
