using System.Numerics;

namespace Pobbles.Engine;

// Many children click everything twice. The second half of a double click, or of a key pressed twice, must not reach what the
// first half has brought up: a button under a closed popup, or "Buy" where "Choose" was.
public static partial class Interface
{
    /// <summary>
    /// A press that reached a control, what clicking that control meant before, and whether another press came shortly before it.
    /// </summary>
    readonly record struct FirstPress(Control Control, object? Meaning, double At, Key Key, bool IsRepeated);

    public const float DOUBLE_CLICK_SECONDS = .5f;

    /// <summary>In canvas units. Presses that are farther apart are separate clicks.</summary>
    const float DOUBLE_CLICK_DISTANCE = 16;

    static FirstPress? s_FirstPress;

    static bool IsSecondHalf(Control? a_Control, Vector2 a_At)
    {
        if (Vector2.Distance(a_At, s_Start) > DOUBLE_CLICK_DISTANCE * Scale)
            s_FirstPress = null;
        return IsSecondHalf(a_Control, Key.None);
    }

    /// <summary>
    /// Whether to ignore a press of the pointer (no key) or of a key. The buttons of the on-screen keyboard change with each
    /// shift and are pressed fast, so they are never ignored.
    /// </summary>
    static bool IsSecondHalf(Control? a_Control, Key a_Key)
    {
        object? meaning = a_Control?.Meaning;
        bool isRepeated = false;
        bool isIgnored = false;
        if (s_FirstPress is { } first && first.Key == a_Key && Clock.Real - first.At < DOUBLE_CLICK_SECONDS)
        {
            bool isSame = first.Control == a_Control && Equals(first.Meaning, meaning);
            if (!isSame && a_Control is not { LeavesFocus: true })
                return true;
            isRepeated = first.Control == a_Control;
            // Whoever presses a key repeatedly, or goes on after a double click, wants to turn several pages.
            isIgnored = isRepeated && !first.IsRepeated && a_Control is { SingleClick: true } && a_Key == Key.None;
        }
        s_FirstPress = a_Control == null ? null : new(a_Control, meaning, Clock.Real, a_Key, isRepeated);
        return isIgnored;
    }
}
