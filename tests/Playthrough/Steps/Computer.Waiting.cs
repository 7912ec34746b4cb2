using System.Runtime.CompilerServices;

namespace Pobbles.Playthrough;

// Running frames and passing time.
public abstract partial class Computer
{
    /// <summary>Runs frames until the condition holds, and fails after the given seconds of the game. Presses nothing.</summary>
    protected void WaitFor(
        Func<bool> a_Condition,
        float a_Seconds = 60,
        [CallerArgumentExpression(nameof(a_Condition))] string a_What = ""
    ) => RunUntil(a_Condition, a_Seconds, a_What, null);

    /// <summary>Like <see cref="WaitFor"/>, but answers each message with its first button, claims the daily reward and closes the challenges.</summary>
    protected void Until(
        Func<bool> a_Condition,
        float a_Seconds = 60,
        [CallerArgumentExpression(nameof(a_Condition))] string a_What = ""
    ) => RunUntil(a_Condition, a_Seconds, a_What, AnswerMessage);

    /// <summary>
    /// Turns the clocks of the device and the servers forward, then runs a second of frames. The steps are short enough for the
    /// game not to take the time for an absence.
    /// </summary>
    protected static void PassTime(TimeSpan a_Time)
    {
        TimeSpan step = TimeSpan.FromMinutes(20);
        for (TimeSpan left = a_Time; left > TimeSpan.Zero; left -= step)
        {
            ServerClock.Offset += left < step ? left : step;
            FrameLoop.Step();
        }
        FrameLoop.Run(1);
    }

    void RunUntil(Func<bool> a_Condition, float a_Seconds, string a_What, Action? a_EachFrame)
    {
        for (double left = a_Seconds / FRAME; !a_Condition(); left--)
        {
            AssertNoUnexpectedException();
            if (left <= 0)
                Assert.Fail($"Timed out waiting for {a_What}. {Situation}\n{string.Join('\n', Lines.TakeLast(25))}");
            FrameLoop.RunUntil(a_Condition, FRAME);
            a_EachFrame?.Invoke();
        }
    }

    protected static bool InputWorks =>
        !Scenes.IsLoading
        && UIManager.Instance is { DisableInput: false }
        && SceneInputManager.Instance is not { DisableInput: true }
        && TransitionOverlay.Instance is not { Active: true }
        && UIPopup_LoadingScreen.Instance is not { Active: true }
        && Clock.Scale == 1;

    static void AnswerMessage()
    {
        if (Message is { Active: true, UIGroup.Interactable: true })
            Press(Message.Owner.AllBelow<UIContent_GenericButton>().First().Get<Button>()!);
        else if (DailyRewardPopup.Instance is { Active: true, UIGroup.Interactable: true } present)
            Press(present.Owner.AllBelow<Button>().First(a_Key => a_Key.Owner.Name == "Claim"));
        else if (UIPopup_DailyChallenges.Instance is { Active: true, UIGroup.Interactable: true } challenges)
            Press(challenges.Owner.Find("PanelClose")!.Get<Button>()!);
    }

    static UIPopup_GenericPopup? Message => UIPopup_GenericPopup.Instance;

    protected static string Said =>
        string.Join(" | ", Message?.Owner.AllBelow<Text>().Select(a_Text => a_Text.Value).Where(a_Text => a_Text != "") ?? [])
            .Replace('\u00A0', ' ');

    static string Situation =>
        $"Scene {Scenes.Current}, message '{(Message is { Active: true } ? Said : "")}', input {InputWorks}, scale {Clock.Scale}.";
}
