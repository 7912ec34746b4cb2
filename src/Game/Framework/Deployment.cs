using System.Globalization;
using System.Reflection;

namespace Pobbles.Game;

/// <summary>
/// What differs between installations: addresses, and the secrets that the game shares with its servers. Set before the
/// game starts; as they stand, the game plays on its own device.
/// </summary>
public static class Deployment
{
    public static string ContentHost { get; set; } = "http://127.0.0.1:8080";
    public static string LearningServer { get; set; } = "http://127.0.0.1:8080";

    /// <summary>The host of the learning server's older service. Empty: it is the same.</summary>
    public static string LearningActionServer { get; set; } = "";

    public static string GameServer { get; set; } = "127.0.0.1";
    public static int GameServerPort { get; set; } = 54322;

    /// <summary>The public half of the game server's key pair: a DER SubjectPublicKeyInfo.</summary>
    public static byte[] GameServerKey { get; set; } = [];

    /// <summary>All accounts of the game server have it; it is 8 characters long.</summary>
    public static string GameServerPassword { get; set; } = "Pobble8!";

    /// <summary>Hears how the game is played. Empty: nobody does.</summary>
    public static string TrackingServer { get; set; } = "";
    public static string TrackingToken { get; set; } = "";

    /// <summary>Sign what the game asks of a web page that it is part of. The page knows them, too.</summary>
    public static string MedalSalt { get; set; } = "";
    public static string ScoreSalt { get; set; } = "";

    /// <summary>The address of a picture with news. Empty: there are none.</summary>
    public static string BannerPicture { get; set; } = "";

    /// <summary>The address of a page that says more about them. Empty: there is none.</summary>
    public static string BannerPage { get; set; } = "";

    /// <summary>Protects the values that the game remembers on the device. Changing it forgets them.</summary>
    public static string StorePassphrase { get; set; } = "zq.fen.lid.tor";

    /// <summary>The learning server receives passwords under this key and start value.</summary>
    public static string PasswordKey { get; set; } = "Vx3kPq7LmN2bRt9YzW4cHs6JfD1gKa8UeO5iTn0QwE8=";
    public static string PasswordStart { get; set; } = "Lq4Zr8Tn2Wv6Xy0Bc3Dm5F==";

    /// <summary>Who sends learning statements: the store of them knows the game by this name and key.</summary>
    public static string StatementClient { get; set; } = "5d0c1f9e7ab34c6288f1e0d2b7a95c3e64f8120b";
    public static string StatementKey { get; set; } = "a94e3b70c2d15f8866e7b0914dcf2a5388b1e6d7";

    /// <summary>The addresses under which learning statements name users, verbs and content; those of assessments have their own.</summary>
    public static string StatementPage { get; set; } = "https://learning.pobbles.example";
    public static string AssessmentStatementPage { get; set; } = "https://assessment.pobbles.example";

    /// <summary>The game server's id of the friend whom every player has.</summary>
    public static string DefaultFriendId { get; set; } = "c1e0f00d5eedc1e0f00d5eedc1e0f00d5eedc1e0f00d5eed";

    public static string PasswordResetPage { get; set; } = "https://pobbles.example/password";
    public static string PrivacyPage { get; set; } = "https://pobbles.example/privacy";
    public static string TermsPage { get; set; } = "https://pobbles.example/terms";

    /// <summary>
    /// The shop that sells this copy, as the learning server names it: "itunes" or "playstore". Empty: none does, and the copy
    /// is never too old.
    /// </summary>
    public static string Shop { get; set; } = "";

    /// <summary>Where the shop offers a newer version.</summary>
    public static string ShopPage { get; set; } = "https://pobbles.example/download";

    /// <summary>Where players write to when something does not work.</summary>
    public static string SupportMail { get; set; } = "help@pobbles.example";

    /// <summary>Servers that are still being started; until then the game shows its title.</summary>
    public static Task Servers { get; set; } = Task.CompletedTask;

    /// <summary>Takes the values of a JSON object whose members are named as here; bytes are Base64. An error names what is wrong.</summary>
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

    /// <summary>Lets the game play with the servers at these addresses on this device.</summary>
    public static void UseLocalServers(string a_Http, string a_StatementKey, int a_GameServerPort, byte[] a_GameServerKey)
    {
        (ContentHost, LearningServer, StatementKey) = (a_Http, a_Http, a_StatementKey);
        (GameServer, GameServerPort, GameServerKey) = ("127.0.0.1", a_GameServerPort, a_GameServerKey);
    }
}
