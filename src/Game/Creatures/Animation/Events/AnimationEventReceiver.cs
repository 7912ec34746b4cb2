namespace Pobbles.Game;

/// <summary>
/// Routes the events of the animator on its object to the <see cref="AnimationEventBase"/> components beside it. An event id is
/// a handler's key, optionally followed by a colon and a payload.
/// </summary>
public sealed class AnimationEventReceiver : Component
{
    public const char DELIMITER = ':';

    readonly Dictionary<string, AnimationEventBase> m_AnimationEvents = [];

    /// <summary>Whether an event without a handler is logged as an error.</summary>
    [Authored]
    bool m_RequireEventIDsBeValid = true;

    protected override void OnFirstFrame()
    {
        PopulateAnimationEventDict();
        Get<Animator>()?.Reached += FireAnimationEvent;
    }

    public void PopulateAnimationEventDict()
    {
        m_AnimationEvents.Clear();
        foreach (AnimationEventBase handler in Owner.GetAll<AnimationEventBase>())
            Register(handler, "Attached");
    }

    public bool RegisterAnimationEvent(AnimationEventBase? a_Event) => a_Event != null && Register(a_Event, "Passed");

    public bool IsEventIdValid(string a_Key)
    {
        if (string.IsNullOrEmpty(a_Key))
            return Fail("AnimationEvent key is invalid!");
        if (m_AnimationEvents.TryGetValue(a_Key, out AnimationEventBase? handler))
            return handler.IsAlive() || Fail($"AnimationEvent with key [{a_Key}] was deleted!");
        return m_RequireEventIDsBeValid && Fail($"Dict contains no AnimationEvent with key [{a_Key}]!");
    }

    public void FireAnimationEvent(string a_ID)
    {
        string key = a_ID.Split(DELIMITER)[0];
        if (IsEventIdValid(key))
            m_AnimationEvents[key].InvokeEvent(a_ID);
    }

    bool Register(AnimationEventBase a_Event, string a_Origin)
    {
        if (a_Event.EventID == "")
            return Fail($"{a_Origin} AnimationEvent has no ID!");
        return m_AnimationEvents.TryAdd(a_Event.EventID, a_Event)
            || Fail("Attempting to add AnimationEvent to dict using duplicate key!");
    }

    bool Fail(string a_Message)
    {
        Log.Error($"[{Owner.Name}] {a_Message}");
        return false;
    }
}
