/*
 * Checks how DictHelper reads loosely typed values out of decoded JSON. Holding wraps a JSON text
 * under one key, and the tests compare what the typed getters return, including fallbacks and log
 * output.
 */
using System.Globalization;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class DictHelperTests : EngineTest
{
    static Dictionary<string, object?> Holding(string a_Json) => new() { ["key"] = a_Json.FromJSON() };

    /// <summary>
    /// Fractions are cut towards zero, so -12.75 gives -12. Text that is no number, true and null
    /// give the fallback 7.
    /// </summary>
    [Theory]
    [InlineData("12", 12, 12f)]
    [InlineData("-12.75", -12, -12.75f)]
    [InlineData("\"3.5\"", 3, 3.5f)]
    [InlineData("\"abc\"", 7, 7f)]
    [InlineData("true", 7, 7f)]
    [InlineData("null", 7, 7f)]
    public void NumbersAreReadAlikeWhereACommaIsThePoint(string a_Json, int a_Whole, float a_Real)
    {
        CultureInfo before = CultureInfo.CurrentCulture,
            comma = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        // The invariant culture is read-only, hence the clone. With these separators, a
        // culture-dependent parse would take \"3.5\" for 35.
        comma.NumberFormat.NumberDecimalSeparator = ",";
        comma.NumberFormat.NumberGroupSeparator = ".";
        CultureInfo.CurrentCulture = comma;
        (int, float) read = (
            DictHelper.GetIntValue(Holding(a_Json), "key", 7),
            DictHelper.GetFloatValue(Holding(a_Json), "key", 7)
        );
        // The culture is restored before the assertions, so a failure does not carry it along.
        CultureInfo.CurrentCulture = before;
        Assert.Equal((a_Whole, a_Real), read);
        Assert.Empty(Lines);
    }

    [Fact]
    public void ListsKeepThePlacesOfWhatDoesNotFit()
    {
        Dictionary<string, object?> map = Holding("""["a",2,null,{}]""");
        // Elements that do not fit become null instead of being removed, so indexes still match
        // the JSON list.
        Assert.Equal<IEnumerable<string?>>(["a", "2", null], DictHelper.GetStringArrayValue(map, "key", null)![..3]);
        Assert.Equal([false, false, false, true], DictHelper.GetDictArrayValue(map, "key", null)!.Select(a_Map => a_Map != null));
        // A value that is no list gives the default. The last argument turns on the log line; the
        // calls above left the log empty.
        Assert.Null(DictHelper.GetStringArrayValue(Holding("5"), "key", null, true));
        Assert.Contains("OBJ is unknown type", Assert.Single(Lines));
    }
}
