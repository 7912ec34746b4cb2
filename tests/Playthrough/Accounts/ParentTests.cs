using Pobbles.Gallery;

namespace Pobbles.Playthrough;

public sealed class ParentTests : Computer
{
    const string PARENT = "Maria77";

    static ScolaUser User => ScolaServerManager.GetCurrentUser()!;
    static IEnumerable<string> Children => User.children!.Select(a_Child => a_Child.userName);

    [Fact]
    public void A_parent_adds_links_edits_and_unlinks_children()
    {
        Register("Zoe12");
        Start();
        Until(() => IsAtMainMenu);
        LearningFamily.RegisterParent(PARENT);
        SignInParent();
        Press("Control panel");
        ExpectMessage("No children are linked", "Okay");
        Press("Topics");
        ExpectMessage("Oopss", "Okay");

        Press("Children");
        Press("Add a child");
        Press("NewChild");
        FrameLoop.Run(1);
        Type("NewChildForm_UserName", "Felix");
        Type("NewChildForm_Password", Password);
        Choose("NewChildForm_GradeDropdown", 2);
        Press("NewChildForm_SubmitButton");
        ExpectMessage("Registration Success!", "Okay");

        Press("Add a child");
        LinkExisting(PARENT, "You cannot add yourself!");
        LinkExisting("Felix", "already linked");
        LinkExisting("Zoe12", "Child added");
        Assert.Equal(["Felix", "Zoe12"], Children);
        Assert.Equal("Zoe12", ChildrenPopup.Instance!.SelectedChild!.userName);

        Press("Edit profile");
        WaitFor(() => Shows("Update Zoe12's Profile"));
        FrameLoop.Run(1);
        Type("Anna");
        Press("Save");
        ExpectMessage("successfully updated", "Okay");
        WaitFor(() => FindButton("Unlink") != null && Shows("Anna"));
        Press("Unlink");
        Press("Yes");
        WaitFor(() => ChildrenPopup.Instance.SelectedChild?.userName == "Felix");
        Press("Unlink");
        FailHttpOnce("pcreldelete");
        Press("Yes");
        ExpectMessage("Error unlinking child", "Okay");
        Assert.Equal(["Felix"], Children);
    }

    [Fact]
    public void The_child_meets_the_limits_that_the_parent_has_set()
    {
        MeetFamily();
        Press("Control panel");
        ChooseChild("Mira");
        Choose("TimeLimitDropdown", 0);
        Choose("QuizModeDropdown", (int)EQuizType.Quiz);
        Press("SocialSwitch");
        ChooseChild("Lena");
        Assert.Equal("Unlimited", List("TimeLimitDropdown").ChosenText);
        ChooseChild("Benjamin");
        Press("StudyModeSwitch");
        WaitFor(() => !List("QuizModeDropdown").Interactable);
        LogOutParent();

        SignIn("Mira");
        Until(() => IsOnIsland);
        Assert.Equal((false, true), (SocialAccess.IsAllowed, User.settings!.QuizMode));
        for (int second = 0; second < 14 * 60; second++)
            FrameLoop.Step(1);
        Assert.False(UIPopup_GenericPopup.Instance!.Active);
        for (int second = 0; second < 2 * 60; second++)
            FrameLoop.Step(1);
        ExpectMessage("Play Limit Reached!", "Logout");
        Until(() => IsAtMainMenu);
        SignIn("Benjamin");
        Until(() => GameManager.Instance!.IsStudyModeEnabled);
        ExpectMessage("You are about to start study mode", "Continue");
        WaitFor(() => ScolaContentManager.Instance!.IsOpen());
    }

    [Theory]
    [InlineData("/user/timelimit", "TimeLimitDropdown", 1)]
    [InlineData("/user/practice", "QuizModeDropdown", 1)]
    public void A_refused_change_is_taken_back(string a_Request, string a_List, int a_Choice)
    {
        MeetFamily();
        Press("Control panel");
        WaitFor(() => FindButton(a_List) != null);
        string before = List(a_List).ChosenText;
        FailHttpOnce($"{a_Request}/{ControlPanelPopup.Instance!.SelectedChild!.id}");
        Choose(a_List, a_Choice);
        ExpectMessage("Error occured while trying to change", "Okay");
        Assert.Equal(before, List(a_List).ChosenText);
    }

    [Fact]
    public void Children_whose_details_failed_to_load_work_on_every_screen()
    {
        MeetFamily();
        FailHttpOnce("childlist");
        UIParentalMenu.Instance!.LoadChildrenList(null);
        WaitFor(() => Shows("could not be loaded"));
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
    public void A_topic_is_switched_off_for_the_chosen_child_alone()
    {
        MeetFamily();
        Press("Topics");
        ChooseChild("Mira");
        Press("OnButton");
        Press("Subtopics");
        WaitFor(() => FindButton("OffButton") != null && FindButton("OnButton") == null);
        Press("Results");
        Assert.Null(FindButton("E-mail"));
        Press("BackButtonParent");
        Press("BackButtonParent");
        ChooseChild("Lena");
        WaitFor(() => FindButton("OnButton") != null);
        Assert.Null(FindButton("OffButton"));
    }

    [Fact]
    public void A_parent_looks_at_an_island_without_changing_it()
    {
        MeetFamily();
        LogOutParent();
        SignIn("Mira");
        Until(() => IsOnIsland);
        Pebbles = 77;
        LogOut();
        SignInParent();

        Press("Children");
        ChooseChild("Mira");
        Servers.Game.Faults.Set("FRIEND_SEARCH", new() { ErrorCode = 99, Times = 1 });
        Visit();
        ExpectMessage("Unable to load your child's island", "Close");
        Visit();
        WaitFor(() => FindButton("GoHome") != null);
        Assert.Equal("Mira", UIPlayerProgressHUD.Instance!.KQUserName);
        Assert.Null(FindButton("Like"));
        Assert.Null(FindButton("CurrencyPlusButton"));
        Press("GoHome");

        Press("Children");
        ChooseChild("Lena");
        Visit();
        WaitFor(() => FindButton("GoHome") != null);
        Assert.Equal("Lena", UIPlayerProgressHUD.Instance!.KQUserName);
        Press("GoHome");
        LogOutParent();
        SignIn("Mira");
        Until(() => IsOnIsland);
        Assert.Equal(77, Pebbles);

        void Visit()
        {
            Press("Visit island");
            Press("Ok");
        }
    }

    [Fact]
    public void The_gate_opens_only_after_every_point_was_held_long_enough()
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

        static void HoldEveryPoint(float a_Seconds)
        {
            FrameLoop.Run(1);
            foreach (UserAccessGateway_PointHoldItem point in Scenes.FindAll<UserAccessGateway_PointHoldItem>().ToList())
            {
                Input.MoveTo(point.Owner.Rect!.ScreenCentre);
                Input.Press();
                FrameLoop.Run(a_Seconds);
                Input.Release();
                FrameLoop.Run(FRAME);
            }
        }
    }

    void MeetFamily()
    {
        Start();
        Until(() => IsAtMainMenu);
        new LearningFamily(Servers.Http.Address).Learn();
        SignInParent();
    }

    void SignInParent()
    {
        Until(() => IsAtMainMenu);
        SignIn(PARENT);
        WaitFor(() => FindButton("Log out") != null);
    }

    void LogOutParent()
    {
        if (ControlPanelPopup.Instance is { Active: true })
            Press("PanelClose");
        Press("Log out");
        Until(() => IsAtMainMenu);
    }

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
        Press(List(a_List).Choices[a_Choice]);
    }
}
