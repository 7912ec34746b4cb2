/*
 * Supplies the text ids under which a player's progress is logged, from the tutorial and quizzes
 * to buildings, exploration and the towers of the Dynasty Age. Most are complete ids, while the
 * two ending in a dot become complete only when a tower's id is added. An id is matched by its
 * text and not by its constant's name, so entries logged under an old text no longer equal a
 * constant whose value has changed.
 */
namespace Pobbles.Game;

public static partial class Constants
{
    // Ids in the player's event log. A tower's id is appended to the prefixes.
    public const string EVENT_STR_TUTORIAL_COMPLETED_STARTING_TUTORIAL = "EventID.TutorialCompleted.StartingTutorial";
    /// <summary>
    /// The era is a segment of the id, so the same kind of milestone in another era needs an id of
    /// its own, as with the Sphynx below.
    /// </summary>
    public const string EVENT_STR_UNLOCKED_PROFESSOR_ZUV = "EventID.StoneAge.UnlockedProfessorZuv";
    public const string EVENT_STR_COMPLETED_PROFESSOR_ZUV_QUIZ = "EventID.StoneAge.CompletedProfessorZuvQuiz";
    public const string EVENT_STR_UNLOCKED_SPHYNX = "EventID.BronzeAge.UnlockedSphynx";
    public const string EVENT_STR_COMPLETED_SPHYNX_QUIZ = "EventID.BronzeAge.CompletedSphynxQuiz";
    public const string EVENT_STR_STONE_AGE_BUILT_WORKSHOP = "EventID.StoneAge.BuiltWorkshop";
    public const string EVENT_STR_ANY_OBSTACLE_STARTED_CLEARING = "EventID.StartedClearingObstacle";
    public const string EVENT_STR_ANY_OBSTACLE_CLEARED = "EventID.ObstacleCleared";
    public const string EVENT_STR_ANY_TOME_FOUND = "EventID.TomeFound";
    public const string EVENT_STR_ANY_TOME_DECIPHERED = "EventID.TomeDeciphered";
    /// <summary>
    /// Name and text differ here, so search logged data for "NewBuildingPlaced". The id does not
    /// say which building was placed.
    /// </summary>
    public const string EVENT_STR_ANY_BUILDING_FIRST_BUILT = "EventID.NewBuildingPlaced";
    public const string EVENT_STR_ANY_CONSTRUCTION_COMPLETED = "EventID.ConstructionCompleted";
    public const string EVENT_STR_ANY_BUILDING_PAYOUT_COLLECTED = "EventID.BuildingPayoutCollected";
    public const string EVENT_STR_ANY_BUILDING_MOVED = "EventID.BuildingMoved";
    public const string EVENT_STR_ANY_FLIMBO_MOVED = "EventID.FlimboMoved";
    public const string EVENT_STR_ANY_FLIMBO_ADVANCED_TO_LEVEL = "EventID.FlimboLevelUp";
    public const string EVENT_STR_ANY_EXPLORE_EVENT_STARTED = "EventID.ExploreEventStarted";
    public const string EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED = "EventID.ExploreEventCompleted";
    public const string EVENT_STR_EXPLORE_REWARD_CURRENCY_FOUND = "EventID.CurrencyFoundFromExploration";
    public const string EVENT_STR_EXPLORE_REWARD_FLIMBO_FOUND = "EventID.FlimboFoundFromExploration";
    public const string EVENT_STR_ANY_DAILY_REWARD_COLLECTED = "EventID.DailyRewardCollected";
    /// <summary>
    /// Shares the start "EventID.DailyReward" with the id above, so a prefix test on that text
    /// would match both; compare whole ids to tell them apart.
    /// </summary>
    public const string EVENT_STR_DAILY_REWARD_DAY_5 = "EventID.DailyReward.Day5";
    public const string EVENT_STR_QUIZ_STARTED_VIA_GAME = "EventID.QuizStartedViaGame";
    public const string EVENT_STR_INTERVENTIONVIDEO_STARTED_VIA_GAME = "EventID.InterventionVideoStartedViaGame";
    public const string EVENT_STR_GUIDEDLEARNING_STARTED_VIA_GAME = "EventID.GuidedLearningStartedViaGame";
    /// <summary>
    /// The completion ids lack the "ViaGame" of the started ids, so they do not tell where the
    /// activity was begun.
    /// </summary>
    public const string EVENT_STR_INTERVENTIONVIDEO_COMPLETED = "EventID.InterventionVideoCompleted";
    public const string EVENT_STR_QUIZ_COMPLETED = "EventID.QuizCompleted";
    public const string EVENT_STR_GUIDEDLEARNING_COMPLETED = "EventID.GuidedLearningCompleted";
    public const string EVENT_STR_ANY_QUIZ_QUESTION_ANSWERED = "EventID.QuizQuestionAnswered";
    public const string EVENT_STR_LIKE_OTHER_PLAYERS_WORLD = "EventID.LikeOtherPlayerWorld";
    /// <summary>
    /// The 80 is part of the text and repeats DAILY_CHALLENGE_QUIZ_FOUR_STAR_STUDENT_PERCENT.
    /// Nothing links the two at compile time, so change them together.
    /// </summary>
    public const string EVENT_STR_DAILY_CHALLENGE_QUIZ_FOUR_STAR_STUDENT = "EventID.QuizResultPercent:80";
    public const string EVENT_STR_PLAYER_LEVEL_ADVANCED = "EventID.PlayerLevelAdvanced";
    /// <summary>
    /// A tower with the id "7" gives "EventID.DynastyAge.TowerExposed.7". The final dot separates
    /// the two, so callers add none.
    /// </summary>
    public const string EVENT_STR_DYNASTY_TOWER_EXPOSED_PREFIX = "EventID.DynastyAge.TowerExposed.";
    public const string EVENT_STR_DYNASTY_TOWER_CAPTURED_PREFIX = "EventID.DynastyAge.TowerCaptured.";
    public const string EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT = "EventID.DynastyAge.NumArmyGeneralsSpawned";
    public const string EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED = "EventID.DynastyAge.NumTowersCaptured";
    public const string EVENT_STR_DYNASTY_TOWER_STATE_BITFIELD = "EventID.DynastyAge.TowersStateBitflags";
    public const string EVENT_STR_COMPLETED_GUAN_YU_QUIZ = "EventID.DynastyAge.CompletedGuanYuQuiz";
}
