/*
 * Sends events through TrackingClient to a small local server and checks what arrives, when, and
 * what is kept for later. Events queue up in the preferences and leave as one batch about a minute
 * after the first, or at once when an event allows no wait. FrameLoop.Run moves that waiting time
 * on, while RunUntil waits for the real request to arrive. The queue outlives a failed request and
 * the end of the application, so a later attempt or run delivers it.
 */
using System.Web;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class TrackingTests : EngineTest
{
    string m_Reply = "1";
    int m_Status = 200;
    readonly LocalHost m_Server;

    public TrackingTests()
    {
        // The function reads the fields on every request, so a test can change status and reply
        // while the server runs.
        m_Server = new LocalHost(_ => (m_Status, m_Reply));
        Deployment.TrackingServer = m_Server.Address;
        Deployment.TrackingToken = "token";
        // The 900 milliseconds show that the time stamp is cut and not rounded: the expected
        // 1551935043 is 5:04:03.
        Clock.Device = () => new DateTime(2019, 3, 7, 5, 4, 3, 900, DateTimeKind.Utc);
    }

    public override void Dispose()
    {
        Deployment.TrackingServer = "";
        // Identity and shared properties are static and would otherwise be attached to events of
        // later tests.
        TrackingClient.DistinctID = "";
        TrackingClient.SuperProperties.Clear();
        m_Server.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// Peeking leaves the body in place, so several fields can be read from it. Before the first
    /// request the result is null.
    /// </summary>
    string? Form(string a_Field) =>
        m_Server.Bodies.TryPeek(out string? body) ? HttpUtility.ParseQueryString(body)[a_Field] : null;

    [Fact]
    public void EventsLeaveTogetherInTheFormThatTheServerReads()
    {
        TrackingClient.DistinctID = "zoe";
        TrackingClient.SuperProperties["onWifi"] = Reachability.Lan;
        AnalyticsManager.Quiz_Submit("é\"", 2, 4);
        FrameLoop.Run(50);
        AnalyticsManager.Quests_Open();
        Assert.Empty(m_Server.Bodies);
        // Now 60.1 seconds have passed since the first event; the second one, at 50, did not
        // restart the wait.
        FrameLoop.Run(10.1f);
        Assert.True(FrameLoop.RunUntil(() => m_Server.Bodies.Count > 0));
        Assert.Equal("quizSubmit,questsShow", Form("event"));
        Assert.Equal("quizSubmit,questsShow", Form("eventIds"));
        // Shared properties come before those of the event, an enum travels as its number, and
        // characters beyond ASCII are escaped.
        Assert.Equal(
            """[{"userId":"zoe","appId":"token","eventId":"quizSubmit","time":"1551935043","onWifi":2,"id":"\u00E9\"","duration":2.0,"score":4},"""
                + """{"userId":"zoe","appId":"token","eventId":"questsShow","time":"1551935043","onWifi":2}]""",
            Form("value")
        );
    }

    [Fact]
    public void AnEventThatCannotWaitTakesTheOthersAlong()
    {
        AnalyticsManager.Quests_Open();
        FrameLoop.Run(1);
        // The final 0 is the longest wait in seconds, so the whole queue goes now. The property
        // "time" clashes with a built-in key, which is logged and does not stop the event.
        TrackingClient.SendEvent("SessionPause", [("time", "mine")], 0);
        Assert.True(FrameLoop.RunUntil(() => m_Server.Bodies.Count > 0, 2));
        Assert.Equal("questsShow,SessionPause", Form("event"));
        Assert.Contains(Lines, a_Line => a_Line.Contains("Adding duplicate key [time]"));
        // With no identity set, the client makes up a GUID and stores it.
        Assert.True(Guid.TryParse(Preferences.Text("mixpanel_distinct_id"), out _));
    }

    /// <summary>
    /// Only the failed request is repeated. A reply with status 200 counts as delivered whatever
    /// its text says, even " 0".
    /// </summary>
    [Theory]
    [InlineData(500, "", 2)]
    [InlineData(200, " 0\n", 1)]
    [InlineData(200, "ok", 1)]
    public void OnlyWhatDidNotArriveIsSentAgain(int a_Status, string a_Reply, int a_Batches)
    {
        m_Status = a_Status;
        m_Reply = a_Reply;
        TrackingClient.SendEvent("SessionPause", [], 0);
        Assert.True(FrameLoop.RunUntil(() => m_Server.Bodies.Count == 1));
        // With one batch expected, the queue must empty now. After the failure it stays full, so
        // there is nothing to wait for.
        Assert.True(FrameLoop.RunUntil(() => a_Batches == 2 || Preferences.Text("mixpanel_eventIds") == ""));
        m_Status = 200;
        // Longer than the minute after which the queue is tried again. The server answers 200 by
        // now, so the second attempt succeeds.
        FrameLoop.Run(62);
        Assert.True(FrameLoop.RunUntil(() => Preferences.Text("mixpanel_eventIds") == ""));
        Assert.Equal(a_Batches, m_Server.Bodies.Count);
    }

    [Fact]
    public void AfterTheLogOutNothingTellsWhoPlayed()
    {
        ScolaUser zoe = new("u1", "zoe", "zoe@home.org", "", "", ScolaUserType.child);
        zoe.SetProfile(new ScolaUserProfile(a_SchoolName: "Hill School"));
        AnalyticsManager.Login(zoe, true);
        AnalyticsManager.LogOut();
        // The saved queue is one text of objects joined by commas, so splitting at the closing
        // brace gives an entry per event: login, logout, then whatever follows.
        string[] events = Preferences.Text("mixpanel_eventVals").Split("},");
        // The logout event itself still belongs to the user; identity is dropped only after it is
        // recorded.
        Assert.All(events[..2], a_Event => Assert.Contains("\"userId\":\"u1\"", a_Event));
        Assert.Contains("\"name\":\"zoe\",\"email\":\"zoe@home.org\",\"type\":\"child\",\"school\":\"Hill School\"", events[1]);
        AnalyticsManager.Quests_Open();
        Assert.DoesNotMatch("u1|zoe|Hill", Preferences.Text("mixpanel_eventVals").Split("},")[2]);
    }

    [Fact]
    public void TheEndOfARunIsToldByTheNextOne()
    {
        new SceneObject("Analytics").Add<AnalyticsManager>();
        FrameLoop.Step();
        // Closing only stores the SessionEnd event; it travels in the first batch after the
        // reopening, ahead of that run's own event.
        Application.Close();
        Application.Reopen();
        AnalyticsManager.Quests_Open();
        FrameLoop.Run(61);
        Assert.True(FrameLoop.RunUntil(() => m_Server.Bodies.Count > 0));
        Assert.Equal("SessionEnd,questsShow", Form("event"));
    }

    [Fact]
    public void AQueueThatAnEarlierRunFilledToTheBrimStillLeaves()
    {
        // Both lists end each entry with a comma, the form in which the client saves them.
        Preferences.Set("mixpanel_eventIds", "old,");
        Preferences.Set("mixpanel_eventVals", $"\"{new string('x', 300_000)}\",");
        TrackingClient.SendEvent("SessionPause", [], 0);
        Assert.True(FrameLoop.RunUntil(() => m_Server.Bodies.Count > 0));
        // The oversized entry leaves alone: the event that triggered the sending is not part of
        // this batch.
        Assert.Equal("old", Form("event"));
    }
}
