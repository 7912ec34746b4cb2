namespace Pobbles.Game;

[Flags]
public enum InputAreas
{
    None = 0,

    /// <summary>The controls of all screens and of the HUD. Messages stay answerable.</summary>
    Screens = 1,

    /// <summary>Every gesture on the island.</summary>
    World = 2,

    /// <summary>Taps and drags on the island. The camera can still be moved.</summary>
    Picking = 4,
    All = Screens | World,
}

/// <summary>
/// Keeps the child's input off for one holder that waits for something, such as a dialogue, a level-up or a server. Input is on
/// again when the last holder has let go. A scene load frees all, a destroyed holder lets go, and so does one that leaves the
/// child without anything to do for <see cref="TIMEOUT_SECONDS"/>.
/// </summary>
/// <param name="a_OnTimeout">Lets the holder give up what it was waiting for.</param>
public sealed class InputLock(Component a_Holder, Action? a_OnTimeout = null)
{
    /// <summary>In game time. Longer than any film or transition, and than the servers' own timeouts.</summary>
    public const float TIMEOUT_SECONDS = 60;

    static readonly List<InputLock> s_Held = [];
    InputAreas m_Areas;
    float m_IdleSeconds;

    /// <summary>The areas that anybody keeps off.</summary>
    public static InputAreas Blocked => s_Held.Aggregate(InputAreas.None, (a_Areas, a_Lock) => a_Areas | a_Lock.m_Areas);

    /// <summary>Whether there is something that the child can answer, so that the wait is for the child.</summary>
    static bool IsChildAsked =>
        UIPopup_GenericPopup.Instance is { Active: true }
        || DialogueManager.Instance is { SayBox.IsShowing: true }
        || (!Blocked.HasFlag(InputAreas.Screens) && (UIManager.Instance!.IsScreenTaken || Interface.ControlFilter != null));

    /// <summary>Keeps these areas off, in place of those that this holder kept off before.</summary>
    public void Block(InputAreas a_Areas)
    {
        m_IdleSeconds = 0;
        if (a_Areas == m_Areas)
            return;
        InputAreas before = Blocked;
        m_Areas = a_Areas;
        s_Held.Remove(this);
        if (a_Areas != InputAreas.None)
            s_Held.Add(this);
        Switch(before ^ Blocked);
    }

    public void Release() => Block(InputAreas.None);

    internal static void ReleaseAll()
    {
        foreach (InputLock held in s_Held.ToArray())
            held.Release();
    }

    /// <summary>Turns off again what a message had turned on so that it could be answered.</summary>
    internal static void Restore() => Switch(Blocked);

    /// <summary>Called in every frame.</summary>
    internal static void ReleaseForgotten()
    {
        if (s_Held.Count == 0)
            return;
        float idle = IsChildAsked ? 0 : Clock.Delta;
        foreach (InputLock held in s_Held.ToArray())
            held.ReleaseIfForgotten(idle);
    }

    void ReleaseIfForgotten(float a_Idle)
    {
        if (!a_Holder.IsAlive())
        {
            Release();
            return;
        }
        // Without picking alone, as in a battle, there is still enough to do.
        if (m_Areas == InputAreas.Picking || (m_IdleSeconds += a_Idle) < TIMEOUT_SECONDS)
            return;
        Log.Warning($"[{a_Holder.Owner.Name}] has kept the input off for too long.");
        Release();
        a_OnTimeout?.Invoke();
    }

    static void Switch(InputAreas a_Areas)
    {
        InputAreas blocked = Blocked;
        if (a_Areas.HasFlag(InputAreas.Screens))
            UIManager.Instance?.DisableInput = blocked.HasFlag(InputAreas.Screens);
        if (a_Areas.HasFlag(InputAreas.World))
            SceneInputManager.Instance?.DisableInput = blocked.HasFlag(InputAreas.World);
        if (a_Areas.HasFlag(InputAreas.Picking))
            PickManager.Instance?.DisableInput = blocked.HasFlag(InputAreas.Picking);
    }

    static InputLock() => Statics.OnReset(s_Held.Clear);
}
