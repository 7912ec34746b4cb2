/*
 * Turns attribute text into values that reflection can store in a field. Read chooses the route by
 * type: strings pass through unchanged, an event gets a new object, a list goes to List, which
 * calls Read again for every item, and the rest goes to Single. Single deals with named values and
 * shorthand, then hands a queue of words to Take, which builds the value field by field. Expected
 * words the errors.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Pobbles.Engine;

/// <summary>
/// Parses an attribute's text into a field's type. Invalid text throws a FormatException that says what was expected.
/// </summary>
static class FieldValue
{
    /// <summary>
    /// Holds boxed value types and TextStyle objects. The type is part of the key because the same
    /// text can mean different values: "1" is 1 for an int but (1, 1) for a Vector2.
    /// </summary>
    static readonly Dictionary<(Type, string), object?> s_Cache = [];

    public static object? Read(Type a_Type, string a_Text)
    {
        if (a_Type == typeof(string))
            return a_Text;
        if (a_Type.IsAssignableTo(typeof(EventBase)))
        {
            // Each call makes a new event object and returns before the cache is reached, so two
            // fields with the same text don't share one.
            EventBase made = (EventBase)Activator.CreateInstance(a_Type)!;
            made.Write(a_Text);
            return made;
        }
        if (ComponentTypes.ItemOf(a_Type) is { } item)
            return List(a_Type, item, a_Text);
        // Immutable values are cached, because most of them occur many times.
        if (s_Cache.TryGetValue((a_Type, a_Text), out object? known))
            return known;
        // For an int? the text is parsed as an int, and the boxed int can be stored in the
        // nullable field. The cache key keeps the declared type.
        object value = Single(Nullable.GetUnderlyingType(a_Type) ?? a_Type, a_Text);
        return a_Type.IsValueType || value is TextStyle ? s_Cache[(a_Type, a_Text)] = value : value;
    }

    static object List(Type a_Type, Type a_Item, string a_Text)
    {
        // A bar allows items that contain spaces: for Vector2 items, "1 2|3 4" gives two vectors,
        // while "1 2" is split at the space and gives (1, 1) and (2, 2). Strings are split only at
        // bars. Empty text gives an empty list.
        string[] parts = a_Text.Split(
            a_Text.Contains('|') || a_Item == typeof(string) ? '|' : ' ',
            StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries
        );
        IList list = a_Type.IsArray ? Array.CreateInstance(a_Item, parts.Length) : (IList)Activator.CreateInstance(a_Type)!;
        for (int i = 0; i < parts.Length; i++)
        {
            // An array has a fixed length and throws on Add, so its slots are set by index.
            if (a_Type.IsArray)
                list[i] = Read(a_Item, parts[i]);
            else
                list.Add(Read(a_Item, parts[i]));
        }

        return list;
    }

    static object Single(Type a_Type, string a_Text)
    {
        if (a_Type == typeof(Colour))
            return Look.Find(a_Text) ?? throw new FormatException($"no colour '{a_Text}'{Guess.For(a_Text, Look.Families)}");
        if (a_Type == typeof(TextStyle))
        {
            return Look.Styles.GetValueOrDefault(a_Text)
                ?? throw new FormatException($"no style '{a_Text}'{Guess.For(a_Text, Look.Styles.Keys)}");
        }

        if (a_Type == typeof(AudioClip))
        {
            return AudioClip.Find(a_Text)
                ?? throw new FormatException($"no sound '{a_Text}'{Guess.For(a_Text, AudioClip.All.Select(c => c.Id))}");
        }

        if (a_Type == typeof(Vector2) && Place.Corners.TryGetValue(a_Text, out Vector2 corner))
            return corner;
        Queue<string> words = new(a_Text.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        // One number serves for both axes: "5" is read as "5 5".
        if (a_Type == typeof(Vector2) && words.Count == 1)
            words.Enqueue(words.Peek());
        if (a_Type == typeof(Edges) && words.Count is 1 or 2)
        {
            // Fills the queue up to four words: "1" becomes "1 1 1 1", and "1 2" becomes "1 2 1
            // 2". ToArray takes a snapshot, because adding to a queue while enumerating it throws.
            foreach (string word in words.Count == 1 ? Enumerable.Repeat(words.Peek(), 3) : words.ToArray())
                words.Enqueue(word);
        }

        // Stays outside the try below, so that Take's message with the list of valid names reaches
        // the caller.
        if (a_Type.IsEnum)
            return Take(a_Type, words);
        try
        {
            // Leftover words are an error too: "1 2 3" for a Vector2 leaves one word and ends at
            // the throw below. An error from a single part is dropped there in favour of a message
            // about the whole type.
            object value = Take(a_Type, words);
            if (words.Count == 0)
                return value;
        }
        catch (FormatException) { }
        throw new FormatException($"expected {Expected(a_Type)}");
    }

    /// <summary>Parses a value from the queue, consuming one word per field of the type.</summary>
    static object Take(Type a_Type, Queue<string> a_Words)
    {
        if (a_Type.IsEnum)
        {
            if (a_Words.TryDequeue(out string? name) && Enum.TryParse(a_Type, name, true, out object? named))
            {
                // TryParse also accepts numbers, so "99" gets this far even if no member has that
                // value.
                if (Enum.IsDefined(a_Type, named))
                    return named;
            }
            throw new FormatException($"expected one of {string.Join(", ", Enum.GetNames(a_Type))}");
        }

        if (a_Type.IsPrimitive || a_Type == typeof(string) || a_Type == typeof(decimal))
        {
            if (!a_Words.TryDequeue(out string? word))
                throw new FormatException($"expected {Expected(a_Type)}");
            try
            {
                // The invariant culture makes "1.5" mean the same whatever the system's language.
                return Convert.ChangeType(word, a_Type, CultureInfo.InvariantCulture);
            }
            catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException)
            {
                // An overflow, such as "300" for a byte, also becomes a FormatException, which is
                // the type that callers catch.
                throw new FormatException($"expected {Expected(a_Type)}");
            }
        }
        if (FieldsOf(a_Type) is not { Length: > 0 } parts)
            throw new FormatException($"a {a_Type.Name} cannot be written in a file");
        // Must stay boxed as an object: SetValue on an unboxed struct would change only a copy.
        object made = Activator.CreateInstance(a_Type, true)!;
        // Nested types draw from the same queue, so the declaration order of the fields is the
        // order of the words in the text.
        foreach (FieldInfo part in parts)
            part.SetValue(made, Take(part.FieldType, a_Words));
        return made;
    }

    /// <summary>The instance fields of a type, in declaration order.</summary>
    static FieldInfo[] FieldsOf(Type a_Type) =>
        [
            .. a_Type
                .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                .Where(f => !f.IsLiteral)
                .OrderBy(f => f.MetadataToken),
        ];

    static string Expected(Type a_Type)
    {
        if (a_Type == typeof(bool))
            return "true or false";
        if (a_Type == typeof(Vector2))
            return "one or two numbers, or a corner like top-left";
        if (a_Type == typeof(Edges))
            return "one, two or four numbers";
        if (a_Type == typeof(string))
            return "a word";
        if (a_Type.IsPrimitive)
            return "a number";
        FieldInfo[] fields = FieldsOf(a_Type);
        // For a Vector3 this gives "3 values (X Y Z)".
        return $"{fields.Length} values ({string.Join(' ', fields.Select(DisplayName))})";
    }

    /// <summary>A field's name without m_; for a backing field, the name of its property.</summary>
    static string DisplayName(FieldInfo a_Field)
    {
        string name = a_Field.Name.Replace("m_", "");
        // A backing field such as "<Left>k__BackingField" splits into "", "Left" and
        // "k__BackingField", so the second piece is the property's name.
        string[] pieces = name.Split('<', '>');
        return pieces.Length > 1 ? pieces[1] : name;
    }
}
