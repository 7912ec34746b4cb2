/*
 * Looks up a key in a dictionary of decoded JSON and converts its value to the type the caller
 * wants, falling back on the caller's default when that fails. Scalar reads end in
 * GetValueFromDict, which takes a value that already has the type or else parses its text. The
 * long and double readers probe it with a sentinel default to learn whether it found anything, and
 * the int and float readers narrow their results. Array reads go through GetArray with a converter
 * for the elements.
 */
using System.Globalization;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Typed reads from dictionaries of decoded JSON. A missing or mistyped value returns the caller's default and, with the debug
/// flag set, logs the reason.
/// </summary>
public static class DictHelper
{
    /// <summary>
    /// A null dictionary returns the default without a log entry, even with the debug flag set;
    /// call GetValueFromDict to have it reported.
    /// </summary>
    public static T GetValue<T>(Dictionary<string, object?>? a_Dict, string a_Key, T a_DefaultValue, bool a_DoDebug = false) =>
        a_Dict == null ? a_DefaultValue : GetValueFromDict(a_Dict, a_Key, a_DefaultValue, a_DoDebug);

    public static T GetValueFromDict<T>(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        T a_DefaultValue,
        bool a_DoDebug = false
    )
    {
        if (a_Dict == null)
        {
            Warn(a_DoDebug, $"Dictionary is NULL - can't get key [{a_Key}], returning default value.");
            return a_DefaultValue;
        }
        if (!a_Dict.TryGetValue(a_Key, out object? value))
        {
            Warn(a_DoDebug, $"Dictionary does not have key [{a_Key}], returning default value of [{a_DefaultValue}]...");
            return a_DefaultValue;
        }
        // JSON numbers are decoded as double, so a read as int fails the type test and goes
        // through text: 5.0 becomes "5" and then 5. The text 5.5 does not parse as an int and ends
        // in the default. A key that holds null fails both tests as well.
        if ((value is T ? value : ParseAs(typeof(T), value)) is T found)
            return found;
        // For a reference type the log names the runtime type of the default, because that is the
        // only example of the wanted type at hand.
        string wanted = typeof(T).IsValueType ? typeof(T).Name : a_DefaultValue?.GetType().Name ?? "NULL";
        Warn(
            a_DoDebug,
            $"Dictionary DOES have the key [{a_Key}], but it is not of type [{wanted}] - it is actually of type "
                + $"[{value?.GetType().Name ?? "NULL"}] with value [{value}]. Returning default value of [{a_DefaultValue}]..."
        );
        return a_DefaultValue;
    }

    // Unlike the FromDict methods, these never log a null dictionary.
    public static long GetLongValue(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        long a_DefaultValue,
        bool a_DoDebug = false
    ) => a_Dict == null ? a_DefaultValue : GetLongValueFromDict(a_Dict, a_Key, a_DefaultValue, a_DoDebug);

    public static int GetIntValue(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        int a_DefaultValue,
        bool a_DoDebug = false
    ) => a_Dict == null ? a_DefaultValue : GetIntValueFromDict(a_Dict, a_Key, a_DefaultValue, a_DoDebug);

    public static float GetFloatValue(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        float a_DefaultValue,
        bool a_DoDebug = false
    ) => a_Dict == null ? a_DefaultValue : GetFloatValueFromDict(a_Dict, a_Key, a_DefaultValue, a_DoDebug);

    public static long GetLongValueFromDict(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        long a_DefaultValue,
        bool a_DoDebug = false
    )
    {
        // long.MinValue marks a failed read. The debug flag is not passed on, so a value that only
        // the second attempt can read logs nothing.
        long integer = GetValue(a_Dict, a_Key, long.MinValue);
        if (integer != long.MinValue)
            return integer;
        // Reached for a fraction or a number whose text has an exponent. 5.7 is read as a double
        // and cut to 5, and 1E+16 becomes 10000000000000000. A stored long.MinValue also gets here
        // and survives the trip through double.
        double real = GetValue(a_Dict, a_Key, double.NaN);
        if (!double.IsNaN(real))
            return (long)real;
        Warn(a_DoDebug, $"Dictionary does not have key [{a_Key}], returning default long value of [{a_DefaultValue}]...");
        return a_DefaultValue;
    }

    /// <summary>
    /// Keeps the low 32 bits of the long, so a number outside the int range wraps instead of giving
    /// the default: 4294967297 becomes 1.
    /// </summary>
    public static int GetIntValueFromDict(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        int a_DefaultValue,
        bool a_DoDebug = false
    ) => unchecked((int)GetLongValueFromDict(a_Dict, a_Key, a_DefaultValue, a_DoDebug));

    public static double GetDoubleValueFromDict(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        double a_DefaultValue,
        bool a_DoDebug = false
    )
    {
        // NaN marks a failed read, so a stored NaN gives the default too.
        double real = GetValue(a_Dict, a_Key, double.NaN);
        if (!double.IsNaN(real))
            return real;
        Warn(a_DoDebug, $"Dictionary does not have key [{a_Key}], returning default float value of [{a_DefaultValue}]...");
        return a_DefaultValue;
    }

    public static float GetFloatValueFromDict(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        float a_DefaultValue,
        bool a_DoDebug = false
    ) => (float)GetDoubleValueFromDict(a_Dict, a_Key, a_DefaultValue, a_DoDebug);

    /// <summary>Converts a list's elements to strings. Null elements stay null.</summary>
    public static string?[]? GetStringArrayValue(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        string?[]? a_DefaultValue,
        bool a_DoDebug = false
    ) => GetArray(a_Dict, a_Key, a_DefaultValue, a_DoDebug, "string", TextOf);

    /// <summary>Converts a list to an array of dictionaries. Elements of other types become null.</summary>
    public static Dictionary<string, object?>?[]? GetDictArrayValue(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        Dictionary<string, object?>?[]? a_DefaultValue,
        bool a_DoDebug = false
    ) => GetArray(a_Dict, a_Key, a_DefaultValue, a_DoDebug, "dict", a_Element => a_Element as Dictionary<string, object?>);

    /// <summary>Drops the elements that are not of that type.</summary>
    public static List<T> ConvertListOfObjectsToType<T>(List<object?>? a_ListOfObjects) =>
        [.. (a_ListOfObjects ?? []).OfType<T>()];

    /// <summary>
    /// The converter runs once for each list element, so the result keeps the list's length and
    /// order. a_Kind is used in log texts only.
    /// </summary>
    static T?[]? GetArray<T>(
        Dictionary<string, object?>? a_Dict,
        string a_Key,
        T?[]? a_DefaultValue,
        bool a_DoDebug,
        string a_Kind,
        Func<object?, T?> a_Convert
    )
        where T : class
    {
        if (a_Dict == null)
            return a_DefaultValue;
        if (!a_Dict.TryGetValue(a_Key, out object? value))
        {
            LogError(a_DoDebug, $"JSON Dict doesn't have key [{a_Key}]. Can't get {a_Kind} array from this dict.");
            return a_DefaultValue;
        }
        switch (value)
        {
            // An array of the wanted type is returned without copying, so changes made by the
            // caller also show in the dictionary.
            case T?[] array:
                return array;
            case List<object?> list:
                return [.. list.Select(a_Convert)];
            // A key that holds null gives the default without a log entry, unlike a missing key.
            case null:
                return a_DefaultValue;
            default:
                LogError(a_DoDebug, $"OBJ is unknown type - [{value.GetType().Name}]. Can't get {a_Kind} array from it.");
                return a_DefaultValue;
        }
    }

    /// <summary>
    /// Only these four numeric types can be read from text. If T is string or bool, a value of
    /// another type gives null here and therefore the default.
    /// </summary>
    static object? ParseAs(Type a_Type, object? a_Value) =>
        Type.GetTypeCode(a_Type) switch
        {
            TypeCode.Int32 => Parse<int>(a_Value, NumberStyles.Integer),
            TypeCode.Int64 => Parse<long>(a_Value, NumberStyles.Integer),
            TypeCode.Single => Parse<float>(a_Value, NumberStyles.Float),
            TypeCode.Double => Parse<double>(a_Value, NumberStyles.Float),
            _ => null,
        };

    /// <summary>
    /// Returns a boxed number, or null on failure. NumberStyles.Integer admits a sign but no
    /// decimal point or exponent.
    /// </summary>
    static object? Parse<T>(object? a_Value, NumberStyles a_Styles)
        where T : struct, INumberBase<T> =>
        T.TryParse(TextOf(a_Value), a_Styles, CultureInfo.InvariantCulture, out T number) ? number : null;

    /// <summary>
    /// The invariant culture writes a decimal point whatever the device's language, so that Parse
    /// can read the text back.
    /// </summary>
    static string? TextOf(object? a_Value) => a_Value == null ? null : Convert.ToString(a_Value, CultureInfo.InvariantCulture);

    static void Warn(bool a_DoDebug, string a_Text)
    {
        if (a_DoDebug)
            Log.Warning(a_Text);
    }

    static void LogError(bool a_DoDebug, string a_Text)
    {
        if (a_DoDebug)
            Log.Error(a_Text);
    }
}
