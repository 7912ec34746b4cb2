namespace Pobbles.Game;

/// <summary>A row of a table in which every other row is shaded.</summary>
public abstract class UITableElement : Component
{
    Image m_GreyBackground;

    public bool GreyBackgroundEnabled
    {
        get => m_GreyBackground.Enabled;
        set => m_GreyBackground.Enabled = value;
    }
}
