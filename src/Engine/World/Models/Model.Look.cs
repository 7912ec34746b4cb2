using System.Numerics;

namespace Pobbles.Engine;

public sealed partial class Model
{
    Colour m_Tint,
        m_Highlight,
        m_Flash;
    float m_TintAmount,
        m_HighlightSpeed,
        m_HighlightMin,
        m_HighlightMax,
        m_FlashLength;
    double m_FlashEnd;

    /// <summary>Normal, greyscale or silhouette.</summary>
    [Authored]
    Shade m_Shade;
    public Shade Shade
    {
        get => m_Shade;
        set => m_Shade = value;
    }

    [Authored]
    float m_Opacity = 1;

    /// <summary>From 0 (invisible) to 1 (solid). It is multiplied by the opacity in the model's file.</summary>
    public float Opacity
    {
        get => m_Opacity;
        set => m_Opacity = Math.Clamp(value, 0, 1);
    }

    /// <summary>Whether the model is drawn over everything that stands between it and the camera.</summary>
    public bool IsInFront { get; set; }

    /// <summary>The opacity with which the model is drawn. An accessory fades with the model that holds it.</summary>
    public float CurrentOpacity => m_Opacity * (Shape?.Opacity ?? 1) * (m_ParentModel.OrNone()?.m_Opacity ?? 1);

    /// <summary>Blends a colour into the model. An amount of 0 removes the tint.</summary>
    public void Tint(Colour a_Colour, float a_Amount)
    {
        m_Tint = a_Colour;
        m_TintAmount = a_Amount;
    }

    /// <summary>Pulses a tint between two amounts, a_Speed times per second.</summary>
    public void Highlight(Colour a_Colour, float a_Speed = 1, float a_Min = 0, float a_Max = .5f)
    {
        m_Highlight = a_Colour;
        m_HighlightSpeed = a_Speed;
        m_HighlightMin = a_Min;
        m_HighlightMax = a_Max;
    }

    public void StopHighlight() => m_HighlightMax = 0;

    /// <summary>Shows a brief tint that fades out, for example on a hit.</summary>
    public void Flash(Colour a_Colour, float a_Seconds = .15f)
    {
        m_Flash = a_Colour;
        m_FlashLength = a_Seconds;
        m_FlashEnd = Clock.Now + a_Seconds;
    }

    /// <summary>The current tint as RGB, with its amount in W. A flash overrides a highlight, which overrides a tint.</summary>
    public Vector4 CurrentTint
    {
        get
        {
            static Vector4 Of(Colour a_Colour, float a_Amount) =>
                new(a_Colour.R / 255f, a_Colour.G / 255f, a_Colour.B / 255f, a_Amount);
            if (Clock.Now < m_FlashEnd)
                return Of(m_Flash, MathF.Min(1, 2 * (float)(m_FlashEnd - Clock.Now) / m_FlashLength));
            if (m_HighlightMax > 0)
            {
                float pulse = .5f - .5f * MathF.Cos((float)(Clock.Now * m_HighlightSpeed % 1) * MathF.Tau);
                return Of(m_Highlight, m_HighlightMin + (m_HighlightMax - m_HighlightMin) * pulse);
            }

            return m_TintAmount > 0 ? Of(m_Tint, m_TintAmount) : default;
        }
    }
}
