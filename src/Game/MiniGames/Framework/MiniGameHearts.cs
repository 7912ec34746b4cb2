namespace Pobbles.Game;

/// <summary>The row of hearts in a game's display. Lost hearts are grey.</summary>
public sealed class MiniGameHearts : Component
{
    public const int MAX_HEALTH = 3;

    Image[] m_Icons;

    public void Show(int a_Health)
    {
        for (int i = 0; i < m_Icons.Length; i++)
        {
            Shade shade = i < a_Health ? Shade.Normal : Shade.Grey;
            if (m_Icons[i].Shade != shade)
                m_Icons[i].Owner.GetOrAdd<UIPopIn>().Play();
            m_Icons[i].Shade = shade;
        }
    }
}
