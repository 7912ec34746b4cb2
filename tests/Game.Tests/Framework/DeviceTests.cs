/*
 * Covers the parts of the game that deal with the device: startup of the framework, local
 * notifications, the internet check and push messages. A recording notification service replaces
 * the real one, and clock, reachability and pause state are set by hand. These are static, so the
 * tests run one after another and Dispose puts back the user and the reachability.
 */
using System.Net;
using System.Net.Sockets;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class DeviceTests : EngineTest
{
    /// <summary>
    /// Scheduled mirrors what the device still has pending, because cancelling empties it. Entries
    /// hold the delay in minutes and the title, without the subtitle.
    /// </summary>
    sealed class Notifications : ILocalNotifications
    {
        public List<string> Scheduled { get; } = [];

        public void Schedule(TimeSpan a_Delay, string a_Title, string a_Subtitle) =>
            Scheduled.Add($"{a_Delay.TotalMinutes} {a_Title}");

        public void CancelAll() => Scheduled.Clear();
    }

    readonly Notifications m_Notifications = new();

    public DeviceTests() => DeviceServices.Notifications = m_Notifications;

    public override void Dispose()
    {
        ServerManager.m_CurrentUserID = "";
        Device.Reachability = Reachability.Lan;
        base.Dispose();
    }

    [Fact]
    public void TheFrameworkOfTheFirstSceneGetsReady()
    {
        Templates.Make("Framework");
        Assert.True(FrameLoop.RunUntil(() => InitialisationManager.Instance!.InitialisationComplete, 2));
        Assert.NotNull(BuildingsDatabase.Instance);
        Assert.DoesNotContain(Lines, a_Line => a_Line.StartsWith("Error"));
    }

    [Fact]
    public void TimersGetAMessageWhileTheGameIsAway()
    {
        DeviceNotificationManager manager = Templates.Make<DeviceNotificationManager>();
        // A fixed clock keeps the remaining time at exactly five minutes, however long the test
        // takes.
        Clock.Device = () => new DateTime(2019, 3, 7, 20, 0, 0, DateTimeKind.Utc);
        ServerManager.m_CurrentUserID = "ann-1";
        WaitTimeManager timers = NewIsland.Timers();
        // Only the upgrade leads to a message: the payout ended a minute ago, and Banner gets
        // none.
        foreach ((string name, int minutes) in new[] { ("7:Upgrade", 5), ("8:Payout", -1), ("Banner", 9) })
        {
            timers.AddNewWaitTimer(name, ServerManager.GetEstimatedServerTimeNow().AddMinutes(minutes), false);
        }
        Application.SetPaused(true);
        Assert.Equal(["5 Your building is ready!"], m_Notifications.Scheduled);
        Application.SetPaused(false);
        Assert.Empty(m_Notifications.Scheduled);

        manager.DisableNotificationScheduling();
        // While scheduling is disabled the call is refused with false as its last argument, but
        // accepted with true, as seen below.
        Assert.False(manager.ScheduleNotificationInstantly(TimeSpan.FromMinutes(60), "Hello", "again", false));
        manager.CancelAllNotifications();
        Assert.True(manager.ScheduleNotificationInstantly(TimeSpan.FromMinutes(60), "Hello", "again", true));
        Application.SetPaused(true);
        // The game restarts.
        manager.Owner.DestroyNow();
        Templates.Make<DeviceNotificationManager>();
        // The message outlives the manager that scheduled it. The upgrade is missing because
        // scheduling was disabled before the restart.
        Assert.Equal(["60 Hello"], m_Notifications.Scheduled);

        Application.SetPaused(false);
        Application.Close();
        // Resuming cleared Hello, and closing schedules the timers just as pausing does. The new
        // manager starts with scheduling enabled.
        Assert.Equal(["5 Your building is ready!"], m_Notifications.Scheduled);
    }

    [Fact]
    public void AConnectionIsLostAfterFiveFailuresInARow()
    {
        using TcpListener server = new(IPAddress.Loopback, 0);
        server.Start();
        Deployment.LearningServer = $"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}";
        InternetChecker checker = new SceneObject("Checker").Add<InternetChecker>();
        List<string> notices = [];
        checker.OnConnectionGainedE += () => notices.Add("gained");
        checker.OnConnectionLostE += () => notices.Add("lost");

        checker.StartCheckingInternet();
        Assert.True(FrameLoop.RunUntil(() => checker.HasInternet));
        Device.Reachability = Reachability.None;
        FrameLoop.Run(18);
        // Three failures are not yet a loss, and one success sets the count back to 0.
        Assert.Equal(3, checker.ConsecutiveFailureCount);
        Device.Reachability = Reachability.Carrier;
        Assert.True(FrameLoop.RunUntil(() => checker.ConsecutiveFailureCount == 0));
        server.Stop();
        Assert.True(FrameLoop.RunUntil(() => notices.Count == 2, 60));
        // A single \"gained\" proves that the short outage raised no event, neither when it began
        // nor when it ended.
        Assert.Equal(["gained", "lost"], notices);
    }

    /// <summary>
    /// The notification part wins over the data. Without it, title and body are taken from the
    /// data, or \"message\" becomes the body under a fixed title; a title alone gives neither.
    /// </summary>
    public static TheoryData<PushMessage, string?, string?> Messages =>
        new()
        {
            { new PushMessage("Ada", ("Hi", "you"), new Dictionary<string, string> { ["title"] = "no" }), "Hi", "you" },
            { new PushMessage("Ada", null, new Dictionary<string, string> { ["title"] = "Hi", ["body"] = "you" }), "Hi", "you" },
            {
                new PushMessage("Ada", null, new Dictionary<string, string> { ["title"] = "Hi", ["message"] = "you" }),
                "New Message",
                "you"
            },
            { new PushMessage("Ada", null, new Dictionary<string, string> { ["title"] = "Hi" }), null, null },
            { new PushMessage("Ada"), null, null },
        };

    /// <summary>
    /// Discovery enumeration is off because xUnit cannot serialize these messages into separate
    /// test cases.
    /// </summary>
    [Theory]
    [MemberData(nameof(Messages), DisableDiscoveryEnumeration = true)]
    public void PushMessagesAreRead(PushMessage a_Message, string? a_Title, string? a_Body)
    {
        PushNotificationData data = PushNotificationData.FromMessage(a_Message);
        Assert.Equal((a_Title, a_Body, "Ada", a_Message.Data), (data.Title, data.Body, data.From, data.Data));
    }
}
