/*
 * Evaluates a formula in a single pass over its tokens, computing each part as soon as it is read.
 * Value starts Binary at the loosest level; Binary descends level by level to Operand, which
 * returns to Binary(0) for brackets and, through Call, for arguments. Call settles "if" and
 * "choose" itself and passes other names to Functions. The token list is cached by source text,
 * while the position m_Next belongs to one evaluation, so an instance serves only once.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pobbles.Servers;

/// <summary>
/// Evaluates the formulas of the question tables in decimal arithmetic:
/// <c>a * 10 + b</c>, <c>a &gt; b and b &gt; 0</c>, <c>if(a &gt; b, 'more', 'fewer')</c>.
/// </summary>
sealed partial class Formula
{
    // Numbers are compared to this many decimal places, so that 1 / 3 * 3 equals 1.
    const int COMPARED_PLACES = 12;

    /// <summary>
    /// Tokens depend on the text alone, not on the names, so formulas that are evaluated again with
    /// other numbers skip the regex. The arrays are shared between evaluations and must not be
    /// changed; entries are not removed.
    /// </summary>
    static readonly ConcurrentDictionary<string, string[]> s_Tokens = [];

    // By precedence, lowest first.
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
    readonly string[] m_Tokens;
    /// <summary>
    /// The next unread token. It only moves forward, so a method decides by looking at one token
    /// and cannot go back.
    /// </summary>
    int m_Next;

    Formula(string a_Source, IReadOnlyDictionary<string, object> a_Names)
    {
        m_Source = a_Source;
        m_Names = a_Names;
        m_Tokens = s_Tokens.GetOrAdd(a_Source, a_Text => [.. Token().Matches(a_Text).Select(a_Match => a_Match.Value)]);
    }

    /// <summary>Returns a decimal, a string or a bool.</summary>
    public static object Value(string a_Source, IReadOnlyDictionary<string, object> a_Names)
    {
        Formula formula = new(a_Source, a_Names);
        object value = formula.Binary(0);
        // A complete formula uses up its tokens. In "(a + b) c", Binary returns the sum and leaves
        // "c", which is reported here.
        return formula.m_Next == formula.m_Tokens.Length
            ? value
            : throw formula.Error($"has an unexpected '{formula.m_Tokens[formula.m_Next]}'");
    }

    /// <summary>
    /// The cast to bool? turns a number or text into null, so a condition such as "a + 1" throws
    /// instead of counting as false.
    /// </summary>
    public static bool Holds(string a_Source, IReadOnlyDictionary<string, object> a_Names) =>
        Value(a_Source, a_Names) as bool? ?? throw new FormatException($"'{a_Source}' is neither true nor false.");

    object Binary(int a_Level)
    {
        if (a_Level == s_Operators.Length)
            return Operand();
        object left = Binary(a_Level + 1);
        while (m_Next < m_Tokens.Length && s_Operators[a_Level].Contains(m_Tokens[m_Next]))
        {
            string sign = m_Tokens[m_Next++];
            // Reading the right side one level tighter leaves further signs of this level to the
            // loop, so 12 / 6 / 2 is 1, not 4.
            left = Combine(left, sign, Binary(a_Level + 1));
        }
        return left;
    }

    /// <summary>
    /// Text accepts a number only on its right. As signs group from the left, 'n' + 1 + 2 appends 1
    /// and then 2; a sum needs brackets. 1 + 'n' throws.
    /// </summary>
    object Combine(object a_Left, string a_Operator, object a_Right) =>
        (a_Left, a_Operator, a_Right) switch
        {
            (_, "=", _) => AreEqual(a_Left, a_Right),
            (_, "!=", _) => !AreEqual(a_Left, a_Right),
            (bool left, "and", bool right) => left && right,
            (bool left, "or", bool right) => left || right,
            (decimal left, "<", decimal right) => left < right,
            (decimal left, ">", decimal right) => left > right,
            (decimal left, "<=", decimal right) => left <= right,
            (decimal left, ">=", decimal right) => left >= right,
            (decimal left, "+", decimal right) => left + right,
            (string left, "+", string right) => left + right,
            (string left, "+", decimal right) => left + Numbers.Write(right),
            (decimal left, "-", decimal right) => left - right,
            (decimal left, "*", decimal right) => left * right,
            (decimal left, "/", decimal right) => left / right,
            (decimal left, "%", decimal right) => left % right,
            _ => throw Error($"cannot evaluate {a_Left} {a_Operator} {a_Right}"),
        };

    /// <summary>
    /// Rounds the difference, not each side, because close numbers can round apart: 0.4 and 0.6
    /// units of the last compared place would become 0 and 1. Values of different types are
    /// unequal, not an error. The signs &lt; and &lt;= do not use this tolerance.
    /// </summary>
    static bool AreEqual(object a_Left, object a_Right) =>
        a_Left is decimal left && a_Right is decimal right
            ? Math.Round(left - right, COMPARED_PLACES) == 0
            : a_Left.Equals(a_Right);

    object Operand()
    {
        string token = m_Next < m_Tokens.Length ? m_Tokens[m_Next++] : throw Error("ends too early");
        if (token == "-")
            return -(decimal)Operand();
        if (token == "(")
        {
            object inner = Binary(0);
            Expect(")");
            return inner;
        }
        // The token still has its quotes, which tell a text from a name.
        if (token[0] == '\'')
            return token[1..^1];
        // The tables write a decimal point, whatever the computer's language.
        if (char.IsDigit(token[0]))
            return decimal.Parse(token, CultureInfo.InvariantCulture);
        if (m_Next < m_Tokens.Length && m_Tokens[m_Next] == "(")
            return Call(token);
        return m_Names.TryGetValue(token, out object? value) ? value : throw Error($"has the unknown name '{token}'");
    }

    object Call(string a_Function)
    {
        // Starts at the opening bracket. At least one argument is needed, since Binary(0) runs
        // before any check for the closing bracket.
        List<object> values = [];
        do
        {
            m_Next++;
            values.Add(Binary(0));
        } while (m_Next < m_Tokens.Length && m_Tokens[m_Next] == ",");
        Expect(")");
        // "if" and "choose" stay here because their arguments may be of any type; for the others,
        // the cast to decimal throws on text or a truth value.
        return a_Function switch
        {
            "if" => (bool)values[0] ? values[1] : values[2],
            // choose(n, ...) returns the nth of the values that follow, counting from 1 and wrapping around.
            "choose" => values[1 + ((int)(decimal)values[0] - 1) % (values.Count - 1)],
            _ => Functions.Call(a_Function, [.. values.Cast<decimal>()])
                ?? throw Error($"has the unknown function '{a_Function}'"),
        };
    }

    void Expect(string a_Token)
    {
        if (m_Next >= m_Tokens.Length || m_Tokens[m_Next++] != a_Token)
            throw Error($"lacks a '{a_Token}'");
    }

    FormatException Error(string a_What) => new($"The formula '{m_Source}' {a_What}.");

    /// <summary>
    /// The order of alternatives matters: a quoted text is tried first, so spaces and signs inside
    /// it stay in one token.
    /// </summary>
    [GeneratedRegex(@"'[^']*'|[A-Za-z]\w*|\d+(\.\d+)?|<=|>=|!=|\S")]
    private static partial Regex Token();
}
