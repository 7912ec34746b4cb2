namespace Pobbles.Game;

/// <summary>
/// Encodes and decodes JSON. Objects become <c>Dictionary&lt;string, object?&gt;</c> in document order, arrays
/// <c>List&lt;object?&gt;</c> and numbers <c>double</c>. Decoding tolerates missing and extra commas and returns null for invalid
/// JSON instead of throwing.
/// </summary>
public static partial class MiniJSON
{
    // Limits recursion, because a stack overflow would terminate the process.
    const int MAX_DEPTH = 512;

    static string s_LastDecode = "";
    static int s_LastErrorIndex = -1;

    public static object? jsonDecode(string? a_Json)
    {
        if (a_Json == null)
            return null;

        Reader reader = new(a_Json);
        s_LastDecode = a_Json;
        s_LastErrorIndex = reader.StartsValue ? -1 : 0;
        if (reader.TryParseValue(out object? value))
            return value;
        // Do not log the text: it may contain a password.
        if (a_Json != "")
            Log.Warning($"A text of {a_Json.Length} characters cannot be read as JSON.");
        return null;
    }

    /// <summary>Null if the value cannot be represented as JSON.</summary>
    public static string? jsonEncode(object? a_Value, bool a_Pretty = false, bool a_ExcludeEditorOnly = false)
    {
        Writer writer = new(a_Pretty, a_ExcludeEditorOnly);
        return writer.TrySerializeValue(a_Value, 0) ? writer.ToString() : null;
    }

    /// <summary>Whether the last decoded text began with a value. Later errors show only as a null result.</summary>
    public static bool lastDecodeSuccessful() => s_LastErrorIndex == -1;

    public static int getLastErrorIndex() => s_LastErrorIndex;

    public static string getLastErrorSnippet()
    {
        if (s_LastErrorIndex == -1)
            return "";
        int start = Math.Max(0, s_LastErrorIndex - 5);
        int end = Math.Min(s_LastDecode.Length, s_LastErrorIndex + 16);
        return s_LastDecode[start..end];
    }

    static MiniJSON() =>
        Statics.OnReset(() =>
        {
            s_LastDecode = "";
            s_LastErrorIndex = -1;
        });
}

public static class MiniJsonExtensions
{
    public static string? ToJSON(this object? a_Value, bool a_Pretty = false) => MiniJSON.jsonEncode(a_Value, a_Pretty);

    public static object? FromJSON(this string? a_Json) => MiniJSON.jsonDecode(a_Json);
}
