namespace Pobbles.Game;

/// <summary>
/// Cleo arrives by boat, and the child is led to the button that visits her. The visit replaces the scene, so this dialogue
/// finishes only if her island cannot be reached.
/// </summary>
public sealed class Dialogue_StartingTutorial_Part3_VisitFromFriends_Part1 : FriendsVisitDialogue
{
    const string MESSAGE_START_SPEECH = "StartingTutorial_Part3_StartSpeechDialogue";
    const string MESSAGE_STAY_AT_HOME = "StayAtHome";
    const string VISIT_TRIED_EVENT = "EventID.Tutorial.TriedToVisitFriend";
    const float FRIENDS_LIST_TIMEOUT_SECONDS = 12;

    /// <summary>Shorter than that of the input lock, which would abort the dialogue.</summary>
    const float VISIT_TIMEOUT_SECONDS = InputLock.TIMEOUT_SECONDS - 5;

    static SocialPopup Social => SocialPopup.Instance!;

    protected override void OnDialogueStarted() =>
        SetVariable("HasVisitFailed", GameEventManager.LocalPlayerInstance!.IsEventRecorded(VISIT_TRIED_EVENT));

    /// <summary>Only the arrival of the boat can be skipped.</summary>
    public override void skip() => ExplorationManager.Instance!.SkipArrival();

    public void FinishWithoutVisit() => AnnounceTome(FinishDialogue);

    public void ShowFlimboArrivingOnRaftSequence()
    {
        Animator_Flimbo cleo = new FlimboModel(DialogueHelper.Character("Cleo").Model).Instantiate();
        Routine? arrival = ExplorationManager.Instance!.PlayCutsceneEndExplorationSequence(
            cleo,
            Era.BronzeAge,
            out GameEntity_WaterCraft craft,
            () => Send(MESSAGE_START_SPEECH),
            false
        );
        Guidance.DimButtons();
        Guidance.PanTo(craft.Owner, CameraView.Boat);
        Guidance.AtFinish(() =>
        {
            arrival?.Stop();
            cleo.Owner.Destroy();
            craft.Owner.Destroy();
        });
    }

    public void PromptPlayerToVisitFriend() =>
        Guidance.PressButtons(["UIElement.MainMenuButton", "UIElement.MainMenu.SocialButton"], ShowFriends, StayAtHome);

    void ShowFriends()
    {
        const string VISIT_BUTTON = Constants.FRIENDS_LIST_DEFAULT_FREIND1_HINT_TARGET_ID;
        Social.ShowFriendsWindow();
        Guidance.When(
            () => HintTargetManager.Instance!.GetHintTarget(VISIT_BUTTON) != null,
            () => Guidance.PressButton(VISIT_BUTTON, AwaitVisit, a_Otherwise: StayAtHome),
            FRIENDS_LIST_TIMEOUT_SECONDS
        );
    }

    /// <summary>A visit that fails loads the own island again, where this dialogue then starts once more.</summary>
    void AwaitVisit()
    {
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(VISIT_TRIED_EVENT, true);
        Guidance.After(VISIT_TIMEOUT_SECONDS, StayAtHome);
    }

    void StayAtHome()
    {
        Social.Close();
        if (UIPopup_IslandMenu.Instance!.Active)
            UIPopup_IslandMenu.Instance.Close();
        Send(MESSAGE_STAY_AT_HOME);
    }
}
