using System.Globalization;

namespace Pobbles.Engine;

/// <summary>A number on a star or a red dot.</summary>
public sealed class Badge : Component
{
    Text m_Number;

    public int Value
    {
        set => m_Number.Value = value.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>Shows a creature's need (0 to 1) with an icon, a name, a percentage and a gauge.</summary>
public sealed class Stat : Component
{
    Text m_Number;
    Gauge m_Gauge;

    public float Value
    {
        get => m_Gauge.Value;
        set
        {
            m_Gauge.Value = value;
            m_Number.Value = $"{(int)MathF.Round(value * 100)}%";
        }
    }
}

/// <summary>The price on a button. If the player cannot afford it, the number is red and shows a padlock.</summary>
public sealed class Price : Component
{
    Text m_Number;
    Image? m_Lock;
    Image? m_Currency;

    /// <summary>The sprite of the currency.</summary>
    public string Picture
    {
        set => m_Currency?.Sprite = value;
    }

    public void Show(int a_Price, int a_Have)
    {
        m_Number.Value = a_Price.ToString("N0", CultureInfo.InvariantCulture);
        m_Number.Colour = a_Price > a_Have ? "Red" : "Ink";
        m_Lock?.Owner.SetActive(a_Price > a_Have);
    }
}

/// <summary>A number in the top bar, with a thin gauge if it has a maximum.</summary>
public sealed class Counter : Component
{
    Text m_Number;
    Gauge m_Bar;

    public void Show(long a_Value, long a_Most = 0)
    {
        m_Number.Value = a_Value.ToString("N0", CultureInfo.InvariantCulture);
        m_Bar.Owner.SetActive(a_Most > 0);
        if (a_Most > 0)
            m_Bar.Value = a_Value / (float)a_Most;
    }
}
