/*
 * Drives whole sessions through the simulated computer and checks what survives each way of
 * leaving: log out, restart, window closed, user switched, time limit or server failure. A typical
 * test starts the game, brings a child to the island, sets Pebbles to a telling number, plants a
 * fault on Servers.Game or Servers.Http, leaves, and reads Pebbles again after the return. The
 * number is the proof: an old value means a lost save, and PRESENT means a new island. Faults must
 * be planted after the steps that still need a working server, and limited with Times or cleared
 * where a later step needs one.
 */
namespace Pobbles.Journeys;

/// <summary>Tests the session on the island: every way of leaving saves it and ends on a usable screen.</summary>
[Collection("Engine")]
public sealed class SessionTests : Computer
{
    /// <summary>What a new child gets on its first day.</summary>
    const int PRESENT = 20;

    /// <summary>
    /// The numbers tell the islands apart: Zoe12 leaves with 11 and Kofi7 with 5, while PRESENT on
    /// Kofi7's arrival shows that nothing of the first session leaked into the second. Zoe12 must
    /// find 11 again, both after logging in by password and after a restart.
    /// </summary>
    [Fact]
    public void TwoChildrenOnOneComputerEachHaveAnIsland()
    {
        Start();
        Arrive("Zoe12");
        Pebbles = 11;
        AudioManager.Instance!.ToggleMute();
        // Saving takes a while, and the next child must not log in before it is done.
        Servers.Game.Faults.Set("GAME_CONTENT_UPLOAD", new() { Delay = TimeSpan.FromSeconds(.5) });
        // The upload takes half a second here, so a logout that did not wait for it would let
        // Kofi7 arrive while Zoe12's island was still on its way.
        LogOut();
        Assert.Null(ScolaServerManager.GetCurrentUser());
        Assert.True(AudioManager.Instance!.MuteMusic, "The sound came back on.");

        Arrive("Kofi7");
        Assert.Equal(PRESENT, Pebbles);
        Pebbles = 5;
        LogOut();

        // A wrong password is reported beside its field.
        Press("Zoe12");
        // The wrong password leaves the form open, so the right one can be typed into the same
        // field without pressing the name again.
        Type("Password", "not it");
        Press("Submit");
        Until(() => Scenes.FindAll<FormField>().Any(a_Field => a_Field.Wrong != null));
        Type("Password", Password);
        Press("Submit");
        Until(() => IsOnIsland);
        Assert.Equal(11, Pebbles);
        Restart();
        Assert.Equal(("Zoe12", 11), (ScolaServerManager.GetCurrentUser()!.userName, Pebbles));
    }

    /// <summary>
    /// Three values compete: 3 and 11 are handed over for saving while uploads are slow, and 1 is
    /// set only after saving was switched off. Coming back with 3 would mean that the second save
    /// was dropped, and 1 that the switch was ignored.
    /// </summary>
    [Fact]
    public void WhoLeavesWhileSavingIsOffWaitsForWhatWasToBeSavedBefore()
    {
        Start();
        Arrive("Zoe12");
        ServerSaveDataManager island = ServerSaveDataManager.LocalPlayerInstance!;
        Servers.Game.Faults.Set("GAME_CONTENT_UPLOAD", new() { Delay = TimeSpan.FromSeconds(.5) });
        foreach (int pebbles in new[] { 3, 11 })
        {
            Pebbles = pebbles;
            island.SaveImmediately(false);
        }
        island.DisableSavingTemporarily();
        Pebbles = 1;
        GameResetter.RestartGame();
        // The menu must be awaited first. The child still stands on the old island right after the
        // restart is asked for, so waiting for IsOnIsland alone could succeed before anything has
        // happened.
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        Assert.Equal(11, Pebbles);
    }

    [Fact]
    public void WhoLeavesWhileTheServerRefusesForAMomentKeepsTheIsland()
    {
        Start();
        Arrive("Zoe12");
        // Five uploads in a row are refused and the sixth is accepted, so leaving has to go on
        // trying instead of giving up after the first refusal.
        Servers.Game.Faults.Set("GAME_CONTENT_UPLOAD", new() { ErrorCode = 99, Times = 5 });
        Pebbles = 11;
        GameResetter.RestartGame();
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        Assert.Equal(11, Pebbles);
    }

    /// <summary>
    /// The upload under way carries 3 and is answered only after a second. The 11 is set while it
    /// is pending, so leaving must not take the answer to that upload as proof that the latest
    /// state is saved.
    /// </summary>
    [Fact]
    public void WhoLeavesWhileTheServerTakesLongToAnswerKeepsTheIsland()
    {
        Start();
        Arrive("Zoe12");
        Servers.Game.Faults.Set("GAME_CONTENT_UPLOAD", new() { Delay = TimeSpan.FromSeconds(1), Times = 1 });
        Pebbles = 3;
        ServerSaveDataManager.LocalPlayerInstance!.SaveImmediately(false);
        Pebbles = 11;
        GameResetter.RestartGame();
        FrameLoop.Step();
        // One frame of length 30 makes any wait counted in frame time look much longer than the
        // server's one-second delay. The island must be kept even so.
        FrameLoop.Step(30);
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        Assert.Equal(11, Pebbles);
    }

    [Fact]
    public void AChildCanBeginWithANewIsland()
    {
        Start();
        Arrive("Zoe12");
        Pebbles = 6;
        // Unlike RestartGame, this discards the 6 pebbles, so the child returns to the starting
        // PRESENT of 20.
        GameResetter.RestartGameAndDeleteAllData();
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        Assert.Equal(PRESENT, Pebbles);
    }

    /// <summary>
    /// A failed download must not be mistaken for a child without an island. Otherwise a new island
    /// would take the place of the saved one, which the final comparison would show as another item
    /// or as 20 pebbles instead of 6.
    /// </summary>
    [Fact]
    public void AnIslandThatCannotBeFetchedIsNotReplacedByANewOne()
    {
        Start();
        Arrive("Zoe12");
        Pebbles = 6;
        string item = GameManager.Instance!.MyGameSaveGCID!;
        Close();
        Start();
        Until(() => IsOnIsland);
        // The fault is looked up by path, so AbsolutePath strips host and query from the address.
        // It is read in a second session, one that has come back to the saved island.
        string file = new Uri(GameManager.Instance!.CurrentGameContentItem!.contentUrl).AbsolutePath;
        Close();

        // The third start gets an empty file and has to end at the main menu. Once the fault is
        // cleared, pressing the child's name is enough to reach the old island.
        Servers.Http.Faults.Set(file, new() { EmptyBody = true });
        Start();
        Until(() => IsAtMainMenu);
        Servers.Http.Faults.Clear();
        Press("Zoe12");
        Until(() => IsOnIsland);
        Assert.Equal((item, 6), (GameManager.Instance!.MyGameSaveGCID, Pebbles));
    }

    [Fact]
    public void NobodyPlaysOnADamagedIslandWithoutBeingTold()
    {
        Start();
        Arrive("Zoe12");
        ServerSaveDataManager island = ServerSaveDataManager.LocalPlayerInstance!;
        // The order matters. The island is saved first, then saving is switched off for good so
        // that neither the running game nor Close can overwrite the damaged copy uploaded below.
        island.SaveImmediately(true);
        island.DisableSavingPermanently();
        CloudSave save = CloudSave.Decode(island.CreateFullRawBytes());
        // A single byte replaces the whole currency section while the save is still encoded
        // properly around it, so the damage lies inside one section and not in the container.
        save.Sections[(int)SaveDataType.Currency] = [1];
        Assert.True(
            ServerManager
                .GameContentUploadBlocking(GameManager.Instance!.MyGameSaveGCID!, save.Encode(), TimeSpan.FromSeconds(20))!
                .Succeeded
        );
        Close();

        Start();
        // The scene is allowed to load before the damage is reported, so the test waits for the
        // age scene and not for IsOnIsland. The notice must then lead back to the main menu.
        Assert.True(FrameLoop.RunUntil(HelperFunctions.IsInAgeScene, 60));
        FrameLoop.Run(10);
        Assert.Contains("Data Corruption Detected", Said);
        Until(() => IsAtMainMenu);
    }

    [Fact]
    public void AnIslandThatTheProfileDoesNotNameYetIsFoundFromOtherComputersToo()
    {
        Start();
        Until(() => IsAtMainMenu);
        // One refused profile submission leaves the new child at the menu, with the profile not
        // yet naming the island. Pressing the name then leads to the island without registering
        // again.
        Servers.Game.Faults.Set("USER_PROFILE_EXTENDED_SUBMIT", new() { ErrorCode = 99, Times = 1 });
        BecomeNewPlayer("Zoe12");
        Until(() => IsAtMainMenu);
        Press("Zoe12");
        Until(() => IsOnIsland);
        string item = GameManager.Instance!.MyGameSaveGCID!;
        Close();
        // Wiping the preferences makes this computer forget the child, as another computer would
        // never have known it. The same item can then only be found through the server.
        Preferences.DeleteAll();

        Start();
        Until(() => IsAtMainMenu);
        SignIn("Zoe12");
        Until(() => IsOnIsland);
        Assert.Equal(item, GameManager.Instance!.MyGameSaveGCID);
    }

    [Fact]
    public void PresentsArePaidOneAfterTheOther()
    {
        // With two dollar signs only double braces are filled in, so the single braces of the JSON
        // stay as they are.
        static string Gift(int a_Number, int a_Amount) =>
            $$"""{"_id":"{{a_Number}}","title":"Present {{a_Number}}","message":"For you","status":"Unclaimed","items":[{"item":"currentAgeCurrency","amount":{{a_Amount}}}]}""";
        Servers.Http.Faults.Set("/user/gifts/show", new() { Reply = $$"""{"gifts":[null,{{Gift(1, 5)}},{{Gift(2, 7)}}]}""" });
        Start();
        Arrive("Zoe12");
        // Both presents must be added to the starting amount: 20 + 5 + 7 = 32. Waiting for the
        // popup to be inactive as well makes sure that the second present's message is over.
        Until(() => Pebbles == PRESENT + 12 && UIPopup_GenericPopup.Instance is { Active: false });
        // A null entry would yield a null status and fail here, so the null that leads the
        // server's list must be gone from the user's gifts by now.
        Assert.All(ScolaServerManager.GetCurrentUser()!.gifts!, a_Gift => Assert.Equal(ScolaGift.STATUS_CLAIMED, a_Gift?.status));
    }

    /// <summary>
    /// A present handed out while saving is off could be lost with the session. ProcessAllGifts
    /// must therefore show nothing for as long as saving is disabled, and the message must come by
    /// itself once saving is enabled, without a second call.
    /// </summary>
    [Fact]
    public void APresentWaitsUntilTheIslandIsSavedAgain()
    {
        Start();
        Arrive("Zoe12");
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        save.DisableSavingTemporarily();
        ScolaGift present = new("1", "", "", "", "", ScolaGift.STATUS_UNCLAIMED, "For you", "", "Present", []);
        ScolaServerManager.GetCurrentUser()!.SetGifts([present]);
        MainMenuManager.ProcessAllGifts();
        FrameLoop.Run(5);
        Assert.False(UIPopup_GenericPopup.Instance!.Active);
        save.EnableSavingAndSaveImmediately();
        ExpectMessage("For you", "Yay!");
    }

    /// <summary>
    /// Each case spoils one file fetched at the start. A maintenance notice that is not JSON
    /// becomes the body under a default title. The case with int.MaxValue never recovers, yet the
    /// main menu must still be reached; the others are spoilt for one request only.
    /// </summary>
    [Theory]
    [InlineData(
        "/tornop/maintenance/maintenance.json",
        """{"title":"Closed today","body":"Back at noon"}""",
        "Back at noon | Okay | Closed today"
    )]
    [InlineData("/tornop/maintenance/maintenance.json", "Back at noon", "Back at noon | Okay | Server Under Maintenance")]
    [InlineData(
        "/vaskel/database/live/config.json",
        """{"dynastyAge":{"enabled":"TRUE","releaseDate":""}}""",
        "Unable to parse config.json"
    )]
    [InlineData("/vaskel/database/live/config.json", "Never mended", "Unable to parse config.json", int.MaxValue)]
    [InlineData("grade", "[]", "Error Getting Grades")]
    public void AMessageAtTheStartStaysInSightAndLeadsOn(string a_File, string a_Text, string a_Said, int a_Times = 1)
    {
        // The status is 200, so the request itself succeeds and only the contents can cause the
        // message.
        Servers.Http.Faults.Set(
            a_File,
            new()
            {
                Reply = a_Text,
                HttpStatus = 200,
                Times = a_Times,
            }
        );
        Start();
        Assert.True(
            FrameLoop.RunUntil(
                () => UIPopup_GenericPopup.Instance is { Active: true } && SplashScreenManager_TovrinPobbles.AreFinished,
                30
            )
        );
        // The extra second after the splash screens shows that the message is still there and can
        // be answered, and was not merely visible for a moment beneath them.
        FrameLoop.Run(1);
        Assert.True(UIPopup_GenericPopup.Instance!.UIGroup.Interactable);
        Assert.Contains(a_Said, Said);
        Until(() => IsAtMainMenu);
    }

    /// <summary>
    /// Registers a parent account while a session may be running. The reply comes through a
    /// callback, so parent stays null until frames have been run, and a refusal fails the test at
    /// once instead of letting the wait run out.
    /// </summary>
    ScolaUser RegisterParent()
    {
        ScolaUser? parent = null;
        ScolaServerManager.RegisterParentUserViaQuentaConnect(
            "Parent12",
            ScolaServerManager.Encrypt(Password),
            "parent@example.org",
            false,
            true,
            a_Reply => parent = a_Reply.scolaUser,
            a_Error => Assert.Fail(a_Error)
        );
        Until(() => parent != null);
        return parent!;
    }

    [Fact]
    public void AfterASwitchToAParentTheLogOutLeadsBackToTheChild()
    {
        Start();
        Arrive("Zoe12");
        ScolaUser parent = RegisterParent();
        // The 3 is set just before the switch and not saved by hand, so the switch itself has to
        // save the child's island.
        Pebbles = 3;
        GameManager.Instance!.switchToUser(parent, true);
        EnterParentsMenu();
        Assert.False(SplashScreenManager_TovrinPobbles.Instance.IsAlive(), "The splash screen still covers the menu.");
        Press("Log out");
        // Logging out as the parent leads straight to the child's island, with no name or password
        // entered. Only the child's own log out, below, leaves the session altogether.
        Until(() => IsOnIsland);
        Assert.Equal(("Zoe12", 3), (ScolaServerManager.GetCurrentUser()!.userName, Pebbles));
        LogOut();
    }

    /// <summary>The parent's session disables saving and returns to the first child; neither may carry over to the next session.</summary>
    [Theory]
    [InlineData("login")]
    [InlineData("USER_LOGIN")]
    public void ASwitchThatFailsLeavesNothingToTheNextChild(string a_Operation)
    {
        // Kofi7's account is made before the game starts, so the later sign-in depends on nothing
        // that the failed switch left behind.
        Register("Kofi7");
        Start();
        Arrive("Zoe12");
        ScolaUser parent = RegisterParent();
        (a_Operation == "login" ? Servers.Http.Faults : Servers.Game.Faults).Set(
            a_Operation,
            new() { ErrorCode = 99, Times = 1 }
        );
        // The fault is set only after Zoe12 and the parent have been dealt with, and lasts for one
        // request. It therefore hits the parent's login and spares Kofi7's.
        GameManager.Instance!.switchToUser(parent, true);
        Until(() => IsAtMainMenu);
        SignIn("Kofi7");
        Until(() => IsOnIsland);
        Pebbles = 4;
        LogOut();
        // No current user after the log out means no return to Zoe12, and the 4 found again below
        // means that saving was on in Kofi7's session.
        Assert.Null(ScolaServerManager.GetCurrentUser());
        SignIn("Kofi7");
        Until(() => IsOnIsland);
        Assert.Equal(4, Pebbles);
    }

    [Fact]
    public void InStudyModeRewardsWaitInTheLockBox()
    {
        // The account reply says that gameplay is false, and this is what the test relies on to
        // bring up study mode.
        Servers.Http.Faults.Set(
            "/user/show",
            new() { Reply = """{"timelimit":0,"social":true,"gameplay":false,"practice":false,"lock":false,"token":"x"}""" }
        );
        Start();
        Until(() => IsAtMainMenu);
        BecomeNewPlayer("Zoe12");
        Until(() => GameManager.Instance!.IsStudyModeEnabled);
        Assert.Contains("Study Mode", Said);
        QuizRewards rewards = new(a_Gold: 10);
        int Locked() => CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_LOCKBOX_GOLD);
        GameManager.Instance!.addRewards(rewards);
        // The same reward of 10 gold is given twice. In study mode it goes to the lock box, giving
        // 20 and 10; afterwards it goes to the child, giving 30 and 10. The box thus keeps its 10
        // when study mode ends.
        Assert.Equal((PRESENT, 10), (Pebbles, Locked()));
        GameManager.Instance.LeaveStudyMode();
        GameManager.Instance.addRewards(rewards);
        Assert.Equal((PRESENT + 10, 10), (Pebbles, Locked()));
    }

    [Fact]
    public void AParentHasNoIslandAndFindsTheWayOut()
    {
        Start();
        Until(() => IsAtMainMenu);
        SignIn(RegisterParent().userName);
        EnterParentsMenu();
        // Three more seconds in the parents' menu give a wrongly started island the time to load,
        // which the next assertion would catch.
        FrameLoop.Run(3);
        Assert.True(HelperFunctions.IsInMainMenuScene());
        Press("Log out");
        Until(() => IsAtMainMenu);
    }

    [Fact]
    public void TheInvasionsArePlannedOnTheWayInAndForgottenOnTheWayOut()
    {
        // The dates are offsets in days from the game's clock, written in round-trip format, so
        // the three invasions stay past, present and future whenever the test runs.
        static string Invasion(string a_Code, int a_FirstDay, int a_LastDay) =>
            $$"""
                {"_id":"1","code":"{{a_Code}}","skippable":true,"difficulty":1,"monsterType":[],"rewards":[],
                 "startDate":"{{Clock.Utc.AddDays(a_FirstDay):O}}","endDate":"{{Clock.Utc.AddDays(a_LastDay):O}}"}
                """;
        Servers.Http.Faults.Set(
            "/multiplayer/show",
            new() { Reply = $"[{Invasion("over", -3, -2)},{Invasion("now", -1, 1)},{Invasion("soon", 2, 3)}]" }
        );
        Start();
        Arrive("Zoe12");
        static (string?, bool) Next() =>
            (InvasionScheduler.GetNextInvasion()?.code, InvasionScheduler.IsInvasionActive(InvasionScheduler.GetNextInvasion()));
        // The invasion that is over is skipped. With the running one removed, the next is still
        // two days off and so not active. After the log out there is none, and IsInvasionActive
        // must accept null and answer false.
        Assert.Equal(("now", true), Next());
        InvasionScheduler.RemoveInvasion("now");
        Assert.Equal(("soon", false), Next());
        LogOut();
        Assert.Equal((null, false), Next());
    }

    [Fact]
    public void AVisitLeadsBackHome()
    {
        Start();
        Arrive("Kofi7");
        Pebbles = 8;
        string item = GameManager.Instance!.MyGameSaveGCID!;
        LogOut();
        using TrackedEvents tracked = new();
        // Tracking begins after Kofi7 has left, so the login event looked up here belongs to
        // Zoe12.
        Arrive("Zoe12");
        Assert.Contains("goldBalance", tracked.Parameters("loginManual"));
        Pebbles = 2;
        RemotePlayerVisitButton button = new SceneObject("Visit").Add<RemotePlayerVisitButton>();
        button.SetRemotePlayerGCIDHack(item, "Kofi7");
        button.OnEvent_Click();
        Until(() => IsOnIsland && !ServerSaveDataManager.IsInLocalPlayerInstance);
        // During a visit two islands are loaded: CurrentPlayerInstance holds the visited child's 8
        // pebbles, while Pebbles still reads the visitor's own 2. Mixing them up would pay or
        // charge the wrong child.
        Assert.Equal((8, 2), (CurrencyManager.CurrentPlayerInstance!.GetCurrency(PEBBLES), Pebbles));

        // The menu is out of reach during a visit and GoHome is out of reach at home, so each
        // place offers just the way that fits it.
        Assert.DoesNotContain(Scenes.FindAll<Button>(), a_Key => a_Key.Owner.Name == "Menu" && a_Key.EnabledAndActive);
        Press("GoHome");
        Until(() => IsOnIsland && ServerSaveDataManager.IsInLocalPlayerInstance);
        Assert.Equal("Kofi7", tracked.Parameters("visitGoHome")["friendId"]);
        Assert.Equal(2, CurrencyManager.CurrentPlayerInstance!.GetCurrency(PEBBLES));
        Assert.DoesNotContain(Scenes.FindAll<Button>(), a_Key => a_Key.Owner.Name == "GoHome" && a_Key.EnabledAndActive);
    }

    [Theory]
    [InlineData(Era.BronzeAge, "scAge02_BronzeAge")]
    [InlineData(Era.DynastyAge, "scAge03_DynastyAge")]
    [InlineData(Era.RenaissanceAge, "scAge04_RenaissanceAge")]
    public void TheLatestEraIsWhereAChildComesBack(Era a_Era, string a_Scene)
    {
        Start();
        Arrive("Zoe12");
        PlayerProgressManager.LocalPlayerInstance!.UnlockAge(a_Era);
        // The era is unlocked before it is loaded, and the call reports whether the journey was
        // accepted. After closing, the start has to pick this scene without being told.
        Assert.True(GameManager.Instance!.LoadIntoEraScene(a_Era));
        Until(() => Scenes.Current == a_Scene && IsOnIsland);
        Close();
        Start();
        Until(() => IsOnIsland);
        Assert.Equal(a_Scene, Scenes.Current);
    }

    [Theory]
    [InlineData(9, "See you this afternoon!")]
    [InlineData(15, "See you tomorrow!")]
    public void ThePlayLimitEndsHalfADayAndKeepsTheIsland(int a_Hour, string a_Farewell)
    {
        // The hour decides the farewell: at 9 the child is sent off until the afternoon, at 15
        // until tomorrow.
        TestClock.Set(new(2026, 6, 10, a_Hour, 0, 0));
        Start();
        Arrive("Zoe12");
        Pebbles = 3;
        ScolaServerManager.GetCurrentUser()!.settings!.timelimit = 1;
        // 400 steps of a quarter second make 100 seconds of play, enough to use up the limit of 1
        // set above. Small steps keep the play close to ordinary frames.
        for (int i = 0; i < 400; i++)
            FrameLoop.Step(.25f);
        FrameLoop.RunUntil(() => UIPopup_GenericPopup.Instance!.Active, 30);
        Assert.Contains("Play Limit Reached!", Said);
        Assert.Contains(a_Farewell, Said);

        // Nobody plays while the notice is open.
        ServerSaveDataManager island = ServerSaveDataManager.LocalPlayerInstance!;
        float played = island.AccountData.PlaySessionTime;
        // Another 50 seconds pass with the notice open, and the recorded play time must stay
        // exactly the same.
        for (int i = 0; i < 200; i++)
            FrameLoop.Step(.25f);
        Assert.Equal(played, island.AccountData.PlaySessionTime);

        // Another message pushes the notice aside. Answering it must bring the notice back, or the
        // child could go on playing past the limit.
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Hint", "Trees can be cut.", "Okay");
        Press("Okay");
        ExpectMessage("Play Limit Reached!", "Logout");
        Until(() => IsAtMainMenu);
        SignIn("Zoe12");
        Until(() => IsOnIsland);
        Assert.Equal(3, Pebbles);
    }

    [Fact]
    public void AfterHalfAnHourAwayTheGameBeginsAnewWithTheIslandSaved()
    {
        Start();
        Arrive("Zoe12");
        Pebbles = 4;
        Application.SetPaused(true);
        // The server's clock moves by 31 minutes while the game is paused, just over half an hour,
        // so the absence is noticed when play resumes.
        ServerClock.Offset += TimeSpan.FromMinutes(31);
        Application.SetPaused(false);
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        Assert.Equal(4, Pebbles);
    }

    [Theory]
    [InlineData(
        ServerManager.SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE,
        "This account has been logged in on another device."
    )]
    [InlineData(ServerManager.SERVER_ERROR_CODE_NO_ACTIVE_SESSION, "Your game session is no longer valid.")]
    public void ASessionThatIsOverIsToldAndBeginsAnew(int a_Code, string a_Text)
    {
        Start();
        Arrive("Zoe12");
        // The notice replaces whatever was open.
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Hint", "Trees can be cut.", "Okay");
        // The error text speaks of a wrong password on purpose. The notice has to be chosen by the
        // error code, so the child reads a_Text and not this message.
        Servers.Game.Faults.Set(
            "GAME_CONTENT_UPLOAD",
            new() { ErrorCode = a_Code, ErrorMessage = "The username or password is incorrect." }
        );
        Servers.Game.Faults.Set(
            "USER_LOGIN",
            new()
            {
                ErrorCode = a_Code,
                ErrorMessage = "The username or password is incorrect.",
                Times = 1,
            }
        );
        Pebbles = 9;
        ServerSaveDataManager.LocalPlayerInstance!.SaveImmediately(false);
        // A time scale of zero is the sign that the game has been stopped. The save requested just
        // above is what makes the server's refusal known.
        Assert.True(FrameLoop.RunUntil(() => Clock.Scale == 0, 20));
        FrameLoop.Run(1);
        Assert.Contains(a_Text, Said);
        Servers.Game.Faults.Clear();
        // The button is looked for below the popup only, since other panels may have a PanelClose
        // of their own. The faults are cleared first so that the new login can succeed.
        Press(UIPopup_GenericPopup.Instance.Owner.AllBelow<Button>().First(a_Button => a_Button.Owner.Name == "PanelClose"));
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
    }

    [Fact]
    public void ALostConnectionStopsTheGameUntilItBeginsAnew()
    {
        Start();
        Arrive("Zoe12");
        // Every operation fails, so the 9 pebbles cannot reach the server before the connection
        // returns. They must be kept and still be there when the game begins anew.
        Servers.Game.Faults.Set(Faults.EVERY_OPERATION, new() { ErrorCode = ServerManager.SERVER_ERROR_CODE_UNKNOWN });
        Pebbles = 9;
        ServerSaveDataManager.LocalPlayerInstance!.SaveImmediately(false);
        Assert.True(FrameLoop.RunUntil(() => Clock.Scale == 0, 20));
        FrameLoop.Run(2);
        Assert.Contains("Connection Lost", Said);

        // A later message replaces the notice's buttons, and its answer does nothing.
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Present", "For you", "Yay!");
        Servers.Game.Faults.Clear();
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        Assert.Equal(9, Pebbles);
    }

    [Fact]
    public void ALogOutWinsOverAnIslandThatLoadsAtTheSameTime()
    {
        Start();
        Arrive("Zoe12");
        GameManager session = GameManager.Instance!;
        LogoutButton.LogOut();
        // Loading is asked for again in each frame until the old GameManager is gone, so the two
        // collide at whichever frame is the worst. The session is held in a variable because
        // Instance may change meanwhile; 100 frames bound the loop.
        for (int frame = 0; frame < 100 && session.IsAlive(); frame++)
        {
            session.LoadIntoEraScene(a_UseTransitionIn: false);
            FrameLoop.Step();
        }
        Until(() => IsAtMainMenu);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ALostConnectionWhileTheMenuLoadsCanBeAnswered(bool a_HasSplashScreens)
    {
        // Setting the flag before the start makes the game take the path of a user switch, which
        // shows no splash screens.
        if (!a_HasSplashScreens)
            GameManager.isSwitchingUser = true;
        Start();
        Until(() => HelperFunctions.IsInMainMenuScene());
        FrameLoop.Step();
        ServerManager.Session!.ShowInternetConnectionLostNotification();
        // The loading screen is opened after the notice, the order in which it could cover the
        // button. Okay must be reachable all the same.
        UIPopup_LoadingScreen.Instance!.Open();
        Press("Okay");
        Until(() => IsAtMainMenu);
    }

    [Fact]
    public void ALoginThatEndsInANoticeLeavesAMenuThatWorks()
    {
        Start();
        Until(() => IsAtMainMenu);
        Servers.Game.Faults.Set("USER_LOGIN", new() { ErrorCode = ServerManager.SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE });
        BecomeNewPlayer("Zoe12");
        // The notice stops time during the login. The menu has to be usable again afterwards, so
        // time must not stay stopped.
        Until(() => Clock.Scale == 0);
        Until(() => IsAtMainMenu);
    }

    /// <summary>The window is closed at any moment of the login, and the next start reaches the island.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    [InlineData(25)]
    [InlineData(40)]
    [InlineData(70)]
    public void TheWindowCanBeClosedAtAnyMoment(int a_Frames)
    {
        Start();
        Arrive("Zoe12");
        Pebbles = 6;
        Close();
        Start();
        Until(() => MainMenuManager.IsLoginInProgress);
        // Frames are counted from the moment the login begins, each a thirtieth of a second: 1
        // closes the window almost at once, 70 after about 2.3 seconds.
        for (int i = 0; i < a_Frames; i++)
            FrameLoop.Run(1 / 30f);
        Close();
        Start();
        Until(() => IsOnIsland);
        Assert.Equal(6, Pebbles);
    }
}
