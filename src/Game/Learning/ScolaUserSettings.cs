using System.Globalization;

namespace Pobbles.Game;

/// <summary>What parents have set for a child, kept on the learning server.</summary>
public sealed class ScolaUserSettings
{
    /// <summary>Minutes a day; 0 or less is no limit.</summary>
    public int timelimit { get; set; }
    public bool social { get; set; } = true;
    public bool gameplay { get; set; } = true;
    public bool practice { get; set; }
    public bool dashboardLocked { get; set; }

    /// <summary>Pays for the next credit operation; each of their replies may bring a new one.</summary>
    public string token { get; set; } = "";

    public bool AllowSocialInteractions
    {
        get => social;
        set => social = value;
    }
    public bool StudyModeEnabled
    {
        get => !gameplay;
        set => gameplay = !value;
    }
    public bool QuizMode
    {
        get => !practice;
        set => practice = !value;
    }

    internal static ScolaUserSettings FromReply(ReplyObject a_Reply) =>
        new()
        {
            timelimit = a_Reply.Optional(Constants.JSON_KEY_SETTINGS_TIME_LIMIT, 0),
            social = a_Reply.Optional(Constants.JSON_KEY_SETTINGS_SOCIAL_INTERACTION, true),
            gameplay = a_Reply.Optional(Constants.JSON_KEY_SETTINGS_GAME_PLAY, true),
            practice = a_Reply.Optional(Constants.JSON_KEY_SETTINGS_DRILL_PRACTICE, false),
            dashboardLocked = a_Reply.Optional(Constants.JSON_KEY_SETTINGS_DASHBOARD_LOCK, false),
            token = a_Reply.Text("token"),
        };

    /// <summary>What can be changed, as the server takes it.</summary>
    public Dictionary<string, string> ToDictionary() =>
        new()
        {
            [Constants.JSON_KEY_SETTINGS_TIME_LIMIT] = timelimit.ToString(CultureInfo.InvariantCulture),
            [Constants.JSON_KEY_SETTINGS_SOCIAL_INTERACTION] = TextOf(social),
            [Constants.JSON_KEY_SETTINGS_GAME_PLAY] = TextOf(gameplay),
            [Constants.JSON_KEY_SETTINGS_DRILL_PRACTICE] = TextOf(practice),
            [Constants.JSON_KEY_SETTINGS_QUIZ] = TextOf(QuizMode),
            [Constants.JSON_KEY_SETTINGS_DASHBOARD_LOCK] = TextOf(dashboardLocked),
        };

    public override string ToString() => MiniJSON.jsonEncode(ToDictionary())!;

    internal static string TextOf(bool a_Flag) => a_Flag ? "true" : "false";
}
