/*
 * Runs the game while chosen server operations fail, stall or answer late, and checks that the
 * child still gets to the island or back to the main menu. Most tests set a fault, start the game,
 * wait for a screen with Until and then go on as a child would. FaultsOf finds the server that
 * handles an operation, and Recover clears the faults and signs in again where needed. A fault has
 * to be set before the step that is meant to meet it.
 */
namespace Pobbles.ServerFaults;

/// <summary>
/// After any server fault at any step, once or always, the child can continue from the main menu or the island.
/// </summary>
[Collection("Engine")]
public sealed class FaultTests : Computer
{
    static readonly string[] s_Web =
    [
        "/vaskel/database/live/config.json",
        "grade",
        "login",
        "parent",
        "userprofile",
        "/user/show",
        "/user/gifts/show",
        "/multiplayer/show",
        "/system/version/show",
    ];
    /// <summary>
    /// FaultsOf looks operations up here, and a name that is not listed has its fault set on the
    /// HTTP server. A new game-server operation therefore has to be added to this list to be hit at
    /// all.
    /// </summary>
    static readonly string[] s_Game =
    [
        "USER_LOGIN",
        "USER_CREATE",
        "USER_GET_PROFILE",
        "USER_UPDATE",
        "USER_PLATFORM_SUBMIT",
        "GAME_CONTENT_CREATE",
        "USER_PROFILE_EXTENDED_SUBMIT",
        "GAME_CONTENT_GET",
        "GAME_CONTENT_UPLOAD",
    ];
    /// <summary>
    /// The order matters: Cases takes the first two entries for web requests, so the fault that
    /// happens once has to stay last.
    /// </summary>
    static readonly Dictionary<string, Fault> s_Faults = new()
    {
        ["refuses"] = new Fault { ErrorCode = 99 },
        ["cuts the connection"] = new Fault { CutConnection = true },
        ["refuses once"] = new Fault { ErrorCode = 99, Times = 1 },
    };

    public static TheoryData<string, string> Cases
    {
        // Nine web operations with two faults and nine game operations with three make 18 + 27 =
        // 45 cases.
        get
        {
            TheoryData<string, string> cases = [];
            // Web requests are never repeated.
            foreach (string operation in s_Web)
            {
                foreach (string fault in s_Faults.Keys.Take(2))
                    cases.Add(operation, fault);
            }

            foreach (string operation in s_Game)
            {
                foreach (string fault in s_Faults.Keys)
                    cases.Add(operation, fault);
            }

            return cases;
        }
    }

    [Theory]
    [MemberData(nameof(Cases))]
    public void TheChildCanAlwaysGoOn(string a_Operation, string a_Fault)
    {
        Register("Zoe12");
        // Set before Start, so that requests made during startup meet the fault too.
        FaultsOf(a_Operation).Set(a_Operation, s_Faults[a_Fault]);
        Start();
        Until(() => IsAtMainMenu);
        SignIn("Zoe12");
        // Both screens are accepted, because some faults stop the login and others do not. Recover
        // then deals with either.
        Until(() => IsOnIsland || IsAtMainMenu);

        Recover();
    }

    /// <summary>Meets the fault in the registration screens.</summary>
    [Theory]
    [InlineData("registration")]
    [InlineData("/user/create")]
    [InlineData("login")]
    public void ANewChildWhoIsLeftWithoutAnAnswerGetsBackToTheMenu(string a_Operation)
    {
        Start();
        Until(() => IsAtMainMenu);
        // Set only once the menu is up, so that the startup itself runs undisturbed.
        Servers.Http.Faults.Set(a_Operation, new() { CutConnection = true });
        BecomeNewPlayer("Zoe12");
        Assert.True(FrameLoop.RunUntil(() => UIPopup_GenericPopup.Instance!.UIGroup is { Active: true, Interactable: true }, 30));
        // The child ends up either at the menu or back in the registration panel, which then has
        // to be closed by hand.
        Until(() => IsAtMainMenu || UIPopup_NewUser.Instance!.UIGroup is { Active: true, Interactable: true });
        if (!IsAtMainMenu)
            Press("PanelClose");
        Until(() => IsAtMainMenu);
    }

    /// <summary>The automatic login fails, and the child's player card then leads to the same island.</summary>
    [Theory]
    [InlineData("login")]
    [InlineData("userprofile")]
    [InlineData("USER_LOGIN")]
    [InlineData("USER_GET_PROFILE")]
    [InlineData("GAME_CONTENT_GET")]
    public void ARememberedChildKeepsItsIsland(string a_Operation)
    {
        Start();
        Until(() => IsAtMainMenu);
        BecomeNewPlayer("Zoe12");
        Until(() => IsOnIsland);
        // Compared at the end, to show that the child came back to this island with what it had.
        Pebbles = 6;
        Close();

        FaultsOf(a_Operation).Set(a_Operation, new() { CutConnection = true });
        Start();
        Until(() => IsAtMainMenu);
        // Cleared before the card is pressed, so that only the automatic login meets the fault.
        FaultsOf(a_Operation).Clear();
        Press("Zoe12");
        // Gives the password popup time to open. It is optional, since the card may also lead on
        // without asking.
        FrameLoop.Run(.5f);
        if (UIPopup_UserLogin.Instance is { Active: true })
        {
            Type("Password", Password);
            Press("Submit");
        }
        Until(() => IsOnIsland);
        Assert.Equal(6, Pebbles);
    }

    [Fact]
    public void AFailureThatComesLateDoesNotFollowTheChildToTheIsland()
    {
        Register("Zoe12");
        // The failed profile brings up the popup with the retry button, while the answer about the
        // parent is held back. The retry succeeds because the first fault happens only once, which
        // leaves the held request pending when the island appears.
        Servers.Http.Faults.Set("userprofile", new() { HttpStatus = 500, Times = 1 });
        Servers.Http.Faults.Set("parent", new() { Delay = TimeSpan.FromMinutes(10), Times = 1 });
        Start();
        Until(() => IsAtMainMenu);
        SignIn("Zoe12");
        Assert.True(FrameLoop.RunUntil(() => UIPopup_GenericPopup.Instance!.Active, 30));
        Press("Try Again!");
        Until(() => IsOnIsland);
        // Jumps ahead and then runs for a moment, so that the pending request can fail while the
        // child is on the island.
        FrameLoop.Step(30);
        FrameLoop.Run(1);
        Assert.True(IsOnIsland, Said);
    }

    [Fact]
    public void ALateCallDuringARestartDoesNotCostTheFades()
    {
        StartOnIsland();
        GameResetter.RestartGame();
        // The old overlay has to be gone first, so that the call below falls in the middle of the
        // restart.
        WaitFor(() => BehaviourSingleton<TransitionOverlay>.Instance == null);
        TransitionOverlay.Instance!.FadeOut(null);
        Until(() => IsOnIsland);

        TransitionOverlay.Instance.FadeIn(true);
        Assert.True(TransitionOverlay.Instance.Active);
    }

    Faults FaultsOf(string a_Operation) => s_Game.Contains(a_Operation) ? Servers.Game.Faults : Servers.Http.Faults;

    /// <summary>A server that accepts a request and never answers causes a timeout.</summary>
    [Theory]
    [InlineData("/tornop/maintenance/maintenance.json")]
    [InlineData("login")]
    [InlineData("/multiplayer/show")]
    [InlineData("USER_LOGIN")]
    public void ASilentServerIsNotWaitedForForEver(string a_Operation)
    {
        Register("Zoe12");
        FaultsOf(a_Operation).Set(a_Operation, new() { Delay = TimeSpan.FromMinutes(10) });
        Start();
        Until(() => IsAtMainMenu || FastForward(a_Operation));
        SignIn("Zoe12");
        Until(() => IsOnIsland || IsAtMainMenu || FastForward(a_Operation));
        Recover();
    }

    /// <summary>Gives working servers time to answer, then skips ahead. Game-server timeouts are counted frame by frame.</summary>
    static bool FastForward(string a_Operation)
    {
        Continue(.3f);
        // The underscore tells game operations such as USER_LOGIN from the web operations used
        // with this method, none of which has one.
        if (!a_Operation.Contains('_'))
        {
            FrameLoop.Step(101);
        }
        else
        {
            // 410 steps of a quarter second cover 102.5 seconds, about as much as the single web
            // step of 101, but stop as soon as a screen is reached.
            for (int i = 0; i < 410 && !IsOnIsland && !IsAtMainMenu; i++)
                FrameLoop.Step(.25f);
        }

        // Always false, so that within the callers' conditions it only moves time on and the
        // screen checks alone decide when to stop.
        return false;
    }

    void Recover()
    {
        // Both servers are cleared before signing in, since this method is not told which one had
        // the fault.
        Servers.Http.Faults.Clear();
        Servers.Game.Faults.Clear();
        if (IsOnIsland)
            return;
        // Relies on the callers having waited for the island or the menu: whoever is not on the
        // island is at the menu.
        SignIn("Zoe12");
        Until(() => IsOnIsland);
    }
}
