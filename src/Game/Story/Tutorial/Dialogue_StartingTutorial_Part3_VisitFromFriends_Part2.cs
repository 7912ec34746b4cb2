/*
 * Shows the friend's island in a chain of camera pans, then guides the like and the return home.
 * ShowView schedules one pan and calls itself with the next index when that pan ends, until the
 * views run out and the talk can begin. The dialogue finishes with the press on the return button.
 */
namespace Pobbles.Game;

/// <summary>On Cleo's island: a tour, a like, her presents and the way home.</summary>
public sealed class Dialogue_StartingTutorial_Part3_VisitFromFriends_Part2 : FriendsVisitDialogue
{
    const string MESSAGE_BEGIN_DIALOGUE = "StartingTutorial_Part3_BeginDialogueSequence";
    const string MESSAGE_LIKED_PLAYER = "StartingTutorial_Part3_OnLikedPlayer";
    const float PAN_DELAY_SECONDS = 2.5f;
    const float PAN_SECONDS = 2.5f;

    /// <summary>The standing stones, the school and the village.</summary>
    static readonly CameraControllerStateObject[] s_Views =
    [
        new(new(27, 0, 13), 25, 30, 62),
        new(new(-2, 0, 10), -20, 32, 62),
        new(new(1, 0, -12), 0, 34, 80),
    ];

    /// <summary>
    /// Keeps ShowView from scheduling another pan or sending the begin message. The flag alone does
    /// not stop a pan under way.
    /// </summary>
    bool m_HasSkipped;

    protected override void OnDialogueStarted() => AnalyticsManager.TutorialVisitOtherAge();

    public override void skip()
    {
        // Set first, so that anything the base call sets off already finds it.
        m_HasSkipped = true;
        base.skip();
    }

    public void BeginPanEvent1() => ShowView(0);

    public void PromptPlayerToLikeFriend() =>
        Guidance.PressButtons(["UIElement.LikeButton", "UIElement.LikePopup.ConfirmButton"], OnLiked, OnLiked);

    public void LeaveIsland() => AnnounceTome(HighlightReturnHomeButton);

    public void HighlightReturnHomeButton() => Guidance.PressButton("UIElement.ReturnHomeButton", FinishDialogue);

    void OnLiked() => Send(MESSAGE_LIKED_PLAYER);

    void ShowView(int a_Index)
    {
        if (m_HasSkipped)
            return;
        // Indices 0 to 2 each take a 2.5 second delay and a 2.5 second pan, so index 3 sends the
        // message after about 15 seconds.
        if (a_Index == s_Views.Length)
            Send(MESSAGE_BEGIN_DIALOGUE);
        else
            Guidance.After(PAN_DELAY_SECONDS, Pan);

        void Pan() =>
            SceneInputManager.Instance!.CameraController!.StartCinematicPanEvent(
                s_Views[a_Index],
                () => RunStep(() => ShowView(a_Index + 1)),
                PAN_SECONDS,
                a_ClampToRest: true
            );
    }
}
