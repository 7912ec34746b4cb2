/*
 * Collects the tuning values of play: currency names, level caps, costs, waiting times and the
 * details of the default friend, with those for invasions in a nested class. Currencies and
 * rewards are identified by plain strings, so they must match exactly, including spaces and
 * capitals. Numbers carry no unit in their type; where the name gives one, such as minutes,
 * convert before comparing with a value in another unit.
 */
namespace Pobbles.Game;

public static partial class Constants
{
    // These are numbered in era order; the scenes are numbered differently.
    public const string CURRENCY_TYPE_CURRENT_AGE = "currentAgeCurrency";
    public const string CURRENCY_TYPE_IN_AGE01_STONE_AGE = "pebble";
    public const string CURRENCY_TYPE_IN_AGE02_BRONZE_AGE = "bronze coin";
    public const string CURRENCY_TYPE_IN_AGE03_RENAISSANCE_AGE = "florin";
    public const string CURRENCY_TYPE_IN_AGE04_DYNASTY_AGE = "silver coin";
    /// <summary>
    /// Capitalised, unlike the era currencies above; an ordinary string comparison with "pobble
    /// ticket" fails.
    /// </summary>
    public const string CURRENCY_TYPE_KQ_POBBLE_TICKET = "Pobble Ticket";
    public const string CURRENCY_TYPE_KQ_CREDIT = "DE Radevu";
    public const string CURRENCY_TYPE_WISDOM = "wisdom";
    public const string CURRENCY_TYPE_ENERGY = "energy";
    public const string CURRENCY_TYPE_LOCKBOX_GOLD = "lockbox_gold";
    public const string CURRENCY_TYPE_LOCKBOX_WISDOM = "lockbox_wisdom";
    public const string CURRENCY_TYPE_LOCKBOX_ENERGY = "lockbox_energy";
    public const string CURRENCY_TYPE_LOCKBOX_XP = "lockbox_xp";
    public static readonly bool START_PLAYER_AGE_CURRENCY_AT_CAP = false;
    public static readonly bool START_PLAYER_WISDOM_CURRENCY_AT_CAP = false;
    /// <summary>
    /// Energy is the one of these three currencies whose flag is true.
    /// </summary>
    public static readonly bool START_PLAYER_ENERGY_CURRENCY_AT_CAP = true;
    public const float CURRENCY_REGENERATION_TICK = 180;

    public const int MAX_BUILDING_LEVEL = 3;
    public const float BUILDING_REPURCHASE_PRICE = 0.5f;
    public const int MAX_FLIMBO_LEVEL = 5;
    public const int PLAYER_LEVEL_MAXIMUM_PER_AGE = 10;
    public static readonly bool RETAIN_OVERFLOW_EXP_AFTER_FLIMBO_LEVEL = true;
    public static readonly bool QUESTS_AUTO_START = true;
    public static readonly bool QUESTS_AUTO_COMPLETE = true;
    /// <summary>
    /// Multiplying by 1 leaves an amount unchanged; 0.5 would halve it.
    /// </summary>
    public const float CANCEL_UPGRADE_REFUND_MULTIPLIER = 1;
    public const int EXPLORE_DURATION_IN_MINUTES = 60;
    public const int EXPLORE_CURRENCY_COST_PER_ATTEMPT = 50;
    /// <summary>
    /// An attempt has two prices, so the scarcer one sets the limit: 150 currency and 9 energy
    /// cover three attempts, but 150 and 8 only two.
    /// </summary>
    public const int EXPLORE_ENERGY_COST_PER_ATTEMPT = 3;
    /// <summary>
    /// Zero stands for no limit, not for no time left. Test for it before comparing played time
    /// with a limit, or an unlimited player would count as having used it up.
    /// </summary>
    public const int PLAY_TIME_LIMIT_UNLIMITED = 0;
    public const int MINIGAME_LEADERBOARD_TOP_PLAYERS_DISPLAYED_COUNT = 5;
    public const int MINIGAME_CURRENCY_COST_PER_GAME = 100;
    public const int MINIGAME_ENERGY_COST_PER_GAME = 5;
    public const float FRIENDS_LIST_STALE_LIFETIME = 300;
    /// <summary>
    /// 720 minutes is 12 hours; the same number in PLAYER_AVATAR_REFRESH_FREQUENCY_HOURS counts
    /// hours.
    /// </summary>
    public const float COLLABORATION_REQUEST_COOLDOWN_MINUTES = 720;
    public const float PENDING_FRIEND_REQUESTS_UPDATE_FREQUENCY = 3;
    public static readonly bool SHOW_DAILY_CHALLENGE_BOARD_ON_ISLAND = true;
    public const int MAXIMUM_ACTIVE_DAILY_CHALLENGE_COUNT = 3;
    public const int DAILY_CHALLENGE_QUIZ_FOUR_STAR_STUDENT_PERCENT = 80;
    public const string GREAT_ARTIST_ID = "RenaissanceAge.Flimbo.GreatArtist";

    // The friend whom every player has from the start.
    public static string FRIENDS_LIST_DEFAULT_FRIEND_ID => Deployment.DefaultFriendId;
    public const string FRIENDS_LIST_DEFAULT_FREIND1_HINT_TARGET_ID = "UIElement.FriendsList.DefaultFriend1VisitButton";
    /// <summary>
    /// The avatar and username are compiled in, whereas the friend's id comes from Deployment, so a
    /// deployment with another id keeps these values.
    /// </summary>
    public const string FRIENDS_LIST_DEFAULT_FRIEND_AVATAR_ID = "Avatar.Child.10";
    public const string FRIENDS_LIST_DEFAULT_FRIEND_USERNAME = "CleoPobble";
    public const string FRIENDS_LIST_DEFAULT_FRIEND_USERNAME_OLD = "CleoFlimbo";
    public const string COLLABORATIVE_BUILDING_DEFAULT_FREIND1_HINT_TARGET_ID =
        "UIElement.CollaborativeBuildingTab.DefaultFriend";

    public static class Invasion
    {
        public const string INVASION_CHEAT_ID = "__CHEAT";
        public const string INVASION_TUTORIAL_ID = "__TUTORIAL";
        public const string REWARD_ID_WISDOM = "wisdom";
        /// <summary>
        /// Repeats the text of CURRENCY_TYPE_CURRENT_AGE, as the wisdom reward does that of
        /// CURRENCY_TYPE_WISDOM. They are separate literals, so editing one leaves the other as it
        /// was.
        /// </summary>
        public const string REWARD_ID_AGECURRENCY = "currentAgeCurrency";
        public const string REWARD_ID_GLIMRAPOINTS = "glimraPoints";
        /// <summary>
        /// Ends in a slash, so a prefab's name can be appended directly.
        /// </summary>
        public const string ENEMIES_RESOURCES_PREFAB_PATH = "Prefabs/Game Entity/Invasion/Enemies/";
        public const string TOWERS_RESOURCES_PREFAB_PATH = "Prefabs/Game Entity/Invasion/Towers/";
        public static readonly bool FRIENDS_TOWERS_CONTRIBUTE_INVASION_POINTS = false;
    }
}
