using System.Numerics;

namespace Pobbles.Playthrough;

/// <summary>A child who does only what the story shows: reads lines, follows pointers, answers quizzes and messages.</summary>
public abstract class StoryPlayer : Computer
{
    const int MAX_STEPS = 200;

    /// <summary>The choices that the child takes when offered.</summary>
    protected List<string> Preferred { get; } = ["Grade 3", "Yes"];
    protected List<string> Read { get; } = [];

    /// <summary>The ids of the hint targets that were tapped.</summary>
    protected List<string> PointedAt { get; } = [];
    protected int WrongAnswers { get; set; }

    protected override bool PlaysStory => true;
    static bool IsAnnouncing => UIPopup_GenericPopup.Instance is { Active: true };
    static bool IsInQuiz => ScolaContentManager.Instance?.IsOpen() == true;
    static bool IsSpeaking => DialogueManager.Instance is { SayBox.IsShowing: true };
    static bool IsChildsTurn =>
        !Scenes.IsLoading && (IsAnnouncing || IsInQuiz || IsSpeaking || HintTarget.ActiveHintTarget != null);

    protected void PlayUntil(Func<bool> a_Condition)
    {
        for (int steps = 0; steps < MAX_STEPS; steps++)
        {
            if (!PlayNextStep(a_Condition))
                return;
        }
        Assert.Fail($"The story goes round in circles.\n{string.Join('\n', Lines.TakeLast(25))}");
    }

    /// <summary>Returns false, without playing, if the condition holds before it is the child's turn.</summary>
    protected bool PlayNextStep(Func<bool> a_Unless)
    {
        WaitFor(() => a_Unless() || IsChildsTurn);
        if (a_Unless())
            return false;
        PlayStep();
        return true;
    }

    protected void PlayStep()
    {
        WaitFor(() => IsChildsTurn);
        if (IsAnnouncing)
        {
            FrameLoop.Run(1);
            Press(UIPopup_GenericPopup.Instance!.Owner.AllBelow<UIContent_GenericButton>().First().Get<Button>()!);
            FrameLoop.Run(1);
        }
        else if (IsInQuiz)
        {
            PlayQuiz(WrongAnswers);
            WaitFor(() => !IsInQuiz);
        }
        else if (IsSpeaking && SayBox.Choices.Any())
        {
            FrameLoop.Run(1);
            Press(Preferred.First(a_Choice => FindButton(a_Choice) != null));
            FrameLoop.Run(.5f);
        }
        else if (IsSpeaking)
        {
            Read.AddRange(ReadLines());
        }
        else if (HintTarget.ActiveHintTarget!.Owner.Above<UIBuildingTab>() != null)
        {
            DragFromPointer(Camera.Screen * new Vector2(.5f, .6f));
        }
        else
        {
            PointedAt.Add(HintTarget.ActiveHintTarget.HintTargetID);
            FollowPointer();
            FrameLoop.Run(.5f);
        }
    }

    /// <summary>The button belongs to the arrival, so it goes when the passenger speaks.</summary>
    protected void SkipBoatArrival()
    {
        FrameLoop.Run(2);
        Press("Skip");
        FrameLoop.Run(.5f);
        Assert.True(SayBox.IsShowing);
        Assert.Null(FindButton("Skip"));
    }
}
