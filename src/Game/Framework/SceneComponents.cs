using System.Numerics;

namespace Pobbles.Game;

/// <summary>Puts one of several templates below itself, picked by chance, or none.</summary>
public sealed class PLXNestedPrefab : Component
{
    [Authored] string[] m_Prefabs = [];

    /// <summary>The chance that anything is there at all.</summary>
    [Authored] float m_SpawnChance = 1;

    protected override void OnCreated()
    {
        if (m_Prefabs.Length > 0 && m_SpawnChance >= Chance.Share())
        {
            Templates.Make(Chance.Of(m_Prefabs), Owner);
        }
    }
}

/// <summary>Spins its object about the vertical.</summary>
public sealed class Rotate : Component
{
    /// <summary>Degrees in a second.</summary>
    [Authored] float m_Speed = 100;

    protected override void OnFrame() =>
        Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(m_Speed) * Clock.Delta) * Owner.Rotation;
}
