namespace Pobbles.Game.Tests;

/// <summary>Base class for tests of the login screens, with real input and the local learning server.</summary>
public abstract class EntranceTest : LearningTest
{
    protected EntranceTest(LearningServer a_Server)
        : base(a_Server)
    {
        MainMenuManager.Forget();
        Templates.Make("ScreenBasics");
        Templates.Make<UIPopup_LoadingScreen>();
        FrameLoop.Step();
    }

    protected static T Show<T>()
        where T : Component, new()
    {
        T screen = Templates.Make<T>();
        FrameLoop.Step();
        return screen;
    }

    /// <summary>Creates a child's account that the device remembers.</summary>
    protected static string KnownChild()
    {
        string name = NewName();
        Response(a_Callback => ScolaServerManager.RegisterChildUserViaQuentaConnect(name, Password, "2", null, a_Callback));
        ScolaServerManager.SaveUserToValueStore((ScolaUser)Login(name, Password));
        return name;
    }

    /// <summary>Waits long enough for screen transitions and server replies.</summary>
    protected static void Settle()
    {
        FrameLoop.Run(.5f);
        FrameLoop.RunUntil(() => UIPopup_LoadingScreen.Instance is not { Active: true });
        FrameLoop.Run(.5f);
    }

    /// <summary>Taps through real input, so that a covered or disabled control is not pressed.</summary>
    protected static void Tap(string a_Key)
    {
        Control[] keys = Scenes
            .FindAll<Control>()
            .Where(c => c.Owner.Active && (c.Owner.Name == a_Key || c is Button button && button.Text == a_Key))
            .ToArray();
        Assert.True(keys.Length > 0, $"There is no key '{a_Key}'.");
        Input.MoveTo(keys[^1].Owner.Rect!.ScreenCentre);
        Input.Press();
        FrameLoop.Step();
        Input.Release();
        Settle();
    }

    protected static void Type(string a_Text)
    {
        foreach (char c in a_Text)
            Input.Type(c);
        FrameLoop.Step();
    }

    protected static void Strike(params Key[] a_Keys)
    {
        foreach (Key key in a_Keys)
        {
            Input.KeyDown(key);
            FrameLoop.Step();
            Input.KeyUp(key);
            Settle();
        }
    }

    protected static FormField Field(string a_Name) =>
        Scenes.FindAll<FormField>().First(f => f.Owner.Name == a_Name && f.Owner.Active);

    protected static bool CanPress(string a_Key) =>
        Scenes.FindAll<Button>().First(b => b.Owner.Active && (b.Owner.Name == a_Key || b.Text == a_Key)).Interactable;

    protected static string Text(string a_Name) =>
        Scenes.FindAll<Text>().First(t => t.Owner.Name == a_Name && t.Owner.Active).Value;

    /// <summary>The title of the message that is open; empty when there is none.</summary>
    protected static string Message =>
        UIPopup_GenericPopup.Instance is { Active: true } ? Text("PopupWindow_WindowHeaderText") : "";
}
