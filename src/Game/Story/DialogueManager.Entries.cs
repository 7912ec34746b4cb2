/*
 * Turns calls for story beats into the class names that PlayDialogue takes. PlayDialogue makes the
 * dialogue, keeps it in m_CurrentDialogue and starts it; at the finish it clears that field before
 * it raises the caller's callback, so a callback may start the next dialogue. After an abort or a
 * refused request the callback does not run, so callers must not rely on it for cleanup. The names
 * are plain strings that the compiler does not check against the classes, so a renamed class needs
 * its string here and its flowchart renamed too. Story order is left to the caller.
 */
namespace Pobbles.Game;

// One entry point per dialogue. The callback runs when the dialogue has finished.
public sealed partial class DialogueManager
{
    public void PlayDialogue_Intro_Prelogin(Action? a_Callback) => PlayDialogue("Dialogue_StoneAge_Prelogin", a_Callback);

    public void PlayDialogue_StoneAge_Intro(Action? a_Callback) => PlayDialogue("Dialogue_StoneAge_Intro", a_Callback);

    public void PlayStartingTutorialDialogue01(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part1_CollectTomeAndCompleteQuiz", a_Callback);

    public void PlayStartingTutorialDialogue02(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part2_LevelUpFlimboAndBuildStrawHut", a_Callback);

    /// <summary>
    /// The visit is split into two dialogues with separate runs. Part 2 can be started from this
    /// one's callback, because the manager is already free by then and the guidance of part 1 has
    /// been released.
    /// </summary>
    public void PlayStartingTutorialDialogue03Part1(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part3_VisitFromFriends_Part1", a_Callback);

    public void PlayStartingTutorialDialogue03Part2(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part3_VisitFromFriends_Part2", a_Callback);

    public void PlayStartingTutorialDialogue04(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part4_ReturnHomeAndCompleteQuiz", a_Callback);

    public void PlayStartingTutorialDialogue05(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part5_LevelUpFlimboAndUnlockTomeOfWorkshop", a_Callback);

    public void PlayStartingTutorialDialogue06(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part6_SecureAccountWithPassword", a_Callback);

    public void PlayStartingTutorialDialogue07(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part7_AskForUserGrade", a_Callback);

    /// <summary>
    /// The number in the method is not the part in the class name: 07 and 08 both play a class
    /// named Part7, told apart only by the ending.
    /// </summary>
    public void PlayStartingTutorialDialogue08(Action? a_Callback) =>
        PlayDialogue("Dialogue_StartingTutorial_Part7_PromptLinkParent", a_Callback);

    public void PlayDialogue_StoneAge_ClearingTutorial(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_ClearObstacles", a_Callback);

    /// <summary>
    /// The class name has "Elder" where the method has "Elders", so the string cannot be derived
    /// from the method's name.
    /// </summary>
    public void PlayDialogue_StoneAge_DiscoveredTomeOfVillageEldersHut(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_DiscoveredTomeOfVillageElderHut", a_Callback);

    public void PlayDialogue_StoneAge_BuiltVillageEldersHut(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_BuiltVillageEldersHut", a_Callback);

    public void PlayDialogue_StoneAge_DiscoverProfessorZuv(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_DiscoverProfessorZuv", a_Callback);

    /// <summary>
    /// This class name is spelled with a capital H in "StoneHenge", unlike the one for the dialogue
    /// before Stonehenge. Both strings have to follow their class exactly.
    /// </summary>
    public void PlayDialogue_StoneAge_BuiltStoneHenge(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_BuiltStoneHenge", a_Callback);

    /// <summary>
    /// Named after the age it leads to, whereas the classes for leaving the later ages end in
    /// "TransitionToNextAge".
    /// </summary>
    public void PlayDialogue_StoneAge_TransitionToBronzeAge(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_TransitionToBronzeAge", a_Callback);

    public void PlayDialogue_StoneAge_CollaborativeBuilding_School(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_CollaborativeBuilding_School", a_Callback);

    public void PlayDialogue_StoneAge_IntroduceLearningActivities(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_IntroduceLearningActivities", a_Callback);

    public void PlayDialogue_StoneAge_OnConstructionCompleted_YetiCave(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_OnConstructionCompleted_YetiCave", a_Callback);

    public void PlayDialogue_StoneAge_PostQuizPreStonehengeDialogue(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_PostQuizPreStonehengeDialogue", a_Callback);

    public void PlayDialogue_StoneAge_PreDiscoverProfessorZuvDialogue(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_PreDiscoverProfessorZuvDialogue", a_Callback);

    public void PlayDialogue_StoneAge_StartFirstExploreEvent(Action? a_Callback) =>
        PlayDialogue("Dialogue_StoneAge_StartFirstExploreEvent", a_Callback);

    public void PlayDialogue_BronzeAge_Intro(Action? a_Callback) => PlayDialogue("Dialogue_BronzeAge_Intro", a_Callback);

    public void PlayDialogue_BronzeAge_OnDecipheredTomeOfLibrary(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnDecipheredTomeOfLibrary", a_Callback);

    public void PlayDialogue_BronzeAge_OnConstructionCompleted_Library(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnConstructionCompleted_Library", a_Callback);

    public void PlayDialogue_BronzeAge_OnStartedClearingFirstObstacle(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnStartedClearingFirstObstacle", a_Callback);

    public void PlayDialogue_BronzeAge_OnDiscoveredTomeOfShipyard(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnDiscoveredTomeOfShipyard", a_Callback);

    public void PlayDialogue_BronzeAge_OnDecipheredTomeOfShipyard(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnDecipheredTomeOfShipyard", a_Callback);

    public void PlayDialogue_BronzeAge_OnConstructionCompleted_Shipyard(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnConstructionCompleted_Shipyard", a_Callback);

    /// <summary>
    /// A passed quiz sets BronzeAge_OnCompletedSphynxQuiz before the finish, so the callback can
    /// already read it as completed.
    /// </summary>
    public void PlayDialogue_BronzeAge_OnDiscoveredSphynx(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnDiscoveredSphynx", a_Callback);

    /// <summary>
    /// Runs the same quiz code as the discovery dialogue through their shared base class. Only the
    /// class name differs, and with it the flowchart that supplies the lines.
    /// </summary>
    public void PlayDialogue_BronzeAge_OnCompletedSphynxQuiz(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnCompletedSphynxQuiz", a_Callback);

    /// <summary>
    /// Hands out the tome itself: its flowchart step calls GiveTome, then the sphinx is sent to
    /// sleep, and only then does the message for the next block go out. The callback therefore need
    /// not award the tome.
    /// </summary>
    public void PlayDialogue_BronzeAge_OnReceivedTomeOfPyramid(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnReceivedTomeOfPyramid", a_Callback);

    public void PlayDialogue_BronzeAge_OnDecipheredTomeOfPyramid(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnDecipheredTomeOfPyramid", a_Callback);

    public void PlayDialogue_BronzeAge_OnConstructionCompleted_Pyramid(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnConstructionCompleted_Pyramid", a_Callback);

    /// <summary>
    /// The method names the Iron Age, but the class is the general "NextAge" one, which is tied to
    /// the progression point BronzeAge_TransitionToNextAge.
    /// </summary>
    public void PlayDialogue_BronzeAge_TransitionToIronAge(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_TransitionToNextAge", a_Callback);

    public void PlayDialogue_BronzeAge_OnConstructionCompleted_Palace(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_OnConstructionCompleted_Palace", a_Callback);

    public void PlayDialogue_BronzeAge_PostQuizPrePyramidDialogue(Action? a_Callback) =>
        PlayDialogue("Dialogue_BronzeAge_PostQuizPrePyramidDialogue", a_Callback);

    public void PlayDialogue_DynastyAge_Intro(Action? a_Callback) => PlayDialogue("Dialogue_DynastyAge_Intro", a_Callback);

    public void PlayDialogue_DynastyAge_DecypheredTomeOfBarracks(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_DecypherTomeOfBarracks", a_Callback);

    /// <summary>
    /// Has an effect beyond its lines: at the start it sets the exposed event of tower 1 to 1. Code
    /// that depends on that event must not expect it before this call.
    /// </summary>
    public void PlayDialogue_DynastyAge_BuiltBarracks(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_BuiltBarracks", a_Callback);

    /// <summary>
    /// The situation in the name is not tested on the way. If no tower is available for capture,
    /// the dialogue still plays, but has no tower to show.
    /// </summary>
    public void PlayDialogue_DynastyAge_TowerExposedNoGenerals(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_TowerExposedNoGenerals", a_Callback);

    /// <summary>
    /// The method says "Trained" and the class says "Built". The flowchart's level variable is read
    /// once at the start and is 0 if there is no barrier.
    /// </summary>
    public void PlayDialogue_DynastyAge_GeneralTrainedNoTowersExposed(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_GeneralBuiltNoTowersExposed", a_Callback);

    /// <summary>
    /// Record the capture before calling this, because the dialogue reads the count as it starts.
    /// With 2 recorded, it sets captured to 2 and left to TOWER_COUNT - 2; the camera goes to a
    /// captured tower only when the count is exactly 1.
    /// </summary>
    public void PlayDialogue_DynastyAge_TowerCaptured(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_TowerCaptured", a_Callback);

    public void PlayDialogue_DynastyAge_AllTowersCaptured(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_AllTowersCaptured", a_Callback);

    /// <summary>
    /// The class name has an "On" that the method's name lacks.
    /// </summary>
    public void PlayDialogue_DynastyAge_DiscoveredTomeOfShipyard(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_OnDiscoveredTomeOfShipyard", a_Callback);

    public void PlayDialogue_DynastyAge_BuiltShipyard(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_BuiltShipyard", a_Callback);

    /// <summary>
    /// Plays Guan Yu's quiz, whose success step records the quiz event and then awards the Great
    /// Wall tome.
    /// </summary>
    public void PlayDialogue_DynastyAge_Quiz(Action? a_Callback) => PlayDialogue("Dialogue_DynastyAge_GuanYuQuiz", a_Callback);

    public void PlayDialogue_DynastyAge_YetToCaptureAllTowers(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_YetToCaptureAllTowers", a_Callback);

    /// <summary>
    /// Which lines play depends on Guan Yu's level at the start, so an upgrade that should count
    /// has to be applied before this call.
    /// </summary>
    public void PlayDialogue_DynastyAge_DecypheredTomeOfGreatWall(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_DecypherTomeOfGreatWall", a_Callback);

    public void PlayDialogue_DynastyAge_BuiltGreatWall(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_BuiltGreatWall", a_Callback);

    public void PlayDialogue_DynastyAge_TransitionToNextAgeChoice(Action? a_Callback) =>
        PlayDialogue("Dialogue_DynastyAge_TransitionToNextAge", a_Callback);

    /// <summary>
    /// "Invasion" stands twice in these class names, once as the group and once in the title.
    /// </summary>
    public void PlayDialogue_Invasion_TutorialPart1(Action? a_Callback) =>
        PlayDialogue("Dialogue_Invasion_InvasionTutorialPart1", a_Callback);

    public void PlayDialogue_Invasion_TutorialPart2(Action? a_Callback) =>
        PlayDialogue("Dialogue_Invasion_InvasionTutorialPart2", a_Callback);

    public void PlayDialogue_Invasion_InvasionUnlocked(Action? a_Callback) =>
        PlayDialogue("Dialogue_Invasion_InvasionUnlocked", a_Callback);

    public void PlayDialogue_Invasion_InvasionStarted(Action? a_Callback) =>
        PlayDialogue("Dialogue_Invasion_InvasionStarted", a_Callback);

    /// <summary>
    /// Methods for this age begin with either "Renaissance" or "RenaissanceAge", but the class
    /// names use "RenaissanceAge" throughout.
    /// </summary>
    public void PlayDialogue_Renaissance_Intro(Action? a_Callback) => PlayDialogue("Dialogue_RenaissanceAge_Intro", a_Callback);

    public void PlayDialogue_Renaissance_DecipherTomeWorkshop(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_DecipherTomeWorkshop", a_Callback);

    public void PlayDialogue_Renaissance_BuiltWorkshop(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_BuiltWorkshop", a_Callback);

    /// <summary>
    /// The level is part of the class name, so another level needs its own class, flowchart and
    /// method.
    /// </summary>
    public void PlayDialogue_Renaissance_UpgradeGreatArtistToLevel2(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_GreatArtistLvl2", a_Callback);

    public void PlayDialogue_Renaissance_UpgradeGreatArtistToLevel3(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_GreatArtistLvl3", a_Callback);

    public void PlayDialogue_Renaissance_ObstacleClearing(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_ObstacleClearing", a_Callback);

    /// <summary>
    /// Its counterpart for discovering the shipyard's tome is in DialogueManager.cs. That one only
    /// logs an error and drops the callback, so no sequence may wait for it.
    /// </summary>
    public void PlayDialogue_RenaissanceAge_BuiltShipyard(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_BuiltShipyard", a_Callback);

    public void PlayDialogue_RenaissanceAge_DiscoveredTomeOfStatue(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_DiscoveredTomeOfStatue", a_Callback);

    public void PlayDialogue_RenaissanceAge_BuiltStatue(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_BuiltStatue", a_Callback);

    public void PlayDialogue_RenaissanceAge_DiscoveredTomeOfColumn(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_DiscoveredTomeOfColumn", a_Callback);

    public void PlayDialogue_RenaissanceAge_BuiltColumn(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_BuiltColumn", a_Callback);

    public void PlayDialogue_RenaissanceAge_DiscoveredTomeOfMonaLisa(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_DiscoveredTomeOfMonaLisa", a_Callback);

    public void PlayDialogue_RenaissanceAge_BuiltMonaLisa(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_BuiltMonaLisa", a_Callback);

    /// <summary>
    /// Nothing here counts the masterpieces. The caller decides when all are built, and should wait
    /// for the last one's own dialogue to finish, or this request is refused.
    /// </summary>
    public void PlayDialogue_RenaissanceAge_BuiltAllMasterpieces(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_BuiltAllMasterpieces", a_Callback);

    public void PlayDialogue_RenaissanceAge_Quiz(Action? a_Callback) => PlayDialogue("Dialogue_RenaissanceAge_Quiz", a_Callback);

    /// <summary>
    /// The spelling "Polazzo" belongs to the class name, so it can only be changed together with
    /// the class and its flowchart.
    /// </summary>
    public void PlayDialogue_Renaissance_DecipherTomePolazzo(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_DecipherTomePolazzo", a_Callback);

    public void PlayDialogue_Renaissance_BuiltPolazzo(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_BuiltPolazzo", a_Callback);

    /// <summary>
    /// The "Choice" at the end of the method's name is not part of the class name.
    /// </summary>
    public void PlayDialogue_Renaissance_TransitionToNextAgeChoice(Action? a_Callback) =>
        PlayDialogue("Dialogue_RenaissanceAge_TransitionToNextAge", a_Callback);
}
