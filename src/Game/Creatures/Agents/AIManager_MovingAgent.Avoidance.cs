using System.Numerics;

namespace Pobbles.Game;

// Walking round whatever else has a navigation agent: other creatures, also those whose behaviour is off, and collectibles.
public abstract partial class AIManager_MovingAgent
{
    /// <summary>The gap that a detour leaves between two agents.</summary>
    const float DETOUR_MARGIN = .3f;

    /// <summary>How far a step may reach into another agent. It absorbs rounding errors.</summary>
    const float OVERLAP_TOLERANCE = .0001f;

    /// <summary>Agents with a smaller gap between them keep each other company.</summary>
    const float COMPANY_GAP = 2.5f;

    /// <summary>How far ahead the agent looks for others in its way; 0 switches detours off.</summary>
    [Authored]
    float m_AvoidanceSphereDistance = 4;

    readonly List<NavigationAgent> m_Neighbours = [];

    /// <summary>The nearest agent that stands in the way to a point, or null.</summary>
    public NavigationAgent? FindBlocker(Vector3 a_Point)
    {
        Vector3 position = Owner.Position;
        Vector3 direction = position.FlatDirectionTo(a_Point);
        float nearest = MathF.Min(m_AvoidanceSphereDistance, position.FlatDistanceTo(a_Point) + NavMeshAgent.Radius);
        NavigationAgent? blocker = null;
        foreach (NavigationAgent other in Neighbours(position, nearest))
        {
            Vector3 offset = position.FlatOffsetTo(other.Owner.Position);
            float ahead = Vector3.Dot(offset, direction);
            if (ahead <= 0 || ahead >= nearest || (offset - direction * ahead).Length() >= SpacingTo(other))
                continue;
            nearest = ahead;
            blocker = other;
        }
        return blocker;
    }

    /// <summary>A free point beside the blocker, preferably on the nearer side. Null if there is no room on either.</summary>
    public Vector3? FindDetour(NavigationAgent a_Blocker, Vector3 a_Point)
    {
        Vector3 blocker = a_Blocker.Owner.Position;
        Vector3 side = Vector3.Cross(Vector3.UnitY, Owner.Position.FlatDirectionTo(blocker));
        if (Vector3.Dot(side, blocker.FlatOffsetTo(a_Point)) < 0)
            side = -side;
        Vector3 shift = side * (SpacingTo(a_Blocker) + DETOUR_MARGIN);
        return FreeGroundAt(blocker + shift) ?? FreeGroundAt(blocker - shift);
    }

    /// <summary>Moves by an offset, sliding along other agents instead of entering them.</summary>
    public void Step(Vector3 a_Offset)
    {
        Vector3 before = Owner.Position;
        List<NavigationAgent> neighbours = Neighbours(before, a_Offset.Length());
        foreach (NavigationAgent other in neighbours)
        {
            Vector3 towards = before.FlatDirectionTo(other.Owner.Position);
            float gap = MathF.Max(0, before.FlatDistanceTo(other.Owner.Position) - SpacingTo(other));
            a_Offset -= towards * MathF.Max(0, Vector3.Dot(a_Offset, towards) - gap);
        }
        NavMeshAgent.Move(a_Offset);

        // Sliding along a wall or along one agent can still lead into another.
        foreach (NavigationAgent other in neighbours)
        {
            float allowed = MathF.Min(SpacingTo(other) - OVERLAP_TOLERANCE, before.FlatDistanceTo(other.Owner.Position));
            if (Owner.Position.FlatDistanceTo(other.Owner.Position) < allowed)
                Owner.Position = before;
        }
    }

    /// <summary>The number of other agents near a place.</summary>
    public int CompanyAt(Vector3 a_Place) => Neighbours(a_Place, COMPANY_GAP).Count;

    /// <summary>Sends the creatures that touch this one for a walk, unless the player or the story holds them.</summary>
    public void AskForRoom()
    {
        foreach (NavigationAgent other in Neighbours(Owner.Position, DETOUR_MARGIN))
        {
            if (other.Get<AIManager_MovingAgent>() is { IsAvailable: true, CurrentAction: AgentAction_Wait } idler)
                idler.InterruptCurrentAction(idler.Wander(), false);
        }
    }

    /// <summary>The distance between the centres when the two agents touch.</summary>
    public float SpacingTo(NavigationAgent a_Other) => NavMeshAgent.Radius + a_Other.Radius;

    /// <summary>Where agents overlap, those that walk are pushed aside by those that rest.</summary>
    public void SetWalking(bool a_Walking) =>
        NavMeshAgent.AvoidancePriority = a_Walking ? Chance.Closed(80, 99) : Chance.Closed(1, 19);

    Vector3? FreeGroundAt(Vector3 a_Place) =>
        Neighbours(a_Place, 0).Count == 0 ? Navigation.Nearest(a_Place, 0, WalkAreas.Walkable) : null;

    /// <summary>The others that this agent would touch within a distance of a place. The next call reuses the list.</summary>
    List<NavigationAgent> Neighbours(Vector3 a_Place, float a_Within)
    {
        m_Neighbours.Clear();
        for (int i = 0; i < NavigationAgent.All.Count; i++)
        {
            NavigationAgent other = NavigationAgent.All[i];
            bool isNear = a_Place.FlatDistanceTo(other.Owner.Position) < SpacingTo(other) + a_Within;
            if (isNear && other != NavMeshAgent && other.UsesAvoidance)
                m_Neighbours.Add(other);
        }
        return m_Neighbours;
    }
}
