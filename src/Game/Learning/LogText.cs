using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>What goes to and comes from the learning server, as others may see it: without passwords and tokens.</summary>
static partial class LogText
{
    const int LONGEST = 2000;
    const string HIDDEN = "***";

    /// <summary>Names and values in turn.</summary>
    public static string Fields(string?[] a_Pairs) =>
        string.Join(
            ",",
            a_Pairs.Select((a_Text, i) => i % 2 == 1 && SecretName().IsMatch(a_Pairs[i - 1] ?? "") ? HIDDEN : a_Text)
        );

    public static string Reply(string a_Text) => WithoutSecrets(a_Text.Length <= LONGEST ? a_Text : a_Text[..LONGEST] + "...");

    public static string WithoutSecrets(string a_Json) => SecretMember().Replace(a_Json, $"$1\"{HIDDEN}\"");

    [GeneratedRegex("^(\\w*password|\\w*token|login_session_id|special_id)$", RegexOptions.IgnoreCase)]
    private static partial Regex SecretName();

    // The end of the text may have been cut off in the middle of a value.
    [GeneratedRegex(
        "(\"(?:\\w*password|\\w*token|login_session_id|special_id)\"\\s*:\\s*)(?:\"(?:[^\"\\\\]|\\\\.)*\"?|[^\\s,}\\]]+)",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex SecretMember();
}
