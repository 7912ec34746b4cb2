using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Pobbles.Game;

public static partial class StringExtensions
{
    /// <summary>Capitalises each word and lower-cases the rest.</summary>
    public static string ToTitleCase(this string a_Text) => CultureInfo.CurrentCulture.TextInfo.ToTitleCase(a_Text.ToLower());

    /// <summary>"Apple Hut" becomes "an Apple Hut".</summary>
    public static string WithArticle(this string a_Name) =>
        $"{("aeiou".Contains(char.ToLowerInvariant(a_Name[0])) ? "an" : "a")} {a_Name}";

    /// <summary>"Felix" becomes "Felix's", and "Lucas" becomes "Lucas'".</summary>
    public static string WithPossessive(this string a_Name) => a_Name.EndsWith('s') ? $"{a_Name}'" : $"{a_Name}'s";

    /// <summary>"HelloWorld" becomes "Hello World".</summary>
    public static string ToCamelCase(this string a_Text) => WordEnd().Replace(CapitalRunEnd().Replace(a_Text, "$1 $2"), "$1 $2");

    /// <summary>The text as UTF-8, without a byte-order mark.</summary>
    public static Stream ToStream(this string a_Text) => new MemoryStream(Encoding.UTF8.GetBytes(a_Text));

    /// <summary>Counts the non-overlapping occurrences of a substring.</summary>
    public static int CountString(this string a_Text, string a_Pattern) => a_Text.Split(a_Pattern).Length - 1;

    /// <summary>A hash that is the same in every run and on every device, unlike string.GetHashCode.</summary>
    public static int GetStableHashCode(this string a_Text)
    {
        int even = 352654597;
        int odd = even;
        for (int i = 0; i < a_Text.Length; i += 2)
        {
            even = unchecked(even * 33) ^ a_Text[i];
            if (i + 1 < a_Text.Length)
                odd = unchecked(odd * 33) ^ a_Text[i + 1];
        }
        return unchecked(even + odd * 1566083941);
    }

    [GeneratedRegex(@"(\P{Ll})(\P{Ll}\p{Ll})")]
    private static partial Regex CapitalRunEnd();

    [GeneratedRegex(@"(\p{Ll})(\P{Ll})")]
    private static partial Regex WordEnd();
}

public static partial class PLXExtensions_String
{
    /// <summary>Trims leading or trailing white space. <c>a_Embedded</c> removes all spaces instead.</summary>
    public static string StripWhitespace(this string? a_Text, bool a_Leading, bool a_Trailing, bool a_Embedded)
    {
        string text = a_Text ?? "";
        if (a_Embedded)
            return text.Replace(" ", "");
        text = a_Leading ? text.TrimStart() : text;
        return a_Trailing ? text.TrimEnd() : text;
    }

    public static bool IsInEmailAddressFormat(this string a_Text) => a_Text.Length > 2 && EmailAddress().IsMatch(a_Text);

    [GeneratedRegex(@"^([a-zA-Z0-9_\-\.\+]+)@([a-zA-Z0-9_\-\.]+)\.([a-zA-Z]{2,63})\z")]
    private static partial Regex EmailAddress();
}
