/*
 * Tests the bridge that reports medals and scores to the web page hosting the game. A fake page
 * writes each call down as text, so order and arguments can be compared. The first test drives the
 * bridge directly, from an unknown player to a confirmed grant; the second works through the
 * on-screen test panel.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class HostPageTests : EngineTest
{
    sealed class Page : IHostPage
    {
        public List<string> Calls { get; } = [];

        public void Call(string a_Function, params IReadOnlyList<object> a_Arguments) =>
            Calls.Add($"{a_Function}({string.Join(",", a_Arguments)})");
    }

    [Fact]
    public void TheBestOfALonelyPlayerIsGrantedOnceThePageKnowsThem()
    {
        Page page = new();
        DeviceServices.HostPage = page;
        MultiplatformAPI bridge = new SceneObject("Bridge").Add<MultiplatformAPI>();
        FrameLoop.Step();
        // Bronze after silver and 41 after 42 check that a lower result does not replace the
        // better one kept so far.
        foreach (string medal in new[] { "bronze", "silver", "bronze" })
        {
            Assert.False(bridge.GrantMedal(medal, null, null));
        }
        Assert.False(bridge.GrantScore(42, null, null));
        Assert.False(bridge.GrantScore(41, null, null));
        // Until the user is known, the page sees only one request for its data and no grant.
        Assert.Equal(["EngineGameBridge.getData()"], page.Calls);

        bridge.SetGameID("g7");
        bridge.SetApiUrl("");
        bridge.SetUserID("u1");
        // Call 0 was the data request, so the medal is sent at 1 and the score at 2.
        Assert.StartsWith("EngineGameBridge.grantMedal(silver,", page.Calls[1]);
        // The digest of "u1_g7__42_".
        Assert.Equal("EngineGameBridge.grantScore(42,C76956B6025C6E32DDD3BB1E49C4737EE2A59260)", page.Calls[2]);

        // Success removes the stored medal, while a failed score stays stored as 42 and is not
        // lost.
        bridge.GrantMedalOnSuccess("silver");
        bridge.GrantScoreOnFail(42);
        Assert.Equal((false, 42), (Preferences.Has("medal"), Preferences.Integer("score")));
    }

    [Fact]
    public void TestersGrantByHandAndSeeWhatHappens()
    {
        Templates.Define("TestBridge", "<Object with='MultiplatformAPI' showDebugInfo='true'/>");
        Templates.Make("TestBridge");
        // The panel needs some frames to appear before it can be searched.
        FrameLoop.Run(.5f);
        SceneObject panel = MultiplatformPanel.Instance!.Owner;
        panel.AllBelow<Button>().First(a_Key => a_Key.Text == "Gold").Click();
        panel.Find<TextField>("Score")!.Text = "120";
        panel.AllBelow<Button>().First(a_Key => a_Key.Text == "Submit score").Click();
        FrameLoop.Run(.1f);
        Assert.Equal("Medal: gold\nScore: 120", panel.Find<Text>("Saved")!.Value);
        // The newest entry comes first with the highest number. StartsWith leaves out the older
        // entries, such as those from the medal.
        Assert.StartsWith(
            "5:Saved new score to ValueStore\n4:User not found, saving score into ValueStore\n3:Granting score (120)\n",
            panel.Find<Text>("Logs")!.Value
        );
    }
}
