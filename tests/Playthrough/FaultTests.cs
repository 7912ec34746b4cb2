namespace Pobbles.Playthrough;

/// <summary>
/// Whatever a server does wrong at whatever step, once or always: the child ends at the main menu or on the island, and can go on.
/// </summary>
[Collection("Engine")]
public sealed class FaultTests : Computer
{
    static readonly string[] s_Web =
    [
        "/vaskel/database/live/config.json", "grade", "login", "parent", "userprofile", "/user/show", "/user/gifts/show", "/multiplayer/show", "/system/version/show",
    ];
    static readonly string[] s_Game =
    [
        "USER_LOGIN", "USER_CREATE", "USER_GET_PROFILE", "USER_UPDATE", "USER_PLATFORM_SUBMIT", "GAME_CONTENT_CREATE", "USER_PROFILE_EXTENDED_SUBMIT",
        "GAME_CONTENT_GET", "GAME_CONTENT_UPLOAD",
    ];
    static readonly Dictionary<string, Fault> s_Faults = new()
    {
        ["refuses"] = new Fault { ErrorCode = 99 },
        ["cuts the connection"] = new Fault { CutConnection = true },
        ["says nothing"] = new Fault { EmptyBody = true },
        ["refuses once"] = new Fault { ErrorCode = 99, Times = 1 },
    };

    public static TheoryData<string, string> Cases
    {
        get
        {
            TheoryData<string, string> cases = [];
            foreach (string operation in s_Web.Concat(s_Game)) foreach (string fault in s_Faults.Keys) cases.Add(operation, fault);
            return cases;
        }
    }

    [Theory]
    [MemberData(nameof(Cases))]
    public void TheChildCanAlwaysGoOn(string a_Operation, string a_Fault)
    {
        Register("Zoe12");
        (s_Web.Contains(a_Operation) ? Servers.Http.Faults : Servers.Game.Faults).Set(a_Operation, s_Faults[a_Fault]);
        Start();
        Until(() => IsAtMainMenu);
        SignIn("Zoe12");
        // Not the menu from which the child has just come.
        FrameLoop.Run(.1f);
        Until(() => IsOnIsland || IsAtMainMenu && !MainMenuManager.IsLoginInProgress);

        Servers.Http.Faults.Clear();
        Servers.Game.Faults.Clear();
        if (IsOnIsland) return;
        SignIn("Zoe12");
        Until(() => IsOnIsland);
    }
}
