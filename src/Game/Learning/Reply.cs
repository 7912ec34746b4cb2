global using ReplyObject = System.Collections.Generic.Dictionary<string, object?>;
using System.Globalization;

namespace Pobbles.Game;

/// <summary>An answer of the learning server lacks what the game needs; the message says what.</summary>
sealed class UnreadableReply(string a_Message) : Exception(a_Message);

/// <summary>What the learning server answered. A question for something that is not there ends the reading.</summary>
sealed class Reply(string a_Text, byte[]? a_Bytes = null)
{
    readonly Lazy<object?> m_Value = new(() => MiniJSON.jsonDecode(a_Text));

    public string Text => a_Text;
    public byte[] Bytes => a_Bytes ?? [];

    /// <summary>None when the text is no JSON.</summary>
    public object? Value => m_Value.Value;

    public ReplyObject Object =>
        Value as ReplyObject ?? throw new UnreadableReply("No content retrieved: Json response does not contain any data.");

    /// <summary>The envelope of the older service.</summary>
    public ReplyObject Results =>
        !Object.TryGetValue("results", out object? results)
            ? throw new UnreadableReply("Response is missing field [results]!")
            : results as ReplyObject ?? throw new UnreadableReply("Unable to parse node [results] as JSONNode!");

    public List<object?> Array => Value as List<object?> ?? throw new UnreadableReply("The response is no list.");
}

/// <summary>Reads the objects of a reply: a number may come as text, and text as a number.</summary>
static class ReplyReading
{
    public static string TextOf(object? a_Value) =>
        a_Value switch
        {
            null => "",
            ReplyObject or List<object?> => MiniJSON.jsonEncode(a_Value) ?? "",
            _ => Convert.ToString(a_Value, CultureInfo.InvariantCulture) ?? "",
        };

    /// <summary>The value as text: "5" for a 5, "True" for a truth, empty for null. The default when it is absent.</summary>
    public static string Text(this ReplyObject a_Object, string a_Key, string a_Default = "") =>
        a_Object.TryGetValue(a_Key, out object? value) ? TextOf(value) : a_Default;

    /// <summary>The text "true", in any letter case.</summary>
    public static bool IsTrue(this ReplyObject a_Object, string a_Key) =>
        a_Object.Text(a_Key).Equals("true", StringComparison.OrdinalIgnoreCase);

    /// <summary>The value that must be there. <paramref name="a_Where"/> names the node for the message: " in node [results]".</summary>
    public static T Needed<T>(this ReplyObject a_Object, string a_Key, string a_Where = "")
        where T : IParsable<T>
    {
        if (!a_Object.TryGetValue(a_Key, out object? value) || value == null)
        {
            throw new UnreadableReply($"Response is missing field [{a_Key}]{a_Where}!");
        }
        return T.TryParse(TextOf(value), CultureInfo.InvariantCulture, out T? found) ? found : throw Unparsable(a_Object, a_Key);
    }

    /// <summary>The default when the value is absent; what is there must be of the kind.</summary>
    public static T Optional<T>(this ReplyObject a_Object, string a_Key, T a_Default)
        where T : IParsable<T> => a_Object.ContainsKey(a_Key) ? a_Object.Needed<T>(a_Key) : a_Default;

    /// <summary>As the text has it, without a change of time zone, unless another reading is asked for.</summary>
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

    /// <summary>Reads each element; one that cannot be read is left out, after <paramref name="a_OnSkipped"/> has seen it.</summary>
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
