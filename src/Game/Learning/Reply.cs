global using ReplyObject = System.Collections.Generic.Dictionary<string, object?>;
using System.Globalization;

namespace Pobbles.Game;

/// <summary>Thrown when a learning-server reply lacks required data or cannot be parsed.</summary>
sealed class UnreadableReply(string a_Message) : Exception(a_Message);

/// <summary>A learning-server reply. Its accessors throw <see cref="UnreadableReply"/> if it has the wrong shape.</summary>
sealed class Reply(string a_Text, byte[]? a_Bytes = null)
{
    readonly Lazy<object?> m_Value = new(() => MiniJSON.jsonDecode(a_Text));

    /// <summary>An error message for a reply that makes no sense. The reply itself is only logged.</summary>
    public const string UNREADABLE = "The server's answer could not be read.";

    public string Text => a_Text;
    public byte[] Bytes => a_Bytes ?? [];

    /// <summary>The parsed JSON, or null if the text is not JSON.</summary>
    public object? Value => m_Value.Value;

    /// <summary>The server's own message if it refused the request; otherwise null.</summary>
    public string? Refusal
    {
        get
        {
            object? error = (Value as ReplyObject)?.GetValueOrDefault("error");
            if (Value is ReplyObject reply && reply.GetValueOrDefault("errors") is List<object?> and [var first, ..])
                error = first;
            string text = error is ReplyObject refusal ? refusal.Text("message", refusal.Text("description")) : "";
            return text == "" ? null : text;
        }
    }

    public ReplyObject Object =>
        Value as ReplyObject ?? throw new UnreadableReply("No content retrieved: Json response does not contain any data.");

    /// <summary>The "results" object in which the older service wraps its data.</summary>
    public ReplyObject Results =>
        !Object.TryGetValue("results", out object? results)
            ? throw new UnreadableReply("Response is missing field [results]!")
            : results as ReplyObject ?? throw new UnreadableReply("Unable to parse node [results] as JSONNode!");

    public List<object?> Array => Value as List<object?> ?? throw new UnreadableReply("The response is no list.");
}

/// <summary>Reads fields of a reply's objects, converting between numbers and strings as needed.</summary>
static class ReplyReading
{
    public static string TextOf(object? a_Value) =>
        a_Value switch
        {
            null => "",
            ReplyObject or List<object?> => MiniJSON.jsonEncode(a_Value) ?? "",
            _ => Convert.ToString(a_Value, CultureInfo.InvariantCulture) ?? "",
        };

    /// <summary>Returns the value as a string ("5", "True", "" for null), or the default if the key is missing.</summary>
    public static string Text(this ReplyObject a_Object, string a_Key, string a_Default = "") =>
        a_Object.TryGetValue(a_Key, out object? value) ? TextOf(value) : a_Default;

    /// <summary>True if the value is "true", ignoring case.</summary>
    public static bool IsTrue(this ReplyObject a_Object, string a_Key) =>
        a_Object.Text(a_Key).Equals("true", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Returns a required value or throws. <paramref name="a_Where"/> is added to the error message, for example " in node
    /// [results]".
    /// </summary>
    public static T Needed<T>(this ReplyObject a_Object, string a_Key, string a_Where = "")
        where T : IParsable<T>
    {
        if (!a_Object.TryGetValue(a_Key, out object? value) || value == null)
        {
            throw new UnreadableReply($"Response is missing field [{a_Key}]{a_Where}!");
        }
        return T.TryParse(TextOf(value), CultureInfo.InvariantCulture, out T? found) ? found : throw Unparsable(a_Object, a_Key);
    }

    /// <summary>Returns the default if the value is missing or null. Throws if it cannot be parsed.</summary>
    public static T Optional<T>(this ReplyObject a_Object, string a_Key, T a_Default)
        where T : IParsable<T> => a_Object.GetValueOrDefault(a_Key) == null ? a_Default : a_Object.Needed<T>(a_Key);

    /// <summary>Returns a required date or throws. The default style does not convert UTC to local time.</summary>
    public static DateTime NeededDate(
        this ReplyObject a_Object,
        string a_Key,
        DateTimeStyles a_Styles = DateTimeStyles.RoundtripKind
    ) =>
        DateTime.TryParse(a_Object.Needed<string>(a_Key), CultureInfo.InvariantCulture, a_Styles, out DateTime date)
            ? date
            : throw Unparsable(a_Object, a_Key);

    public static List<object?> NeededArray(this ReplyObject a_Object, string a_Key) =>
        !a_Object.TryGetValue(a_Key, out object? value)
            ? throw new UnreadableReply($"Response is missing field [{a_Key}]!")
            : value as List<object?> ?? throw new UnreadableReply($"Unable to parse node [{a_Key}] as JsonArray!");

    /// <summary>Reads each element. Unreadable elements are skipped and passed to <paramref name="a_OnSkipped"/>.</summary>
    public static List<T> ReadEach<T>(
        this List<object?> a_Elements,
        Func<ReplyObject, T> a_Read,
        Action<object?, string>? a_OnSkipped = null
    )
    {
        List<T> read = new(a_Elements.Count);
        foreach (object? element in a_Elements)
        {
            try
            {
                read.Add(a_Read(AsObject(element)));
            }
            catch (UnreadableReply reason)
            {
                a_OnSkipped?.Invoke(element, reason.Message);
            }
        }
        return read;
    }

    public static ReplyObject AsObject(object? a_Element) =>
        a_Element as ReplyObject ?? throw new UnreadableReply("The element is no object.");

    static UnreadableReply Unparsable(ReplyObject a_Object, string a_Key) =>
        new($"Unable to parse string [{a_Object.Text(a_Key)}] in response field [{a_Key}]!");
}
