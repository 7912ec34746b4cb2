/*
 * Turns random numbers into pointer, wheel and key input. ActWildly draws the kind of action, the
 * Aim methods find a pixel for it, and the gesture methods send it to Input and run frames with
 * Step, which also runs the checks. The choices come from m_Random, so a seed repeats an episode
 * only while the number and order of the draws stay the same. Methods that return a pixel give
 * null if they find no target, and Aim then falls back to the next kind.
 */
using System.Numerics;

namespace Pobbles.Journeys;

// Random input.
sealed partial class WildChild
{
    static readonly Key[] s_CommonKeys = [Key.Escape, Key.Enter, Key.Space, Key.Tab, Key.Left, Key.Right, Key.Up, Key.Down];
    static readonly string[] s_Words =
    [
        "7",
        "12",
        "-0.5",
        "99999999999999999999",
        " ",
        "Cleo",
        "Mira",
        "Felix8",
        "mum@home.net",
        Password,
        "<b>{0}</color>",
        "'\"\\/%&=;",
        "Zoë 小龙 🙂",
        new('W', 300),
    ];

    /// <summary>How often the controls of each name were chosen. Rare ones are preferred.</summary>
    readonly Dictionary<string, int> m_TimesChosen = [];

    void ActWildly()
    {
        // The limits add up: 55 of 100 draws tap, 10 tap repeatedly, 5 tap two things, 10 drag, 12
        // hit a key, 4 write, 3 turn the wheel and 1 turns the view. A new case takes its share
        // from its neighbour.
        switch (m_Random.Next(100))
        {
            case < 55:
                TapAt(Aim());
                break;
            case < 65:
                TapRepeatedly(Aim());
                break;
            case < 70:
                TapTwoThings();
                break;
            case < 80:
                DragBetween(Aim(), Happens(.7) ? Anywhere() : Aim(), OneOf(0, 0, PICK_UP_SECONDS), Happens(.3));
                break;
            case < 92:
                Hit(AnyKey());
                break;
            case < 96:
                Write(OneOf(s_Words));
                break;
            case < 99:
                TurnWheel();
                break;
            default:
                Note("turn the view");
                Input.HoldRight(true);
                Glide(Anywhere(), Anywhere());
                Input.HoldRight(false);
                break;
        }
    }

    Key AnyKey() => Happens(.8) ? OneOf(s_CommonKeys) : OneOf(Enum.GetValues<Key>());

    Vector2 Anywhere() => Camera.Screen * new Vector2(m_Random.NextSingle(), m_Random.NextSingle());

    /// <summary>Mostly a control or something on the island, sometimes any pixel.</summary>
    Vector2 Aim()
    {
        if (Happens(.1))
            return Anywhere();
        // The camera is tested here because PixelOn uses Camera.Main without a check of its own.
        bool showsIsland =
            HelperFunctions.IsInAgeScene() && Camera.Main != null && UIManager.Instance is { StackOccupied: false };
        Vector2? entity = showsIsland && Happens(.5) ? AimAtEntity() : null;
        return entity ?? AimAtControl() ?? Anywhere();
    }

    Vector2? AimAtControl()
    {
        Control[] controls = [.. ShownControls().Where(a_Control => a_Control.Owner.Name != "TouchArea" || Happens(.2))];
        m_Random.Shuffle(controls);
        // The shuffle decides which three uncovered controls compete and which of them wins a tie.
        // If their names were chosen 4, 0 and 2 times, the second wins and its count becomes 1.
        // Controls of the same name share a count.
        Control? chosen = controls
            .Where(IsUncovered)
            .Take(3)
            .MinBy(a_Control => m_TimesChosen.GetValueOrDefault(a_Control.Owner.Name));
        if (chosen == null)
            return null;
        m_TimesChosen[chosen.Owner.Name] = m_TimesChosen.GetValueOrDefault(chosen.Owner.Name) + 1;
        return CentreOf(chosen);
    }

    /// <summary>Chooses the kind first, because obstacles outnumber everything else.</summary>
    Vector2? AimAtEntity()
    {
        // With 40 entities of one type in view and a single one of another, that one is still
        // chosen half of the time. Entities without a pixel are left out first, so the chosen one
        // has a pixel to return.
        IGrouping<Type, GameEntity>[] kinds =
        [
            .. Scenes.FindAll<GameEntity>().Where(a_Entity => PixelOn(a_Entity) != null).GroupBy(a_Entity => a_Entity.GetType()),
        ];
        if (kinds.Length == 0)
            return null;
        GameEntity entity = OneOf(OneOf(kinds).ToArray());
        Note($"aim at {entity.Owner.Name}");
        return PixelOn(entity);
    }

    static Vector2? PixelOn(GameEntity a_Entity)
    {
        Vector3 point = Camera.Main!.WorldToScreen(a_Entity.Owner.Position + Vector3.UnitY);
        return point.Z > 0 && IsOnScreen(point.AsVector2()) ? point.AsVector2() : null;
    }

    /// <summary>
    /// Clamping leaves a pixel as it is only within the screen, edges included. On 1280 x 720,
    /// (1280, 720) passes, but (1281, 5) becomes (1280, 5) and fails.
    /// </summary>
    static bool IsOnScreen(Vector2 a_Pixel) => a_Pixel == Vector2.Clamp(a_Pixel, Vector2.Zero, Camera.Screen);

    static IEnumerable<Control> ShownControls() =>
        Canvas.All.Where(a_Canvas => a_Canvas.Shows && a_Canvas.Works).SelectMany(a_Canvas => a_Canvas.Owner.AllBelow<Control>());

    static Vector2 CentreOf(Control a_Control) => a_Control.Owner.Rect!.ScreenCentre;

    /// <summary>
    /// A control counts only if the hit test at its centre finds that control itself, not one lying
    /// above it or nested in it.
    /// </summary>
    static bool IsUncovered(Control a_Control) =>
        IsOnScreen(CentreOf(a_Control)) && Interface.ControlAt(CentreOf(a_Control)) == a_Control;

    static string NameAt(Vector2 a_Pixel) =>
        Interface.ControlAt(a_Pixel) is { } control
            ? $"{control.Owner.Above<UIGroup>()?.Owner.Parent?.Name}/{control.Owner.Name} '{(control as Button)?.Text}'"
            : $"{a_Pixel:0}";

    void TapAt(Vector2 a_Pixel)
    {
        // The name is looked up before the tap, which may change what lies at the pixel.
        Note($"tap {NameAt(a_Pixel)}");
        Input.MoveTo(a_Pixel);
        Input.Press();
        Step();
        Input.Release();
        Step();
    }

    void TapRepeatedly(Vector2 a_Pixel)
    {
        float gap = OneOf(0, 0, .1f, .25f);
        for (int taps = OneOf(2, 2, 3, 6); taps > 0; taps--)
        {
            // The pixel stays the same, so later taps can hit whatever the first one has opened. A
            // gap of 0 adds no frames between the taps.
            TapAt(a_Pixel);
            Pause(gap);
        }
    }

    /// <summary>Aims at both before the first one has reacted.</summary>
    void TapTwoThings()
    {
        Vector2 second = Aim();
        TapAt(Aim());
        TapAt(second);
    }

    /// <param name="a_Interrupts">Whether something else happens before the release.</param>
    void DragBetween(Vector2 a_From, Vector2 a_To, float a_HoldSeconds, bool a_Interrupts)
    {
        Note($"drag {NameAt(a_From)} to {NameAt(a_To)} after {a_HoldSeconds} s");
        Input.MoveTo(a_From);
        Input.Press();
        Step();
        Pause(a_HoldSeconds);
        Glide(a_From, a_To);
        // The button is still down here, so the interruption, even a restart of the game, falls
        // into the middle of the drag. Only the drawn action is invoked.
        if (a_Interrupts)
            OneOf<Action>(() => Hit(AnyKey()), () => Hit(Key.Escape), LoseFocus, TurnWheel, () => Pause(5), SufferMishap)();
        Input.Release();
        Step();
    }

    void Glide(Vector2 a_From, Vector2 a_To)
    {
        // A drag over 1000 pixels visits 50, 300, 700 and 1000, and stays there for one more
        // frame, so that the pointer rests before the release.
        foreach (float share in new[] { .05f, .3f, .7f, 1, 1 })
        {
            Input.MoveTo(Vector2.Lerp(a_From, a_To, share));
            Step();
        }
    }

    void Hit(Key a_Key)
    {
        Note($"key {a_Key}, focus on {Interface.Focus?.Owner.Name}");
        Input.KeyDown(a_Key);
        Step();
        Input.KeyUp(a_Key);
        Step();
    }

    void Write(string a_Text)
    {
        Note($"type '{a_Text[..Math.Min(a_Text.Length, 20)]}' into {Interface.Focus?.Owner.Name}");
        // The letters all go in before a single frame runs. A character outside the basic plane,
        // such as the emoji in s_Words, arrives as two halves.
        foreach (char letter in a_Text)
            Input.Type(letter);
        Step();
    }

    void TurnWheel()
    {
        int notches = m_Random.Next(-4, 4);
        Note($"wheel {notches}");
        Input.MoveTo(Anywhere());
        Input.TurnWheel(notches);
        Step();
    }
}
