namespace Pobbles.Game;

/// <summary>The prizes for one place of the tournament.</summary>
public sealed class TournamentPrizeRow : Component
{
    Image m_Medal,
        m_IconCurrency;
    Text m_PlaceText,
        m_Coin,
        m_Wisdom,
        m_Glimra;

    public void Show(int a_Place, ReplyObject? a_Prize)
    {
        m_Medal.Sprite = TournamentRankRow.TrophyOf(a_Place);
        m_PlaceText.Value = $"Place {a_Place}";
        m_IconCurrency.Sprite = SceneEraHelper.CurrentEra.CurrencyIcon();
        m_Coin.Value = Format(a_Prize, "coin");
        m_Wisdom.Value = Format(a_Prize, "wisdom");
        m_Glimra.Value = Format(a_Prize, "glimra");
    }

    /// <summary>Shows the bonus of a text such as "100+20" smaller than the prize.</summary>
    static string Format(ReplyObject? a_Prize, string a_Key)
    {
        string[] parts = (a_Prize?.Text(a_Key, "?") ?? "?").Split('+');
        return parts.Length < 2 ? parts[0] : $"{parts[0]} <size=18><color=Green>+{parts[1]}</color></size>";
    }
}
