namespace Pobbles.Game;

public static class EnumExtensions
{
    /// <summary>Accepts only the exact name of a member, unlike Enum.TryParse, which also takes numbers and lists.</summary>
    public static bool TryParse<T>(this Enum a_Any, string a_Text, out T a_Value)
        where T : struct, Enum
    {
        a_Value = default;
        return Enum.GetNames<T>().Contains(a_Text) && Enum.TryParse(a_Text, out a_Value);
    }
}

public static class PLXMath
{
    /// <summary>Unlike Math.Clamp, does not throw if the floor is above the ceiling.</summary>
    public static ulong Clamp(ulong a_Value, ulong a_Floor, ulong a_Ceiling) =>
        a_Value < a_Floor ? a_Floor : Math.Min(a_Value, a_Ceiling);

    public static double Abs(double a_Value) => Math.Abs(a_Value);
}

public static class DateTimeExtensions
{
    public static DateTime StartOfDay(this DateTime a_Time) => a_Time.Date;
}
