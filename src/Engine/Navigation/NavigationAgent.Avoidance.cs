using System.Numerics;

namespace Pobbles.Engine;

// Agents make room for each other.
public sealed partial class NavigationAgent
{
    const float PUSH = 3; // shares of an overlap that are made up for in a second

    static readonly List<NavigationAgent> s_Agents = [];
    static readonly List<Vector2> s_Places = [];

    /// <summary>Whether it makes room for others, and they for it.</summary>
    [Authored]
    bool m_Avoids = true;

    /// <summary>0 to 99: who has the lower number goes first, the other gives way.</summary>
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

    bool MakesRoom => m_Avoids && !m_Floats;

    protected internal override void OnEnabled() => s_Agents.Add(this);

    protected internal override void OnDisabled() => s_Agents.Remove(this);

    /// <summary>Once a frame: those who stand in each other move apart.</summary>
    internal static void MakeRoom()
    {
        if (Clock.Delta == 0)
            return;
        s_Places.Clear();
        foreach (NavigationAgent agent in s_Agents)
            s_Places.Add(Navigation.Flat(agent.Owner.Position));
        for (int i = 0; i < s_Agents.Count; i++)
        {
            for (int k = i + 1; k < s_Agents.Count && s_Agents[i].MakesRoom; k++)
            {
                float room = s_Agents[i].m_Radius + s_Agents[k].m_Radius,
                    distance = Vector2.Distance(s_Places[i], s_Places[k]);
                if (distance < room && s_Agents[k].MakesRoom)
                {
                    Part(
                        s_Agents[i],
                        s_Agents[k],
                        distance < 1e-3f ? Vector2.UnitX : (s_Places[i] - s_Places[k]) / distance,
                        room - distance
                    );
                }
            }
        }
    }

    static void Part(NavigationAgent a_One, NavigationAgent a_Other, Vector2 a_Way, float a_Overlap)
    {
        float push = a_Overlap * MathF.Min(1, PUSH * Clock.Delta);
        float share =
            a_One.m_AvoidancePriority == a_Other.m_AvoidancePriority ? .5f
            : a_One.m_AvoidancePriority > a_Other.m_AvoidancePriority ? 1
            : 0;
        Vector3 away = new Vector3(a_Way.X, 0, a_Way.Y) * push;
        if (share > 0)
            a_One.Move(away * share);
        if (share < 1)
            a_Other.Move(away * (share - 1));
    }
}
