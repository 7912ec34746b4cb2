/*
 * Plays the parents' side: the first visit, adding and editing children, reports, limits, topics,
 * visits to a child's island and the gate of points to hold. Many tests call MeetFamily, which
 * fills the server with a family that has already played and signs the parent in; the others build
 * up their accounts step by step. Several set a limit as the parent, log out and sign in as the
 * child to see it at work. Faults are set just before the request that they are to hit, and
 * settings are awaited, since they are answered by the server.
 */
using System.Numerics;

namespace Pobbles.Playthrough;

public sealed class ParentTests : Computer
{
    const string PARENT = "Maria77";

    static ScolaUser User => ScolaServerManager.GetCurrentUser()!;
    /// <summary>
    /// Reads the current list whenever it is enumerated. The children must have loaded, which
    /// EnterParentsMenu waits for.
    /// </summary>
    static IEnumerable<string> Children => User.children!.Select(a_Child => a_Child.userName);

    [Fact]
    public void TheFirstVisitExplainsTheMenuAndShowsTheTips()
    {
        Start();
        Until(() => IsAtMainMenu);
        LearningFamily.RegisterParent(PARENT);
        SignIn(PARENT);
        WaitFor(() => Shows("Professor Zuv"));
        EnterParentsMenu();
        Press("Tips");
        // The tip's picture arrives later than its page, so the test waits for the texture.
        WaitFor(() => Scenes.Find<UIChildAds>()!.Owner.Find<RawImage>("LoadedImage")!.Texture != null);
        Press("PanelClose");

        LogOutParent();
        SignIn(PARENT);
        // Does not use EnterParentsMenu here, because that would tap an introduction away. The
        // second that follows gives one the time to appear before its absence is checked.
        WaitFor(() => FindButton("Log out") != null);
        FrameLoop.Run(1);
        Assert.Null(FindButton("Advance"));
    }

    [Fact]
    public void AParentAddsLinksEditsAndUnlinksChildren()
    {
        // Has to exist on the server before the parent can link it by name below.
        Register("Zoe12");
        Start();
        Until(() => IsAtMainMenu);
        LearningFamily.RegisterParent(PARENT);
        SignInParent();
        // With no child linked, both pages must answer with a message instead of opening.
        Press("Control panel");
        ExpectMessage("No children are linked", "Okay");
        Press("Topics");
        ExpectMessage("Oops!", "Okay");

        Press("My profile");
        Press("New picture");
        WaitFor(() => Rows<UIAvatarSelectionItem>().Length > 0);
        FrameLoop.Run(.5f);
        string avatar = Rows<UIAvatarSelectionItem>()[0].AvatarID;
        Press(Rows<UIAvatarSelectionItem>()[0].Get<Button>()!);
        ExpectMessage("Profile Updated!", "Okay");
        Assert.Equal(avatar, User.profile!.avatar);

        Press("Children");
        Press("Add a child");
        Press("NewChild");
        FrameLoop.Run(1);
        Type("NewChildForm_UserName", "Felix");
        Type("NewChildForm_Password", Password);
        Choose("NewChildForm_GradeDropdown", 2);
        Press("NewChildForm_SubmitButton");
        ExpectMessage("Registration Success!", "Okay");
        Assert.Contains("Felix", ScolaServerManager.GetAllLocalUsersFromValueStore().Select(a_User => a_User.userName));

        Press("Add a child");
        // Covers the parent's own name, a child who is linked already and one who can be linked.
        // The last also becomes the selected child.
        LinkExisting(PARENT, "You cannot add yourself!");
        LinkExisting("Felix", "already linked");
        LinkExisting("Zoe12", "Child added");
        Assert.Equal(["Felix", "Zoe12"], Children);
        Assert.Equal("Zoe12", ChildrenPopup.Instance!.SelectedChild!.userName);

        // A picture that needs a level can be put back.
        ChildrenPopup.Instance.SelectedChild.profile!.avatar = "Avatar.Child.2";
        foreach (string childsAvatar in new[] { "Avatar.Child.12", "Avatar.Child.2" })
        {
            Press("Edit profile");
            Press("New picture");
            WaitFor(() => Rows<UIAvatarSelectionItem>().Length > 0);
            FrameLoop.Run(.5f);
            Press(Rows<UIAvatarSelectionItem>().Single(a_Tile => a_Tile.AvatarID == childsAvatar).Get<Button>()!);
            ExpectMessage("successfully updated", "Okay");
            // The card on the login page must follow the parent's edit, not just the profile.
            Assert.Equal(childsAvatar, UIPopup_UserLogin.RememberedUsers.Single(a_User => a_User.userName == "Zoe12").avatarURL);
        }
        Press("Edit profile");
        Press("ChangeGrade");
        // Choices count from zero, so 3 is the "Grade 4" that is awaited below.
        Choose("UpdateGrade_GradeDropdown", 3);
        Press("Save");
        ExpectMessage("Confirm Change Grade", "Confirm");
        ExpectMessage("Grade Changed", "Yay!");
        Press("ChangeName");
        FrameLoop.Run(1);
        Type("Anna");
        Press("Save");
        ExpectMessage("successfully updated", "Okay");
        WaitFor(() => FindButton("Unlink") != null && Shows("Anna") && Shows("Grade 4"));
        Press("Unlink");
        Press("Yes");
        // With Zoe12 gone the selection passes to Felix. It can be null in between, hence the
        // question mark.
        WaitFor(() => ChildrenPopup.Instance.SelectedChild?.userName == "Felix");
        Press("Unlink");
        // The request goes out with the confirmation, so the fault is set between the two presses.
        // Felix must still be linked afterwards.
        FailHttpOnce("pcreldelete");
        Press("Yes");
        ExpectMessage("Error unlinking child", "Okay");
        Assert.Equal(["Felix"], Children);
    }

    [Fact]
    public void AfterAMonthOfPlayAParentLinksReadsTheFiguresAndSetsLimitsThatHold()
    {
        // One quiz for each entry, with that many wrong answers, five in all. The restarts lie
        // eight days apart, so no two quizzes fall within the same seven days.
        int[] mistakesByWeek = [2, 0, 2, 1, 0];
        StartOnIsland();
        // The ID outlasts the restarts; StartTraining finds the creature by it each time.
        string pupil = Roster.SpawnNewFlimbo(Era.StoneAge)!.FlimboUpgradable.EntityUniqueID;
        List<string> topics = [];
        int asked = 0;
        foreach (int mistakes in mistakesByWeek)
        {
            Restart(TimeSpan.FromDays(8));
            topics.Add(StartTraining(pupil));
            asked += PlayQuiz(mistakes);
            Press("Claim");
            Until(() => IsOnIsland);
        }

        Press("Menu");
        Press("Parents");
        Press("NewParent");
        Type("RegisterNewParentUser_UserName", PARENT);
        Press("RegisterNewParentUser_AcceptTerms");
        Press("Go on");
        Press("Create an account");
        FrameLoop.Run(1);
        Type("maria@home.net");
        // The password field is found by its masking, as neither field is addressed by name here.
        Interface.Focus = Scenes.FindAll<TextField>().First(a_Field => a_Field.Mask);
        Type(Password);
        Press("Done");
        Press("Confirm And Link Child");
        ExpectMessage("You are now linked", "Login Parent");

        EnterParentsMenu();
        Press("Reports");
        // The pages must agree with what was really played. With 24 questions and 5 mistakes, 19
        // are right, and 1900 / 24 is cut to 79%.
        int right = asked - mistakesByWeek.Sum();
        (string Tab, string Figure)[] pages =
        [
            ("Time", topics[0]),
            ("Questions", $"{right * 100 / asked}% right"),
            ("Totals", $"{right} of {asked} right"),
            ("Overview", "Not started"),
            ("Progress", topics[^1]),
        ];
        foreach ((string tab, string figure) in pages)
        {
            Press(tab);
            WaitFor(() => Shows(figure), a_What: $"'{figure}' under {tab}");
        }
        Press("PanelClose");

        Press("Control panel");
        // The first choice is a quarter of an hour, which the 16 minutes at the end exceed.
        Choose("TimeLimitDropdown", 0);
        Press("Topics");
        WaitFor(() => FindButton("OnButton") != null);
        // Exactly one row may be marked as the topic that the child is learning now. Its name is
        // kept, since the next quiz must avoid it.
        DashboardTopicInfo current = Scenes
            .FindAll<DashboardTopicInfo>()
            .Single(a_Row => a_Row.Owner.Find("CurrentActiveImage")!.Active);
        string switchedOff = current.Owner.Find("NameText")!.Get<Text>()!.Value;
        FrameLoop.Run(.5f);
        Press(current.Owner.Find("OnButton")!.Get<Button>()!);
        WaitFor(() => FindButton("OffButton") != null);
        Press("CloseButtonParent");
        Press("Log out");

        Until(() => IsOnIsland);
        Assert.NotEqual(switchedOff, StartTraining(pupil));
        PlayQuiz();
        Press("Claim");
        Until(() => IsOnIsland);
        // Neither window may offer the topic that was switched off, nor the mixed one.
        foreach (
            Action open in (Action[])[ActivitiesPopup.Instance!.OpenAtLearnWindow, ActivitiesPopup.Instance!.OpenAtTopicalWindow]
        )
        {
            open();
            WaitFor(() => Rows<ActivitiesPopupLearningActivitiesUIElement>().Length > 0);
            Assert.False(Shows(switchedOff) || Shows("A bit of everything"));
        }
        CloseLastPopup();
        PlayMinutes(16);
        ExpectMessage("Play Limit Reached!", "Logout");
    }

    /// <summary>Returns the topic of the quiz.</summary>
    string StartTraining(string a_Creature)
    {
        // Leaves the quiz at its start button, so the caller has to play it.
        GameManager.Instance!.TrainFlimbo(Roster.GetFlimbo(a_Creature)!);
        WaitFor(() => FindButton("StartButton") != null);
        return Content.CurrentContent!.topicDesc;
    }

    [Fact]
    public void TheKeyboardKeepsItsPlaceAndNeverReachesWhatIsCovered()
    {
        MeetFamily();
        TabTo("Help");
        PressKey(Key.Enter);
        // Ten presses go round the help page, and the focus must stay inside it each time, though
        // the menu lies beneath.
        for (int press = 0; press < 10; press++)
        {
            PressKey(Key.Tab);
            Assert.NotNull(Interface.Focus!.Owner.Above<HelpOverlayHelper>());
        }
        PressKey(Key.Escape);
        TabTo("Control panel");
        PressKey(Key.Enter);
        TabTo("SocialSwitch");
        PressKey(Key.Space);
        WaitFor(() => ControlPanelPopup.Instance!.SelectedChild!.settings is { social: false });
        TabTo("Topics");
        PressKey(Key.Enter);

        // Every topic, down to those that need scrolling.
        TabTo("OnButton");
        foreach (DashboardTopicInfo row in Rows<DashboardTopicInfo>())
        {
            PressKey(Key.Enter);
            Control off = row.Owner.Find("OffButton")!.Get<Button>()!;
            // Switching a topic off swaps its button, and the focus must pass to the new one. The
            // look at the middle of the button shows that the row has been scrolled into view and
            // that nothing covers it.
            WaitFor(() => Interface.Focus == off && Interface.ControlAt(off.Owner.Rect!.ScreenCentre) == off);
            PressKey(Key.Down);
        }
        Assert.True(Shows("cannot train any Pobble"));
        PressKey(Key.Escape);
        TabTo("Reports");
        PressKey(Key.Enter);
        TabTo("Questions");
        PressKey(Key.Enter);
        WaitFor(() => Shows("100% right"));
    }

    void TabTo(string a_Control)
    {
        WaitFor(() => FindButton(a_Control) != null, a_What: a_Control);
        FrameLoop.Run(.5f);
        // Finds the control again after each press. The bound turns a focus that goes round in
        // circles into a failure that names the control.
        for (int press = 0; Interface.Focus != FindButton(a_Control); press++)
        {
            Assert.True(press < 40, $"Tab does not reach {a_Control}.");
            PressKey(Key.Tab);
        }
    }

    /// <summary>
    /// Gives each child something different, then plays as Mira and as Benjamin. Lena stays as she
    /// was, to show that Mira's limit did not spread.
    /// </summary>
    [Fact]
    public void TheChildMeetsTheLimitsThatTheParentHasSet()
    {
        MeetFamily();
        Press("Control panel");
        ChooseChild("Mira");
        Choose("TimeLimitDropdown", 0);
        // The value of the enum serves as the place in the list, so the two have to keep the same
        // order.
        Choose("QuizModeDropdown", (int)EQuizType.Quiz);
        Press("SocialSwitch");
        ChooseChild("Lena");
        Assert.Equal("Unlimited", List("TimeLimitDropdown").ChosenText);
        ChooseChild("Benjamin");
        Press("StudyModeSwitch");
        // Study mode takes the choice of quiz away, so its list must lock.
        WaitFor(() => !List("QuizModeDropdown").Interactable);
        LogOutParent();

        SignInAsMira();
        Assert.Equal((false, true), (SocialAccess.IsAllowed, User.settings!.QuizMode));
        // The limit is 15 minutes: nothing may show after 14, and 2 more go past it.
        PlayMinutes(14);
        Assert.False(UIPopup_GenericPopup.Instance!.Active);
        PlayMinutes(2);
        ExpectMessage("Play Limit Reached!", "Logout");
        Until(() => IsAtMainMenu);
        SignIn("Benjamin");
        Until(() => GameManager.Instance!.IsStudyModeEnabled);
        // Set before Continue, so that study mode opens without its learning journey. The second
        // message is the child's way out to the main menu.
        Servers.Http.Faults.Set("/learningjourney/show", new() { HttpStatus = 404 });
        ExpectMessage("You are about to start study mode", "Continue");
        WaitFor(() => ScolaContentManager.Instance!.IsOpen());
        ExpectMessage("Error", "Okay");
        ExpectMessage("Error", "Log out");
        Until(() => IsAtMainMenu);
    }

    /// <summary>
    /// Each row names a request, the list that sends it and the choice to make. The fault is bound
    /// to the selected child's ID, so the child must be there before it is set.
    /// </summary>
    [Theory]
    [InlineData("/user/timelimit", "TimeLimitDropdown", 1)]
    [InlineData("/user/practice", "QuizModeDropdown", 1)]
    public void ARefusedChangeIsTakenBack(string a_Request, string a_List, int a_Choice)
    {
        MeetFamily();
        Press("Control panel");
        WaitFor(() => FindButton(a_List) != null);
        string before = List(a_List).ChosenText;
        FailHttpOnce($"{a_Request}/{ControlPanelPopup.Instance!.SelectedChild!.id}");
        Choose(a_List, a_Choice);
        ExpectMessage("Error occurred while trying to change", "Okay");
        Assert.Equal(before, List(a_List).ChosenText);
    }

    [Fact]
    public void ChildrenWhoseDetailsFailedToLoadWorkOnEveryScreen()
    {
        MeetFamily();
        FailHttpOnce("childlist");
        UIParentalMenu.Instance!.LoadChildrenList(null);
        WaitFor(() => Shows("could not be loaded"));
        // Now the list arrives but the details do not. The children are shown all the same, and
        // each screen has to work with what there is.
        FailHttpOnce("/user/show");
        Press("Try again");
        ExpectMessage("Error getting child", "Okay");

        Press("Children");
        Press("Control panel");
        Press("SocialSwitch");
        WaitFor(() => ControlPanelPopup.Instance!.SelectedChild!.settings is { social: false });
        Press("Topics");
        Press("Subtopics");
    }

    [Fact]
    public void ATopicIsSwitchedOffForTheChosenChildAlone()
    {
        MeetFamily();
        Press("Topics");
        ChooseChild("Mira");
        Press("OnButton");
        Press("Subtopics");
        // Switching the topic off must reach all its subtopics: no button that says on may remain.
        WaitFor(() => FindButton("OffButton") != null && FindButton("OnButton") == null);
        Press("Results");
        Assert.Null(FindButton("Email"));
        Press("BackButtonParent");
        Press("BackButtonParent");
        ChooseChild("Lena");
        WaitFor(() => FindButton("OnButton") != null);
        // Lena's topics must be as they were, without a single one switched off.
        Assert.Null(FindButton("OffButton"));
    }

    [Fact]
    public void AParentLooksAtAnIslandWithoutChangingIt()
    {
        MeetFamily();
        LogOutParent();
        SignInAsMira();
        Pebbles = 100;
        UnlockBuilding("StrawHut");
        Build("StrawHut");
        Roster.SpawnNewFlimbo(Era.StoneAge);
        // Set after the building and the new creature, so that exactly 77 can be expected once the
        // parent has tapped on everything.
        Pebbles = 77;
        // Read while Mira is playing, since the fault below needs the ID of her island during the
        // parent's session.
        string island = GameManager.Instance!.MyGameSaveGCID!;
        LogOut();
        SignInParent();

        Press("Children");
        ChooseChild("Mira");
        // Three visits: the search fails, then the island arrives damaged, then it opens. Each
        // fault lasts for one request and so does not touch the next visit.
        Servers.Game.Faults.Set("FRIEND_SEARCH", new() { ErrorCode = 99, Times = 1 });
        Visit();
        ExpectMessage("Unable to load your child's island", "Close");
        Servers.Http.Faults.Set($"/gamecontent/{island}/content", new() { Reply = "damaged", Times = 1 });
        Visit();
        ExpectMessage("Unable to load your child's island", "Close");
        Visit();
        WaitFor(() => FindButton("GoHome") != null);
        Assert.Equal("Mira", UIPlayerProgressHUD.Instance!.KQUserName);
        Assert.Null(FindButton("Like"));
        Assert.Null(FindButton("CurrencyPlusButton"));
        Assert.Empty(Scenes.FindAll<UICurrencyDisplayObject>());
        TapEverythingButHome();
        Press("GoHome");

        Press("Children");
        ChooseChild("Lena");
        Visit();
        WaitFor(() => FindButton("GoHome") != null);
        // Name and picture must be Lena's now, with nothing left from the visit to Mira.
        Assert.Equal("Lena", UIPlayerProgressHUD.Instance!.KQUserName);
        RawImage avatar = UIPlayerProgressHUD.Instance.Owner.Below<ScolaAvatarHelper>()!.Owner.Below<RawImage>()!;
        WaitFor(() => avatar.Texture == AvatarPictures.Find("Avatar.Child.11"));
        Press("GoHome");
        LogOutParent();
        SignInAsMira();
        Assert.Equal(77, Pebbles);

        void Visit()
        {
            Press("Visit island");
            Press("Okay");
        }
    }

    void TapEverythingButHome()
    {
        PassTime(TimeSpan.FromMinutes(2));
        Control home = FindButton("GoHome")!;
        IEnumerable<SceneObject> things = Scenes.FindAll<GameEntity>().Select(a_Thing => a_Thing.Owner);
        // All points are worked out before the first tap: the middle of each control, and each
        // thing of the island as the camera sees it.
        Vector2[] pixels =
        [
            .. Scenes.FindAll<Control>().Select(a_Control => a_Control.Owner.Rect!.ScreenCentre),
            .. things.Select(a_Thing => Camera.Main!.WorldToScreen(a_Thing.Position)).Select(a_At => new Vector2(a_At.X, a_At.Y)),
        ];
        // The button that leads home is left out, because it would end the visit. What lies on top
        // is looked up just before each tap.
        foreach (Vector2 pixel in pixels.Where(a_Pixel => Interface.ControlAt(a_Pixel) != home))
        {
            Tap(pixel);
            FrameLoop.Run(.2f);
            Assert.False(
                UIManager.Instance!.StackOccupied,
                $"A tap on {Interface.Hovered?.Owner.Path} at {pixel} opened a screen. {Said}"
            );
        }
    }

    /// <summary>
    /// The time needed lies between 2.7 and 3.2 seconds. Holding too briefly reports nothing;
    /// closing the gate then reports false, and the second gate reports true.
    /// </summary>
    [Fact]
    public void TheGateOpensOnlyAfterEveryPointWasHeldLongEnough()
    {
        StartOnIsland();
        List<bool> results = [];
        UIPopup_UserAccessGateway gate = Templates.Make<UIPopup_UserAccessGateway>();
        gate.Open(results.Add, true);
        HoldEveryPoint(2.7f);
        Press("Header_CloseButtonNode");
        WaitFor(() => !gate.Active);
        gate.Open(results.Add, false);
        HoldEveryPoint(3.2f);
        WaitFor(() => !gate.Active);
        Assert.Equal([false, true], results);
    }

    /// <summary>
    /// The points are held one after the other, so each is released before the next. Without a
    /// penalty the gate still opens; with a reset it gives no result; with failure it reports false
    /// once.
    /// </summary>
    [Theory]
    [InlineData(false, false, new[] { true })]
    [InlineData(true, false, new bool[0])]
    [InlineData(false, true, new[] { false })]
    public void AStrictGateIsNotPassedOnePointAtATime(bool a_Resets, bool a_Fails, bool[] a_Expected)
    {
        StartOnIsland();
        // The name differs for each row, so no row uses the template of another.
        string name = $"Gate{a_Resets}{a_Fails}";
        Templates.Define(
            name,
            $"""
            <Canvas>
              <UserAccessGatewayItem_HoldPoints place="fill" pointCountConstraint="2 2"
                pointHoldFailureCausesReset="{a_Resets}" pointHoldFailureCausesAccessFailure="{a_Fails}">
                <Object name="PointPositionsList" place="fill"> <Object place="400 300 140 150"/> <Object place="600 300 140 150"/> </Object>
              </UserAccessGatewayItem_HoldPoints>
            </Canvas>
            """
        );
        List<bool> results = [];
        Assert.True(Templates.Make(name).Below<UserAccessGatewayItem_HoldPoints>()!.Activate(results.Add));
        HoldEveryPoint(3.2f);
        // Waits on, so that a late or a second result would show in the list.
        FrameLoop.Run(4);
        Assert.Equal(a_Expected, results);
    }

    static void HoldEveryPoint(float a_Seconds)
    {
        FrameLoop.Run(1);
        // The list is drawn up before the first hold, as the gate may close during the last one.
        foreach (UserAccessGateway_PointHoldItem point in Scenes.FindAll<UserAccessGateway_PointHoldItem>().ToList())
        {
            Input.MoveTo(point.Owner.Rect!.ScreenCentre);
            Input.Press();
            FrameLoop.Run(a_Seconds);
            Input.Release();
            // One frame lets the release count before the pointer moves to the next point.
            FrameLoop.Run(FRAME);
        }
    }

    /// <summary>In long frames, which wait for the servers so that no request seems to time out.</summary>
    static void PlayMinutes(int a_Minutes)
    {
        // The end is fixed once, from the clock at the start, so the last frame can run a little
        // past it.
        for (double end = Clock.Real + a_Minutes * 60; Clock.Real < end; )
        {
            MainThread.WaitForBackgroundWork(Clock.LONGEST_FRAME);
            FrameLoop.Step(Clock.LONGEST_FRAME);
        }
    }

    void MeetFamily()
    {
        Start();
        Until(() => IsAtMainMenu);
        // Has to run before the sign-in, which needs the parent's account. The tests find Mira,
        // Lena and Benjamin among the children.
        new LearningFamily(Servers.Http.Address).Learn();
        SignInParent();
    }

    void SignInParent()
    {
        Until(() => IsAtMainMenu);
        SignIn(PARENT);
        EnterParentsMenu();
    }

    /// <summary>Signs in the child who has learned last week, and accepts the gift for it.</summary>
    void SignInAsMira()
    {
        SignIn("Mira");
        // The island alone is not enough: a gift still unclaimed keeps the wait going. An empty
        // entry counts as claimed.
        Until(() =>
            IsOnIsland && ScolaServerManager.GetCurrentUser()!.gifts!.All(a_Gift => a_Gift?.status != ScolaGift.STATUS_UNCLAIMED)
        );
    }

    void LogOutParent()
    {
        // The control panel can still be open from the last step, and is closed before the menu's
        // button is pressed. Without one the pattern fails and nothing is closed.
        if (ControlPanelPopup.Instance is { Active: true })
            Press("PanelClose");
        Press("Log out");
        Until(() => IsAtMainMenu);
    }

    /// <summary>
    /// The page for adding a child must be open. It stays usable after the message, so calls can
    /// follow one another.
    /// </summary>
    void LinkExisting(string a_Name, string a_Message)
    {
        Press("ExistingChild");
        FrameLoop.Run(1);
        Type(a_Name);
        Type("Password", Password);
        PressKey(Key.Enter);
        ExpectMessage(a_Message, "Okay");
    }

    static DropDown List(string a_Name) => Scenes.FindAll<DropDown>(true).First(a_List => a_List.Owner.Name == a_Name);

    void ChooseChild(string a_Name)
    {
        Press("Dropdown");
        Press(a_Name);
        FrameLoop.Run(1);
    }

    void Choose(string a_List, int a_Choice)
    {
        Press(a_List);
        // Turns the place in the list, counted from zero, into the text that is pressed. A place
        // past the end throws.
        Press(List(a_List).Choices[a_Choice]);
    }
}
