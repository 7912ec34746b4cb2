using System.Numerics;

namespace Pobbles.Game;

// Walking round other agents.
public abstract partial class AIManager_MovingAgent
{
    /// <summary>The gap that a detour leaves between two agents.</summary>
    const float DETOUR_MARGIN = .3f;

    /// <summary>The share of their usual spacing that two agents keep even in a narrow passage.</summary>
    const float TIGHTEST_SQUEEZE = .85f;

    /// <summary>How far ahead the agent looks for others in its way; 0 switches detours off.</summary>
    [Authored]
    float m_AvoidanceSphereDistance = 4;

    /// <summary>The nearest agent that stands in the way to a point, or null.</summary>
    public AIManager_MovingAgent? FindBlocker(Vector3 a_Point)
    {
        Vector3 position = Owner.Position;
        Vector3 direction = position.FlatDirectionTo(a_Point);
        float nearest = MathF.Min(m_AvoidanceSphereDistance, position.FlatDistanceTo(a_Point) + NavMeshAgent.Radius);
        AIManager_MovingAgent? blocker = null;
        foreach (AIManager_MovingAgent other in s_Agents)
        {
            Vector3 offset = position.FlatOffsetTo(other.Owner.Position);
            float ahead = Vector3.Dot(offset, direction);
            if (ahead <= 0 || ahead >= nearest || !other.NavMeshAgent.Enabled)
                continue;
            if ((offset - direction * ahead).Length() >= SpacingTo(other))
                continue;
            nearest = ahead;
            blocker = other;
        }
        return blocker;
    }

    /// <summary>A walkable point beside the blocker, preferably on the nearer side. Null if there is no room on either.</summary>
    public Vector3? FindDetour(AIManager_MovingAgent a_Blocker, Vector3 a_Point)
    {
        Vector3 blocker = a_Blocker.Owner.Position;
        Vector3 side = Vector3.Cross(Vector3.UnitY, Owner.Position.FlatDirectionTo(blocker));
        if (Vector3.Dot(side, blocker.FlatOffsetTo(a_Point)) < 0)
            side = -side;
        Vector3 shift = side * (SpacingTo(a_Blocker) + DETOUR_MARGIN);
        return Navigation.Nearest(blocker + shift, 0, WalkAreas.Walkable)
            ?? Navigation.Nearest(blocker - shift, 0, WalkAreas.Walkable);
    }

    /// <summary>Moves by an offset, sliding along other agents instead of entering them.</summary>
    public void Step(Vector3 a_Offset)
    {
        Vector3 position = Owner.Position;
        foreach (AIManager_MovingAgent other in s_Agents)
        {
            Vector3 otherPosition = other.Owner.Position;
            if (position.FlatDistanceTo(otherPosition) >= SpacingTo(other) || !other.NavMeshAgent.Enabled)
                continue;
            Vector3 towards = position.FlatDirectionTo(otherPosition);
            a_Offset -= towards * MathF.Max(0, Vector3.Dot(a_Offset, towards));
        }
        NavMeshAgent.Move(a_Offset);
        // Sliding along a wall or along one agent can still lead into another.
        if (HasPressedIntoAnother(position))
            Owner.Position = position;
    }

    bool HasPressedIntoAnother(Vector3 a_Before)
    {
        Vector3 position = Owner.Position;
        foreach (AIManager_MovingAgent other in s_Agents)
        {
            Vector3 otherPosition = other.Owner.Position;
            float distance = position.FlatDistanceTo(otherPosition);
            if (other == this || distance >= SpacingTo(other) * TIGHTEST_SQUEEZE)
                continue;
            if (other.NavMeshAgent.Enabled && distance < a_Before.FlatDistanceTo(otherPosition))
                return true;
        }
        return false;
    }

    /// <summary>The distance between the centres when the two agents touch.</summary>
    public float SpacingTo(AIManager_MovingAgent a_Other) => NavMeshAgent.Radius + a_Other.NavMeshAgent.Radius;

    /// <summary>Where agents overlap, those that walk are pushed aside by those that rest.</summary>
    public void SetWalking(bool a_Walking) =>
        NavMeshAgent.AvoidancePriority = a_Walking ? Chance.Closed(80, 99) : Chance.Closed(1, 19);
}
