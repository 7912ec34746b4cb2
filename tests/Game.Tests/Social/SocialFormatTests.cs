/*
 * Pins the byte layout of a collaborative building record, the parsing of inbox markup and
 * messages, the states of a tournament, and the delivery of device tokens and push messages. Each
 * test compares a whole result with a literal one, so any change of format shows up here. The
 * record tests start from RecordBytes, which writes s_Payload with s_Expiry, then cut or overwrite
 * the bytes before reading them back through GameDetail. The tournament tests share the Tournament
 * helper, which varies just the player's count and the total.
 */
using Pobbles.GameNet;
using static Pobbles.Game.ZippysChallengeState;

namespace Pobbles.Game.Tests;

public sealed class SocialFormatTests : EngineTest
{
    static readonly DateTime s_Expiry = new(2026, 5, 4, 10, 0, 0, DateTimeKind.Utc);
    static readonly GameDetailData_CollaborativeBuilding s_Payload = new("School:1", 2, true);

    /// <summary>
    /// Asserts that the record was accepted before handing out its bytes, so a refused payload
    /// fails here and not later as a puzzling null.
    /// </summary>
    static byte[] RecordBytes()
    {
        GameSubmitData record = new();
        Assert.True(record.SetCollaborativeBuildingData(s_Expiry, s_Payload));
        return record.gameData!;
    }

    [Fact]
    public void AGameRecordHasTheAgreedLayoutAndSurvivesBeingCutAnywhere()
    {
        byte[] bytes = RecordBytes();
        // Two bytes of version, one of message type, eight of expiry, then the payload: a
        // four-byte string length of 8, the eight letters, a four-byte level of 2 and one byte for
        // the flag. That makes 28 bytes, with the low byte of each number first.
        Assert.Equal([1, 0, 1, .. BitConverter.GetBytes(s_Expiry.ToBinary()), 8, 0, 0, 0, .. "School:1"u8, 2, 0, 0, 0, 1], bytes);
        for (int length = 0; length <= bytes.Length; length++)
        {
            GameDetail record = new() { data = bytes[..length] };
            // A field becomes readable once its last byte is there: the version at length 2, the
            // type at 3, the expiry at 11. The payload needs all 28 bytes, so a record cut at 27
            // still has an expiry but gives null for its data.
            Assert.Equal(length < 2 ? -1 : 1, record.GetGameDataVersion());
            Assert.Equal(length < 3, record.GetGameMessageType() == GameMessageType.Invalid);
            Assert.Equal(length < 11 ? DateTime.MinValue : s_Expiry, record.GetGameExpireDate());
            Assert.Equal(length < bytes.Length ? null : s_Payload, record.GetDeserialisedData());
        }
    }

    [Fact]
    public void AnImpossibleExpiryOrStringLengthIsNotRead()
    {
        byte[] bytes = RecordBytes();
        // Covers the eight bytes of expiry and the four of string length, and leaves version and
        // type intact. The expiry then holds more ticks than a DateTime can, and the string claims
        // over two billion bytes, so both must be rejected without an exception.
        bytes.AsSpan(3, 12).Fill(0x7F);
        GameDetail record = new() { data = bytes };
        Assert.Equal(DateTime.MinValue, record.GetGameExpireDate());
        Assert.Null(record.GetDeserialisedData());
    }

    /// <summary>
    /// Each row breaks one rule while the other argument stays valid; 0 and 4 lie just outside the
    /// permitted levels.
    /// </summary>
    [Theory]
    [InlineData("", 1)]
    [InlineData("School:1", 0)]
    [InlineData("School:1", 4)]
    public void ARequestNeedsABuildingAndALevelFrom1To3(string a_Building, int a_Level) =>
        Assert.False(new GameSubmitData().SetCollaborativeBuildingData(s_Expiry, new(a_Building, a_Level, false)));

    /// <summary>
    /// A link splits the text into three items, and each item must carry complete tags of its own.
    /// The bold that is open around the link is therefore closed and opened again in each piece,
    /// with strong written as b and em as i.
    /// </summary>
    [Fact]
    public void StylesContinueAcrossALink() =>
        Assert.Equal(
            [new InboxText("a <b>b</b>"), new InboxText("<b><i>c</i></b>", "https://example.org/"), new InboxText("<b>d</b>")],
            InboxMarkup.Parse("<p>a&nbsp;<strong>b<a href='https://example.org'><em>c</em></a>d</strong></p>")
        );

    /// <summary>
    /// An image ends the current text item, so "c" starts a new one. Without a size the image gets
    /// 800 by 600.
    /// </summary>
    [Fact]
    public void TagsThatAreNeverClosedLoseNothing() =>
        Assert.Equal(
            [new InboxText("a\nb"), new InboxImage("https://example.org/", 800, 600), new InboxText("c")],
            InboxMarkup.Parse("a<br>b<img src='https://example.org'>c")
        );

    /// <summary>
    /// The link targets here lack a web address, and the styles and closing tags are malformed or
    /// unmatched. In each case the text survives as one item without link or style.
    /// </summary>
    [Theory]
    [InlineData("<a href='file:///bin/sh'>x</a>")]
    [InlineData("<a href='/bin/sh'>x</a>")]
    [InlineData("<a href='mailto:a@example.org'>x</a>")]
    [InlineData("<span style='color:#zz'>x</span>")]
    [InlineData("<size=200>x</size></em>")]
    public void UnsafeOrBrokenMarkupLeavesPlainText(string a_Body) =>
        Assert.Equal([new InboxText("x")], InboxMarkup.Parse(a_Body));

    /// <summary>
    /// Style sizes are doubled and then limited to a width of 1400 in proportion: 900 by 300
    /// becomes 1800 by 600, then 1400 by 466 with the fraction dropped. The h attribute replaces
    /// the height unscaled. The row with a space before 500px gives 1400 by 1050, which is 800 by
    /// 600 doubled and limited. Negative or overflowing numbers leave the default size.
    /// </summary>
    [Theory]
    [InlineData("", 800, 600)]
    [InlineData("style='width:500px; height:300px'", 1000, 600)]
    [InlineData("style='width:900px; height:300px'", 1400, 466)]
    [InlineData("style='width:900px; height:300px' h='200px'", 1400, 200)]
    [InlineData("style='width: 500px'", 1400, 1050)]
    [InlineData("width='-5' height='99999999999'", 800, 600)]
    public void APictureGetsItsSizeButNeverAFileAddress(string a_Attributes, int a_Width, int a_Height) =>
        Assert.Equal(
            [new InboxImage(null, a_Width, a_Height)],
            InboxMarkup.Parse($"<img src='file:///etc/passwd' {a_Attributes}/>")
        );

    [Fact]
    public void TheInboxKeepsTodaysMessagesLastFirst()
    {
        const string REPLY = """
            {"notification": [
              {"_id": "over", "startDate": "2026-05-01T00:00", "endDate": "2026-05-03T23:00"},
              {"_id": "today", "startDate": "2026-05-04T23:00", "endDate": "2026-05-04T00:00"},
              {"_id": "later", "startDate": "2026-05-05", "endDate": "2026-05-09"},
              7, {"_id": "garbled", "startDate": "soon", "endDate": null}]}
            """;
        // Only the day counts, not the hour: "today" starts at 23:00 and ends at 00:00 of the same
        // date, yet it is shown. Unreadable dates do not hide a message, and the bare 7 is
        // skipped. "garbled" leads because it stands after "today" in the reply.
        Assert.Equal(["garbled", "today"], InboxMessage.ReadReply(REPLY, new(2026, 5, 4))!.Select(a_Message => a_Message.ID));
    }

    static TournamentStatus Tournament(int a_Count, int a_Total) =>
        TournamentStatus.Read(
            new()
            {
                ["previewDate"] = 1000.0,
                ["startDate"] = 2000.0,
                ["endDate"] = 3000.0,
                ["count"] = a_Count,
                ["total"] = a_Total,
                ["cost"] = 50.0,
            }
        )!;

    /// <summary>
    /// Each boundary instant still belongs to the earlier state: 2000 is not yet Active, and 3000
    /// is not yet Ended. A total of 0 does not count as completed, and once the end has passed,
    /// Ended outranks PlayerCompleted.
    /// </summary>
    [Theory]
    [InlineData(1000, 0, 10, NoTourney)]
    [InlineData(2000, 0, 10, StartingSoon)]
    [InlineData(3000, 9, 10, Active)]
    [InlineData(2500, 0, 0, Active)]
    [InlineData(3000, 10, 10, PlayerCompleted)]
    [InlineData(3001, 10, 10, Ended)]
    public void TheTournamentsStateFollowsTheClock(int a_Milliseconds, int a_Count, int a_Total, ZippysChallengeState a_State) =>
        Assert.Equal(a_State, Tournament(a_Count, a_Total).StateAt(DateTime.UnixEpoch.AddMilliseconds(a_Milliseconds)));

    [Fact]
    public void FeesAndTimesAreComputedForDisplay()
    {
        Assert.Equal(110, Tournament(0, 10).FeeAtLevel(3));
        Assert.Equal("2:05:07:09", TournamentTime.Countdown(new(2, 5, 7, 9)));
        // 3725.5 seconds are 1 hour, 2 minutes and 5.5 seconds; the fraction is shown as two
        // digits.
        Assert.Equal("01:02:05.50", TournamentTime.formatTime(3725.5, true));
    }

    [Fact]
    public void TheDeviceTokenAndPushMessagesWaitForTheirReceivers()
    {
        List<string?> received = [];
        DeviceIDRegister.RequestDeviceToken(received.Add);
        DeviceIDRegister.OnPushNotificationReceivedEvent(new("early", "", "", null));
        Assert.Empty(received);
        DeviceIDRegister.SetDeviceToken("first");
        DeviceIDRegister.SetDeviceToken("second");
        DeviceIDRegister.RequestDeviceToken(received.Add);
        DeviceIDRegister.RegisterForPushNotificationEvents(a_Message => received.Add(a_Message.Title));
        DeviceIDRegister.OnPushNotificationReceivedEvent(new("late", "", "", null));
        // The waiting request is answered once, by "first", and does not hear of "second", which
        // goes to the later request at once. "early" was kept until a handler registered, while
        // "late" reaches that handler directly.
        Assert.Equal(["first", "second", "early", "late"], received);
    }
}
