using System.Reflection;

namespace Pobbles.Playthrough;

/// <summary>
/// A computer with the whole game on it: the shipped scenes, the local servers, and fingers that press only what can be
/// pressed. Only the window is missing.
/// </summary>
public abstract class Computer : EngineTest
{
    const float FRAME = 1 / 30f;
    protected const string PEBBLES = Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE;

    protected LocalServers Servers { get; }

    protected Computer()
    {
        Servers = new(
            Folders.UserData + "/Servers",
            new DefaultFriend(Deployment.DefaultFriendId, DefaultIslands.FRIEND_SCREEN_NAME, DefaultIslands.OfFriend())
        );
        Deployment.UseLocalServers(Servers.Http.Address, Servers.Http.StatementKey, Servers.Game.Port, Servers.Game.PublicKey);
        Forget();
    }

    /// <summary>The child starts the program.</summary>
    protected static void Start()
    {
        Scenes.Load(Constants.SCENE_PRE_MAIN_MENU);
        FrameLoop.Step();
    }

    /// <summary>The child closes the window.</summary>
    protected static void Close()
    {
        Application.Close();
        Application.Reopen();
        Forget();
    }

    /// <summary>What a new process does not know.</summary>
    static void Forget()
    {
        typeof(ScolaServerManager).GetProperty(nameof(ScolaServerManager.currentUser))!.SetValue(null, null);
        object grades = typeof(ScolaGradesList)
            .GetField("s_Grades", BindingFlags.Static | BindingFlags.NonPublic)!
            .GetValue(null)!;
        grades.GetType().GetField("m_Items", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(grades, null);
        MainMenuManager.Forget();
        MainMenuManager.SkipNextAutoLogin = false;
        ServerSaveDataManager.ResetStaticData();
        ServerManager.ResetStaticData();
    }

    protected static int Pebbles
    {
        get => CurrencyManager.LocalPlayerInstance!.GetCurrency(PEBBLES);
        set => CurrencyManager.LocalPlayerInstance!.SetCurrency(PEBBLES, value);
    }

    protected static bool InputWorks =>
        !Scenes.IsLoading
        && UIManager.Instance is { DisableInput: false }
        && SceneInputManager.Instance is not { DisableInput: true }
        && TransitionOverlay.Instance is not { Active: true }
        && UIPopup_LoadingScreen.Instance is not { Active: true }
        && Clock.Scale == 1;

    /// <summary>Also, the day's present was given.</summary>
    protected static bool IsOnIsland =>
        HelperFunctions.IsInAgeScene()
        && InputWorks
        && UIManager.Instance is { StackOccupied: false }
        && ServerSaveDataManager.LocalPlayerInstance!.AccountData.LastLoginDate != default;

    /// <summary>Where a child who is not signed in can go on: the menu, or the greeting for whom nobody is known.</summary>
    protected static bool IsAtMainMenu =>
        HelperFunctions.IsInMainMenuScene()
        && InputWorks
        && !MainMenuManager.IsLoginInProgress
        && (UIPopup_MainMenu.Instance is { Active: true } || DialogueManager.Instance is { IsAnyDialogueActive: true });

    /// <summary>Runs frames until it is so; a child who is told something on the way presses the first key.</summary>
    protected void Until(Func<bool> a_Condition, float a_Seconds = 60)
    {
        for (double left = a_Seconds / FRAME; !a_Condition(); left--)
        {
            Assert.True(left > 0, $"It never came to that. {Situation}\n{string.Join('\n', Lines.TakeLast(25))}");
            FrameLoop.RunUntil(a_Condition, FRAME);
            AnswerMessage();
        }
    }

    /// <summary>Runs frames for so long, or until the child stands somewhere.</summary>
    protected static void Continue(float a_Seconds)
    {
        for (double end = Clock.Real + a_Seconds; Clock.Real < end && !IsOnIsland && !IsAtMainMenu; AnswerMessage())
            FrameLoop.Run(FRAME);
    }

    static void AnswerMessage()
    {
        if (Message is { Active: true, UIGroup.Interactable: true })
            Press(Message.Owner.AllBelow<UIContent_GenericButton>().First().Get<Button>()!);
        else if (DailyRewardPopup.Instance is { Active: true, UIGroup.Interactable: true } present)
            Press(present.Owner.AllBelow<Button>().First(a_Key => a_Key.Owner.Name == "Claim"));
    }

    static UIPopup_GenericPopup? Message => UIPopup_GenericPopup.Instance;

    protected static string Said =>
        string.Join(" | ", Message?.Owner.AllBelow<Text>().Select(a_Text => a_Text.Value).Where(a_Text => a_Text != "") ?? []);

    static string Situation =>
        $"Scene {Scenes.Current}, message '{(Message is { Active: true } ? Said : "")}', input {InputWorks}, scale {Clock.Scale}.";

    /// <summary>As a finger does.</summary>
    protected static void Press(Button a_Button)
    {
        Input.MoveTo(a_Button.Owner.Rect!.ScreenCentre);
        Input.Press();
        FrameLoop.Step(FRAME);
        Input.Release();
        FrameLoop.Step(FRAME);
    }

    /// <summary>The key that says so, or has that name, on any screen that is open.</summary>
    protected void Press(string a_Key)
    {
        Button? key = null;
        bool IsMeant(Button a_Button) =>
            a_Button is { Interactable: true, EnabledAndActive: true }
            && (a_Button.Owner.Name == a_Key || a_Button.Owner.AllBelow<Text>().Any(a_Text => a_Text.Value == a_Key));
        Until(() => (key = Scenes.FindAll<Button>().FirstOrDefault(IsMeant)) != null);
        FrameLoop.Run(.5f);
        Press(key!);
    }

    protected static void Type(string a_Field, string a_Text)
    {
        FrameLoop.Run(.5f);
        TextField field = Scenes
            .FindAll<FormField>()
            .First(a_Candidate => a_Candidate.Owner.Name == a_Field && a_Candidate.EnabledAndActive)
            .Owner.Below<TextField>()!;
        Interface.Focus = field;
        foreach (char letter in a_Text)
            Input.Type(letter);
        FrameLoop.Step(FRAME);
    }

    /// <summary>As a new child does, from the greeting or the menu.</summary>
    protected void BecomeNewPlayer(string a_Name)
    {
        Press(UIPopup_MainMenu.Instance!.Active ? "NewPlayer" : "New");
        Until(() => UIPopup_NewUser.Instance!.UIGroup.Interactable);
        Type("Form_UserName", a_Name);
        Type("Form_Password", Password);
        Press("Form_SubmitButton");
    }

    protected static void SignIn(string a_Name) =>
        Assert.True(
            MainMenuManager.AuthenticateScolaUser(
                a_Name,
                ScolaServerManager.Encrypt(Password),
                null,
                null,
                null,
                ScolaUserLoginMethod.Default,
                MainMenuManager.Instance!.OnLoginDefaultBehaviour,
                true,
                false
            )
        );

    protected const string Password = "secret99";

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

    public override void Dispose()
    {
        ScolaServerManager.SetCurrentUser(null);
        Application.Reopen();
        Servers.Dispose();
        base.Dispose();
    }
}
