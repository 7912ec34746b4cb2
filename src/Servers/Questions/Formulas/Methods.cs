/*
 * Holds the explanations for rounding, comparing, fractions and percentages, together with small
 * helpers that the arithmetic methods share. Each explanation computes its values first and then
 * puts them into sentences through Text or Write, which gives numbers the same form throughout.
 * Nothing is stored between calls, so a result depends only on the arguments.
 */
using static Pobbles.Servers.Numbers;

namespace Pobbles.Servers;

/// <summary>
/// Explains a calculation for the given numbers, one step a sentence, by the method that a teacher would choose for them.
/// </summary>
static partial class Methods
{
    /// <summary>
    /// Numbers go through Write because string.Join alone would format them by the current culture
    /// and without Write's grouping.
    /// </summary>
    public static string Join(string a_Separator, IEnumerable<decimal> a_Numbers) =>
        string.Join(a_Separator, a_Numbers.Select(a_Number => Write(a_Number)));

    /// <summary>
    /// a_Length is how many numbers to list, not where to stop, and a negative step counts down: 8,
    /// −1 and 3 give "8, 7, 6".
    /// </summary>
    public static string Count(decimal a_First, decimal a_Step, decimal a_Length) =>
        Join(", ", Enumerable.Range(0, (int)a_Length).Select(a_Index => a_First + a_Index * a_Step));

    public static string Round(decimal a_Number, decimal a_Place)
    {
        decimal below = Math.Floor(a_Number / a_Place) * a_Place;
        decimal above = below + a_Place;
        // This digit alone decides: 349 to the nearest 100 has tens digit 4 and goes down to 300.
        // It must have a name, so a_Place can't be below 0.01.
        decimal digit = Digit(a_Number, a_Place / 10);
        string verdict = digit < 5 ? Text($"Below 5 we round down, to {below}.") : Text($"From 5 on we round up, to {above}.");
        return Text($"{a_Number} lies between {below} and {above}. Its {PlaceName(a_Place / 10)}s digit is {digit}. {verdict}");
    }

    public static string Compare(decimal a_Left, decimal a_Right)
    {
        // Must come first, since the search below stops only at a place where the digits differ.
        if (a_Left == a_Right)
            return Text($"Every digit is the same. So {a_Left} = {a_Right}.");
        decimal highest = HighestPlace(Math.Max(a_Left, a_Right));
        decimal place = highest;
        while (Digit(a_Left, place) == Digit(a_Right, place))
            place /= 10;
        // The ratio tells how far the search went. 452 and 438 differ one place down, ratio 10;
        // 3.45 and 3.47 differ two places down, ratio 100, so they match as far as the tenths.
        string start = (highest / place) switch
        {
            1 => "Start with the biggest place.",
            10 => $"The {PlaceName(highest)}s are the same.",
            _ => $"The digits are the same as far as the {PlaceName(place * 10)}s.",
        };
        string digits = Text($"{Digit(a_Left, place)} is {(a_Left > a_Right ? "more" : "less")} than {Digit(a_Right, place)}");
        return Text($"{start} {Heading(place)}: {digits}. So {a_Left} {(a_Left > a_Right ? '>' : '<')} {a_Right}.");
    }

    /// <summary>Empty if the fraction is in its simplest form already.</summary>
    public static string Simplify(decimal a_Numerator, decimal a_Denominator)
    {
        decimal divisor = Gcd(a_Numerator, a_Denominator);
        string simplest = Fraction(a_Numerator, a_Denominator);
        return divisor == 1 ? "" : Text($"Divide top and bottom by {divisor}: {a_Numerator}/{a_Denominator} = {simplest}.");
    }

    public static string Percent(decimal a_Percent, decimal a_Whole)
    {
        decimal part = a_Whole * a_Percent / 100;
        // a_Percent can't be 0 here. 25% of 80 is one of 4 parts, 80 ÷ 4 = 20.
        if (100 % a_Percent == 0)
            return Text($"{a_Percent}% is one of {100 / a_Percent} equal parts. Divide: {a_Whole} ÷ {100 / a_Percent} = {part}.");
        // The largest step that divides both the percentage and 10. 35% of 80 uses 5%: 80 ÷ 20 =
        // 4, then 7 × 4 = 28.
        decimal step = Gcd(a_Percent, 10);
        decimal one = a_Whole * step / 100;
        return Text(
            $"Find {step}% first: {a_Whole} ÷ {100 / step} = {one}. Then {a_Percent}%: {a_Percent / step} × {one} = {part}."
        );
    }

    /// <summary>"Tens" for 10.</summary>
    static string Heading(decimal a_Place) => char.ToUpperInvariant(PlaceName(a_Place)[0]) + PlaceName(a_Place)[1..] + "s";

    static bool AreWhole(decimal a_Left, decimal a_Right) => a_Left % 1 == 0 && a_Right % 1 == 0;
}
