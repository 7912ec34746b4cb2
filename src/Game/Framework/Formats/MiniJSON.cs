namespace Pobbles.Game;

/// <summary>
/// JSON text to plain values and back: objects are <c>Dictionary&lt;string, object?&gt;</c> in the order of the text,
/// arrays <c>List&lt;object?&gt;</c>, numbers always <c>double</c>. The reader forgives missing and surplus commas and
/// never throws: text that is no JSON gives none.
/// </summary>
public static partial class MiniJSON
{
    // Deeper nesting is refused: each level takes some of the thread's stack, whose end would end the program.
    const int DEEPEST_NESTING = 512;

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
        // Without the text: it may hold a password.
        if (a_Json != "")
            Log.Warning($"A text of {a_Json.Length} characters cannot be read as JSON.");
        return null;
    }

    /// <summary>None for a value that JSON cannot hold.</summary>
    public static string? jsonEncode(object? a_Value, bool a_Pretty = false, bool a_ExcludeEditorOnly = false)
    {
        Writer writer = new(a_Pretty, a_ExcludeEditorOnly);
        return writer.TrySerializeValue(a_Value, 0) ? writer.ToString() : null;
    }

    /// <summary>Whether the last text began with a value; a fault further inside shows only in the missing result.</summary>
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
}

public static class MiniJsonExtensions
{
    public static string? ToJSON(this object? a_Value, bool a_Pretty = false) => MiniJSON.jsonEncode(a_Value, a_Pretty);

    public static object? FromJSON(this string? a_Json) => MiniJSON.jsonDecode(a_Json);
}
