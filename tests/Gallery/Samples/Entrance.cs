/*
 * Opens any of the start-up, login and registration screens in a named state. Open makes the
 * island behind the menu and runs the matching entry of s_Views, whose keys are also the list of
 * names. Most entries go through Show, which stores the sample players and creates the
 * neighbouring screens before the wanted one. States deeper inside a screen are reached with timed
 * steps: Press clicks buttons by their text and Fill types into fields, both after a delay, so a
 * helper returns before its effects are visible.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The start-up and login screens, with all their pages and error states.</summary>
sealed class Entrance : Exhibit
{
    static readonly Dictionary<string, Action> s_Views = new()
    {
        ["Menu"] = () => Show<UIPopup_MainMenu>().Open(),
        ["Menu.Nobody"] = () => Show<UIPopup_MainMenu>("").Open(),
        ["Loading"] = () => Load("Loading game databases"),
        ["Loading.Greeting"] = () => Load("Zippy: 'The Great One is nearly here! Quick, everyone, tidy up!'"),
        ["Loading.Greeting2"] = () => Load("Jolly: 'Hello, Great One!'"),
        ["Password"] = () => Show<UIPopup_EnterPassword>().Open("Mila2018", _ => { }),
        ["Login.Select"] = () => Show<UIPopup_UserLogin>().Open(),
        ["Login.List"] = () => Login("I am somebody else"),
        ["Login.Password"] = () => Login("Play"),
        ["Login.Add"] = () => Login("I have an account"),
        ["Login.Nobody"] = () => Show<UIPopup_UserLogin>("").Open(),
        ["Login.Wrong"] = () =>
        {
            Login("Play");
            // Press clicks "Play" after two frames, so half a second leaves time for the login
            // form to exist before it is told to refuse.
            Delay.Seconds(.5f, () => Scenes.Find<LoginForm>()!.Refuse("The user name or password is incorrect."));
        },
        ["Login.Administrator"] = () => Show<UIPopup_UserLogin>().OpenAtAdminLoginScreen((_, _, _, _) => { }),
        ["Login.Forgot"] = () => Login("Play", "I forgot my password"),
        ["Login.Sync"] = () => Show<UIPopup_UserLogin>().OpenAtSyncQuentaConnectPasswordScreen("Mila2018", (_, _, _, _) => { }),
        ["Login.NewPassword"] = () =>
        {
            Login("Play");
            Delay.Seconds(.5f, () => UIPopup_UserLogin.Instance!.NewPassword_ShowWindow(new("Mila2018", "", false)));
        },
        ["NewUser"] = () => Show<UIPopup_NewUser>().Open(),
        ["NewUser.Errors"] = () =>
        {
            Show<UIPopup_NewUser>().Open();
            // A three-letter name and a short password, to bring up the error states of the form.
            Fill(("Form_UserName", "Zoe"), ("Form_Password", "secret"));
        },
        ["NewUser.Ready"] = () =>
        {
            Show<UIPopup_NewUser>().Open();
            Fill(("Form_UserName", "ZoeZebra"), ("Form_Password", "secret99"));
            // Fill types after .5 seconds, so at 1.2 the fields already hold their text. The name
            // then gets its verdict without an answer from a server, and the password grows from
            // "secret99" to "secret999".
            Delay.Seconds(
                1.2f,
                () =>
                {
                    Field("Form_UserName").Say(Verdict.Right, "This name is yours!");
                    Field("Form_Password").Text += "9";
                }
            );
        },
        ["Register.Type"] = () => Register(ScolaUserType.unknown).SelectUserType_ShowWindow(),
        ["Register.Child"] = () => Register(ScolaUserType.unknown),
        ["Register.Parent"] = () => Register(ScolaUserType.parent),
        ["Register.Method"] = () => RegisterParent(),
        ["Register.ParentForm"] = () =>
        {
            RegisterParent("Create an account");
            // Needs the form that "Create an account" opens. RegisterParent clicks that after .2
            // seconds and four frames, while Fill adds its own .5 to this delay and types after
            // about one second.
            Delay.Seconds(.5f, () => Fill(("NewParentForm_Email", "mum@home"), ("NewParentForm_Password", "secret99")));
        },
        ["Greeting"] = () =>
        {
            // Called for its side effects, an empty player list and the surrounding screens; the
            // returned menu isn't opened.
            Show<UIPopup_MainMenu>("");
            Templates.Make<DialogueManager>().PlayDialogue_Intro_Prelogin(null);
        },
        ["Splash"] = () => Show<SplashScreenManager_TovrinPobbles>(),
    };

    public override IEnumerable<string> Names => s_Views.Keys;

    public override void Open(string a_Name)
    {
        Templates.Make("MenuIsland");
        // A name that isn't a key of s_Views throws here, so callers should take theirs from
        // Names.
        s_Views[a_Name]();
    }

    static T Show<T>(string a_Players = "Mila2018 KofiKofi Lin.Lin Sammy Robin99 Alexandra.Maria")
        where T : Component, new()
    {
        // Removing empty entries turns "" into no players at all, rather than one player without a
        // name.
        string[] players = a_Players.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Runs backwards, so the first name in the list is the last one saved.
        for (int i = players.Length - 1; i >= 0; i--)
        {
            ScolaUser user = new($"{i}", players[i], "", "", "", ScolaUserType.child, ScolaUserLoginMethod.QuentaConnect);
            // There are six avatar numbers, one for each default name; a longer list of players
            // would run past the end.
            user.SetProfile(new(a_Avatar: $"Avatar.Child.{"3 4 15 2 19 8".Split(' ')[i]}"));
            ScolaServerManager.SaveUserToValueStore(user);
        }
        // Creates the screens that the shown one may turn to through their instances. T itself is
        // left out, because it is made below and would otherwise exist twice.
        foreach (string screen in new[] { "UIPopup_MainMenu", "UIPopup_UserLogin", "UIPopup_LoadingScreen" })
        {
            if (screen != typeof(T).Name)
                Templates.Make(screen);
        }

        return Templates.Make<T>();
    }

    static void Load(string a_Text)
    {
        UIPopup_LoadingScreen screen = Show<UIPopup_LoadingScreen>();
        screen.Open();
        screen.SetText(a_Text);
    }

    /// <summary>Presses the buttons in order.</summary>
    static void Login(params string[] a_Keys)
    {
        UIPopup_UserLogin screen = Show<UIPopup_UserLogin>();
        screen.Open();
        Press(screen, a_Keys);
    }

    static UIPopup_UserRegistration Register(ScolaUserType a_Type)
    {
        // Sets the grade list before the registration screen is made and opened, so that it has
        // grades to offer.
        ScolaGradesList.setDefaultGradeList();
        UIPopup_UserRegistration screen = Show<UIPopup_UserRegistration>();
        screen.Open((_, _, _, _) => { }, a_Type);
        return screen;
    }

    /// <summary>Goes to the second page, as if the name were available.</summary>
    static void RegisterParent(params string[] a_Keys)
    {
        UIPopup_UserRegistration screen = Register(ScolaUserType.parent);
        Delay.Seconds(
            .2f,
            () =>
            {
                Field("RegisterNewParentUser_UserName").Text = "MumAndDad";
                Field("RegisterNewParentUser_UserName").Say(Verdict.Right);
                Scenes.FindAll<Toggle>().First(t => t.Owner.Name == "RegisterNewParentUser_AcceptTerms").On = true;
                // Comes after the name, its verdict and the accepted terms, which "Go on" depends
                // on. Any further keys are clicked on the pages that follow.
                Press(screen, ["Go on", .. a_Keys]);
            }
        );
    }

    /// <summary>
    /// Searches at the moment of the call, so the field's page must already be open; First throws
    /// if no field has this name.
    /// </summary>
    static FormField Field(string a_Name) => Scenes.FindAll<FormField>().First(f => f.Owner.Name == a_Name);

    /// <summary>Types into the fields in order.</summary>
    static void Fill(params (string Field, string Text)[] a_Fields) =>
        Delay.Seconds(
            .5f,
            () =>
            {
                foreach ((string? name, string? text) in a_Fields)
                {
                    // Takes the focus before changing the text, as a player would.
                    Interface.Focus = Field(name).Field;
                    Field(name).Text = text;
                }
                // Gives up the focus at the end, so that the last field is also left, as the
                // earlier ones were when the focus moved on.
                Interface.Focus = null;
            }
        );

    static void Press(Component a_Screen, params string[] a_Keys)
    {
        for (int i = 0; i < a_Keys.Length; i++)
        {
            // Kept in a variable of its own because the lambda runs later, when i has already
            // passed the end of the array.
            string key = a_Keys[i];
            // The keys follow two frames apart, at frames 2, 4, 6 and so on. Each button is looked
            // up only when its turn comes, so a key may belong to a page that the previous click
            // opened. The text must match exactly.
            Delay.Frames(2 + 2 * i, () => a_Screen.Owner.AllBelow<Button>().First(b => b.Text == key).Click());
        }
    }
}
