using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>Formats learning-server requests and replies for the log, masking passwords and tokens.</summary>
static partial class LogText
{
    const int MAX_REPLY_LENGTH = 2000;
    const string HIDDEN = "***";

    /// <summary>Formats alternating field names and values.</summary>
    public static string Fields(string?[] a_Pairs) =>
        string.Join(
            ",",
            a_Pairs.Select((a_Text, i) => i % 2 == 1 && SecretName().IsMatch(a_Pairs[i - 1] ?? "") ? HIDDEN : a_Text)
        );

    public static string Reply(string a_Text) =>
        WithoutSecrets(a_Text.Length <= MAX_REPLY_LENGTH ? a_Text : a_Text[..MAX_REPLY_LENGTH] + "...");

    public static string WithoutSecrets(string a_Json) => SecretMember().Replace(a_Json, $"$1\"{HIDDEN}\"");

    [GeneratedRegex("^(\\w*password|\\w*token|login_session_id|special_id)$", RegexOptions.IgnoreCase)]
    private static partial Regex SecretName();

    // The closing quote is optional, because truncation may cut a value short.
    [GeneratedRegex(
        "(\"(?:\\w*password|\\w*token|login_session_id|special_id)\"\\s*:\\s*)(?:\"(?:[^\"\\\\]|\\\\.)*\"?|[^\\s,}\\]]+)",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex SecretMember();
}
