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

/// <summary>A need: icon, name, per cent and a gauge from 0 to 1.</summary>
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

/// <summary>What a key costs. Too dear, the number is red and has a padlock.</summary>
public sealed class Price : Component
{
    Text m_Number;
    Image? m_Lock;

    public void Show(int a_Price, int a_Have)
    {
        m_Number.Value = a_Price.ToString("N0", CultureInfo.InvariantCulture);
        m_Number.Colour = a_Price > a_Have ? "Red" : "Ink";
        m_Lock?.Owner.SetActive(a_Price > a_Have);
    }
}

/// <summary>A number of the game's upper edge, with a thin bar where there is a most.</summary>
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
