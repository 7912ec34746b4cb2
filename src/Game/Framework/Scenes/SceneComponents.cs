using System.Numerics;

namespace Pobbles.Game;

/// <summary>Puts one of several templates below itself, picked by chance, or none. Nothing else may lie there.</summary>
public sealed class PLXNestedPrefab : Component
{
    [Authored]
    string[] m_Prefabs = [];

    /// <summary>The chance that anything is there at all.</summary>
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

/// <summary>Does something at moments of its object's life: <c>message="Door.Open" sendOnEnable="true"</c>.</summary>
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

/// <summary>Spins its object about the vertical.</summary>
public sealed class Rotate : Component
{
    /// <summary>Degrees in a second.</summary>
    [Authored]
    float m_Speed = 100;

    protected override void OnFrame() =>
        Owner.Rotation =
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(m_Speed) * Clock.Delta) * Owner.Rotation;
}
