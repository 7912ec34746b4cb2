/*
 * Turns an addition or subtraction into sentences that lead to the answer. Both entry points try
 * their cases in a fixed order and return from the first that fits, so later cases rely on what
 * earlier ones have ruled out. Small whole numbers get a mental strategy, numbers that are few
 * units of one place are worked in that unit, and the rest go column by column from the lowest
 * place up. Subtraction by columns needs a left number larger than the right one.
 */
using static Pobbles.Servers.Numbers;

namespace Pobbles.Servers;

// Addition and subtraction: mental methods up to 20, columns with regrouping above.
static partial class Methods
{
    /// <summary>
    /// Bounds the largest number involved: the sum in Add, the left number in Subtract. It also
    /// bounds a count of units, so 120 + 50 is explained as 12 + 5 = 17 tens.
    /// </summary>
    const int MENTAL_LIMIT = 20;

    public static string Add(decimal a_Left, decimal a_Right)
    {
        decimal sum = a_Left + a_Right;
        string result = Text($"So {a_Left} + {a_Right} = {sum}.");
        if (a_Left == 0 || a_Right == 0)
            return $"Adding 0 changes nothing. {result}";
        // AddMentally relies on the larger number coming first, so 3 + 8 is explained from 8.
        if (AreWhole(a_Left, a_Right) && sum <= MENTAL_LIMIT)
            return AddMentally(Math.Max(a_Left, a_Right), Math.Min(a_Left, a_Right), result);
        decimal unit = Math.Min(LowestPlace(a_Left), LowestPlace(a_Right));
        if (sum / unit <= MENTAL_LIMIT)
            return Text($"Think in {PlaceName(unit)}s: {a_Left / unit} + {a_Right / unit} = {sum / unit}. {result}");

        List<string> steps = [];
        decimal carry = 0;
        decimal highest = HighestPlace(Math.Max(a_Left, a_Right));
        // Starts at the ones even if both numbers end in 0, and at the last decimal place if there
        // is one.
        for (decimal place = Math.Min(unit, 1); place <= highest; place *= 10)
        {
            decimal[] digits = [Digit(a_Left, place), Digit(a_Right, place)];
            decimal column = digits.Sum() + carry;
            // Reads the carry of the previous column, so it must come before the carry is
            // replaced. A column is at most 9 + 9 + 1 = 19, so carrying 1 is enough.
            string carried = carry > 0 ? " + 1" : "";
            carry = column > 9 ? 1 : 0;
            // The top column is written whole, with nothing left to carry to: 47 + 85 gives 12,
            // write 2 and carry 1, then 4 + 8 + 1 = 13.
            string note = carry > 0 && place < highest ? Text($", write {column - 10} and carry 1") : "";
            steps.Add(Text($"{Heading(place)}: {Join(" + ", digits)}{carried} = {column}{note}."));
        }
        return string.Join(' ', [.. steps, result]);
    }

    static string AddMentally(decimal a_Big, decimal a_Small, string a_Result)
    {
        decimal sum = a_Big + a_Small;
        if (a_Big == 10)
            return Text($"Put one ten and {a_Small} more together. {a_Result}");
        // 13 + 4 becomes 3 + 4 = 7, then 10 + 7 = 17. That last step states the answer, so
        // a_Result is left out.
        if (a_Big > 10)
            return Text($"Add the ones: {a_Big - 10} + {a_Small} = {sum - 10}. Add the ten: 10 + {sum - 10} = {sum}.");
        if (sum <= 10)
            return Text($"Start at {a_Big}. Count on {a_Small}: {Count(a_Big + 1, 1, a_Small)}. {a_Result}");
        // Here a_Big is below 10 and the sum above it, so neither part is 0: 8 + 5 splits 5 into 2
        // and 3.
        decimal gap = 10 - a_Big;
        decimal rest = a_Small - gap;
        return Text(
            $"Split {a_Small} into {gap} and {rest}. Make a ten: {a_Big} + {gap} = 10. Add the rest: 10 + {rest} = {sum}."
        );
    }

    public static string Subtract(decimal a_Left, decimal a_Right)
    {
        decimal difference = a_Left - a_Right;
        string result = Text($"So {a_Left} − {a_Right} = {difference}.");
        if (a_Right == 0)
            return $"Taking away 0 changes nothing. {result}";
        if (difference == 0)
            return $"All of it is taken away. {result}";
        if (AreWhole(a_Left, a_Right) && a_Left <= MENTAL_LIMIT)
            return SubtractMentally(a_Left, a_Right, result);
        decimal unit = Math.Min(LowestPlace(a_Left), LowestPlace(a_Right));
        if (a_Left / unit <= MENTAL_LIMIT)
            return Text($"Think in {PlaceName(unit)}s: {a_Left / unit} − {a_Right / unit} = {difference / unit}. {result}");
        return $"{SubtractInColumns(a_Left, a_Right, Math.Min(unit, 1))} {result}";
    }

    static string SubtractMentally(decimal a_Left, decimal a_Right, string a_Result)
    {
        decimal difference = a_Left - a_Right;
        decimal ones = a_Left - 10;
        if (a_Left <= 10)
            return Text($"Start at {a_Left}. Count back {a_Right}: {Count(a_Left - 1, -1, a_Right)}. {a_Result}");
        // Must precede the next case, where 20 would count as 10 ones. 20 − 6 goes 10 − 6 = 4,
        // then 10 + 4 = 14.
        if (a_Left == 20 && a_Right <= 10)
        {
            decimal left = 10 - a_Right;
            return Text($"Take from one ten: 10 − {a_Right} = {left}. Keep the other ten: 10 + {left} = {difference}.");
        }
        if (a_Right <= ones)
        {
            decimal left = ones - a_Right;
            return Text($"Take from the ones: {ones} − {a_Right} = {left}. Keep the ten: 10 + {left} = {difference}.");
        }
        // The numbers counted are as many as the difference: 17 − 12 counts 13 to 17, which is 5.
        if (a_Right >= 10)
            return Text($"Count up from {a_Right}: {Count(a_Right + 1, 1, difference)}. {a_Result}");
        // a_Right is now above ones and below 10: 15 − 8 splits 8 into 5 and 3.
        decimal rest = a_Right - ones;
        string split = Text($"Split {a_Right} into {ones} and {rest}.");
        return Text($"{split} Go back to ten: {a_Left} − {ones} = 10. Take the rest: 10 − {rest} = {difference}.");
    }

    static string SubtractInColumns(decimal a_Left, decimal a_Right, decimal a_LowestPlace)
    {
        List<string> steps = [];
        // What is left of the top number in the columns that are still to do.
        decimal top = a_Left;
        // Each pass clears its column from top, so the loop ends when nothing is left and writes
        // no leading 0 − 0: 103 − 98 stops after the tens.
        for (decimal place = a_LowestPlace; top >= place; place *= 10)
        {
            decimal digit = Digit(top, place);
            decimal taken = Digit(a_Right, place);
            // Compared before digit grows by 10, so the note appears only where an earlier
            // exchange changed this column.
            string note = digit == Digit(a_Left, place) ? "" : Text($" ({digit} left)");
            string regrouping = "";
            if (digit < taken)
            {
                regrouping = Regrouping(top, place);
                digit += 10;
            }
            steps.Add(Text($"{Heading(place)}{note}: {regrouping}{digit} − {taken} = {digit - taken}."));
            // Taking off the enlarged digit also carries out the exchange: in 305 − 128 the ones
            // use 15, and 305 − 15 = 290 leaves 9 tens and 2 hundreds.
            top -= digit * place;
        }
        return string.Join(' ', steps);
    }

    /// <summary>Names the nearest higher place that is not 0, and what it is exchanged for.</summary>
    static string Regrouping(decimal a_Top, decimal a_Place)
    {
        string parts = $"10 {PlaceName(a_Place)}s";
        decimal source = a_Place * 10;
        // Needs a digit other than 0 above a_Place, or the search finds no source. For 1,002 and
        // the ones it builds "9 hundreds, 9 tens and 10 ones" from right to left.
        for (; Digit(a_Top, source) == 0; source *= 10)
            parts = $"9 {PlaceName(source)}s{(source == a_Place * 10 ? " and" : ",")} {parts}";
        return $"regroup 1 {PlaceName(source)} as {parts}, then ";
    }
}
