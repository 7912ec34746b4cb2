/*
 * Splits a formula into words and works it out while reading them once from left to right, without
 * building a tree. Value makes a new Formula for each evaluation. Chain joins operands with the
 * signs of one level and calls itself for the tighter levels, until Single reads a number, text,
 * name, bracket or function call; brackets and arguments lead back to Chain(0). They share the
 * position m_Next, so each has to leave it just behind what it has read.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pobbles.Servers;

/// <summary>
/// Works out the formulas of the question tables, exactly and in tenths as people do, not in binary fractions:
/// <c>a * 10 + b</c>, <c>a &gt; b and b &gt; 0</c>, <c>if(a &gt; b, 'more', 'fewer')</c>.
/// </summary>
sealed partial class Formula
{
    /// <summary>
    /// The index is the level in Chain, loosest first. In 1 + 2 * 3, level 3 gets the finished 6
    /// from level 4 as its right side and returns 7.
    /// </summary>
    static readonly string[][] s_Operators =
    [
        ["or"],
        ["and"],
        ["=", "!=", "<=", ">=", "<", ">"],
        ["+", "-"],
        ["*", "/", "%"],
    ];

    readonly string m_Source;
    readonly IReadOnlyDictionary<string, object> m_Names;
    readonly string[] m_Words;
    int m_Next;

    Formula(string a_Source, IReadOnlyDictionary<string, object> a_Names)
    {
        (m_Source, m_Names, m_Words) = (a_Source, a_Names, [.. Word().Matches(a_Source).Select(a_Match => a_Match.Value)]);
    }

    /// <summary>A decimal number, a text or a truth value.</summary>
    public static object Value(string a_Source, IReadOnlyDictionary<string, object> a_Names)
    {
        Formula formula = new(a_Source, a_Names);
        object value = formula.Chain(0);
        // Chain stops at the first word that it cannot use, so leftovers must be caught here: "2
        // 3" would otherwise count as 2.
        return formula.m_Next == formula.m_Words.Length
            ? value
            : throw formula.Error($"cannot go on at '{formula.m_Words[formula.m_Next]}'");
    }

    public static bool Holds(string a_Source, IReadOnlyDictionary<string, object> a_Names) =>
        Value(a_Source, a_Names) as bool? ?? throw new FormatException($"'{a_Source}' is neither true nor false.");

    object Chain(int a_Level)
    {
        if (a_Level == s_Operators.Length)
            return Single();
        object left = Chain(a_Level + 1);
        // Looping over signs of the same level groups them from the left: 10 - 3 - 2 is 7 - 2 = 5.
        while (m_Next < m_Words.Length && s_Operators[a_Level].Contains(m_Words[m_Next]))
        {
            string sign = m_Words[m_Next++];
            // The right side is worked out before Combine sees the sign, so "and" and "or" do not
            // skip it: "b > 0 and a / b > 1" still divides when b is 0.
            left = Combine(left, sign, Chain(a_Level + 1));
        }
        return left;
    }

    /// <summary>
    /// The types choose the case and nothing is converted, so numbers in m_Names have to be
    /// decimals; a boxed int fits no arithmetic case.
    /// </summary>
    object Combine(object a_Left, string a_Sign, object a_Right) =>
        (a_Left, a_Sign, a_Right) switch
        {
            (_, "=", _) => a_Left.Equals(a_Right),
            (_, "!=", _) => !a_Left.Equals(a_Right),
            (bool left, "and", bool right) => left && right,
            (bool left, "or", bool right) => left || right,
            (decimal left, "<", decimal right) => left < right,
            (decimal left, ">", decimal right) => left > right,
            (decimal left, "<=", decimal right) => left <= right,
            (decimal left, ">=", decimal right) => left >= right,
            (decimal left, "+", decimal right) => left + right,
            (string left, "+", string right) => left + right,
            (decimal left, "-", decimal right) => left - right,
            (decimal left, "*", decimal right) => left * right,
            (decimal left, "/", decimal right) => left / right,
            (decimal left, "%", decimal right) => left % right,
            _ => throw Error($"cannot work out {a_Left} {a_Sign} {a_Right}"),
        };

    object Single()
    {
        string word = m_Next < m_Words.Length ? m_Words[m_Next++] : throw Error("ends too early");
        // Takes just the next operand, so the minus binds tighter than the signs in s_Operators:
        // -2 + 5 is 3, not -7.
        if (word == "-")
            return -(decimal)Single();
        if (word == "(")
        {
            object inner = Chain(0);
            Expect(")");
            return inner;
        }
        if (word[0] == '\'')
            return word[1..^1];
        if (char.IsDigit(word[0]))
            return decimal.Parse(word, CultureInfo.InvariantCulture);
        // A word is a function only before a bracket, so a name in the table may also be called
        // "min".
        if (m_Next < m_Words.Length && m_Words[m_Next] == "(")
            return Call(word);
        return m_Names.TryGetValue(word, out object? value) ? value : throw Error($"does not know '{word}'");
    }

    object Call(string a_Function)
    {
        List<object> values = [];
        do
        {
            // Skips the opening bracket the first time and a comma after that.
            m_Next++;
            values.Add(Chain(0));
        } while (m_Next < m_Words.Length && m_Words[m_Next] == ",");
        Expect(")");
        decimal Number(int a_Index) => (decimal)values[a_Index];
        // All arguments are already worked out, so "if" does not shield the branch that it drops.
        // For choose(4, 'x', 'y', 'z'), 3 % 3 is 0, which gives 'x'.
        return a_Function switch
        {
            "if" => (bool)values[0] ? values[1] : values[2],
            // One of the texts that follow the number; after the last comes the first again.
            "choose" => values[1 + (int)(Number(0) - 1) % (values.Count - 1)],
            "min" => values.Min(a_Value => (decimal)a_Value),
            "max" => values.Max(a_Value => (decimal)a_Value),
            "floor" => Math.Floor(Number(0)),
            "round" => Math.Round(Number(0), values.Count > 1 ? (int)Number(1) : 0, MidpointRounding.AwayFromZero),
            "gcd" => CommonDivisor(Number(0), Number(1)),
            "lcm" => Number(0) * Number(1) / CommonDivisor(Number(0), Number(1)),
            "factors" => (decimal)Enumerable.Range(1, (int)Number(0)).Count(a_Factor => Number(0) % a_Factor == 0),
            _ => throw Error($"does not know '{a_Function}'"),
        };
    }

    /// <summary>
    /// Euclid's algorithm: (12, 18), (18, 12), (12, 6), (6, 0) gives 6.
    /// </summary>
    static decimal CommonDivisor(decimal a_Left, decimal a_Right) =>
        a_Right == 0 ? a_Left : CommonDivisor(a_Right, a_Left % a_Right);

    void Expect(string a_Word)
    {
        if (m_Next >= m_Words.Length || m_Words[m_Next++] != a_Word)
            throw Error($"lacks a '{a_Word}'");
    }

    FormatException Error(string a_What) => new($"The formula '{m_Source}' {a_What}.");

    /// <summary>
    /// Signs of two characters stand before \S, or "&lt;=" would fall apart. Spaces match nothing
    /// and vanish, while \S keeps unknown characters so that they raise an error later.
    /// </summary>
    [GeneratedRegex(@"'[^']*'|[A-Za-z]\w*|\d+(\.\d+)?|<=|>=|!=|\S")]
    private static partial Regex Word();
}
