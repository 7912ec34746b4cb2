using System.Numerics;

namespace Pobbles.Game;

/// <summary>Instantiates one randomly chosen template as its child. Any other child is an error and is destroyed.</summary>
public sealed class PLXNestedPrefab : Component
{
    [Authored]
    string[] m_Prefabs = [];

    /// <summary>The probability, from 0 to 1, that anything is instantiated.</summary>
    [Authored]
    float m_SpawnChance = 1;

    SceneObject? m_Instance;

    protected override void OnCreated()
    {
        if (m_Prefabs.Length > 0 && m_SpawnChance >= Chance.Share())
        {
            m_Instance = Templates.Make(Chance.Of(m_Prefabs), Owner);
            m_Instance.ResetLocalPositionScaleRotation();
        }
    }

    protected override void OnFirstFrame()
    {
        foreach (SceneObject child in Owner.Children.Where(a_Child => a_Child != m_Instance))
        {
            Log.Error($"NestedPrefab [ {Owner.Name} ] has been serialized with a child object [ {child.Name} ]!", this);
            child.Destroy();
        }
    }
}

/// <summary>
/// Raises an event at chosen points of its object's life cycle: <c>message="Door.Open" sendOnEnable="true"</c>.
/// </summary>
public sealed class SendMessageHelper : Component
{
    [Authored]
    EngineEvent m_Message = new();

    [Authored]
    bool m_SendOnAwake;

    [Authored]
    bool m_SendOnStart;

    [Authored]
    bool m_SendOnEnable;

    [Authored]
    bool m_SendOnDisable;

    [Authored]
    bool m_SendOnDestroy;

    /// <summary>Seconds of game time between the first frame and the message.</summary>
    [Authored]
    float m_SendOnStartDelay;

    protected override void OnCreated() => DoSendMessage(m_SendOnAwake);

    protected override void OnEnabled() => DoSendMessage(m_SendOnEnable);

    protected override void OnFirstFrame() => Delay.Seconds(m_SendOnStartDelay, () => DoSendMessage(m_SendOnStart), this);

    protected override void OnDisabled() => DoSendMessage(m_SendOnDisable);

    protected override void OnDestroyed() => DoSendMessage(m_SendOnDestroy);

    void DoSendMessage(bool a_IsWanted)
    {
        if (a_IsWanted)
            m_Message.Raise();
    }
}

/// <summary>Rotates its object around the world's Y axis.</summary>
public sealed class Rotate : Component
{
    /// <summary>Degrees per second.</summary>
    [Authored]
    float m_Speed = 100;

    protected override void OnFrame() =>
        Owner.Rotation =
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(m_Speed) * Clock.Delta) * Owner.Rotation;
}
