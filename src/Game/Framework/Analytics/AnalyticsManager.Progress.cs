/*
 * Reports what the player does in the intro, tutorial, awards, leaderboards, mini games, quests
 * and Professor Zuv dialogue. Each method hands a fixed event name, and at most two values, to
 * Send, which queues the event in TrackingClient. The methods keep no state and check no order, so
 * the caller decides when a start, end or claim is reported. The quoted names are what the server
 * receives, and some differ from the method's, such as miniGamesShow for MiniGames_Open.
 */
namespace Pobbles.Game;

public sealed partial class AnalyticsManager
{
    public static void IntroStart() => Send("introVidStart");

    /// <summary>
    /// The float is written with a decimal point, so a duration of 12 seconds arrives as the number
    /// 12.0.
    /// </summary>
    public static void IntroComplete(float a_Duration) => Send("introVidComplete", ("duration", a_Duration));

    public static void TutorialStart() => Send("tutorialStart");

    public static void TutorialVisitOtherAge() => Send("tutorialVisitOtherAge");

    public static void TutorialComplete(float a_Duration) => Send("tutorialComplete", ("duration", a_Duration));

    public static void TutorialSelectUsername() => Send("tutorialSelectUsername");

    public static void TutorialSelectGrade() => Send("tutorialSelectGrade");

    public static void TutorialUpdatePassword() => Send("tutorialUpdatePassword");

    /// <summary>
    /// A missing id is sent as empty text, not as JSON null, so the property always holds text.
    /// </summary>
    public static void DailyChallenge_Complete(string? a_ChallengeId) =>
        Send("dailyChallengeComplete", ("id", a_ChallengeId ?? ""));

    public static void Awards_ShowBadges() => Send("awardsShowBadges");

    public static void Awards_ShowLeaderboards() => Send("awardsShowLeaderboard");

    public static void Awards_Close() => Send("awardsClose");

    public static void Leaderboard_GlimraShow() => Send("leaderboardGlimraShow");

    public static void Leaderboard_ZippyShow() => Send("leaderboardZippyShow");

    public static void Leaderboard_MultiplayerShow() => Send("leaderboardMultiplayerShow");

    public static void MiniGames_Open() => Send("miniGamesShow");

    public static void MiniGames_Close() => Send("miniGamesClose");

    public static void MiniGames_Instructions(string a_MinigameId) => Send("miniGameInstructions", ("id", a_MinigameId));

    public static void MiniGames_Play(string a_MinigameId) => Send("miniGamePlay", ("id", a_MinigameId));

    /// <summary>
    /// The score is already text, so ToJson quotes it: 1200 arrives as a string, unlike the numeric
    /// durations above.
    /// </summary>
    public static void MiniGames_End(string a_MinigameId, string a_Score) =>
        Send("miniGameEnd", ("id", a_MinigameId), ("score", a_Score));

    public static void Quests_Open() => Send("questsShow");

    public static void Quests_Close() => Send("questsClose");

    public static void Quest_ShowMe(string a_QuestId) => Send("questShowMe", ("id", a_QuestId));

    public static void Quest_Complete(string a_QuestId) => Send("questComplete", ("id", a_QuestId));

    public static void Quest_Claim(string a_QuestId) => Send("questClaim", ("id", a_QuestId));

    public static void StoneAgeDialogue_ProfessorZuv_Access() => Send("profZuvAccess");

    public static void StoneAgeDialogue_ProfessorZuv_ReadyForNewAge() => Send("profZuvReady");

    public static void StoneAgeDialogue_ProfessorZuv_ChangeMind() => Send("profZuvChangeMind");

    public static void StoneAgeDialogue_ProfessorZuv_ThingsToDo() => Send("profZuvThingsToDo");
}
