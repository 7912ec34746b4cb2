/*
 * Holds scene names, content addresses, save markers and server keys, plus a few switches that can
 * change while the game runs. The addresses are computed on each read, so they follow
 * Deployment.ContentHost even if it is set after this class initialises. The static constructor
 * registers a callback that puts the changeable switches back to their starting values when
 * Statics resets; the consts and readonly fields need no such step.
 */
namespace Pobbles.Game;

/// <summary>Game-wide constants and settings.</summary>
public static partial class Constants
{
    public const string GAME_PROPER_NAME = "Tovrin Pobbles";

    public const string SCENE_PRE_MAIN_MENU = "scPreMainMenu";
    public const string SCENE_MAIN_MENU = "scMainMenu";
    public const string SCENE_BLANK = "scBlankScene";
    public const string SCENE_PRE_GAMEPLAY = "scPreGameplay";
    public const string SCENE_GAME_RESET = "scGameReset";
    public const string SCENE_AGE01_STONE_AGE = "scAge01_StoneAge";
    public const string SCENE_AGE02_BRONZE_AGE = "scAge02_BronzeAge";
    public const string SCENE_AGE03_DYNASTY_AGE = "scAge03_DynastyAge";
    public const string SCENE_AGE04_RENAISSANCE_AGE = "scAge04_RenaissanceAge";
    public const string SCENE_MINIGAME01_WHACKAFLIMBO = "scMiniGame01_WhackAFlimbo";
    public const string SCENE_MINIGAME02_ENDLESSRUNNER = "scMiniGame02_EndlessRunner";
    public const string SCENE_MINIGAME03_SHOOTINGGALLERY = "scMiniGame03_ShootingGallery";
    public const string SCENE_MINIGAME04_FALLINGSTATUES = "scMiniGame04_FallingStatues";

    // True loads the shipped design tables; false downloads them from the content host.
    public static bool USE_LOCAL_DB { get; set; } = true;
    /// <summary>
    /// Ends with a slash, as the extension below starts with a dot, so a table's path is folder +
    /// name + extension without further separators.
    /// </summary>
    public const string DATABASE_FOLDER = "Databases/";
    public const string DATABASE_FILE_EXTENSION = ".csv";

    // Overwritten by the content host's configuration when the game starts.
    public static bool DYNASTY_AGE_ENABLED { get; set; }
    public static string DYNASTY_AGE_RELEASE_DATE { get; set; } = "Coming soon!";
    public static bool RENAISSANCE_AGE_ENABLED { get; set; }
    public static string RENAISSANCE_AGE_RELEASE_DATE { get; set; } = "Coming soon!";

    public static string SYSTEM_MAINTAINENCE_NOTICE_URL => Deployment.ContentHost + "/tornop/maintenance/maintenance.json";
    /// <summary>
    /// The trailing slash matters: the two addresses below append a bare file name to it, giving
    /// for instance ContentHost + "/vaskel/database/live/config.json".
    /// </summary>
    public static string DATABASE_URL => Deployment.ContentHost + "/vaskel/database/live/";
    public static string SYSTEM_CONFIG_URL => DATABASE_URL + "config.json";
    public static string CURRENCY_EXCHANGE_DATA_URL => DATABASE_URL + "CurrencyExchange.json";
    public static string EXTERNAL_URL_PARENT_ADS_FOLDER => Deployment.ContentHost + "/tornop/app_parentads/";

    public static readonly bool USE_SERVER = true;
    public const string DEFAULT_GAME_CONTENT_BYTES_RESOURCES_PATH = "SaveData/DefaultRemoteIsland";
    public const string DEFAULT_GAME_CONTENT_BYTES_EMBEDDED_SCOLAUSERNAME = "<none specified>";
    public const byte EMPTY_SAVE_BYTE = 111;
    /// <summary>
    /// A single array shared by all readers. The readonly keyword fixes the reference, not the
    /// contents, so callers must not write into it.
    /// </summary>
    public static readonly byte[] EMPTY_SAVE_BYTES = [EMPTY_SAVE_BYTE];
    public const string SERVER_USER_EXTENSION_TYPE = "USER";
    public const string SERVER_USER_EXTENSION_GAME_SAVE = "GameSave";
    public const string SERVER_USER_EXTENSION_PLAYER_LEVEL = "PlayerLevel";
    public const string SERVER_USER_EXTENSION_CHEATER = "Cheater";
    public const string SERVER_USER_EXTENSION_CANDEBUG = "CanDebug";
    public const string SERVER_PLATFORM_KQ_LMS = "KQLMS";
    public const string SHARED_PARENT_USER_ID = "PLXParentUser";
    /// <summary>
    /// 1440 minutes are 24 hours.
    /// </summary>
    public const float GAME_MESSAGE_TIMEOUT_MINUTES_DEFAULT = 1440;
    public static readonly bool USE_REMOTE_PUSH_NOTIFICATIONS = false;

    /// <summary>
    /// Runs once, after the static field initialisers and before the first use of a static member
    /// that is not a const.
    /// </summary>
    static Constants() =>
        Statics.OnReset(() =>
        {
            // These values repeat the property initialisers above, where an enabled flag without
            // one starts as false. Change both together, and add any new settable property here,
            // or its value will survive a reset.
            USE_LOCAL_DB = true;
            DYNASTY_AGE_ENABLED = false;
            DYNASTY_AGE_RELEASE_DATE = "Coming soon!";
            RENAISSANCE_AGE_ENABLED = false;
            RENAISSANCE_AGE_RELEASE_DATE = "Coming soon!";
        });
}
