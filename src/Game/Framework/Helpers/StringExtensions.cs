using System.Globalization;
using System.Text.RegularExpressions;

namespace Pobbles.Game;

public static partial class StringExtensions
{
    /// <summary>Each word with a capital, the rest in small letters.</summary>
    public static string ToTitleCase(this string a_Text) => CultureInfo.CurrentCulture.TextInfo.ToTitleCase(a_Text.ToLower());

    /// <summary>"HelloWorld" becomes "Hello World".</summary>
    public static string ToCamelCase(this string a_Text) => WordEnd().Replace(CapitalRunEnd().Replace(a_Text, "$1 $2"), "$1 $2");

    /// <summary>How often the pattern occurs, counted from the left and without overlaps.</summary>
    public static int CountString(this string a_Text, string a_Pattern) => a_Text.Split(a_Pattern).Length - 1;

    /// <summary>The same number on every run and device, unlike the platform's own hash.</summary>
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
    /// <summary>Without white space at its start and end, or without any blank at all.</summary>
    public static string StripWhitespace(this string? a_Text, bool a_Leading, bool a_Trailing, bool a_Embedded)
    {
        string text = a_Text ?? "";
        if (a_Embedded)
            return text.Replace(" ", "");
        text = a_Leading ? text.TrimStart() : text;
        return a_Trailing ? text.TrimEnd() : text;
    }

    public static bool IsInEmailAddressFormat(this string a_Text) => a_Text.Length > 2 && EmailAddress().IsMatch(a_Text);

    [GeneratedRegex(@"^([a-zA-Z0-9_\-\.]+)@([a-zA-Z0-9_\-\.]+)\.([a-zA-Z]{2,5})\z")]
    private static partial Regex EmailAddress();
}
