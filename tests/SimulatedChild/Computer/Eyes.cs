/*
 * Answers questions about the game by reading its live managers anew at each call, so no answer is
 * kept here that could grow stale. Child builds its quest plans from these readings, while Respond
 * and Hands.PanTowards go by IsIslandFree to tell whether the island has the input. The checks for
 * dialogue, loading and a free island accept missing managers, as does Describe, so they can be
 * asked while scenes change. Readings such as Level, Quests and Balance use the instance unchecked
 * and need it to exist.
 */
namespace Pobbles.SimulatedChild;

/// <summary>What the screen shows, read from the objects behind it. Nothing here changes the game.</summary>
static class Eyes
{
    public static Era Era => SceneEraHelper.CurrentEra;
    public static int Level => PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelInAge(Era);
    /// <summary>
    /// The currency depends on the era, so the figure can jump when the child moves on.
    /// </summary>
    public static int Coins => Balance(Era.Currency());
    public static int Wisdom => Balance(Constants.CURRENCY_TYPE_WISDOM);
    public static int Energy => Balance(Constants.CURRENCY_TYPE_ENERGY);
    public static IReadOnlyList<GameEntity_Building> Buildings => BuildingManager.Instance!.GetAllInstantiatedBuildings();
    public static IEnumerable<GameEntity_Flimbo> Creatures => FlimboManager.Instance!.ActiveFlimbos;
    public static bool IsInDialogue => DialogueManager.Instance is { IsAnyDialogueActive: true };

    /// <summary>
    /// Covers the current era alone and is evaluated afresh on each pass, so a quest's new state
    /// shows at once.
    /// </summary>
    public static IEnumerable<DBData_Quest> Quests =>
        QuestsDatabase.Instance!.GetQuestList(Era)!.Select(a_ID => QuestsDatabase.Instance.GetData(a_ID)!);

    public static IEnumerable<string> OpenChallenges =>
        from active in DailyChallengeManager.LocalPlayerInstance!.ActiveChallenges
        where active.Record.IsRunning
        select active.Challenge.ID;

    public static bool IsLoading =>
        Scenes.IsLoading || TransitionOverlay.Instance is { Active: true } || UIPopup_LoadingScreen.Instance is { Active: true };

    /// <summary>True on the own island while no popup, dialogue or animation has the input.</summary>
    public static bool IsIslandFree =>
        HelperFunctions.IsInAgeScene()
        && !IsLoading
        && !IsInDialogue
        && !InvasionManager.IsDoingInvasion
        && ServerSaveDataManager.IsInLocalPlayerInstance
        && UIManager.Instance is { DisableInput: false, StackOccupied: false }
        && SceneInputManager.Instance is { DisableInput: false }
        && ScolaContentManager.Instance is { IsSessionRunning: false }
        && ProgressionPointManager.Instance?.IsAnyProgressionPointActive() == false;

    public static int Balance(string a_Currency) => CurrencyManager.LocalPlayerInstance!.GetCurrency(a_Currency);

    /// <summary>
    /// With a cap of 500 and a balance of 480 the room is 20; a balance above the cap would make it
    /// negative.
    /// </summary>
    public static int Room(string a_Currency) =>
        CurrencyManager.LocalPlayerInstance!.GetCurrencyCap(a_Currency) - Balance(a_Currency);

    /// <summary>
    /// No bubble and a bubble of another class both give eInvalid, so callers can compare without a
    /// null check.
    /// </summary>
    public static UIIconType BubbleOf(GameEntity a_Entity) =>
        (a_Entity.AlertBubble as UIIconBubble)?.IconType ?? UIIconType.eInvalid;

    public static IEnumerable<string> TextsOf(SceneObject a_Object) =>
        a_Object.AllBelow<Text>().Select(a_Text => a_Text.Value).Where(a_Text => a_Text != "");

    /// <summary>The state of the screen, for the message of a failure.</summary>
    public static string Describe() =>
        $"Scene {Scenes.Current}, dialogue {DialogueManager.Instance?.CurrentDialogue?.GetType().Name}, "
        + $"pointer at {HintTarget.ActiveHintTarget?.HintTargetID}, loading {IsLoading}, "
        + $"input off {UIManager.Instance?.DisableInput}/{SceneInputManager.Instance?.DisableInput}. Texts: "
        + string.Join(" | ", Scenes.Roots.SelectMany(TextsOf));
}
