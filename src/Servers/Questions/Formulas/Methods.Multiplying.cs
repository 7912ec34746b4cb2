/*
 * Explains a multiplication or division in sentences, choosing the method from the size and shape
 * of the numbers. Multiplication first deals with decimals by working on whole numbers, then tries
 * the times tables, powers of ten and splitting by place value, each case relying on the earlier
 * ones having returned. Division uses a table fact for small whole quotients and otherwise works
 * digit by digit from the highest place down. The same wording helper serves the steps and the
 * result of a division.
 */
using static Pobbles.Servers.Numbers;

namespace Pobbles.Servers;

// Multiplication and division: known facts, partial products and long division.
static partial class Methods
{
    const int LAST_TABLE = 12;

    public static string Multiply(decimal a_Left, decimal a_Right)
    {
        decimal product = a_Left * a_Right;
        string result = Text($"So {a_Left} × {a_Right} = {product}.");
        if (a_Left == 1 || a_Right == 1)
            return $"Times 1 changes nothing. {result}";
        if (!AreWhole(a_Left, a_Right))
        {
            // Only decimals are scaled up; Math.Min keeps a whole number such as 40 as it is. 0.3
            // × 4 becomes 3 × 4 = 12, and 1.2 / 12 = 0.1 shows that these are tenths.
            decimal left = a_Left / Math.Min(1, LowestPlace(a_Left));
            decimal right = a_Right / Math.Min(1, LowestPlace(a_Right));
            string whole = Text($"Leave out the decimal point: {left} × {right} = {left * right}.");
            return Text($"{whole} These are {PlaceName(product / (left * right))}s. {result}");
        }
        if (a_Left <= LAST_TABLE && a_Right <= LAST_TABLE)
            return MultiplyByTable(a_Left, a_Right, result);

        // True only for a power of ten, as 1 has been handled: 34 × 100 is 34 hundreds.
        if (a_Right == HighestPlace(a_Right))
            return Text($"Times {a_Right} turns {a_Left} ones into {a_Left} {PlaceName(a_Right)}s. {result}");
        decimal[] leftParts = Expand(a_Left);
        decimal[] rightParts = Expand(a_Right);
        // The right number is split if it has several digits other than 0, and the left one only
        // if the right has a single one. 23 × 14 uses 10 × 23 = 230 and 4 × 23 = 92, together 322.
        if (rightParts.Length > 1)
            return MultiplyInParts(a_Right, rightParts, a_Left);
        if (leftParts.Length > 1)
            return MultiplyInParts(a_Left, leftParts, a_Right);
        // Both numbers now have a single digit other than 0, so the zeros can be set aside: 30 ×
        // 40 is 3 × 4 = 12 hundreds.
        decimal zeros = LowestPlace(a_Left) * LowestPlace(a_Right);
        string fact = Text($"{a_Left / LowestPlace(a_Left)} × {a_Right / LowestPlace(a_Right)} = {product / zeros}");
        return $"Start with {fact}. These are {PlaceName(zeros)}s. {result}";
    }

    static string MultiplyByTable(decimal a_Number, decimal a_Table, string a_Result)
    {
        decimal product = a_Number * a_Table;
        if (a_Number == 10)
            return Text($"That is {a_Table} tens. {a_Result}");
        // Half the product is the other factor, whichever of the two is 2.
        if (a_Number == 2 || a_Table == 2)
            return Text($"Double {product / 2}: {product / 2} + {product / 2} = {product}.");
        if (a_Table is 5 or 10)
            return Text($"Count in {a_Table}s, {a_Number} times: {Count(a_Table, a_Table, a_Number)}. {a_Result}");
        // An easier table to start from; 9, 11 and 12 start from 10.
        decimal known = a_Table switch
        {
            3 or 4 => 2,
            6 or 7 => 5,
            8 => 4,
            _ => 10,
        };
        decimal start = a_Number * known;
        // Bridges from the known fact to the product. 6 × 9 is 60 − 6, 7 × 6 is 35 + 7, 7 × 4 is
        // 14 + 14 and 7 × 12 is 70 + 14. Doubling must be tested before the last case, because 4
        // is also two more than 2.
        string next = (a_Table - known) switch
        {
            -1 => Text($"Take one {a_Number} away: {start} − {a_Number}"),
            1 => Text($"Add one more {a_Number}: {start} + {a_Number}"),
            _ when a_Table == 2 * known => Text($"Double it: {start} + {start}"),
            _ => Text($"Add two more {a_Number}s: {start} + {2 * a_Number}"),
        };
        return Text($"Start with {a_Number} × {known} = {start}. {next} = {product}.");
    }

    static string MultiplyInParts(decimal a_Split, decimal[] a_Parts, decimal a_Factor)
    {
        IEnumerable<string> products = a_Parts.Select(a_Part => Text($"{a_Part} × {a_Factor} = {a_Part * a_Factor}."));
        string sum = Join(" + ", a_Parts.Select(a_Part => a_Part * a_Factor));
        string split = Text($"Split {a_Split} into {Join(" + ", a_Parts)}.");
        return Text($"{split} {string.Join(' ', products)} Add the parts: {sum} = {a_Split * a_Factor}.");
    }

    /// <summary>The divisor is a whole number. A whole dividend may leave a remainder; a decimal one is divided to the end.</summary>
    public static string Divide(decimal a_Dividend, decimal a_Divisor)
    {
        // The smallest place the quotient is worked out to. 7.5 ÷ 2 = 3.75 needs hundredths
        // although 7.5 ends in tenths. A decimal quotient has to end by the thousandths, the last
        // place that PlaceName knows.
        decimal unit = a_Dividend % 1 == 0 ? 1 : Math.Min(LowestPlace(a_Dividend), LowestPlace(a_Dividend / a_Divisor));
        decimal remainder = a_Dividend % (a_Divisor * unit);
        decimal quotient = (a_Dividend - remainder) / a_Divisor;
        string result = $"So {Division(a_Dividend, a_Divisor, quotient, remainder)}.";
        // 38 ÷ 5 has quotient 7 and remainder 3, so it is explained by 7 × 5 = 35 and 38 − 35 = 3.
        if (unit == 1 && quotient <= LAST_TABLE)
        {
            decimal multiple = quotient * a_Divisor;
            string fact = Text($"Use the times table: {quotient} × {a_Divisor} = {multiple}.");
            return remainder == 0
                ? $"{fact} {result}"
                : Text($"{fact} Left over: {a_Dividend} − {multiple} = {remainder}. {result}");
        }

        List<string> steps = [];
        decimal current = 0;
        for (decimal place = HighestPlace(a_Dividend); place >= unit; place /= 10)
        {
            // The remainder of the last column is worth ten times as much here. 96 ÷ 4 leaves 1
            // from 9 ÷ 4, which makes 16 with the 6.
            current = current * 10 + Digit(a_Dividend, place);
            // Skips only the places before the first digit of the quotient. Later zeros need their
            // step: in 816 ÷ 4 the tens give 1 ÷ 4 is 0, remainder 1, without which 204 would read
            // as 24.
            if (steps.Count == 0 && current < a_Divisor)
                continue;
            string bringDown = steps.Count == 0 ? "" : Text($"bring down the {Digit(a_Dividend, place)}, then ");
            string division = Division(current, a_Divisor, Math.Floor(current / a_Divisor), current % a_Divisor);
            steps.Add($"{Heading(place)}: {bringDown}{division}.");
            current %= a_Divisor;
        }
        return string.Join(' ', [.. steps, result]);
    }

    static string Division(decimal a_Dividend, decimal a_Divisor, decimal a_Quotient, decimal a_Remainder) =>
        a_Remainder == 0
            ? Text($"{a_Dividend} ÷ {a_Divisor} = {a_Quotient}")
            : Text($"{a_Dividend} ÷ {a_Divisor} is {a_Quotient}, remainder {a_Remainder}");
}
