namespace Pobbles.Playthrough;

// Accounts, signing in, and where the child is.
public abstract partial class Computer
{
    protected const string Password = "secret99";

    /// <summary>Starts the game and takes a new child to its island, without the registration screens.</summary>
    protected void StartOnIsland(string a_Name = "Zoe12")
    {
        Register(a_Name);
        Start();
        Until(() => IsAtMainMenu);
        SignIn(a_Name);
        SettleOnIsland();
    }

    /// <summary>Waits for the island, and answers what is announced there. Announcements follow each other after a few frames.</summary>
    protected void SettleOnIsland()
    {
        int quietFrames = 0;
        Until(() => (quietFrames = IsQuiet ? quietFrames + 1 : 0) > 10);
    }

    /// <summary>Closes the game, stays away for the given time, starts it again and waits for the island.</summary>
    protected void Restart(TimeSpan a_Away = default)
    {
        string player = ScolaServerManager.GetCurrentUser()!.userName;
        Close();
        ServerClock.Offset += a_Away;
        StartAs(player);
    }

    /// <summary>Starts the game for the child who played last.</summary>
    protected void StartAs(string a_Name)
    {
        Start();
        Until(() => IsOnIsland || IsAtMainMenu);
        // With several players, the game asks who is playing.
        if (IsAtMainMenu)
            Press(a_Name);
        SettleOnIsland();
    }

    /// <summary>Changes the computer's time zone; null resets it. Does nothing on Windows.</summary>
    protected static void Travel(string? a_TimeZone)
    {
        Environment.SetEnvironmentVariable("TZ", a_TimeZone);
        TimeZoneInfo.ClearCachedData();
    }

    /// <summary>Waits for the upload under way, ends the process without the one at closing, and starts again.</summary>
    protected void KillAndRestart()
    {
        WaitFor(() => !ServerSaveDataManager.LocalPlayerInstance!.IsSaving);
        ServerSaveDataManager.LocalPlayerInstance!.DisableSavingPermanently();
        Restart();
    }

    protected void Arrive(string a_Name)
    {
        Until(() => IsAtMainMenu);
        BecomeNewPlayer(a_Name);
        Until(() => IsOnIsland);
    }

    /// <summary>Logs out by the menu. That needs a parent, so a child without one gets a stand-in for this session.</summary>
    protected void LogOut()
    {
        ScolaUser child = ScolaServerManager.GetCurrentUser()!;
        child.SetParentScolaUser(child.Parent ?? new("parent", "Parent", "", "", "", ScolaUserType.parent));
        Press("Menu");
        Press("Leave");
        Press("Yes");
        Until(() => IsAtMainMenu);
    }

    /// <summary>True on the island with input working and the daily reward claimed.</summary>
    protected static bool IsOnIsland =>
        HelperFunctions.IsInAgeScene()
        && InputWorks
        && UIManager.Instance is { StackOccupied: false }
        && ServerSaveDataManager.LocalPlayerInstance!.AccountData.LastLoginDate != default;

    /// <summary>Announcements wait for the end of a series of taps.</summary>
    static bool IsQuiet => IsOnIsland && SceneInputManager.Instance is { IsTapping: false };

    /// <summary>True at the main menu, or at the greeting that is shown when no user is remembered.</summary>
    protected static bool IsAtMainMenu =>
        HelperFunctions.IsInMainMenuScene()
        && InputWorks
        && !MainMenuManager.IsLoginInProgress
        && (UIPopup_MainMenu.Instance is { Active: true } || DialogueManager.Instance is { IsAnyDialogueActive: true });

    /// <summary>Answers the popups that follow one another on arrival or after a completion.</summary>
    protected void AnswerAll()
    {
        double quietSince = Clock.Real;
        Until(() =>
        {
            if (!IsQuiet)
                quietSince = Clock.Real;
            return Clock.Real > quietSince + .5;
        });
    }

    /// <summary>Registers a new child through the screens, starting from the greeting or the menu.</summary>
    protected void BecomeNewPlayer(string a_Name)
    {
        Press(UIPopup_MainMenu.Instance!.Active ? "NewPlayer" : "Yes, I am new!");
        Until(() => UIPopup_NewUser.Instance!.UIGroup.Interactable);
        Type("Form_UserName", a_Name);
        Type("Form_Password", Password);
        Press("Form_SubmitButton");
    }

    protected static void SignIn(string a_Name) => Assert.True(LearningFamily.SignIn(a_Name));

    protected void Register(string a_Name)
    {
        ScolaServerResponse? answer = null;
        ScolaServerManager.RegisterChildUserViaQuentaConnect(
            a_Name,
            ScolaServerManager.Encrypt(Password),
            "1",
            null,
            (_, a_Response) => answer = a_Response
        );
        Until(() => answer != null);
        Assert.False(answer!.Failed, answer.Error);
    }

    /// <summary>Runs frames for the given time, or until the child is on the island or at the main menu.</summary>
    protected static void Continue(float a_Seconds)
    {
        for (double end = Clock.Real + a_Seconds; Clock.Real < end && !IsOnIsland && !IsAtMainMenu; AnswerMessage())
            FrameLoop.Run(FRAME);
    }
}
