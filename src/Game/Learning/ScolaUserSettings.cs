/*
 * Keeps the settings as the server names them and offers the game friendlier views of the same
 * values. FromReply fills an instance from a reply, and ToDictionary writes the editable part back
 * as text. The views have no storage of their own, so a change through either name shows in both.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>A child's parental settings, stored on the learning server.</summary>
public sealed class ScolaUserSettings
{
    /// <summary>Minutes of play per 12-hour block. 0 or less means no limit.</summary>
    public int timelimit { get; set; }
    public bool social { get; set; } = true;
    public bool gameplay { get; set; } = true;
    public bool practice { get; set; }
    public bool dashboardLocked { get; set; }

    /// <summary>Authorises the next credit request. Each credit reply may replace it.</summary>
    public string token { get; set; } = "";

    public bool AllowSocialInteractions
    {
        get => social;
        set => social = value;
    }
    /// <summary>
    /// The inverse of gameplay: turning study mode on stores gameplay as false.
    /// </summary>
    public bool StudyModeEnabled
    {
        get => !gameplay;
        set => gameplay = !value;
    }
    /// <summary>
    /// The inverse of practice. ToDictionary sends both values, but FromReply reads only practice,
    /// so practice decides.
    /// </summary>
    public bool QuizMode
    {
        get => !practice;
        set => practice = !value;
    }

    /// <summary>
    /// The fallback values match the property initialisers above; keep the two in step.
    /// </summary>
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

    /// <summary>Returns the editable settings in the server's format.</summary>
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

    /// <summary>
    /// The JSON leaves out the token, because ToDictionary does not include it.
    /// </summary>
    public override string ToString() => MiniJSON.jsonEncode(ToDictionary())!;

    /// <summary>
    /// Written by hand because bool.ToString would give "True" and "False".
    /// </summary>
    internal static string TextOf(bool a_Flag) => a_Flag ? "true" : "false";
}
