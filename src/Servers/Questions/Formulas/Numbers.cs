using System.Globalization;
using System.Text.RegularExpressions;

namespace Pobbles.Servers;

/// <summary>Reads and writes numbers as the questions show them: 12,500, 0.25, −3.</summary>
static partial class Numbers
{
    static readonly string[] s_Places =
    [
        "thousandth",
        "hundredth",
        "tenth",
        "one",
        "ten",
        "hundred",
        "thousand",
        "ten thousand",
        "hundred thousand",
        "million",
        "ten million",
    ];

    public static string Write(decimal a_Number, string? a_Format = null)
    {
        string format = a_Format ?? (Math.Abs(a_Number) >= 10_000 ? "#,0.######" : "0.######");
        return a_Number.ToString(format, CultureInfo.InvariantCulture).Replace('-', '−');
    }

    /// <summary>Formats a text, writing each decimal in it with <see cref="Write"/>.</summary>
    public static string Text(FormattableString a_Text)
    {
        object?[] values = [.. a_Text.GetArguments().Select(a_Value => a_Value is decimal number ? Write(number) : a_Value)];
        return string.Format(CultureInfo.InvariantCulture, a_Text.Format, values);
    }

    public static decimal Read(string a_Text) => decimal.Parse(a_Text.Replace('−', '-'), CultureInfo.InvariantCulture);

    /// <summary>The singular name of a place value: "ten" for 10, "hundredth" for 0.01.</summary>
    public static string PlaceName(decimal a_Place) => s_Places[(int)Math.Round(Math.Log10((double)a_Place)) + 3];

    public static decimal Digit(decimal a_Number, decimal a_Place) => Math.Floor(a_Number / a_Place) % 10;

    /// <summary>The place value of the first digit; 1 for numbers below 10.</summary>
    public static decimal HighestPlace(decimal a_Number)
    {
        decimal place = 1;
        while (place * 10 <= a_Number)
            place *= 10;
        return place;
    }

    /// <summary>The place value of the last digit that is not 0; 1 for 0.</summary>
    public static decimal LowestPlace(decimal a_Number)
    {
        decimal place = HighestPlace(a_Number);
        while (a_Number % place != 0)
            place /= 10;
        return place;
    }

    /// <summary>Splits a number by place value: 305 gives 300 and 5.</summary>
    public static decimal[] Expand(decimal a_Number)
    {
        List<decimal> parts = [];
        for (decimal place = HighestPlace(a_Number); place >= LowestPlace(a_Number); place /= 10)
            parts.Add(Digit(a_Number, place) * place);
        return [.. parts.Where(a_Part => a_Part != 0)];
    }

    /// <summary>
    /// The commonest mistake in subtracting: each smaller digit from the larger one, whichever stands on top.
    /// 51 − 13 gives 42.
    /// </summary>
    public static decimal SubtractSmallerDigits(decimal a_Left, decimal a_Right)
    {
        decimal difference = 0;
        for (decimal place = Math.Min(LowestPlace(a_Left), LowestPlace(a_Right)); place <= a_Left; place *= 10)
            difference += Math.Abs(Digit(a_Left, place) - Digit(a_Right, place)) * place;
        return difference;
    }

    public static decimal Gcd(decimal a_Left, decimal a_Right) => a_Right == 0 ? a_Left : Gcd(a_Right, a_Left % a_Right);

    /// <summary>A fraction in its simplest form, or a whole number if it is one.</summary>
    public static string Fraction(decimal a_Numerator, decimal a_Denominator)
    {
        decimal divisor = Math.Abs(Gcd(a_Numerator, a_Denominator));
        return a_Denominator == divisor
            ? Write(a_Numerator / divisor)
            : Text($"{a_Numerator / divisor}/{a_Denominator / divisor}");
    }

    [GeneratedRegex(@"−?\d+(,\d{3})*(\.\d+)?")]
    public static partial Regex Pattern();
}
