using System.Globalization;
using System.Reflection;

namespace Pobbles.Game;

/// <summary>
/// Settings that differ between installations: addresses and the secrets shared with the servers. Set them before the game
/// starts.
/// </summary>
[ProcessWide]
public static class Deployment
{
    /// <summary>Nothing can listen on port 0, so no request reaches a stranger before the real address is set.</summary>
    const string NO_SERVER = "http://127.0.0.1:0";

    public static string ContentHost { get; set; } = NO_SERVER;
    public static string LearningServer { get; set; } = NO_SERVER;

    /// <summary>The host of the learning server's legacy service. Empty means the same as <see cref="LearningServer"/>.</summary>
    public static string LearningActionServer { get; set; } = "";

    /// <summary>The hosts of the staging learning server, which the game itself never selects.</summary>
    public static string StagingLearningServer { get; set; } = NO_SERVER;
    public static string StagingLearningActionServer { get; set; } = NO_SERVER;

    public static string GameServer { get; set; } = "127.0.0.1";
    public static int GameServerPort { get; set; } = 54322;

    /// <summary>The game server's public key, as a DER SubjectPublicKeyInfo.</summary>
    public static byte[] GameServerKey { get; set; } = [];

    /// <summary>The password shared by all game server accounts. Must be 8 characters long. The local server has its own.</summary>
    public static string GameServerPassword { get; set; } = "Pobble8!";

    /// <summary>The password that the learning server gives to accounts that were created without one.</summary>
    public static string InitialPassword { get; set; } = "";

    /// <summary>The analytics server. Empty disables sending.</summary>
    public static string TrackingServer { get; set; } = "";
    public static string TrackingToken { get; set; } = "";

    /// <summary>Whether feedback and reports of mistakes reach anybody. They are sent as analytics events.</summary>
    public static bool TakesFeedback => TrackingServer != "";

    /// <summary>Salts for signing requests to the web page that hosts the game. The page must use the same values.</summary>
    public static string MedalSalt { get; set; } = "";
    public static string ScoreSalt { get; set; } = "";

    /// <summary>The URL of the news banner's image. Empty disables the banner.</summary>
    public static string BannerPicture { get; set; } = "";

    /// <summary>The URL of the page that the banner links to. Empty hides the link.</summary>
    public static string BannerPage { get; set; } = "";

    /// <summary>The passphrase of <see cref="SecureValueStore"/>. Changing it makes the stored values unreadable.</summary>
    public static string StorePassphrase { get; set; } = "zq.fen.lid.tor";

    /// <summary>The AES key and initialisation vector (Base64) for passwords sent to the learning server.</summary>
    public static string PasswordKey { get; set; } = "Vx3kPq7LmN2bRt9YzW4cHs6JfD1gKa8UeO5iTn0QwE8=";
    public static string PasswordStart { get; set; } = "Lq4Zr8Tn2Wv6Xy0Bc3Dm5F==";

    /// <summary>The credentials with which the game sends learning statements.</summary>
    public static string StatementClient { get; set; } = "5d0c1f9e7ab34c6288f1e0d2b7a95c3e64f8120b";
    public static string StatementKey { get; set; } = "a94e3b70c2d15f8866e7b0914dcf2a5388b1e6d7";

    /// <summary>The base URLs of user, verb and content ids in learning statements. Assessments use a separate one.</summary>
    public static string StatementPage { get; set; } = "https://learning.pobbles.example";
    public static string AssessmentStatementPage { get; set; } = "https://assessment.pobbles.example";

    /// <summary>The game server's id of the friend whom every player has.</summary>
    public static string DefaultFriendId { get; set; } = "c1e0f00d5eedc1e0f00d5eedc1e0f00d5eedc1e0f00d5eed";

    /// <summary>The secret that the game sends with each request to the local learning server. Empty for other servers.</summary>
    public static string LocalServerKey { get; set; } = "";

    /// <summary>False for the local servers, which reset passwords on the spot instead.</summary>
    public static bool SendsMail => LocalServerKey == "";

    public static string PasswordResetPage { get; set; } = "https://pobbles.example/password";
    public static string PrivacyPage { get; set; } = "https://pobbles.example/privacy";
    public static string TermsPage { get; set; } = "https://pobbles.example/terms";

    /// <summary>Pages that explain two of the leaderboards. The awards popup offers them only if they are set.</summary>
    public static string GlimraPointsPage { get; set; } = "";
    public static string IslandDefencePage { get; set; } = "";

    /// <summary>
    /// The app store that distributes this copy, as the learning server names it: "itunes" or "playstore". Empty disables the
    /// version check.
    /// </summary>
    public static string Shop { get; set; } = "";

    /// <summary>The store page for downloading an update.</summary>
    public static string ShopPage { get; set; } = "https://pobbles.example/download";

    /// <summary>For the cheats popup: the host of test quizzes, and the URL of a sample video without its extension.</summary>
    public static string TestStorageHost { get; set; } = NO_SERVER;
    public static string SampleVideo { get; set; } = NO_SERVER + "/sample";

    public static string SupportMail { get; set; } = "help@pobbles.example";

    /// <summary>Completes when the local servers have started. The game shows its title screen until then, and stays there if it fails.</summary>
    public static Task Servers { get; set; } = Task.CompletedTask;

    /// <summary>
    /// Sets the properties from a JSON object with the same member names; byte arrays are Base64. Throws <see
    /// cref="FormatException"/> for invalid JSON or an unknown name.
    /// </summary>
    public static void Read(string a_Settings)
    {
        if (a_Settings.FromJSON() is not Dictionary<string, object?> settings)
            throw new FormatException("The settings are no JSON object.");
        foreach ((string name, object? value) in settings)
        {
            PropertyInfo? property = typeof(Deployment).GetProperty(name);
            string text = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
            if (property?.PropertyType == typeof(string))
                property.SetValue(null, text);
            else if (property?.PropertyType == typeof(int))
                property.SetValue(null, int.Parse(text, CultureInfo.InvariantCulture));
            else if (property?.PropertyType == typeof(byte[]))
                property.SetValue(null, Convert.FromBase64String(text));
            else
                throw new FormatException($"There is no setting '{name}'.");
        }
    }

    /// <summary>Points the game at servers running on this machine.</summary>
    public static void UseLocalServers(
        string a_Http,
        string a_Key,
        int a_GameServerPort,
        byte[] a_GameServerKey,
        string a_GameServerPassword
    )
    {
        ContentHost = a_Http;
        LearningServer = a_Http;
        StatementKey = a_Key;
        LocalServerKey = a_Key;
        GameServer = "127.0.0.1";
        GameServerPort = a_GameServerPort;
        GameServerKey = a_GameServerKey;
        GameServerPassword = a_GameServerPassword;
        PrivacyPage = a_Http + "/tornop/parents.html#privacy";
        TermsPage = a_Http + "/tornop/parents.html#terms";
    }
}
