/*
 * Checks the bytes of a whole save and of its account section without starting a server. The tests
 * build streams value by value, decode them with CloudSave or AccountData, and compare the outcome
 * with exact bytes, fields or exception types. Old layouts are written by hand, because the
 * current encoder writes just the current one. The last test leaves bytes aside and follows the
 * count of login days through one account object.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class SaveRecordTests : EngineTest
{
    const int VERSION = CloudSave.SERVER_SAVE_DATA_VERSION;
    static readonly int s_Sections = Enum.GetValues<SaveDataType>().Length;

    /// <summary>
    /// Writes ints and strings with their own overloads and hands everything else, null included,
    /// to the byte array overload, so a value of another type fails at the cast. The compression id
    /// goes before the compressed bytes, uncompressed itself.
    /// </summary>
    static byte[] Stream(params object?[] a_Values)
    {
        EngineSerializer stream = new();
        foreach (object? value in a_Values)
        {
            if (value is int number)
                stream.Serialize(number);
            else if (value is string text)
                stream.Serialize(text);
            else
                stream.Serialize((byte[]?)value);
        }
        return [CloudSave.SERVER_SAVE_COMPRESSION_ID, .. HelperFunctions.Compress(stream.ByteArray)];
    }

    [Fact]
    public void ANewIslandHasTheLayoutThatEveryVersionReads()
    {
        byte[] expected = Stream([
            VERSION,
            "me",
            s_Sections,
            .. Enumerable.Repeat<object?>(VERSION, s_Sections),
            .. new object?[s_Sections],
        ]);
        Assert.Equal(expected, new CloudSave { OwnerStamp = "me" }.Encode());
        Assert.Equal(expected, CloudSave.Decode(expected).Encode());
        Assert.Equal(VERSION, CloudSave.Decode([0x6F]).Version);
    }

    [Fact]
    public void AnOldIslandKeepsTheVersionsOfItsSections()
    {
        byte[] reserved = [1, 2, 3];
        // This version 30 save has no owner stamp and knows 18 sections, each of version 20. After
        // a round trip section 17 still says 20, while section 18, which the old save lacks, takes
        // the version of the save, 30.
        CloudSave old = CloudSave.Decode(
            Stream([30, 18, .. Enumerable.Repeat<object?>(20, 18), .. Enumerable.Repeat<object?>(reserved, 18)])
        );
        CloudSave read = CloudSave.Decode(old.Encode());
        Assert.Equal((30, VERSION, 20, 30), (old.Version, read.Version, read.Versions[17], read.Versions[18]));
        Assert.Equal(reserved, read.Sections[17]!);
        Assert.Equal([], read.Sections[18]!);
    }

    [Fact]
    public void DamagedIslandsAreRefused()
    {
        Assert.Throws<ServerSaveDataManagerException>(() => CloudSave.Decode(Stream(VERSION + 1)));
        foreach (
            byte[] damaged in new[]
            {
                Stream(VERSION, "", s_Sections + 1),
                Stream(VERSION, "", -1),
                Stream(31, 0, null),
                [1],
                [1, 0xFF, 0xFF, 0xFF, 0x7F, 0, 0],
            }
        )
        {
            Assert.Throws<InvalidDataException>(() => CloudSave.Decode(damaged));
        }
        Random random = new(3);
        byte[] island = new CloudSave { Sections = { [5] = new byte[500] } }.Encode();
        for (int round = 0; round < 5000; round++)
        {
            byte[] changed = [.. island];
            // The XOR value is 1 to 255, so the byte really changes, and the fixed seed makes a
            // failing round repeatable. At least two bytes remain, since one byte alone is a case
            // of its own. Damage may also pass unnoticed here; only other exception types fail the
            // test.
            changed[random.Next(changed.Length)] ^= (byte)random.Next(1, 256);
            Exception? error = Record.Exception(() => CloudSave.Decode(changed[..random.Next(2, changed.Length + 1)]));
            Assert.True(error is null or InvalidDataException or ServerSaveDataManagerException, error?.ToString());
        }
    }

    [Theory]
    [InlineData(2, 0, 0, 0, "Avatar.Child.1")]
    [InlineData(13, 2020, 3, 0, "Avatar.Child.1")]
    [InlineData(24, 2020, 3, 12.5f, "Avatar.Child.1")]
    [InlineData(26, 2020, 3, 12.5f, "Avatar.Child.1")]
    [InlineData(VERSION, 2020, 3, 12.5f, "mine")]
    public void AccountsOfEveryVersionAreRead(int a_Version, int a_Year, int a_Days, float a_Minutes, string a_Avatar)
    {
        EngineSerializer writer = new();
        DateTime date = new(2020, 5, 1);
        // Dates before version 25 are the bits of an OLE automation double, later ones the result
        // of ToBinary; 24 and 26 in the data test both sides.
        void Write(DateTime a_Date) =>
            writer.Serialize(a_Version < 25 ? BitConverter.DoubleToInt64Bits(a_Date.ToOADate()) : a_Date.ToBinary());
        Write(date);
        writer.Serialize((byte)3);
        writer.Serialize(12.5f);
        Write(date);
        writer.Serialize("mine");
        AccountData account = new(new EngineSerializer(writer.ByteArray), a_Version);
        Assert.Equal(
            (a_Days, a_Minutes, a_Avatar),
            (account.NumConsecutiveDaysLoggedIn, account.PlaySessionTime, account.SelectedAvatarID)
        );
        Assert.Equal(a_Year == 0 ? DateTime.MinValue : date, account.LastLoginDate);
    }

    [Fact]
    public void LoginsOnDaysInARowAreCounted()
    {
        AccountData account = new(null, VERSION);
        DateTime noon = new(2026, 3, 1, 12, 0, 0);
        // The calls run in this order on one account, and calendar days count, not hours. From
        // noon on 1 March, 0.3 days is the same day (0), 0.6 is 02:24 on 2 March (2), 1.1 is still
        // 2 March (0), 3 skips 3 March (1), 2.9 is earlier on 4 March (0) and 3.9 is 5 March (2).
        int[] streaks =
        [
            .. new[] { 0, 0.3, 0.6, 1.1, 3, 2.9, 3.9 }.Select(a_Days => account.SetLastLoginDateTime(noon.AddDays(a_Days))),
        ];
        Assert.Equal([1, 0, 2, 0, 1, 0, 2], streaks);
    }
}
