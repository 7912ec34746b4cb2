/*
 * Checks that players who share a computer keep their own islands, limits and logins, however the
 * one before them stopped. Most tests close the program in an awkward place, start it again and
 * enter as somebody else, then compare the player, her pebbles or the list of remembered users.
 * What happens at a start depends on that list and on who is still logged in: the game goes on to
 * an island, asks who is playing or greets a new player. The helpers at the end fill in the forms,
 * and a field of the class says whether story and tutorial are played.
 */
namespace Pobbles.Playthrough;

/// <summary>A mother, a father and two girls who take turns at one computer.</summary>
public sealed class FamilyTests : Computer
{
    const string MOTHER = "Maria77";
    const string FATHER = "Peter55";
    const string LENA = "Lena10";
    const string MIRA = "Mira66";

    /// <summary>
    /// Feeds both overrides below. It is set before the step that takes a player into the tutorial,
    /// and cleared before the next one who is to reach her island.
    /// </summary>
    bool m_IsInTutorial;

    protected override bool PlaysStory => m_IsInTutorial;
    protected override bool PlaysTutorial => m_IsInTutorial;

    /// <summary>
    /// Null while nobody is logged in.
    /// </summary>
    static string? Player => ScolaServerManager.GetCurrentUser()?.userName;

    /// <summary>
    /// One long day, in which each step depends on the ones before. The pebbles serve as a mark: 41
    /// and later 42 belong to Lena, and any other figure would mean that her island was lost or
    /// mixed up.
    /// </summary>
    [Fact]
    public void EverybodyFindsTheirOwnThingsWhereverTheLastPlayerStopped()
    {
        Start();
        Arrive(LENA);
        Pebbles = 41;
        // Lena is the only one remembered and still logged in, so the game opens her island
        // without asking. Once her mother has an account too, it asks who is playing.
        CloseAndStart();
        Until(() => IsOnIsland);

        // Her mother registers while Lena's session is still open, and links her.
        CloseAndStart();
        Until(() => IsOnIsland);
        RegisterMother();
        Press("Control panel");
        Press("TimeLimitDropdown");
        Press("15 minutes");
        // Waits until the limit has been taken over before the program closes. The same 15 minutes
        // end Lena's play further down.
        WaitFor(() => ControlPanelPopup.Instance!.SelectedChild!.settings!.timelimit == 15);

        // A window closed in the parents' area does not open it to a child.
        CloseAndStart();
        WaitFor(() => IsAtMainMenu);
        Press(MOTHER);
        WaitFor(() => Shows("What is your password?"));
        Press("Header_BackButton");
        WaitFor(() => IsAtMainMenu);
        EnterAs(LENA);
        Until(() => IsOnIsland);
        Assert.Equal(41, Pebbles);

        // Mira is in the tutorial, where the menu is locked.
        CloseAndStart();
        WaitFor(() => IsAtMainMenu);
        m_IsInTutorial = true;
        BecomeNewPlayer(MIRA);
        WaitFor(() => HelperFunctions.IsInAgeScene() && IsInDialogue);
        m_IsInTutorial = false;
        CloseAndStart();
        EnterAs(LENA);
        Until(() => IsOnIsland);
        Assert.Equal((LENA, 41), (Player, Pebbles));

        // Lena is in a quiz, while her island is being saved.
        Pebbles = 42;
        // Holds the upload back for half a second, so that the program closes around it. Finding
        // 42 and not 41 at Lena's next visit shows that the save got through.
        Servers.Game.Faults.Set("GAME_CONTENT_UPLOAD", new() { Delay = TimeSpan.FromSeconds(.5), Times = 1 });
        GameManager.Instance!.TrainFlimbo(Roster.SpawnNewFlimbo(Era.StoneAge)!);
        Press("StartButton");
        AnswerQuestion(true);
        // Mira stopped in the tutorial, so she must come back to it and not to an island.
        m_IsInTutorial = true;
        CloseAndStart();
        EnterAs(MIRA);
        WaitFor(() => HelperFunctions.IsInAgeScene() && IsInDialogue);
        Assert.Equal(MIRA, Player);
        m_IsInTutorial = false;

        // Lena visits a friend.
        CloseAndStart();
        EnterAs(LENA);
        Until(() => IsOnIsland);
        Assert.Equal(42, Pebbles);
        VisitFriend(Constants.FRIENDS_LIST_DEFAULT_FRIEND_USERNAME);

        // The father meets a child who is linked already.
        CloseAndStart();
        WaitFor(() => IsAtMainMenu);
        Press("NewPlayer");
        Press("With a grown-up");
        // Null, because the registration page is open already and no button leads to it.
        RegisterParent(null, FATHER);
        EnterParentsMenu();
        Press("Children");
        Press("Add a child");
        Press("ExistingChild");
        FrameLoop.Run(1);
        Type(LENA);
        Type("Password", Password);
        PressKey(Key.Enter);
        WaitFor(() => Said.Contains("Parents can use the same parent account together."));
        // A brace would be a placeholder in the message that no name has replaced.
        Assert.DoesNotContain("{", Said);
        Press("Okay");

        // The night has fallen over Lena's island.
        CloseAndStart();
        EnterAs(LENA);
        Until(() => IsOnIsland);
        Assert.Equal((LENA, 42), (Player, Pebbles));
        // Adds exactly the 15 minutes that the mother allowed, which brings up the message without
        // playing them.
        ServerSaveDataManager.LocalPlayerInstance!.AccountData.AddToSessionTime(15);
        HurryUntil(() => Said.Contains("Play Limit Reached!"));
        // The limit is Lena's own: Mira gets into her game right after it has struck.
        m_IsInTutorial = true;
        CloseAndStart();
        EnterAs(MIRA);
        WaitFor(() => HelperFunctions.IsInAgeScene() && IsInDialogue);
        m_IsInTutorial = false;

        // The limit ends with the link.
        CloseAndStart();
        EnterAs(MOTHER);
        EnterParentsMenu();
        Press("Children");
        Press("Unlink");
        ExpectMessage("keeps the island", "Yes");
        WaitFor(() => Shows("No children are linked"));
        CloseAndStart();
        EnterAs(LENA);
        Until(() => IsOnIsland);
        // Gives a limit that was still in force two seconds to strike before the check.
        FrameLoop.Run(2);
        Assert.Equal((LENA, 42, false), (Player, Pebbles, GameManager.Instance!.HasReachedPlayTimeLimit));
    }

    /// <summary>
    /// Mira is the only player known here, and Lena has no account yet when the program starts
    /// again.
    /// </summary>
    [Fact]
    public void ASisterCanBeginWhileTheOnlyPlayerIsInTheTutorial()
    {
        m_IsInTutorial = true;
        Start();
        WaitFor(() => IsAtMainMenu);
        BecomeNewPlayer(MIRA);
        WaitFor(() => HelperFunctions.IsInAgeScene() && IsInDialogue);
        m_IsInTutorial = false;
        CloseAndStart();
        Arrive(LENA);
        Assert.Equal(LENA, Player);
    }

    /// <summary>
    /// The game returns from the parents' area to the child without asking for her password, so it
    /// must cope with the one it held being out of date.
    /// </summary>
    [Fact]
    public void AChildGetsBackToTheIslandAfterTheParentHasChangedItsPassword()
    {
        Start();
        Arrive(LENA);
        RegisterMother();
        Press("Children");
        Press("Edit profile");
        Press("ChangePassword");
        FrameLoop.Run(1);
        Type("UpdatePassword_Current", Password);
        Type("UpdatePassword_New", "another1");
        Press("Save");
        ExpectMessage("Password successfully updated", "Yay!");
        // Closes one panel after another until the parents' menu with its button is reached.
        while (FindButton("Log out") == null)
        {
            Press("PanelClose");
            FrameLoop.Run(1);
        }
        Press("Log out");
        // An error message ends the wait as well, so that the assertion reports it at once and the
        // wait does not run out.
        WaitFor(() => IsOnIsland || Said.Contains("Error"));
        Assert.Equal((LENA, true), (Player, IsOnIsland));
    }

    [Fact]
    public void WhoeverDeclinesToBeRememberedIsForgottenWhenTheProgramCloses()
    {
        Register(MIRA);
        Start();
        Arrive(LENA);
        LogOut();
        Press("Log in");
        LogInByName(MIRA, false);
        Until(() => IsOnIsland);

        // A restart while the program runs keeps the guest, but does not list her.
        GameResetter.RestartGame();
        // The menu is awaited first, because the island that was open before the restart could
        // satisfy the second wait too early.
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        Assert.Equal((MIRA, LENA), (Player, Assert.Single(Remembered)));

        // The guest is gone after a real close. Lena had logged out, so her card asks for the
        // password.
        CloseAndStart();
        EnterAs(LENA);
        Until(() => IsOnIsland);
        LogOut();
        Press("Log in");
        LogInByName(MIRA, true);
        Until(() => IsOnIsland);

        // Removing everybody from the list also closes the island of the child who was still logged in.
        CloseAndStart();
        WaitFor(() => IsAtMainMenu);
        // The order counts: Mira, who logged in last, comes first.
        Assert.Equal([MIRA, LENA], Remembered);
        Press("Log in");
        Press("Header_BackButton");
        Press("I am somebody else");
        // Two users are listed, so the count goes to 1 and then to 0. Each removal has to finish
        // before the next button is pressed.
        foreach (int left in new[] { 1, 0 })
        {
            Press("DeleteButtonNode");
            ExpectMessage("remove this user", "Yes");
            WaitFor(() => Remembered.Length == left);
        }
        CloseAndStart();
        WaitFor(() => Shows("Yes, I am new!"));
        // Nobody should be let in, and that takes a while to show: a login that started by itself
        // would have five seconds to finish.
        FrameLoop.Run(5);
        Assert.Null(Player);
        Assert.Empty(Remembered);

        Press("I have played before");
        LogInByName(LENA, false);
        Until(() => IsOnIsland);
        Assert.Empty(Remembered);
    }

    [Fact]
    public void AParentWhoDeclinesToBeRememberedLeavesNoCard()
    {
        Start();
        Arrive(LENA);
        // Makes the account directly, so that the login form is the first place where the game
        // meets the mother.
        LearningFamily.RegisterParent(MOTHER);
        Press("Menu");
        Press("Parents");
        Press("ExistingParent");
        LogInByName(MOTHER, false);
        Press("Confirm And Link Child");
        ExpectMessage("You are now linked", "Login Parent");
        EnterParentsMenu();
        Press("Log out");
        Until(() => IsOnIsland);
        Assert.Equal((LENA, LENA), (Player, Assert.Single(Remembered)));

        CloseAndStart();
        Until(() => IsOnIsland);
        // The box keeps its last answer, which was no. The first round leaves it, so she is not
        // remembered; the second flips it to yes; the third flips it back to no and her card goes
        // again.
        foreach ((bool keepsAnswer, bool isRemembered) in new[] { (true, false), (false, true), (false, false) })
        {
            Press("Menu");
            Press("Parents");
            LogInByName(null, keepsAnswer);
            EnterParentsMenu();
            Assert.Equal(isRemembered, Remembered.Contains(MOTHER));
            Press("Log out");
            Until(() => IsOnIsland);
        }
    }

    /// <summary>
    /// Lena has logged out and Mira has not when the program closes, which decides at the end whose
    /// card opens without a password.
    /// </summary>
    [Fact]
    public void AForgottenPasswordLocksNobodyOut()
    {
        Start();
        Arrive(LENA);
        LogOut();
        Arrive(MIRA);
        CloseAndStart();
        WaitFor(() => IsAtMainMenu);
        Press("Log in");
        Type("UserName", MIRA);
        Press("I forgot my password");
        Press("Header_BackButton");
        FrameLoop.Run(1);
        // The name that was typed must survive the trip to the other page and back.
        Assert.Equal(MIRA, Scenes.Find<LoginForm>()!.UserName);
        Press("I forgot my password");
        Press("Help me");
        WaitFor(() => Shows("how much is"));
        string question = Scenes.FindAll<Text>().First(a_Text => a_Text.Value.Contains("how much is")).Value;
        // Splitting at the question mark too lets the last number be read. Of the words, those
        // that are whole numbers remain, so a question with 6 and 7 is answered with 42. The two
        // factors must be the first numbers in the text.
        int[] factors = [.. question.Split(' ', '?').Where(a_Word => int.TryParse(a_Word, out _)).Select(int.Parse)];
        Type("NewPassword_Answer", $"{factors[0] * factors[1]}");
        Type("NewPassword_Password", "another1");
        Press("Use this one");
        ExpectMessage("Your new password is ready", "Okay");
        Press("PanelClose");

        // She was still logged in, so her card opens without the new password.
        WaitFor(() => IsAtMainMenu);
        Press(MIRA);
        Until(() => IsOnIsland);
        Assert.Equal(MIRA, Player);
    }

    static string[] Remembered => [.. UIPopup_UserLogin.RememberedUsers.Select(a_User => a_User.userName)];

    /// <summary>Fills in the login form. Null keeps the name that is there, and true the answer to "Remember me".</summary>
    void LogInByName(string? a_Name, bool a_KeepsAnswer)
    {
        WaitFor(() => FindButton("RememberMe") != null);
        if (a_Name != null)
            Type("UserName", a_Name);
        Type("Password", Password);
        // A press flips the box, so false means the opposite of what the form shows, not a fixed
        // answer.
        if (!a_KeepsAnswer)
            Press("RememberMe");
        Press("Log in");
    }

    /// <summary>Links the child who is playing to her mother's new account, and enters it.</summary>
    void RegisterMother()
    {
        Press("Menu");
        Press("Parents");
        RegisterParent("NewParent", MOTHER);
        Press("Confirm And Link Child");
        ExpectMessage("You are now linked", "Login Parent");
        EnterParentsMenu();
    }

    void CloseAndStart()
    {
        Close();
        Start();
    }

    /// <summary>Answers "Who is playing?", and types the password.</summary>
    void EnterAs(string a_Name)
    {
        // Needs a card with this name, and a player who is asked for her password. One who is
        // still logged in gets to her island without it.
        WaitFor(() => IsAtMainMenu);
        Press(a_Name);
        WaitFor(() => Shows("What is your password?"));
        Type("Password", Password);
        Press("Submit");
    }

    /// <summary>
    /// A null button means that the page is open. It ends with Done and leaves linking or the
    /// parents' menu to the caller.
    /// </summary>
    void RegisterParent(string? a_Button, string a_Name)
    {
        if (a_Button != null)
            Press(a_Button);
        Type("RegisterNewParentUser_UserName", a_Name);
        Press("RegisterNewParentUser_AcceptTerms");
        Press("Go on");
        Press("Create an account");
        Type("NewParentForm_Email", $"{a_Name}@home.family");
        Type("NewParentForm_Password", Password);
        Press("Done");
    }

    [Fact]
    public void AChildWhoseAccountIsGoneDoesNotStopTheOthers()
    {
        Start();
        Arrive(LENA);
        // Puts a card on this computer for an account that the server does not have.
        ScolaServerManager.SaveUserToValueStore(new("gone", MIRA, "", "", "", ScolaUserType.child));
        CloseAndStart();
        WaitFor(() => IsAtMainMenu);
        Press(MIRA);
        Type("Password", Password);
        Press("Submit");
        WaitFor(() => Shows($"Nobody here is called {MIRA}."));
        Press("Header_BackButton");
        WaitFor(() => IsAtMainMenu);
        // Lena was still logged in, so the failed attempt on the other card must not cost her the
        // session: no password is typed.
        Press(LENA);
        Until(() => IsOnIsland);

        // Registering again replaces the card.
        CloseAndStart();
        Arrive(MIRA);
        CloseAndStart();
        WaitFor(() => IsAtMainMenu);
        // One card for Mira, not two: the new account has taken the place of the old card.
        Assert.Equal([MIRA, LENA], Remembered);
    }

    [Fact]
    public void SistersWhoBecomeFriendsHearOfItAndSeeNewPicturesAtOnce()
    {
        Register(MIRA);
        StartOnIsland(LENA);
        SwitchTo(MIRA);
        SearchForFriend(LENA);
        PressInRow(LENA, "AddFriend");
        Press("Yes Please!");
        // The request has to be confirmed and the input free again before the players change.
        WaitFor(() => Shows("Request sent") && InputWorks);
        SwitchTo(LENA);
        Press("Friends");
        Press("Requests");
        PressInRow(MIRA, "Accept");
        WaitFor(() => Shows("When someone asks"));
        CloseLastPopup();

        SwitchTo(MIRA);
        Press("Friends");
        Press("Requests");
        WaitFor(() => Shows("is your friend now") && Shows("Hooray!"));
        PressInRow(LENA, "Accept");
        WaitFor(() => Shows("When someone asks"));
        // Lena's picture before she chooses another, for comparison with the one below.
        Assert.Equal(AvatarPictures.Find("Avatar.Child.14"), PictureAmongLikes(LENA));
        CloseLastPopup();

        SwitchTo(LENA);
        Press("Menu");
        Press("My profile");
        Press("New picture");
        WaitFor(() => Rows<UIAvatarSelectionItem>().Length > 10);
        FrameLoop.Run(.5f);
        string avatar = Rows<UIAvatarSelectionItem>()[10].AvatarID;
        Press(Rows<UIAvatarSelectionItem>()[10].Get<Button>()!);
        ExpectMessage("Profile Updated!", "Okay");
        CloseLastPopup();
        Press("Friends");
        // First Lena sees her own new picture, then Mira sees it on hers, each in a list that was
        // opened after the change.
        Assert.Equal(AvatarPictures.Find(avatar), PictureAmongLikes(LENA));
        CloseLastPopup();
        SwitchTo(MIRA);
        Press("Friends");
        Assert.Equal(AvatarPictures.Find(avatar), PictureAmongLikes(LENA));
    }

    Texture PictureAmongLikes(string a_Name)
    {
        Press("Likes");
        // Looks the row up anew at each call, so that the last line reads the row that stands
        // there after the second in which its picture can load.
        PlayerRow? Row() => Rows<PlayerRow>().FirstOrDefault(a_Row => a_Row.PlayerName == a_Name);
        WaitFor(() => Row() != null);
        FrameLoop.Run(1);
        return Row()!.Owner.Below<ScolaAvatarHelper>()!.Owner.Below<RawImage>()!.Texture!;
    }
}
