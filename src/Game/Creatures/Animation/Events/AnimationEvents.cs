namespace Pobbles.Game;

/// <summary>Handles the animation events with one key. See <see cref="AnimationEventReceiver"/>.</summary>
public abstract class AnimationEventBase : Component
{
    [Authored]
    string m_EventID = "";

    public string EventID
    {
        get => m_EventID;
        set => m_EventID = value;
    }

    /// <param name="a_ID">The whole event id, with its payload.</param>
    public abstract void InvokeEvent(string a_ID);
}

/// <summary>Runs the handlers that the template names.</summary>
public sealed class AnimationEvent : AnimationEventBase
{
    [Authored]
    EngineEvent m_Event = new();

    public override void InvokeEvent(string a_ID)
    {
        if (a_ID != EventID)
            Log.Error("Trying to invoke event for AnimationEvent but event ID does not match!");
        else if (m_Event.AuthoredCount == 0)
            Log.Error($"[{Owner.Name}] Invoking null EngineEvent in AnimationEvent with key [{EventID}]!");
        else
            m_Event.Raise();
    }
}

/// <summary>Passes the sound that the payload names to the handlers that the template names.</summary>
public sealed class AnimationEventSound : AnimationEventBase
{
    [Authored]
    EngineEvent_SFX m_Event = new();

    public override void InvokeEvent(string a_ID)
    {
        if (a_ID == "")
            Log.Error($"[{Owner.Name}] AnimationEvent key is invalid!");
        else if (a_ID.Split(AnimationEventReceiver.DELIMITER, 2) is not [string key, string sound])
            Log.Error("AnimationEventSound event id does not contain a delimited event ID!");
        else if (key != EventID)
            Log.Error("Trying to invoke event for AnimationEventSound but event ID does not match!");
        else if (!Enum.IsDefined(typeof(ESFX), sound))
            Log.Error($"AnimationEventString: cannot convert string [ {sound} ] to a valid ESFX enum value");
        else if (m_Event.AuthoredCount == 0)
            Log.Error("Trying to play animation sound but no Engine Event is hooked up in the inspector!");
        else
            m_Event.Raise(Enum.Parse<ESFX>(sound));
    }
}

/// <summary>Repaints the model with the palette that the payload names. Models have palettes in place of textures.</summary>
public sealed class AnimationEvent_SwitchMaterialTexture : AnimationEventBase
{
    /// <summary>The palettes that an event may choose. Any other payload is ignored.</summary>
    [Authored]
    string[] m_Textures = [];

    public override void InvokeEvent(string a_ID)
    {
        if (a_ID == "")
            LogError("Key is invalid!");
        else if (a_ID.Split(AnimationEventReceiver.DELIMITER, 2) is not [string key, string palette])
            LogError("Event ID does not contain a delimited texture ID!");
        else if (key != EventID)
            LogError("Event ID does not match!");
        else if (Get<Model>() is not { } model)
            LogError("There is no model to repaint!");
        else if (m_Textures.Contains(palette))
            model.Palette = palette;
    }

    void LogError(string a_Message) => Log.Error($"[{Owner.Name}] AnimationEvent: {a_Message}");
}
