/*
 * Plays two children in turn on one computer, with the servers between them, through friend
 * requests, visits, likes and help with a building. BecomeFriends comes first in most of these
 * stories and leaves Ben signed in; AskAnnForHelp then sends his request, and HelpBen answers it
 * once SwitchTo has brought Ann in. Faults set on the servers make requests fail, and the tests
 * check that nothing is lost, doubled or left hanging. The remaining tests cover the friends list,
 * the default friend, the parent's switch and the inbox.
 */
namespace Pobbles.Playthrough;

public sealed class FriendsTests : Computer
{
    const string ANN = "AnnLee";
    const string BEN = "BenFox";
    /// <summary>
    /// This friend is in a new child's list without any request, so tests that need just one friend
    /// do not call BecomeFriends.
    /// </summary>
    const string CLEO = Constants.FRIENDS_LIST_DEFAULT_FRIEND_USERNAME;

    /// <summary>
    /// Read by both FailOnce and Repeat, so it must be set before the steps that are to fail, and
    /// not changed between the two calls.
    /// </summary>
    bool m_RequestsFail;

    /// <summary>
    /// Arms one failure for the next request of this kind and does nothing in a run without
    /// failures. The request after it succeeds, so a step needs at most one repetition.
    /// </summary>
    void FailOnce(string a_Operation)
    {
        if (m_RequestsFail)
            Servers.Game.Faults.Set(a_Operation, new() { ErrorCode = 99, Times = 1 });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TwoChildrenBecomeFriendsVisitLikeAndBuildASchool(bool a_RequestsFail)
    {
        m_RequestsFail = a_RequestsFail;
        BecomeFriends();
        LikeAnnsIsland();
        GameEntity_Building school = AskAnnForHelp();
        // The request is out but unanswered, so the school cannot be completed yet.
        Assert.False(Buildings.CanCompleteCollaborativeBuildEvent(school));

        SwitchTo(ANN);
        // With failures on, Ben tapped the like button twice, yet one vote must arrive.
        Assert.Equal(1, GameManager.Instance!.CurrentGameContentItem!.votes);
        HelpBen();

        SwitchTo(BEN);
        OpenInbox("From friends");
        PressInRow(ANN, "AcceptButton");
        CloseLastPopup();
        Restart();
        // The game was started anew, so the school has to be looked up again; the earlier object
        // belongs to the closed game.
        school = BuildingNamed("School");
        TapBuilding(school);
        Press("Build!");
        WaitFor(() => IsOnIsland);
        ConfirmBuilding(school);
        OpenInbox("From friends");
        // HelpBen waits for the same text after its request is answered, so here it shows that
        // Ann's answer is used up.
        WaitFor(() => Shows("When a friend needs help"));
    }

    void BecomeFriends()
    {
        StartOnIsland(BEN);
        Register(ANN);
        SwitchTo(ANN);
        FailOnce("FRIEND_SEARCH");
        if (m_RequestsFail)
            Servers.Http.Faults.Set("search", new() { HttpStatus = 500, Times = 1 });
        // Part of the name in small letters must be enough to find BenFox.
        SearchForFriend("benf");
        // One failure was set on the game server and one on the web server, so the message appears
        // twice before the search works.
        for (int failures = m_RequestsFail ? 2 : 0; failures > 0; failures--)
        {
            WaitFor(() => Shows("the search didn't work"));
            Press("Search");
        }
        FailOnce("FRIEND_ADD");
        Repeat(() =>
        {
            PressInRow(BEN, "AddFriend");
            Press("Yes Please!");
        });
        WaitFor(() => Shows("Request sent") && InputWorks);

        SwitchTo(BEN);
        WaitFor(() => Scenes.FindAll<Image>().Any(a_Image => a_Image.Owner.Name == "FriendsAlert"));
        PassTime(TimeSpan.FromSeconds(5));
        // Three failures are armed before the screen opens, but only the approval is repeated
        // below. The list has to appear without another tap even though its requests fail.
        FailOnce("FRIEND_REQUESTS");
        FailOnce("USER_GET_PROFILE");
        FailOnce("FRIEND_APPROVE");
        Press("Friends");
        Press("Requests");
        Repeat(() => PressInRow(ANN, "Accept"));
        WaitFor(() => Shows("When someone asks"));
        CloseLastPopup();
    }

    /// <summary>Does the step, and does it again if its request was made to fail.</summary>
    void Repeat(Action a_Step)
    {
        a_Step();
        if (m_RequestsFail)
            a_Step();
    }

    void LikeAnnsIsland()
    {
        // The visit below is tapped once, so the game itself has to get over this failure and the
        // one of the download.
        FailOnce("GAME_CONTENT_GET");
        if (m_RequestsFail)
        {
            string save = FriendsListManager.Instance!.GetFriendWithKQUserName(ANN)!.GameContentItem!.contentUrl!;
            // The fault is set by path, so the host and the query of the download address are
            // dropped.
            string path = new Uri(ServerManager.GetProperDownloadURL(save)).AbsolutePath;
            Servers.Http.Faults.Set(path, new() { HttpStatus = 500, Times = 1 });
        }
        VisitFriend(ANN);
        RawImage avatar = UIPlayerProgressHUD.Instance!.Owner.Below<ScolaAvatarHelper>()!.Owner.Below<RawImage>()!;
        Until(() => avatar.Texture == AvatarPictures.Find("Avatar.Child.14"));
        FailOnce("GAME_CONTENT_RATE");
        Repeat(() =>
        {
            Press("Like");
            Assert.True(Shows("AnnLee's Island"));
            Press("LikeButton");
        });
        // Opened again after the like, the window must offer the button for an island that is
        // already liked.
        Press("Like");
        Press("AlreadyLikedButton");
        ReturnHome();
    }

    GameEntity_Building AskAnnForHelp()
    {
        UnlockBuilding("School");
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.StoneAge.Currency(), 200, true);
        GameEntity_Building school = PlaceBuilding("School");
        // No step is repeated for this failure: the record has to be sent again by itself, or Ann
        // will find no request.
        FailOnce("GAME_SUBMIT");
        AskAnnForHelp(school);
        TapBuilding(school);
        // While the answer is awaited, a tap on the school must explain the wait and not let it be
        // built.
        WaitFor(() => Shows("Not so fast"));
        CloseLastPopup();
        return school;
    }

    /// <summary>
    /// Asks for a building that already stands, so a test can ask again on a later day without
    /// placing a second school.
    /// </summary>
    void AskAnnForHelp(GameEntity_Building a_Building)
    {
        TapBuilding(a_Building);
        Press("Ask friends");
        PressInRow(ANN, "OverlayButton");
        Press("Send");
        Press("Okay");
        WaitFor(() => IsOnIsland);
    }

    /// <summary>
    /// Needs Ann signed in, with exactly one unanswered request from Ben.
    /// </summary>
    void HelpBen()
    {
        // Each minute's fetch lists the unanswered record again.
        FrameLoop.Run(2 * MessagingManager.MESSAGE_QUEUE_CHECK_AND_SEND_TICK_IN_SECONDS + 5);
        Assert.Single(Scenes.FindAll<UIGameNotificationTab>(true));
        FailOnce("GAME_LIST");
        Press("Menu");
        Press("Inbox");
        // No tab is chosen first, so the inbox has to open where the request is listed.
        PressInRow(BEN, "AcceptButton");
        FailOnce("GAME_SUBMIT");
        Press("From friends");
        WaitFor(() => Shows("When a friend needs help"));
        CloseLastPopup();
        // The answer may have been sent twice, but it counts as one help.
        Assert.Equal(1, BadgesManager.LocalPlayerInstance!.GetProgressForBadge(BadgesManager.BADGE_ID_HELP_FRIENDS));
    }

    [Fact]
    public void ARequestForHelpThatFailedIsSentOnceAfterTheWindowWasClosed()
    {
        BecomeFriends();
        // Without Times the failure lasts until Clear, so nothing gets through before the game is
        // closed.
        Servers.Game.Faults.Set("GAME_SUBMIT", new() { ErrorCode = 99 });
        AskAnnForHelp();
        Close();
        Servers.Game.Faults.Clear();
        // Restart would close the game a second time, and the faults had to be cleared between
        // closing and starting.
        StartAs(BEN);
        FrameLoop.Run(2);
        // The record went out during the two seconds before, and another start must not send it
        // again.
        Restart();

        SwitchTo(ANN);
        OpenInbox("From friends");
        WaitFor(() => Rows<UIGameNotificationTab>().Length > 0);
        // The wait above ends at the first row, and this catches a second one.
        Assert.Single(Rows<UIGameNotificationTab>());
    }

    [Fact]
    public void ChildrenWhoPlayOnDifferentDaysCanHelpEachOther()
    {
        BecomeFriends();
        // The server stores the request, but the game does not hear of it and sends it again.
        Servers.Game.Faults.Set("GAME_SUBMIT", new() { CutConnection = true, Times = 1 });
        AskAnnForHelp();
        WaitForTheNextDay();
        // The request is now made a second time for the same school, and HelpBen still insists on
        // a single tab.
        AskAnnForHelp(BuildingNamed("School"));
        WaitForTheNextDay();

        SwitchTo(ANN);
        // A new day brings announcements, which have to be answered before the menu can be used.
        SettleOnIsland();
        HelpBen();
        WaitForTheNextDay();

        SwitchTo(BEN);
        SettleOnIsland();
        OpenInbox("From friends");
        PressInRow(ANN, "AcceptButton");
        WaitFor(() => Buildings.CanCompleteCollaborativeBuildEvent(BuildingNamed("School")));
    }

    void WaitForTheNextDay() => Restart(TimeSpan.FromDays(1));

    [Fact]
    public void ARecordThatTheServerAlwaysRefusesIsGivenUp()
    {
        BecomeFriends();
        Servers.Game.Faults.Set("GAME_SUBMIT", new() { ErrorCode = 99 });
        AskAnnForHelp();
        // Six ticks leave room for more attempts than the four expected below, so a record that is
        // never given up would show in the count.
        FrameLoop.Run(6 * MessagingManager.MESSAGE_QUEUE_CHECK_AND_SEND_TICK_IN_SECONDS);
        Assert.True(MessageOutbox.Instance!.IsEmpty);
        Assert.Equal(4, Lines.Count(a_Line => a_Line.Contains("GameSubmit response failed")));
    }

    [Fact]
    public void ChildrenWhoAskEachOtherByKeyboardAreFriendsAtOnce()
    {
        Register(ANN);
        StartOnIsland(BEN);
        SwitchTo(ANN);
        // Ann's request stays unanswered. Ben then asks her in turn and never taps Accept, so his
        // own request has to complete the friendship.
        AskByKeyboard(BEN);
        WaitFor(() => Shows("Request sent") && InputWorks);
        SwitchTo(BEN);
        AskByKeyboard(ANN);
        WaitFor(() => Shows("Already your friend") && !FriendsListManager.Instance!.AreAnyPendingRequestsAvailable);
        FrameLoop.Run(1);
        PressKey(Key.Escape);
        WaitFor(() => IsOnIsland);
    }

    void AskByKeyboard(string a_Name)
    {
        Press("Friends");
        FrameLoop.Run(1);
        // No field is named, so the search field must have the focus as soon as the screen is
        // open.
        Type(a_Name);
        PressKey(Key.Enter);
        WaitFor(() => Shows("Plays Pobbles"));
        PressByKeyboard("Add Friend");
        PressByKeyboard("Yes Please!");
    }

    void PressByKeyboard(string a_Label)
    {
        FrameLoop.Run(1);
        // The limit turns a button that Tab never reaches into a failed assertion instead of an
        // endless loop.
        for (int tabs = 0; tabs < 20 && Interface.Focus != FindButton(a_Label); tabs++)
            PressKey(Key.Tab);
        Assert.Same(FindButton(a_Label), Interface.Focus);
        PressKey(Key.Enter);
    }

    [Fact]
    public void ARemovedFriendComesBackOnlyIfTheServerRefuses()
    {
        BecomeFriends();
        // Set after BecomeFriends, so the friendship is made without failures and the removal
        // alone meets one.
        m_RequestsFail = true;
        FailOnce("FRIEND_UPDATE");
        Press("Friends");
        Press("My friends");
        Repeat(() =>
        {
            PressInRow(ANN, "RemoveFriendNode");
            Press("I am sure");
            // Leaves time for the refusal to arrive, because the second round can only tap Ann's
            // row if it has come back.
            FrameLoop.Run(1.5f);
        });
        WaitFor(() => FriendsListManager.Instance!.GetFriendWithKQUserName(ANN) == null);
        Assert.Equal([CLEO], Rows<UIFriendListResultItem>().Select(a_Row => a_Row.PlayerName));
    }

    [Fact]
    public void CallersShareOneLoadAndAFailedLoadIsNotCached()
    {
        StartOnIsland();
        FriendsListManager manager = FriendsListManager.Instance!;
        // Lets the loading that belongs to the start finish, so the failure below hits the load
        // that this test asks for.
        WaitFor(() => manager.FriendRequestsList != null);
        List<List<SingleFriendData>> lists = [];
        Servers.Game.Faults.Set("GAME_CONTENT_GET", new() { ErrorCode = 99, Times = 1 });
        manager.GetFriendsList(lists.Add, a_ForceUpdate: true);
        // Asks without forcing while the first load is under way, and must get that load's result.
        // Each answer adds one list, so two are expected.
        manager.GetFriendsList(lists.Add);
        WaitFor(() => lists.Count == 2);
        Assert.All(lists, Assert.Empty);
        // The callers got empty lists, but the friend known from before must not be forgotten.
        Assert.NotNull(manager.GetFriendWithKQUserName(CLEO));

        // Not forced, so it brings Cleo only if the empty result of the failed load was not kept.
        manager.GetFriendsList(lists.Add);
        WaitFor(() => lists.Count == 3);
        SingleFriendData cleo = Assert.Single(lists[2]);
        Assert.NotEmpty(cleo.GameContentBytes!);

        VisitFriend(CLEO);
        PlayerProgressManager visited = ServerSaveDataManager.RemotePlayerInstance!.Manager<PlayerProgressManager>()!;
        // The level shown in the list must equal the one that the visited island works out for
        // itself.
        Assert.Equal(visited.CurrentPlayerLevelCumulative, cleo.PlayerLevel);
    }

    [Fact]
    public void AVisitToADamagedIslandEndsAtHomeWithAnExplanation()
    {
        StartOnIsland();
        Press("Friends");
        Press("My friends");
        // The address to damage contains the island's ID, which is known only once the list has
        // loaded.
        WaitFor(() => FriendsListManager.Instance!.GetFriendWithKQUserName(CLEO) != null);
        string? island = FriendsListManager.Instance!.GetFriendWithKQUserName(CLEO)!.GameContentID;
        Servers.Http.Faults.Set($"/gamecontent/{island}/content", new() { Reply = "damaged" });
        PressInRow(CLEO, "VisitFriendButton");
        WaitFor(() => Said.Contains("This island cannot be opened"));
        Press("Okay");
        WaitFor(() => IsOnIsland);
        Assert.True(ServerSaveDataManager.IsInLocalPlayerInstance);
    }

    [Fact]
    public void TheParentsSwitchClosesTheFriendsScreen()
    {
        StartOnIsland();
        // Set directly on the signed-in user, so it takes effect without a new login.
        ScolaServerManager.GetCurrentUser()!.settings!.social = false;
        Press("Friends");
        Assert.Contains("Feature Disabled", Said);
        Assert.False(SocialPopup.Instance!.Active);
        Until(() => IsOnIsland);
    }

    [Fact]
    public void CleoHelpsAtOnceWhileAnAnswerIsAwaitedAndWithoutSocialFeatures()
    {
        BecomeFriends();
        GameEntity_Building school = AskAnnForHelp();
        ScolaServerManager.GetCurrentUser()!.settings!.social = false;
        TapBuilding(school);
        // Ann's request is still open, and Cleo must be available all the same.
        Press("Ask Cleo");
        Press("Okay");
        Press("Build!");
        WaitFor(() => school.UpgradeComponent.IsUpgrading);

        // The friend's answer comes too late, and changes nothing.
        SwitchTo(ANN);
        HelpBen();
        SwitchTo(BEN);
        OpenInbox("From friends");
        PressInRow(ANN, "AcceptButton");
        CloseLastPopup();
        // No collaboration may be left over from Ann's late answer, or the school could be offered
        // for completion again.
        Assert.Empty(Buildings.CollaborationsData);
        Assert.True(BuildingNamed("School").UpgradeComponent.IsUpgrading);
    }

    [Fact]
    public void AFriendWhoRefusesCanBeAskedAgainUnlessTheParentForbidsIt()
    {
        BecomeFriends();
        AskAnnForHelp();
        SwitchTo(ANN);
        OpenInbox("From friends");
        PressInRow(BEN, "IgnoreButton");
        CloseLastPopup();
        Assert.Equal(0, BadgesManager.LocalPlayerInstance!.GetProgressForBadge(BadgesManager.BADGE_ID_HELP_FRIENDS));

        SwitchTo(BEN);
        // One minute beyond the waiting time, so that Ann can be asked again and the parent's
        // switch is what stops the request.
        PassTime(TimeSpan.FromMinutes(Constants.COLLABORATION_REQUEST_COOLDOWN_MINUTES + 1));
        ScolaServerManager.GetCurrentUser()!.settings!.social = false;
        TapBuilding(BuildingNamed("School"));
        Press("Ask friends");
        PressInRow(ANN, "OverlayButton");
        Press("Send");
        Assert.Contains("to access this feature", Said);
        Press("Okay");
        // The same window stays usable after the refusal, and Cleo's help makes the school ready
        // to build with the switch still off.
        PressInRow(CLEO, "OverlayButton");
        Press("Send");
        Press("Okay");
        WaitFor(() => FindButton("Build!") != null);
    }

    [Theory]
    [InlineData("CleoPobble")]
    [InlineData("cleoflimbo")]
    public void TheDefaultFriendsNamesCannotBeRegistered(string a_Name)
    {
        ScolaServerResponse? response = null;
        string password = ScolaServerManager.Encrypt(Password);
        // Called directly because Register asserts success, while here the refusal is what counts.
        ScolaServerManager.RegisterChildUserViaQuentaConnect(
            a_Name,
            password,
            "1",
            null,
            (_, a_Response) => response = a_Response
        );
        WaitFor(() => response != null);
        Assert.Contains("taken", response!.Error);
    }

    [Fact]
    public void ReadingTheWelcomeMessageClearsTheAlertForGood()
    {
        StartOnIsland();
        WaitFor(() => UIPopup_GameNotifications.Instance!.HasAlert);
        Servers.Http.Faults.Set("/user/message/show", new() { HttpStatus = 500, Times = 2 });
        OpenInbox("News and tips");
        // The path holds the user's ID, so a child must be signed in. It is set before the tap, so
        // that the tap's request is the one that fails.
        Servers.Http.Faults.Set(
            $"/user/message/{ScolaServerManager.GetCurrentUser()!.id}",
            new() { HttpStatus = 500, Times = 1 }
        );
        Press("Header");
        Assert.True(Shows("Train your Pobbles"));
        WaitFor(() => Lines.Any(a_Line => a_Line.Contains("set Notification")));
        Press("Header");
        CloseLastPopup();
        WaitFor(() => !UIPopup_GameNotifications.Instance!.HasAlert);

        DeviceIDRegister.OnPushNotificationReceivedEvent(new("Hello", "A push message", "server", null));
        Restart();
        OpenInbox("News and tips");
        // One row is the welcome message and the other the push message, which has to outlast the
        // restart.
        WaitFor(() => Rows<UIFeedbackReplyTab>().Length == 2);
        Assert.True(Shows("Hello"));
        Assert.False(UIPopup_GameNotifications.Instance!.HasAlert);
    }
}
