/*
 * Maps the function names of formulas to code that takes decimals and returns a decimal or a text.
 * Formula evaluates the arguments and passes them to Call, which looks up the name and runs the
 * entry; null tells Formula to report an unknown name. Arithmetic entries are worked out here or
 * by Numbers, and those that explain a calculation in words come from Methods.
 */
namespace Pobbles.Servers;

/// <summary>The functions that formulas can call with numbers.</summary>
static class Functions
{
    /// <summary>
    /// Monday must stay first: "day" maps 1 to index (1 + 6) % 7 = 0, 7 to 6, and 8 to Monday
    /// again.
    /// </summary>
    static readonly string[] s_Days = ["Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"];

    /// <summary>
    /// Entries do not check the number of arguments: extra ones are ignored and missing ones throw,
    /// except that "round" defaults to 0 places. Numeric results must be decimals, hence the cast
    /// in "factors", because Formula calculates with no other number type. "sign" shifts -1, 0 or 1
    /// to an index into "&lt;=&gt;", so sign(2, 5) is "&lt;".
    /// </summary>
    static readonly Dictionary<string, Func<decimal[], object>> s_Functions = new()
    {
        ["min"] = a_Values => a_Values.Min(),
        ["max"] = a_Values => a_Values.Max(),
        ["median"] = a_Values => Median([.. a_Values.Order()]),
        ["abs"] = a_Values => Math.Abs(a_Values[0]),
        ["floor"] = a_Values => Math.Floor(a_Values[0]),
        ["round"] = a_Values => Math.Round(a_Values[0], (int)a_Values.ElementAtOrDefault(1), MidpointRounding.AwayFromZero),
        ["digit"] = a_Values => Numbers.Digit(a_Values[0], a_Values[1]),
        ["gcd"] = a_Values => Numbers.Gcd(a_Values[0], a_Values[1]),
        ["lcm"] = a_Values => a_Values[0] * a_Values[1] / Numbers.Gcd(a_Values[0], a_Values[1]),
        ["mixup"] = a_Values => Numbers.SubtractSmallerDigits(a_Values[0], a_Values[1]),
        ["factors"] = a_Values => (decimal)FactorsOf(a_Values[0]).Count(),

        // Words and lists.
        ["frac"] = a_Values => Numbers.Fraction(a_Values[0], a_Values[1]),
        ["sign"] = a_Values => "<=>"[Math.Sign(a_Values[0] - a_Values[1]) + 1].ToString(),
        ["place"] = a_Values => Numbers.PlaceName(a_Values[0]),
        ["day"] = a_Values => s_Days[((int)a_Values[0] + 6) % 7],
        ["are"] = a_Values => a_Values[0] == 1 ? "is" : "are",
        ["count"] = a_Values => Methods.Count(a_Values[0], a_Values[1], a_Values[2]),
        ["sorted"] = a_Values => Methods.Join(", ", a_Values.Order()),
        ["factorlist"] = a_Values => Methods.Join(", ", FactorsOf(a_Values[0])),
        ["expanded"] = a_Values => Methods.Join(" + ", Numbers.Expand(a_Values[0])),

        // Worked methods, as whole sentences.
        ["plus"] = a_Values => Methods.Add(a_Values[0], a_Values[1]),
        ["minus"] = a_Values => Methods.Subtract(a_Values[0], a_Values[1]),
        ["times"] = a_Values => Methods.Multiply(a_Values[0], a_Values[1]),
        ["divide"] = a_Values => Methods.Divide(a_Values[0], a_Values[1]),
        ["rounding"] = a_Values => Methods.Round(a_Values[0], a_Values[1]),
        ["compare"] = a_Values => Methods.Compare(a_Values[0], a_Values[1]),
        ["simplify"] = a_Values => Methods.Simplify(a_Values[0], a_Values[1]),
        ["percent"] = a_Values => Methods.Percent(a_Values[0], a_Values[1]),
    };

    /// <summary>Returns null if there is no such function.</summary>
    public static object? Call(string a_Name, decimal[] a_Values) => s_Functions.GetValueOrDefault(a_Name)?.Invoke(a_Values);

    /// <summary>
    /// Needs sorted, non-empty input. With five values both indexes are 2; with four they are 1 and
    /// 2, so 1, 3, 4, 10 gives 3.5.
    /// </summary>
    static decimal Median(decimal[] a_Sorted) => (a_Sorted[(a_Sorted.Length - 1) / 2] + a_Sorted[a_Sorted.Length / 2]) / 2;

    /// <summary>
    /// Tries each whole number up to a_Number, in ascending order: 12 gives 1, 2, 3, 4, 6, 12. Zero
    /// gives none, and a negative number throws.
    /// </summary>
    static IEnumerable<decimal> FactorsOf(decimal a_Number) =>
        Enumerable.Range(1, (int)a_Number).Select(a_Factor => (decimal)a_Factor).Where(a_Factor => a_Number % a_Factor == 0);
}
