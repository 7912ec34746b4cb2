namespace Pobbles.Game;

/// <summary>The time formats of the tournament screens.</summary>
public static class TournamentTime
{
    /// <summary>Days, hours, minutes and seconds, as in 2:05:07:09.</summary>
    public static string Countdown(TimeSpan a_Left) => a_Left < TimeSpan.Zero ? "0:00:00:00" : $@"{a_Left:d\:hh\:mm\:ss}";

    /// <summary>Hours, minutes and seconds, as in 01:02:05 or 01:02:05.50.</summary>
    public static string formatTime(double a_Seconds, bool a_ShowHundredths)
    {
        long whole = (long)a_Seconds;
        string text = $"{whole / 3600:00}:{whole / 60 % 60:00}:{whole % 60:00}";
        return a_ShowHundredths ? $"{text}.{(long)(a_Seconds * 100) % 100:00}" : text;
    }
}
