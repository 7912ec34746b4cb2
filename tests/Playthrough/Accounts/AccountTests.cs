/*
 * Plays through the account pages as a child and as a parent: registering, linking, editing the
 * profile, and the messages for refused or failed requests. Each test starts the game through the
 * base class, presses buttons by name and waits for the popup that answers. A fault has to be set
 * before the press that sends its request. The outcome is then read from the current user, in some
 * tests after a restart, so that what was stored is checked as well as what was shown.
 */
namespace Pobbles.Playthrough;

public sealed class AccountTests : Computer
{
    const string PARENT = "Maria77";

    /// <summary>
    /// Looked up on each use, so after a login or a restart it gives the new user rather than a
    /// stale object.
    /// </summary>
    static ScolaUser User => ScolaServerManager.GetCurrentUser()!;
    static UIPopup_AccountManagement Popup => UIPopup_AccountManagement.Instance!;

    void OpenAccount()
    {
        Press("Menu");
        Press("My profile");
    }

    /// <summary>
    /// The first text goes to whatever has the focus, so the page must have set it within the
    /// second that is waited. The second goes to the first field still empty, which is why the
    /// first text must not be empty.
    /// </summary>
    void TypeTwo(string a_Button, string a_First, string a_Second)
    {
        Press(a_Button);
        FrameLoop.Run(1);
        Type(a_First);
        Interface.Focus = Scenes.FindAll<TextField>().First(a_Field => a_Field.Text == "");
        Type(a_Second);
    }

    /// <summary>
    /// Zoe12, the player that StartOnIsland brings, registers the parent. BenFox has to exist on
    /// the server beforehand, as he signs in later to link the same account.
    /// </summary>
    [Fact]
    public void AChildLinksANewParentToLogOutAndASiblingLinksTheSameOne()
    {
        Register("BenFox");
        StartOnIsland();
        Press("Menu");
        Assert.True(IsLogOutLocked);
        Press("Leave");
        ExpectMessage("Log Out Disabled", "Yes");
        Press("NewParent");
        // Goes back and opens the page again, so the form is also shown to work on a second visit.
        Press("Header_BackButton");
        Press("NewParent");
        Type("RegisterNewParentUser_UserName", PARENT);
        Assert.Contains(Folders.UserData + "/Servers", PageNamedBy("Privacy statement"));
        Press("RegisterNewParentUser_AcceptTerms");
        Press("Go on");
        TypeTwo("Create an account", "maria@home.net", Password);
        Press("Done");
        // The popup must be up before the next check, since a text that has not come yet would
        // pass it.
        WaitFor(() => UIPopup_GenericPopup.Instance!.Active);
        Assert.DoesNotContain("mail", Said);
        Press("Confirm And Link Child");
        ExpectMessage("You are now linked", "Okay");
        Assert.Equal(("Zoe12", PARENT), (User.userName, User.Parent!.userName));
        Press("Menu");
        Assert.False(Shows("Link a parent"));
        Assert.False(IsLogOutLocked);
        Press("Leave");
        ExpectMessage("Log Out?", "Yes");
        Until(() => IsAtMainMenu);

        SignIn("BenFox");
        Until(() => IsOnIsland);
        Press("Menu");
        Press("Parents");
        LogInAs("Zoe12");
        ExpectMessage("Not A Parent", "Okay");
        LogInAs(PARENT);
        // The link request fails once: the child must stay without a parent, and the login is
        // repeated before the second try.
        FailHttpOnce("parentchildrel");
        Press("Confirm And Link Child");
        ExpectMessage("Linking Failed!", "Okay");
        Assert.Null(User.Parent);
        LogInAs(PARENT);
        Press("Confirm And Link Child");
        ExpectMessage("You are now linked", "Login Parent");
        EnterParentsMenu();
        Press("Log out");
        Until(() => IsOnIsland);
        Assert.Equal(("BenFox", PARENT), (User.userName, User.Parent!.userName));

        // A parent's name must not turn up when a child searches for friends.
        SearchForFriend(PARENT);
        WaitFor(() => Shows("couldn't find anyone"));
        CloseLastPopup();
        OpenAccount();
        Press("Parent login");
        FrameLoop.Run(1);
        Type("Password", Password);
        PressKey(Key.Enter);
        EnterParentsMenu();

        // A parent's own changes need a fresh token, and so the right password.
        User.SetPassword(ScolaServerManager.Encrypt("outdated1"));
        Popup.Open();
        TypeTwo("ChangeName", "Maria", "Fox");
        Press("Save");
        ExpectMessage("Session Expired", "Okay");
        FrameLoop.Run(1);
        // After the password the waiting change goes through by itself: the name is not typed
        // again, yet "Maria Fox" shows at the end.
        Type("EnterPassword_PasswordInputField", Password);
        Press("Okay");
        ExpectMessage("Maria77's profile was successfully updated!", "Okay");
        WaitFor(() => Shows("Maria Fox"));
    }

    static bool IsLogOutLocked => Scenes.Find<LogoutButton>()!.Owner.Find("Lock")!.Active;

    /// <summary>Reads the page at the address that the player is told if there is no browser.</summary>
    string PageNamedBy(string a_Button)
    {
        // The opener that is put in for one press notes the address and then fails as if there
        // were no browser. It runs within Press, so the address is known when the old opener is
        // put back and the message is awaited.
        string address = "";
        Action<string> browser = Application.Opener;
        Application.Opener = a_Address =>
        {
            address = a_Address;
            throw new FileNotFoundException("No browser");
        };
        Press(a_Button);
        Application.Opener = browser;
        ExpectMessage(address, "Okay");
        using HttpClient client = new();
        // Blocks until the page has come. An error status throws, and so fails the test.
        return client.GetStringAsync(address).Result;
    }

    void LogInAs(string a_Name)
    {
        TypeTwo("ExistingParent", a_Name, Password);
        PressKey(Key.Enter);
    }

    /// <summary>
    /// Makes every change in one session and compares after the restart, where the values come from
    /// what was stored.
    /// </summary>
    [Fact]
    public void EveryChangeSurvivesARestart()
    {
        StartOnIsland();
        OpenAccount();
        TypeTwo("ChangeEmail", "zoe@home.net", "zoe@home.net");
        Press("Save");
        ExpectMessage("Email Changed", "Yay!");
        TypeTwo("ChangeName", "Zoe", "Lee");
        Press("Save");
        ExpectMessage("Profile Updated!", "Okay");
        ChooseGrade();
        ExpectMessage("Grade Changed", "Yay!");
        TypeTwo("ChangePassword", Password, "better123");
        Press("Save");
        ExpectMessage("Password Changed", "Yay!");

        Press("New picture");
        // Needs at least eleven tiles, because the second serves as the locked picture and the
        // eleventh as the free one.
        WaitFor(() => Rows<UIAvatarSelectionItem>().Length > 10);
        FrameLoop.Run(.5f);
        UIAvatarSelectionItem[] tiles = Rows<UIAvatarSelectionItem>();
        Assert.Equal(["Avatar.Child.1", "Avatar.Child.2"], tiles.Take(2).Select(a_Tile => a_Tile.AvatarID));
        Press(tiles[1].Get<Button>()!);
        ExpectMessage("Avatar locked!", "Okay");
        FrameLoop.Run(1);
        string avatar = tiles[10].AvatarID;
        Press(tiles[10].Get<Button>()!);
        ExpectMessage("Profile Updated!", "Okay");

        Restart();
        Assert.Equal(("Zoe Lee", "3", avatar), (User.profile!.fullName, User.profile.gradeID, User.profile.avatar));
        Assert.Equal("zoe@home.net", User.email);
        Assert.Equal(ScolaServerManager.Encrypt("better123"), User.password);
    }

    /// <summary>
    /// Stops after the confirmation, because the callers expect different answers: a success, a
    /// failed request or a refusal.
    /// </summary>
    void ChooseGrade()
    {
        Press("ChangeGrade");
        Press("UpdateGrade_GradeDropdown");
        Press("Grade 3");
        Press("Save");
        ExpectMessage("Confirm Change Grade", "Confirm");
    }

    [Fact]
    public void FailedAndRefusedChangesSaySoAndChangeNothing()
    {
        StartOnIsland();
        // Set before the account opens, as opening it sends this request.
        FailHttpOnce("parent");
        OpenAccount();
        ExpectMessage("Error getting parent", "Okay");
        FailHttpOnce("changegrade");
        ChooseGrade();
        ExpectMessage("Request Failure", "Okay");
        // With three dollar signs, three braces insert the ID and single ones stay part of the
        // JSON. The reply arrives without an HTTP error but says "false", so the player must see
        // its own message, not the one for a failed request.
        string refusal =
            $$$"""{"results":{"user_id":"{{{User.id}}}","status":"false","message":"None left","grade_changes_left":"0"}}""";
        Servers.Http.Faults.Set("changegrade", new() { Reply = refusal });
        ChooseGrade();
        ExpectMessage("None left", "Okay");
        TypeTwo("ChangePassword", "wrong1234", "better123");
        Press("Save");
        ExpectMessage("Unable to change your password", "Okay");
        // Both the check of the address and the change itself fail, and the player gets one
        // message for them.
        FailHttpOnce("pcheckemailvalid");
        FailHttpOnce("changeemail");
        TypeTwo("ChangeEmail", "zoe@home.net", "zoe@home.net");
        Press("Save");
        ExpectMessage("Unable to change your email", "Okay");
        FailHttpOnce("/system/avatar/list");
        Press("New picture");
        WaitFor(() => Shows("No avatars available"));
        Press("Header_BackButton");

        FailHttpOnce("update");
        // Either way out asks before it drops the edits. Cancel keeps them, so that Save still has
        // a name to send and meets the fault set above.
        TypeTwo("ChangeName", "Zoe", "Lee");
        Press("PanelClose");
        ExpectMessage("Discard Changes?", "Cancel");
        Press("Header_BackButton");
        ExpectMessage("Discard Changes?", "Cancel");
        Press("Save");
        ExpectMessage("Unable to update your profile", "Okay");
        CloseLastPopup();
        // These are the values of a new account, so nothing of the failed changes has stuck.
        Assert.Equal(("", "1", ""), (User.profile!.fullName, User.profile.gradeID, User.email));
        Assert.Equal(ScolaServerManager.Encrypt(Password), User.password);
    }

    /// <summary>
    /// Close follows Open with no frame between them. The window must still come up, and the
    /// callback must wait for Save and then get the user exactly once.
    /// </summary>
    [Fact]
    public void ACloseDuringTheOpeningKeepsTheUserAndTheCallback()
    {
        StartOnIsland();
        List<ScolaUser> returned = [];
        Popup.OpenAtUpdateProfileWindow(User, returned.Add, "Your name");
        Popup.Close();
        WaitFor(() => Shows("Your name"));
        Assert.Empty(returned);
        Press("Save");
        WaitFor(() => IsOnIsland);
        Assert.Equal([User], returned);
    }

    [Fact]
    public void TheInvitationToLinkAParentComesOnceADay()
    {
        StartOnIsland();
        OpenAccount();
        Press("Link parent");
        Press("Header_BackButton");
        CloseLastPopup();
        Press("Menu");
        Press("Link a parent");
        CloseLastPopup();
        Press("Menu");
        Assert.False(Shows("Link a parent"));
        // A day later the invitation is due again; before that, the menu had stopped showing it
        // after one look.
        Restart(TimeSpan.FromDays(1));
        Press("Menu");
        Press("Link a parent");
        Press("AcceptInvitation");
        Assert.True(Shows("Please fetch a grown-up!"));
    }

    [Fact]
    public void TheOlderEditorKeepsItsEditsAfterAFailureAndGuardsAnIncompleteProfile()
    {
        StartOnIsland();
        // Without a grade the profile is incomplete, so closing the editor asks first.
        User.SetGradeID("");
        Templates.Make<ProfilePopup>().Open();
        Press("PanelClose");
        ExpectMessage("Confirm Exit", "Cancel");
        // The field drops the space and the digit: "Zo 3e" is saved as "Zoe". The second Save
        // sends the same text with nothing typed again, which shows that the failure kept the
        // edits.
        TypeTwo("Edit", "Zo 3e", "Lee");
        FailHttpOnce("update");
        Press("Save");
        ExpectMessage("Error", "Okay");
        Assert.Equal("", User.profile!.fullName);
        Press("Save");
        Press("Done");
        WaitFor(() => IsOnIsland);
        Assert.Equal(("Zoe Lee", "1"), (User.profile.fullName, User.profile.gradeID));
    }
}
