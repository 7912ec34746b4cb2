namespace Pobbles.Game;

/// <summary>What the child may be busy with.</summary>
[Flags]
public enum Busy
{
    None = 0,

    /// <summary>A dialogue, or a progression point, which may have pauses between its dialogues.</summary>
    Story = 1 << 0,

    /// <summary>Any popup.</summary>
    Screen = 1 << 1,
    Quiz = 1 << 2,
    LevelUp = 1 << 3,

    /// <summary>Carrying a building or a creature, or moving the camera.</summary>
    Gesture = 1 << 4,
    Battle = 1 << 5,
    MiniGame = 1 << 6,

    /// <summary>The camera is on its way to something that the game shows.</summary>
    CameraPan = 1 << 7,

    /// <summary>The overlay that hides scene changes.</summary>
    Transition = 1 << 8,

    /// <summary>A progression point waits for the child. It comes before anything else that waits.</summary>
    StoryDue = 1 << 9,

    /// <summary>On the way to what a pointer has just shown.</summary>
    Pointer = 1 << 10,

    /// <summary>Tapping or dragging on the island, with the short pauses in between, or watching what was just chosen.</summary>
    Tapping = 1 << 11,
}

/// <summary>Answers whether a message, a story step or an announcement may interrupt the child now.</summary>
public static class Interruption
{
    public static Busy Current =>
        If(IsStoryActive, Busy.Story)
        | If(UIManager.Instance is { StackOccupied: true }, Busy.Screen)
        | If(ScolaContentManager.Instance is { IsSessionRunning: true }, Busy.Quiz)
        | If(IsAnyCreatureLevellingUp, Busy.LevelUp)
        | If(DragBehaviour.IsDragEventInProgress || SceneInputManager.Instance is { IsCurrentlyDoingInput: true }, Busy.Gesture)
        | If(InvasionManager.IsDoingInvasion, Busy.Battle)
        | If(HelperFunctions.IsInMiniGameScene(), Busy.MiniGame)
        | If(SceneInputManager.Instance?.CameraController is { IsShowingSomething: true }, Busy.CameraPan)
        | If(TransitionOverlay.Instance is { Active: true }, Busy.Transition)
        | If(ProgressionPointManager.Instance is { IsPointWaiting: true }, Busy.StoryDue)
        | If(HintTarget.ActiveHintTarget is { IsBeingFollowed: true }, Busy.Pointer)
        | If(SceneInputManager.Instance is { IsTapping: true }, Busy.Tapping);

    static bool IsStoryActive =>
        DialogueManager.Instance is { IsAnyDialogueActive: true }
        || ProgressionPointManager.Instance?.IsAnyProgressionPointActive() == true;

    static bool IsAnyCreatureLevellingUp =>
        FlimboManager.Instance?.ActiveFlimbosNew.Any(a_Creature => a_Creature.FlimboUpgradable.IsLevellingUp) == true;

    /// <param name="a_Except">What the caller does not mind interrupting.</param>
    public static bool IsWelcome(Busy a_Except = Busy.None) => (Current & ~a_Except) == Busy.None;

    /// <summary>
    /// For an action that the UI stack's queue runs: puts it back if the child is busy with something for which the queue does
    /// not wait, such as a drag. Returns whether it did.
    /// </summary>
    public static bool Postpone(Action a_Action) => !IsWelcome() && UIManager.Instance!.QueueOnStackEmptiedEvent(a_Action);

    static Busy If(bool a_IsBusy, Busy a_With) => a_IsBusy ? a_With : Busy.None;
}
