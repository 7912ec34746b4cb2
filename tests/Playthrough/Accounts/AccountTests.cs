namespace Pobbles.Playthrough;

public sealed class AccountTests : Computer
{
    const string PARENT = "Maria77";

    static ScolaUser User => ScolaServerManager.GetCurrentUser()!;
    static UIPopup_AccountManagement Popup => UIPopup_AccountManagement.Instance!;

    void OpenAccount()
    {
        Press("Menu");
        Press("My account");
    }

    void Expect(string a_Text, string a_Button)
    {
        WaitFor(() => UIPopup_GenericPopup.Instance!.Active && Said.Contains(a_Text), a_What: a_Text);
        Press(a_Button);
    }

    void FailOnce(string a_Action) => Servers.Http.Faults.Set(a_Action, new() { HttpStatus = 500, Times = 1 });

    void TypeTwo(string a_Button, string a_First, string a_Second)
    {
        Press(a_Button);
        FrameLoop.Run(1);
        Type(a_First);
        Interface.Focus = Scenes.FindAll<TextField>().First(a_Field => a_Field.Text == "");
        Type(a_Second);
    }

    [Fact]
    public void A_child_links_a_new_parent_to_log_out_and_a_sibling_links_the_same_one()
    {
        Register("BenFox");
        StartOnIsland();
        Press("Menu");
        Press("Leave");
        Expect("Log Out Disabled", "Yes");
        Press("NewParent");
        Press("Header_BackButton");
        Press("NewParent");
        Type("RegisterNewParentUser_UserName", PARENT);
        Press("RegisterNewParentUser_AcceptTerms");
        Press("Go on");
        TypeTwo("Create an account", "maria@home.net", Password);
        Press("Done");
        WaitFor(() => UIPopup_GenericPopup.Instance!.Active);
        Assert.DoesNotContain("mail", Said);
        Press("Confirm And Link Child");
        Expect("You are now linked", "Okay");
        Assert.Equal(("Zoe12", PARENT), (User.userName, User.Parent!.userName));
        Press("Menu");
        Assert.False(Shows("Link a parent"));
        Press("Leave");
        Expect("Log Out?", "Yes");
        Until(() => IsAtMainMenu);

        SignIn("BenFox");
        Until(() => IsOnIsland);
        Press("Menu");
        Press("Parents");
        LogInAs("Zoe12");
        Expect("Not A Parent", "Okay");
        LogInAs(PARENT);
        FailOnce("parentchildrel");
        Press("Confirm And Link Child");
        Expect("Linking Failed!", "Okay");
        Assert.Null(User.Parent);
        LogInAs(PARENT);
        Press("Confirm And Link Child");
        Expect("You are now linked", "Login Parent");
        Until(() => UIParentalMenu.Instance is { Active: true });
        Press("Log out");
        Until(() => IsOnIsland);
        Assert.Equal(("BenFox", PARENT), (User.userName, User.Parent!.userName));

        SearchForFriend(PARENT);
        WaitFor(() => Shows("couldn't find anyone"));
        CloseLastPopup();
        OpenAccount();
        Press("Parent login");
        FrameLoop.Run(1);
        Type("Password", Password);
        PressKey(Key.Enter);
        Until(() => UIParentalMenu.Instance is { Active: true });

        // A parent's own changes need a fresh token, and so the right password.
        User.SetPassword(ScolaServerManager.Encrypt("outdated1"));
        Popup.Open();
        TypeTwo("ChangeName", "Maria", "Fox");
        Press("Save");
        Expect("Session Expired", "Okay");
        FrameLoop.Run(1);
        Type("EnterPassword_PasswordInputField", Password);
        Press("OK");
        Expect("Maria77's profile was successfully updated!", "Okay");
        WaitFor(() => Shows("Maria Fox"));
    }

    void LogInAs(string a_Name)
    {
        TypeTwo("ExistingParent", a_Name, Password);
        PressKey(Key.Enter);
    }

    [Fact]
    public void Every_change_survives_a_restart()
    {
        StartOnIsland();
        OpenAccount();
        TypeTwo("ChangeEmail", "zoe@home.net", "zoe@home.net");
        Press("Save");
        Expect("Email Changed", "Yay!");
        TypeTwo("ChangeName", "Zoe", "Lee");
        Press("Save");
        Expect("Profile Updated!", "Okay");
        ChooseGrade();
        Expect("Grade Changed", "Yay!");
        TypeTwo("ChangePassword", Password, "better123");
        Press("Save");
        Expect("Password Changed", "Yay!");

        Press("New picture");
        WaitFor(() => Rows<UIAvatarSelectionItem>().Length > 10);
        FrameLoop.Run(.5f);
        UIAvatarSelectionItem[] tiles = Rows<UIAvatarSelectionItem>();
        Press(tiles[1].Get<Button>()!);
        Expect("Avatar locked!", "OK");
        FrameLoop.Run(1);
        string avatar = tiles[10].AvatarID;
        Press(tiles[10].Get<Button>()!);
        Expect("Profile Updated!", "Okay");

        Restart();
        Assert.Equal(("Zoe Lee", "3", avatar), (User.profile!.fullName, User.profile.gradeID, User.profile.avatar));
        Assert.Equal("zoe@home.net", User.email);
        Assert.Equal(ScolaServerManager.Encrypt("better123"), User.password);
    }

    void ChooseGrade()
    {
        Press("ChangeGrade");
        Press("UpdateGrade_GradeDropdown");
        Press("Grade 3");
        Press("Save");
        Expect("Confirm Change Grade", "Confirm");
    }

    [Fact]
    public void Failed_and_refused_changes_say_so_and_change_nothing()
    {
        StartOnIsland();
        FailOnce("parent");
        OpenAccount();
        Expect("Error getting parent", "Okay");
        FailOnce("changegrade");
        ChooseGrade();
        Expect("Request Failure", "Okay");
        string refusal =
            $$$"""{"results":{"user_id":"{{{User.id}}}","status":"false","message":"None left","grade_changes_left":"0"}}""";
        Servers.Http.Faults.Set("changegrade", new() { Reply = refusal });
        ChooseGrade();
        Expect("None left", "Okay");
        TypeTwo("ChangePassword", "wrong1234", "better123");
        Press("Save");
        Expect("Unable to change your password", "Okay");
        FailOnce("pcheckemailvalid");
        FailOnce("changeemail");
        TypeTwo("ChangeEmail", "zoe@home.net", "zoe@home.net");
        Press("Save");
        Expect("Unable to change your email", "Okay");
        FailOnce("/system/avatar/list");
        Press("New picture");
        WaitFor(() => Shows("No avatars available"));
        Press("Header_BackButton");

        FailOnce("update");
        TypeTwo("ChangeName", "Zoe", "Lee");
        Press("PanelClose");
        Expect("Discard Changes?", "Cancel");
        Press("Header_BackButton");
        Expect("Discard Changes?", "Cancel");
        Press("Save");
        Expect("Unable to update your profile", "Okay");
        CloseLastPopup();
        Assert.Equal(("", "1", ""), (User.profile!.fullName, User.profile.gradeID, User.email));
        Assert.Equal(ScolaServerManager.Encrypt(Password), User.password);
    }

    [Fact]
    public void A_close_during_the_opening_keeps_the_user_and_the_callback()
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
    public void The_invitation_to_link_a_parent_comes_once_a_day()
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
        Restart(TimeSpan.FromDays(1));
        Until(() => DailyRewardPopup.Instance!.Active);
        Until(() => IsOnIsland);
        Press("Menu");
        Press("Link a parent");
        Press("AcceptInvitation");
        Assert.True(Shows("Please fetch a grown-up!"));
    }

    [Fact]
    public void The_older_editor_keeps_its_edits_after_a_failure_and_guards_an_incomplete_profile()
    {
        StartOnIsland();
        User.SetGradeID("");
        Templates.Make<ProfilePopup>().Open();
        Press("PanelClose");
        Expect("Confirm Exit", "Cancel");
        TypeTwo("Edit", "Zo 3e", "Lee");
        FailOnce("update");
        Press("Save");
        Expect("Error", "Okay");
        Assert.Equal("", User.profile!.fullName);
        Press("Save");
        Press("Done");
        WaitFor(() => IsOnIsland);
        Assert.Equal(("Zoe Lee", "1"), (User.profile.fullName, User.profile.gradeID));
    }
}
