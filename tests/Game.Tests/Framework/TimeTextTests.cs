/*
 * Checks the wording of durations, ages and periods and the reading of server time stamps. The
 * rows sit on the borders where a unit, a rounding or a separator changes, so each pins one rule
 * of the formatter it calls. Most work on fixed values; only the fallback for an unreadable stamp
 * is compared with the running clock.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class TimeTextTests
{
    const double HOUR = 3600,
        DAY = 86400;

    /// <summary>
    /// Seconds are rounded up, so 0.2 gives 1s and 59.5 gives 60s without turning into a minute.
    /// From an hour on the minutes are cut: a millisecond short of a day is still 23h 59m. Zero
    /// minutes leave the space after "1h".
    /// </summary>
    [Theory]
    [InlineData(.2, "1s")]
    [InlineData(59.5, "60s")]
    [InlineData(42 * 60 + .4, "42m 1s")]
    [InlineData(HOUR, "1h ")]
    [InlineData(DAY - .001, "23h 59m")]
    [InlineData(25 * HOUR, "1d 1h")]
    public void ShortTimes(double a_Seconds, string a_Text) =>
        Assert.Equal(a_Text, HelperFunctions.GetTimeAsShortString(TimeSpan.FromSeconds(a_Seconds)));

    /// <summary>
    /// Units that are zero are skipped: 2 days and 330 seconds have no hours, so two parts give
    /// days and minutes. With -1 there is no limit and the 30 seconds appear too.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "")]
    [InlineData(DAY, 0, "1 day")]
    [InlineData(2 * DAY + 330, 2, "2 days 5 minutes")]
    [InlineData(2 * DAY + 330, -1, "2 days 5 minutes 30 seconds")]
    public void LongTimes(double a_Seconds, int a_Parts, string a_Text) =>
        Assert.Equal(a_Text, HelperFunctions.GetTimeAsLongString(TimeSpan.FromSeconds(a_Seconds), a_Parts));

    /// <summary>
    /// The format names the units that must be shown, and larger ones join when the time needs
    /// them: 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds even with Seconds alone. The
    /// default format gives an empty text for zero.
    /// </summary>
    [Theory]
    [InlineData(5, BFTimeFormat.MinSec, "00:05")]
    [InlineData(3661, BFTimeFormat.Seconds, "01:01:01")]
    [InlineData(93784, BFTimeFormat.Seconds, "1.02:03:04")]
    [InlineData(0, default(BFTimeFormat), "")]
    [InlineData(0, BFTimeFormat.Seconds, "00")]
    [InlineData(0, BFTimeFormat.All, "0.00:00:00")]
    public void DigitalTimes(float a_Seconds, BFTimeFormat a_Format, string a_Text) =>
        Assert.Equal(a_Text, HelperFunctions.GetTimeAsDigitalString(a_Seconds, a_Format));

    /// <summary>
    /// A larger unit takes over before it is full: 50 minutes read as an hour and 20 hours as a
    /// day. Weeks are rounded up, so 29.5 / 7 = 4.2 gives 5.
    /// </summary>
    [Theory]
    [InlineData(60, "a moment ago")]
    [InlineData(61, "1 minute ago")]
    [InlineData(50 * 60, "1 hour ago")]
    [InlineData(20 * HOUR, "1 day ago")]
    [InlineData(7 * DAY, "1 week ago")]
    [InlineData(29.5 * DAY, "5 weeks ago")]
    [InlineData(30 * DAY, "over a month ago")]
    public void PastTimes(double a_Seconds, string a_Text)
    {
        // Both times come from the same stamp, so the machine's time zone cancels out.
        DateTime now = HelperFunctions.GetProperDateTimeFromServerString("2019-03-07-05:04:03.020").AddSeconds(a_Seconds);
        Assert.Equal(a_Text, HelperFunctions.GetNiceLastUpdateString("2019-03-07-05:04:03.020", now));
    }

    /// <summary>
    /// The gauge text keeps counting hours beyond a day, 26h, while the worded one turns them into
    /// days and stops after two units. With the flag set, zero minutes are written out. Half a
    /// second leaves the gauge empty but reads "0 seconds" in words.
    /// </summary>
    [Theory]
    [InlineData(26 * HOUR + 300, false, "26h 5m", "1 day, 2 hours")]
    [InlineData(2 * HOUR + 5, true, "2h 0m 5s", "2 hours")]
    [InlineData(61, false, "1m 1s", "1 minute, 1 second")]
    [InlineData(.5, false, "", "0 seconds")]
    public void GaugeAndWordedTimes(double a_Seconds, bool a_ShowMinutes, string a_Gauge, string a_Words)
    {
        TimeSpan time = TimeSpan.FromSeconds(a_Seconds);
        Assert.Equal((a_Gauge, a_Words), (time.ToStringFormat(false, a_ShowMinutes, false), time.ToNiceLongString()));
    }

    /// <summary>
    /// Month and year are written at the start only where they differ from those of the end, and a
    /// period of one day becomes a single date.
    /// </summary>
    [Theory]
    [InlineData("2019-03-09", "2019-03-09", "9 Mar 2019")]
    [InlineData("2019-03-03", "2019-03-09", "3 - 9 Mar 2019")]
    [InlineData("2019-02-28", "2019-03-03", "28 Feb - 3 Mar 2019")]
    [InlineData("2018-12-30", "2019-01-02", "30 Dec 2018 - 2 Jan 2019")]
    public void Periods(string a_Start, string a_End, string a_Text) =>
        Assert.Equal(a_Text, HelperFunctions.GeneratePeriodString(DateTime.Parse(a_Start), DateTime.Parse(a_End)));

    [Fact]
    public void ServerTimes()
    {
        DateTime time = new(2019, 3, 7, 5, 4, 3, 20, DateTimeKind.Utc);
        // Stamps are in UTC. Converting the result back makes the comparison independent of the
        // local zone.
        Assert.Equal(time, HelperFunctions.GetProperDateTimeFromServerString("2019-03-07-05:04:03.020").ToUniversalTime());
        // Numbers without leading zeros are read as well.
        Assert.Equal(time, HelperFunctions.GetProperDateTimeFromServerString("2019-3-7-5:4:3.020").ToUniversalTime());
        Assert.Equal("2019-03-07-05:04:03.020", HelperFunctions.GetServerStringFromProperDateTime(time));
        // An unreadable stamp falls back to the current local time. It is taken just before the
        // clock is read again, so the difference is zero or slightly negative.
        Assert.InRange((HelperFunctions.GetProperDateTimeFromServerString("soon") - Clock.LocalTime).TotalMinutes, -1, 0);
    }
}
