namespace Pobbles.SimulatedChild;

/// <summary>
/// The only way in which the child acts: the pointer and the keyboard. A step that cannot be done returns false, because a
/// dialogue or a popup may come in between at any time.
/// </summary>
sealed partial class Hands(Computer a_Computer, float a_Slowness)
{
    const float SHORT_FRAME = .05f;
    const int DRAG_FRAMES = 4;

    /// <summary>The time to find a button and to move the pointer there.</summary>
    const float AIM_SECONDS = 1;

    /// <summary>Whether thinking is one long frame. That is faster, but the island hardly moves meanwhile.</summary>
    public bool SkipsPauses { get; set; }

    /// <summary>Where the last tap went, for the trace.</summary>
    public string LastTap { get; private set; } = "";

    public void Step() => a_Computer.Step(Clock.LONGEST_FRAME);

    /// <summary>Runs frames until the condition holds. Returns false if the seconds pass first.</summary>
    public bool WaitFor(Func<bool> a_Condition, float a_Seconds = 2)
    {
        for (; !a_Condition(); a_Seconds -= Clock.LONGEST_FRAME)
        {
            if (a_Seconds <= 0)
                return false;
            Step();
        }
        return true;
    }

    /// <summary>Lets the time pass that an ordinary child needs, longer for a slow one.</summary>
    public void Think(float a_Seconds)
    {
        if (SkipsPauses)
            a_Computer.Step(a_Seconds * a_Slowness);
        else
            WaitFor(() => false, a_Seconds * a_Slowness);
    }

    /// <summary>The control with this name or label that a tap would reach now; null if there is none.</summary>
    public static Control? Find(params string[] a_Names) =>
        Reachable(a_Control => a_Names.Contains(a_Control.Owner.Name) || a_Names.Contains((a_Control as Button)?.Text));

    public static Control? Reachable(Func<Control, bool> a_Matches) =>
        Canvas
            .All.Where(a_Canvas => a_Canvas.Shows && a_Canvas.Works)
            .SelectMany(a_Canvas => a_Canvas.Owner.AllBelow<Control>())
            .FirstOrDefault(a_Control => a_Matches(a_Control) && IsReachable(a_Control));

    public static bool IsReachable(Control a_Control) =>
        a_Control is { Interactable: true, EnabledAndActive: true } && Interface.ControlAt(CentreOf(a_Control)) == a_Control;

    public static Vector2 CentreOf(Control a_Control) => a_Control.Owner.Rect!.ScreenCentre;

    public bool Press(string a_Name)
    {
        Control? control = null;
        return WaitFor(() => (control = Find(a_Name)) != null) && Press(control!);
    }

    public bool Press(Control a_Control)
    {
        Think(AIM_SECONDS);
        if (!WaitFor(() => a_Control.IsAlive() && IsReachable(a_Control), 1))
            return false;
        Tap(CentreOf(a_Control));
        return true;
    }

    /// <summary>Turns the wheel over a list until the control in it can be reached.</summary>
    public bool ScrollTo(Control a_Control)
    {
        Vector2 middle = a_Control.Owner.Above<Scroll>()!.Owner.Rect!.ScreenCentre;
        for (int turns = 0; turns < 12 && !IsReachable(a_Control); turns++)
        {
            Input.MoveTo(middle);
            Input.TurnWheel(CentreOf(a_Control).Y > middle.Y ? 1 : -1);
            WaitFor(() => false, 1);
        }
        return IsReachable(a_Control);
    }

    public void Tap(Vector2 a_Pixel)
    {
        LastTap = $"{a_Pixel:0} on {Interface.ControlAt(a_Pixel)?.Owner.Path ?? "the island"}";
        Input.MoveTo(a_Pixel);
        Input.Press();
        a_Computer.Step(SHORT_FRAME);
        Input.Release();
        a_Computer.Step(SHORT_FRAME);
    }

    /// <summary>Presses, holds still, moves in a straight line, rests for a frame and releases.</summary>
    public void Drag(Vector2 a_From, Vector2 a_To, float a_HoldSeconds = 0)
    {
        Input.MoveTo(a_From);
        Input.Press();
        a_Computer.Step(SHORT_FRAME);
        WaitFor(() => false, a_HoldSeconds);
        for (int i = 1; i <= DRAG_FRAMES; i++)
        {
            Input.MoveTo(Vector2.Lerp(a_From, a_To, (float)i / DRAG_FRAMES));
            a_Computer.Step(SHORT_FRAME);
        }
        a_Computer.Step(SHORT_FRAME);
        Input.Release();
        a_Computer.Step(SHORT_FRAME);
    }

    public bool Type(TextField a_Field, string a_Text)
    {
        if (!Press(a_Field))
            return false;
        foreach (char letter in a_Text)
            Input.Type(letter);
        Step();
        Think(a_Text.Length);
        return true;
    }

    public void PressKey(Key a_Key)
    {
        Input.KeyDown(a_Key);
        a_Computer.Step(SHORT_FRAME);
        Input.KeyUp(a_Key);
        Step();
    }
}
