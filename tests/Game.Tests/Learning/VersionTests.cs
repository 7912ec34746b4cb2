/*
 * Runs the version check against a canned reply and records what the player meets, in order: the
 * notice, the game going on, or a logout.
 */
namespace Pobbles.Game.Tests;

public sealed class VersionTests : LearningTest
{
    readonly UIPopup_GenericPopup m_Popup;

    public VersionTests(LearningServer a_Server)
        : base(a_Server)
    {
        new SceneObject("UIManager").Add<UIManager>();
        m_Popup = Templates.Make<UIPopup_GenericPopup>();
        FrameLoop.Step();
    }

    /// <summary>Only a copy from a shop can be outdated. A forced update logs the user out.</summary>
    [Theory]
    [InlineData("", "99.0.0", "false", "on")]
    [InlineData("itunes", "0.0.1", "true", "on")]
    [InlineData("itunes", "99.0.0", "false", "notice, on")]
    [InlineData("itunes", "99.0.0", "true", "notice, out")]
    [InlineData("itunes", "new", "false", "")]
    [InlineData("playstore", "99.0.0", "false", "")]
    public void ANewerVersionIsOffered(string a_Shop, string a_Newest, string a_IsCritical, string a_Expected)
    {
        List<string> seen = [];
        Deployment.Shop = a_Shop;
        // The reply names a version for itunes only, so the playstore row finds none and expects
        // neither a notice nor the callback.
        Reply("/system/version/show", "{\"version\":{\"itunes\":\"" + a_Newest + "\",\"critical\":" + a_IsCritical + "}}");
        ScolaServerManager.SetCurrentUser(new("7", "Zoe", "", "", "p", ScolaUserType.child));
        ScolaServerManager.checkVersionUpToDate(() => seen.Add("on"));
        // The log line is the third way to stop waiting: the version "new" brings neither callback
        // nor popup.
        FrameLoop.RunUntil(() => seen.Count > 0 || m_Popup.Active || Lines.Any(a_Line => a_Line.Contains("cannot be read")), 30);
        // The shop is static, so it is reset before the assertion, which could end the test early.
        Deployment.Shop = "";
        if (m_Popup.Active)
        {
            seen.Add("notice");
            FrameLoop.Run(1);
            Input.MoveTo(
                m_Popup.Owner.AllBelow<Button>().First(a_Button => a_Button.Owner.Name == "PanelClose").Owner.Rect!.ScreenCentre
            );
            // The frame between press and release lets the button notice the press.
            Input.Press();
            FrameLoop.Step();
            Input.Release();
            FrameLoop.Run(1);
        }
        // A user was set before the check, so null here means that the check logged him out.
        if (ScolaServerManager.currentUser == null)
            seen.Add("out");
        Assert.Equal(a_Expected, string.Join(", ", seen));
    }
}
