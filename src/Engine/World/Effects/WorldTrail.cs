using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A ribbon along the recent path of its object, which narrows and fades towards its end.</summary>
public sealed class WorldTrail : Component
{
    const float MIN_STEP = .05f;
    static readonly List<WorldTrail> s_Shown = [];

    [Authored]
    float m_Width = .25f;

    [Authored]
    Colour m_Colour = Colour.White;

    [Authored]
    float m_Seconds = .3f;
    readonly List<(Vector3 Place, double Time)> m_Points = [];

    public static IReadOnlyList<WorldTrail> Shown => s_Shown;

    public float Width
    {
        get => m_Width;
        set => m_Width = value;
    }

    public Colour Colour
    {
        get => m_Colour;
        set => m_Colour = value;
    }

    /// <summary>How long a point of the path stays visible.</summary>
    public float Seconds
    {
        get => m_Seconds;
        set => m_Seconds = value;
    }

    public int Count => m_Points.Count;

    /// <summary>A point of the path, oldest first. Its strength falls from 1 to 0 as it ages.</summary>
    public (Vector3 Place, float Strength) this[int a_Index] =>
        (m_Points[a_Index].Place, Math.Clamp(1 - (float)(Clock.Now - m_Points[a_Index].Time) / m_Seconds, 0, 1));

    /// <summary>Forgets the path; call it after the object has jumped to another place.</summary>
    public void Clear() => m_Points.Clear();

    protected internal override void OnEnabled() => s_Shown.Add(this);

    protected internal override void OnDisabled()
    {
        s_Shown.Remove(this);
        Clear();
    }

    protected internal override void OnLateFrame()
    {
        while (m_Points.Count > 0 && Clock.Now - m_Points[0].Time >= m_Seconds)
            m_Points.RemoveAt(0);
        Vector3 place = Owner.Position;
        if (m_Points.Count == 0 || Vector3.Distance(m_Points[^1].Place, place) >= MIN_STEP)
            m_Points.Add((place, Clock.Now));
    }
}
