/*
 * Eases overlapping agents apart on the ground plane. Agents join a shared list when enabled and
 * leave it when disabled; the separation pass copies their positions, tests each pair by the sum
 * of both radii, and splits a push by priority. Pushes go through Move, so they respect walkable
 * ground like ordinary walking.
 */
using System.Numerics;

namespace Pobbles.Engine;

// Local avoidance: overlapping agents push each other apart.
public sealed partial class NavigationAgent
{
    const float PUSH_RATE = 3; // fraction of an overlap that is resolved per second

    static readonly List<NavigationAgent> s_Agents = [];
    /// <summary>
    /// Parallel to s_Agents by index and refilled on each pass, so that pushes already made do not
    /// alter the overlaps measured for later pairs.
    /// </summary>
    static readonly List<Vector2> s_Positions = [];

    /// <summary>Whether this agent pushes others and is pushed by them.</summary>
    [Authored]
    bool m_Avoids = true;

    /// <summary>0 to 99. The agent with the higher number gives way.</summary>
    [Authored]
    int m_AvoidancePriority = 50;

    public bool Avoids
    {
        get => m_Avoids;
        set => m_Avoids = value;
    }
    public int AvoidancePriority
    {
        get => m_AvoidancePriority;
        set => m_AvoidancePriority = value;
    }

    /// <summary>All enabled agents.</summary>
    public static IReadOnlyList<NavigationAgent> All => s_Agents;

    /// <summary>
    /// A floating agent takes no part, whatever its own setting.
    /// </summary>
    public bool UsesAvoidance => m_Avoids && !m_Floats;

    protected internal override void OnEnabled() => s_Agents.Add(this);

    protected internal override void OnDisabled() => s_Agents.Remove(this);

    /// <summary>Pushes overlapping agents apart. Called once per frame.</summary>
    internal static void SeparateAgents()
    {
        if (Clock.Delta == 0)
            return;
        s_Positions.Clear();
        foreach (NavigationAgent agent in s_Agents)
            s_Positions.Add(Navigation.Flat(agent.Owner.Position));
        for (int i = 0; i < s_Agents.Count; i++)
        {
            for (int k = i + 1; k < s_Agents.Count && s_Agents[i].UsesAvoidance; k++)
            {
                float minDistance = s_Agents[i].m_Radius + s_Agents[k].m_Radius,
                    distance = Vector2.Distance(s_Positions[i], s_Positions[k]);
                if (distance < minDistance && s_Agents[k].UsesAvoidance)
                {
                    // Nearly coincident centres give no usable direction, and dividing by a zero
                    // distance would yield NaN, so a fixed axis is used.
                    Vector2 direction = distance < 1e-3f ? Vector2.UnitX : (s_Positions[i] - s_Positions[k]) / distance;
                    PushApart(s_Agents[i], s_Agents[k], direction, minDistance - distance);
                }
            }
        }
    }

    static void PushApart(NavigationAgent a_One, NavigationAgent a_Other, Vector2 a_Direction, float a_Overlap)
    {
        // With radii of .8 and a distance of 1.2 the overlap is .4; a Delta of .02 resolves 6% of
        // it, .024. The cap stops frames longer than a third of a second from overshooting.
        float push = a_Overlap * MathF.Min(1, PUSH_RATE * Clock.Delta);
        float share =
            a_One.m_AvoidancePriority == a_Other.m_AvoidancePriority ? .5f
            : a_One.m_AvoidancePriority > a_Other.m_AvoidancePriority ? 1
            : 0;
        Vector3 away = new Vector3(a_Direction.X, 0, a_Direction.Y) * push;
        if (share > 0)
            a_One.Move(away * share);
        // The factor is negative, so the other agent moves the opposite way; both parts add up to
        // the whole push.
        if (share < 1)
            a_Other.Move(away * (share - 1));
    }
}
