/*
 * Holds fixed settings for sessions, login, registration and profiles, along with JSON key names
 * and page addresses. They share one static class with the game's other constants, so a name must
 * be unique across all its parts. Const values are copied into the code that uses them at compile
 * time, the static readonly flags are set once when the class is initialised, and the page
 * addresses are read from Deployment on each access.
 */
namespace Pobbles.Game;

public static partial class Constants
{
    public const float RELOAD_GAME_IF_MINUTES_CHANGED_EXCEEDED = 30;
    public const float APP_SUSPENDED_LOGOUT_TIME = 30;
    public const float PLAY_SESSION_TRACK_FREQUENCY_SECONDS = 30;
    public static readonly bool ALLOW_AUTO_LOGIN = true;
    public const float GAME_INITIALISATION_STEP_TIMEOUT_IN_SECONDS = 90;
    public const int MAX_ATTEMPTS_INITIALISE_GRADES_LIST = 5;
    public const int SCOLASERVER_ERROR_CODE_TUTORIX_PASSWORD_DOES_NOT_MATCH_QC_PASSWORD = 205;
    public const int USER_NAME_MIN_STRING_LENGTH = 5;
    public const int USER_NAME_MAX_STRING_LENGTH = 15;
    public const int PARENT_PASSWORD_MIN_STRING_LENGTH = 8;
    public const int CHILD_PASSWORD_MIN_STRING_LENGTH = 8;
    /// <summary>
    /// Shared by parents and children, whose minimums are set separately; a minimum raised above 16
    /// would leave no length that meets both limits.
    /// </summary>
    public const int USER_PASSWORD_MAX_STRING_LENGTH = 16;
    public const int USER_GIVEN_NAME_MAX_STRING_LENGTH = 20;
    public const int USER_SURNAME_MAX_STRING_LENGTH = 20;
    public const int USER_EMAIL_MAX_STRING_LENGTH = 256;
    public static readonly bool ENFORCE_GENDER_SELECTION_IN_PROFILE_MENU = true;
    public const string DEFAULT_PLAYER_AVATAR_ID = "Avatar.Child.1";
    /// <summary>
    /// 720 hours is 30 days.
    /// </summary>
    public const float PLAYER_AVATAR_REFRESH_FREQUENCY_HOURS = 720;
    public static readonly bool ALLOW_CHILD_TO_SET_AVATAR = true;
    public static readonly bool REGISTER_USER_ACCEPT_TERMS_DEFAULT_SETTING = false;
    public static readonly bool REGISTER_USER_PARENT_RECEIVE_REPORTS_DEFAULT_SETTING = false;
    public const string REGISTER_USER_CHILD_GRADE_DEFAULT_SETTING = "";
    public static readonly bool REMEMBER_USER_AT_LOGIN_DEFAULT_SETTING = true;
    public static readonly bool LOGIN_SHOW_CACHED_FACEBOOK_USERS = false;

    public const string JSON_KEY_SETTINGS_SOCIAL_INTERACTION = "social";
    public const string JSON_KEY_SETTINGS_TIME_LIMIT = "timelimit";
    public const string JSON_KEY_SETTINGS_GAME_PLAY = "gameplay";
    public const string JSON_KEY_SETTINGS_QUIZ = "quiz";
    public const string JSON_KEY_SETTINGS_DRILL_PRACTICE = "practice";
    public const string JSON_KEY_SETTINGS_DASHBOARD_LOCK = "lock";

    /// <summary>
    /// A property cannot stand where C# needs a compile-time constant, such as a case label or an
    /// attribute argument.
    /// </summary>
    public static string EXTERNAL_URL_RESET_QUENTA_CONNECT_PASSWORD => Deployment.PasswordResetPage;
    public static string EXTERNAL_URL_PRIVACY_STATEMENT => Deployment.PrivacyPage;
    public static string EXTERNAL_URL_TERMS_OF_SERVICE => Deployment.TermsPage;
}
