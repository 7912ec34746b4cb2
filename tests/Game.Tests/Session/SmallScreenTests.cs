/*
 * Tests smaller screens around the login: the main menu, the pobbles that speak, the password
 * popup, the splash cards and the avatar picture. Each test makes the templates it needs and runs
 * the frame loop between steps. Where callbacks matter they are collected in m_Events, so that
 * their number and order can be compared.
 */
namespace Pobbles.Game.Tests;

public sealed class SmallScreenTests(LearningServer a_Server) : EntranceTest(a_Server)
{
    readonly List<string?> m_Events = [];

    [Fact]
    public void TheMenuKnowsWhoPlaysHereAndComesBackWhenSomebodyChangesHisMind()
    {
        string[] names = [.. Enumerable.Range(0, 6).Select(_ => KnownChild())];
        // The login popup has to exist before a card is tapped, since the menu hands over to it.
        // Closing it without signing in brings the menu back.
        Show<UIPopup_UserLogin>();
        Show<UIPopup_MainMenu>().Open();
        Settle();
        Assert.Equal(6, Scenes.FindAll<UserSelectionButton>().Count());
        Tap("PlayerCard");
        Assert.Contains(Text("CachedUserLogin_UserNameText"), names);
        Assert.False(UIPopup_MainMenu.Instance!.Active);
        Tap("PanelClose");
        Assert.True(UIPopup_MainMenu.Instance.Active);
    }

    [Fact]
    public void NobodyStandsBehindThePobbleThatSpeaks()
    {
        Templates.Make("MenuIsland");
        static string[] Hidden() =>
            [.. Scenes.FindAll<PlayfulPobble>().Where(p => !p.Get<Model>()!.Enabled).Select(p => p.Owner.Name).Order()];
        FrameLoop.Run(.1f);
        // Nobody is hidden beforehand, so the names found later are due to the dialogue.
        Assert.Empty(Hidden());
        Show<DialogueManager>().PlayDialogue_Intro_Prelogin(null);
        FrameLoop.Run(.5f);
        Assert.Equal(["Blossom", "Braver", "Glamy", "Treeny"], Hidden());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ThePasswordIsGivenOnOnceAndOnlyEnciphered(bool a_Submits)
    {
        UIPopup_EnterPassword popup = Show<UIPopup_EnterPassword>();
        // Of the three calls only the second counts: the first names no user, and the third comes
        // while the popup is open.
        popup.Open("", m_Events.Add);
        popup.Open("Mum", m_Events.Add);
        popup.Open("Dad", _ => m_Events.Add("second"));
        Settle();
        Assert.Equal("Mum", Text("EnterPassword_UserNameText"));
        Type("secret99");
        Strike(a_Submits ? Key.Enter : Key.Escape);
        // Password is the enciphered form of the text typed above; Escape reports null instead.
        Assert.Equal([a_Submits ? Password : null], m_Events);
        Assert.False(popup.Active);
    }

    [Fact]
    public void ATapGoesOnToTheNextCardAndTheEndIsToldOnce()
    {
        Templates.Define(
            "TwoCards",
            """
            <Object with="SplashScreenManager_TovrinPobbles">
              <Canvas> <Object name="Root" place="fill"> <TouchArea name="Overlay" place="fill" click="OverlayButtonTapped"/>
                <Object name="SplashScreenList" place="fill"> <SplashScreen name="One"> <Object name="Root"/> </SplashScreen> <SplashScreen name="Two"> <Object name="Root"/> </SplashScreen> </Object>
              </Object> </Canvas>
            </Object>
            """
        );
        SplashScreenManager_TovrinPobbles manager = Templates.Make("TwoCards").Get<SplashScreenManager_TovrinPobbles>()!;
        // Asked for while the cards still run, so the callback has to wait; the same call after
        // the end runs its callback at once.
        SplashScreenManager_TovrinPobbles.FireOnSplashScreensFinishedOrNow(() => m_Events.Add("finished"));
        // Each card has a Root of its own inside the outer one, so the search goes down through
        // the card's name.
        static bool Shows(string a_Card) => Scenes.Find("Root")!.Find(a_Card)!.Find("Root")!.ActiveSelf;
        FrameLoop.Run(.6f);
        Assert.True(Shows("One"));
        manager.OverlayButtonTapped();
        Assert.False(Shows("One"));
        FrameLoop.Run(.6f);
        Assert.True(Shows("Two"));
        Assert.Empty(m_Events);
        // The tap cut the first card short, but the second is left to end by itself.
        FrameLoop.Run(1.1f);
        SplashScreenManager_TovrinPobbles.FireOnSplashScreensFinishedOrNow(() => m_Events.Add("now"));
        Assert.Equal(["finished", "now"], m_Events);
    }

    [Fact]
    public void AnAvatarThatComesLateDoesNotReplaceANewerOne()
    {
        string name = KnownChild();
        ScolaAvatarHelper picture = Templates.Make("Portrait").Below<ScolaAvatarHelper>()!;
        // No frame runs between the three requests, so an earlier one may be answered after the
        // last. The picture must still be that of the last name.
        picture.LoadAvatarFromKQUserName("Nobody at all");
        picture.LoadAvatarFromKQUserName(name);
        picture.LoadAvatarFromKQUserName("CleoPobble");
        FrameLoop.Run(1);
        Assert.Same(AvatarPictures.Find("Avatar.Child.10"), picture.Owner.Below<RawImage>()!.Texture);
    }
}
