using System.Numerics;

namespace Pobbles.Engine;

public sealed partial class Model
{
    Colour m_Tint,
        m_Glow,
        m_Flash;
    float m_Amount,
        m_Speed,
        m_Least,
        m_Most,
        m_FlashLength;
    double m_FlashEnd;

    /// <summary>As it is, without colour, or only as a shape.</summary>
    [Authored]
    Shade m_Shade;
    public Shade Shade
    {
        get => m_Shade;
        set => m_Shade = value;
    }

    /// <summary>Mixes a colour in; 0 takes it away.</summary>
    public void Tint(Colour a_Colour, float a_Amount) => (m_Tint, m_Amount) = (a_Colour, a_Amount);

    /// <summary>A tint that comes and goes, so many times a second, between two amounts.</summary>
    public void Highlight(Colour a_Colour, float a_Speed = 1, float a_Least = 0, float a_Most = .5f) =>
        (m_Glow, m_Speed, m_Least, m_Most) = (a_Colour, a_Speed, a_Least, a_Most);

    public void StopHighlight() => m_Most = 0;

    /// <summary>One short burst of colour, as when something is hit.</summary>
    public void Flash(Colour a_Colour, float a_Seconds = .15f) =>
        (m_Flash, m_FlashLength, m_FlashEnd) = (a_Colour, a_Seconds, Clock.Now + a_Seconds);

    /// <summary>The colour that is mixed in at this moment, and how much of it.</summary>
    public Vector4 Mixed
    {
        get
        {
            static Vector4 Of(Colour a_Colour, float a_Amount) =>
                new(a_Colour.R / 255f, a_Colour.G / 255f, a_Colour.B / 255f, a_Amount);
            if (Clock.Now < m_FlashEnd)
                return Of(m_Flash, MathF.Min(1, 2 * (float)(m_FlashEnd - Clock.Now) / m_FlashLength));
            if (m_Most > 0)
            {
                return Of(
                    m_Glow,
                    m_Least + (m_Most - m_Least) * (.5f - .5f * MathF.Cos((float)(Clock.Now * m_Speed % 1) * MathF.Tau))
                );
            }

            return m_Amount > 0 ? Of(m_Tint, m_Amount) : default;
        }
    }
}
