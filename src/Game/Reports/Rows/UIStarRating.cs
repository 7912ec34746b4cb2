namespace Pobbles.Game;

/// <summary>Five stars, of which those not earned are grey and faint.</summary>
public sealed class UIStarRating : Component
{
    const float UNEARNED_ALPHA = .25f;

    Image[] m_Stars;

    public void SetRating(int a_Stars)
    {
        foreach ((int index, Image star) in m_Stars.Index())
        {
            star.Shade = index < a_Stars ? Shade.Normal : Shade.Grey;
            star.Alpha = index < a_Stars ? 1 : UNEARNED_ALPHA;
        }
    }
}
