/*
 * Drives the learning popup through whole quizzes. ContentExhibit supplies the shared steps:
 * IsAsked tells a loop whether another question is open, and Answer fills it in but leaves Confirm
 * to the caller. Training and HardQuestions start a session, click Start and repeat answer,
 * confirm, solution and Okay until IsAsked turns false.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Steps for the exhibits of the learning popup.</summary>
abstract class ContentExhibit : GameExhibit
{
    protected static ScolaContentManager Content => ScolaContentManager.Instance!;

    /// <summary>
    /// Also false when there is no question screen, so the loops end instead of failing.
    /// </summary>
    protected static bool IsAsked => Content.Owner.Below<QuizUIQuestionScreen>() is { IsAnsweringQuestion: true };

    protected static GameEntity_Flimbo Pobble() => FlimboManager.Instance!.SpawnNewFlimbo(SceneEraHelper.CurrentEra)!;

    /// <summary>Drags a zigzag from a point in canvas units, y up.</summary>
    protected static void Scribble(Vector2 a_From)
    {
        Press(a_From * Interface.Scale);
        // Odd corners lie 90 units below the start and even ones level with it: from (200, 480)
        // the path runs to (255, 390), (310, 480), (365, 390) and (420, 480).
        for (int corner = 1; corner <= 4; corner++)
            MoveTo((a_From + new Vector2(55 * corner, corner % 2 * -90)) * Interface.Scale);
        Release();
    }

    /// <summary>Chooses or types an answer without confirming it.</summary>
    protected static void Answer(bool a_Right)
    {
        ScolaQuestion question = Content.QuizManager.CurrentQuestion!;
        if (question is ScolaQuestionMC choices)
        {
            string right = question.ExpectedAnswers[choices.typeId].First();
            // The comparison reads as (id == right) == a_Right, so true finds the right choice and
            // false the first wrong one.
            Click(
                QuizQuestionUI.MC_BUTTON_NAME_PREFIX + choices.mcAnswerData.First(a_Choice => a_Choice.id == right == a_Right).id
            );
        }
        foreach (QuizBlank blank in Content.Owner.AllBelow<QuizBlank>())
        {
            // An expected answer holds one part per field, separated by underscores: "3_4" fills
            // two fields with 3 and 4, or with 93 and 94 when a wrong answer is wanted.
            string[] parts = question.ExpectedAnswers[blank.ResponseID].First().Split('_');
            foreach ((TextField field, string part) in blank.Fields.Zip(parts))
                field.Text = a_Right ? part : "9" + part;
        }
        Wait();
    }
}

/// <summary>A training session in practice mode, from the blackboard to the farewell.</summary>
sealed class Training : ContentExhibit
{
    protected override void Run()
    {
        Content.StartTrainFlimbo(Pobble(), true);
        Wait(1.5f);
        Picture("blackboard");
        Wait(3.2f);
        Picture("entrance");
        Wait(3);
        Picture("start");
        Click("Start");
        for (int number = 1; IsAsked; number++)
        {
            Picture($"{number}-asked");
            // Questions 2, 5, 8 and so on are answered wrongly, so both kinds of summary are
            // pictured.
            Answer(number % 3 != 2);
            Click("Confirm");
            Picture($"{number}-summary");
            Click("See why");
            Picture($"{number}-solution");
            Click("Back");
            Click("Okay");
        }
        Wait(.4f);
        Picture("rewards");
        Click("Claim");
        Picture("farewell");
    }
}

/// <summary>The tournament's questions, which are the longest, with the keyboard on the screen.</summary>
sealed class HardQuestions : ContentExhibit
{
    protected override void Run()
    {
        Preferences.Set("SoftKeyboard", 1);
        // An argument selects a subtopic's quiz: HardQuestions:2.2.1 loads J-2.2.1-1.
        string quiz = Name.Split(':') is [_, { } subtopic] ? $"J-{subtopic}-1" : "T-4-1";
        Content.startTourneyContent($"{Deployment.LearningServer}/quizzes/{quiz}.zip", "{T-4-1}", "", "", "Tournament", "T", 0);
        Click("Start");
        for (int number = 1; IsAsked; number++)
        {
            Answer(false);
            Picture($"{number}-asked");
            Click("Confirm");
            Click("See why");
            Picture($"{number}-solution");
            Click("Back");
            Click("Okay");
        }
    }
}
