using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The activities list, an assessment in quiz mode with the paintboard, and its review.</summary>
sealed class Activities : ContentExhibit
{
    protected override void Run()
    {
        ScolaServerManager.GetCurrentUser()!.settings!.QuizMode = true;
        ActivitiesPopup.Instance!.Open();
        Click("AttemptButton");
        Until(() => Content.Owner.Below<ScolaContentUIStartScreen>()?.IsOpen() == true);
        Wait();
        Picture("start");
        Click("Start");
        if (Content.Owner.Below<QuizPicture>() != null)
        {
            Click("ZoomArea");
            Picture("zoom");
            Click("Backdrop");
        }
        Click("DrawButton");
        Scribble(new(950, 560));
        Click("PaintTool");
        Scribble(new(200, 480));
        Picture("paintboard");
        Click("DoneButton");
        for (int number = 1; IsAsked; number++)
        {
            Answer(number % 3 != 2);
            if (number == 4)
                Picture("answering");
            Click("Confirm");
        }
        Picture("answers");
        Click("Continue");
        Until(() => !Content.IsSessionRunning);
        ActivitiesPopup.Instance.Open();
        Until(() => ActivitiesPopup.Instance.Owner.Below<UITableElement>() != null);
        Wait();
        Picture("list");
    }
}

/// <summary>Every page of a guided lesson, with and without its answers.</summary>
sealed class GuidedLesson : ContentExhibit
{
    protected override void Run()
    {
        Content.LoadGuidedLearnContentFromURL(
            "{L}",
            $"{Deployment.LearningServer}/lessons/L-{Name.Split(':').ElementAtOrDefault(1) ?? "2.2.1"}-1/lesson.xml",
            "Numbers",
            "Counting",
            null
        );
        Click("Start");
        ScolaGL lesson = ((GuidedLearningContent)Content.CurrentContent!).gl!;
        for (int page = 1; page <= lesson.totalSections; page++)
        {
            Picture($"{page}");
            Click("ShowAnswersCheckbox");
            Picture($"{page}-answer");
            Click("ShowAnswersCheckbox");
            Click(page < lesson.totalSections ? "NextButton" : "Finish");
        }
    }
}

/// <summary>The screens around a video. The local server has none, so the player shows its error notice.</summary>
sealed class TeachingVideo : ContentExhibit
{
    protected override void Run()
    {
        Content.LoadInterventionVideoFromURL("{V}", $"{Deployment.LearningServer}/video.mp4", "Numbers", "Counting", null);
        Click("Start");
        Picture("notice");
        Until(() => Content.Owner.Below<InterventionVideoFinishedUIScreen>()!.IsOpen());
        Wait();
        Picture("finished");
        Content.ShowLoadingScreen();
        Content.Owner.Below<InterventionVideoManager>()!.Close();
        Wait();
        Picture("loading");
    }
}

/// <summary>Study mode, from its notice to the lock box.</summary>
sealed class StudyMode : ContentExhibit
{
    protected override void Run()
    {
        GameManager.Instance!.EnableStudyMode();
        Click("Continue");
        Click("Start");
        while (IsAsked)
        {
            Answer(true);
            Click("Confirm");
        }
        Click("Continue");
        Wait();
        Picture("rewards");
        Click("Claim");
        Wait(4.8f);
        Picture("lockbox");
        Wait(1.8f);
        Picture("collecting");
        Wait(4);
        Picture("prompt");
    }
}

/// <summary>The free drawing board, which no screen of the game opens.</summary>
sealed class DrawingBoard : ContentExhibit
{
    protected override void Run()
    {
        Canvas canvas = new SceneObject("DrawingBoard").Add<Canvas>();
        canvas.SortingOrder = 1;
        Templates.Make(nameof(DrawingAndColoringGameManager), canvas.Owner);
        foreach ((int index, string tool) in ((string[])["PencilTool", "WaterColorTool", "PaintTool", "EraserTool"]).Index())
        {
            Click(tool);
            Scribble(new(120 + 130 * index, 560 - 60 * index));
        }
        Click("StampTool");
        Click(new Vector2(800, 300) * Interface.Scale);
        MoveTo(new Vector2(850, 500) * Interface.Scale);
        Picture("painted");
    }
}
