namespace Pobbles.Game;

/// <summary>
/// Receives the taps and drags that hit a <see cref="PickVolume"/> on or below its object. Taps go to the object's
/// <see cref="GameEntity"/> unless the template names other handlers. Each OnEvent method returns false if it has no handler.
/// </summary>
public sealed class PickableEntity : Component
{
    [Authored]
    int m_PickPriority = 1;

    [Authored]
    EngineEvent_Behaviour m_OnClickEvent = new(),
        m_OnStartDragEvent = new(),
        m_OnProcessDragEvent = new(),
        m_OnEndDragEvent = new();

    /// <summary>Among several entities under the pointer, the lowest value wins.</summary>
    public int PickPriority
    {
        get => m_PickPriority;
        set => m_PickPriority = value;
    }

    /// <summary>Makes the entity draggable. The handlers receive the pick manager.</summary>
    public void SetDragHandlers(Action<Component> a_Start, Action<Component> a_Process, Action<Component> a_End)
    {
        m_OnStartDragEvent.Replace(a_Start);
        m_OnProcessDragEvent.Replace(a_Process);
        m_OnEndDragEvent.Replace(a_End);
    }

    public bool OnEvent_Click(Component a_Source)
    {
        if (Raise(m_OnClickEvent, a_Source))
            return true;
        GameEntity? entity = Get<GameEntity>();
        entity?.OnEvent_Click(a_Source);
        return entity != null;
    }

    public bool OnEvent_StartDrag(Component a_Source) => Raise(m_OnStartDragEvent, a_Source);

    public bool OnEvent_ProcessDrag(Component a_Source) => Raise(m_OnProcessDragEvent, a_Source);

    public bool OnEvent_EndDrag(Component a_Source) => Raise(m_OnEndDragEvent, a_Source);

    static bool Raise(EngineEvent_Behaviour a_Event, Component a_Source)
    {
        if (!a_Event.HasHandlers)
            return false;
        a_Event.Raise(a_Source);
        return true;
    }
}
