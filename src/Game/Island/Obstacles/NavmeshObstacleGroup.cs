namespace Pobbles.Game;

/// <summary>Switches all navigation obstacles on and below its object together.</summary>
public sealed class NavmeshObstacleGroup : Component
{
    [Authored]
    bool m_Active = true;

    public bool Active
    {
        get => m_Active;
        set
        {
            m_Active = value;
            foreach (NavigationObstacle obstacle in Owner.AllBelow<NavigationObstacle>(true))
                obstacle.Enabled = value;
        }
    }

    protected override void OnEnabled() => Active = m_Active;
}
