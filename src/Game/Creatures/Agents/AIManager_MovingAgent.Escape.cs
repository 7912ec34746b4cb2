using System.Numerics;

namespace Pobbles.Game;

// Getting out from under a building, or out of a gap that buildings have closed.
public abstract partial class AIManager_MovingAgent
{
    /// <summary>How far a trapped agent is moved at most.</summary>
    const float ESCAPE_DISTANCE = 20;

    /// <summary>A place from which no path leads this far is walled in.</summary>
    const float WAY_OUT_DISTANCE = 8;

    /// <summary>An agent that has stayed near one place for this long is checked for being walled in.</summary>
    const float WALLED_IN_CHECK_SECONDS = 20;

    /// <summary>Free ground is searched on rings that are this far apart.</summary>
    const float SEARCH_RING_GAP = 1;
    const int RING_POINTS = 16;

    /// <summary>The time between two searches while there is no free ground anywhere near.</summary>
    const float SEARCH_PAUSE_SECONDS = 2;

    Vector3 m_StayedAt;
    float m_StayedSeconds,
        m_SearchPause;

    /// <summary>A point near a place that has a way out, and where this agent touches no other. Null if there is none.</summary>
    public Vector3? FindFreeGround(Vector3 a_Place, float a_Within)
    {
        for (float distance = 0; distance <= a_Within; distance += SEARCH_RING_GAP)
        {
            foreach (Vector3 candidate in Ring(a_Place, distance))
            {
                if (FreeGroundAt(candidate) is { } ground && !IsWalledIn(ground))
                    return ground;
            }
        }
        return null;
    }

    static IEnumerable<Vector3> Ring(Vector3 a_Centre, float a_Radius) =>
        Enumerable
            .Range(0, RING_POINTS)
            .Select(a_Index => a_Centre + Steering.Direction(a_Index * MathF.Tau / RING_POINTS) * a_Radius);

    static bool IsWalledIn(Vector3 a_Place) => !Navigation.LeadsAway(a_Place, WAY_OUT_DISTANCE);

    void EscapeIfTrapped()
    {
        bool isCovered = Navigation.Nearest(Owner.Position, 0) == null;
        bool isTrapped = isCovered || (HasStayedLong() && IsWalledIn(Owner.Position));
        m_SearchPause -= Clock.Delta;
        if (!isTrapped || m_SearchPause > 0)
            return;
        if (FindFreeGround(Owner.Position, ESCAPE_DISTANCE) is not { } free)
        {
            m_SearchPause = SEARCH_PAUSE_SECONDS;
            return;
        }
        NavMeshAgent.Warp(free);
        InterruptCurrentAction(new AgentAction_Idle(this, 1.5f, EAnimTrigger.Startle), false);
    }

    /// <summary>Called every frame. It is true once per check interval at most.</summary>
    bool HasStayedLong()
    {
        m_StayedSeconds += Clock.Delta;
        bool hasLeft = m_StayedAt.FlatDistanceTo(Owner.Position) > WAY_OUT_DISTANCE;
        if (!hasLeft && m_StayedSeconds < WALLED_IN_CHECK_SECONDS)
            return false;
        m_StayedAt = Owner.Position;
        m_StayedSeconds = 0;
        return !hasLeft;
    }
}
