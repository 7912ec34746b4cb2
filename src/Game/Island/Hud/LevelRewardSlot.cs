namespace Pobbles.Game;

/// <summary>One thing that a player level brings, pictured by a sprite or by a model.</summary>
public sealed record LevelReward(string Amount, string Caption, string Sprite = "", string Model = "");

/// <summary>A tile in the level-up popup's list.</summary>
public sealed class LevelRewardSlot : Component
{
    Image m_Icon;
    ModelThumbnail m_Thumbnail;
    Text m_Amount,
        m_Caption;

    public void Show(LevelReward a_Reward)
    {
        m_Icon.Sprite = a_Reward.Sprite;
        m_Icon.Owner.SetActive(a_Reward.Sprite != "");
        m_Thumbnail.Show(a_Reward.Model);
        m_Amount.Value = a_Reward.Amount;
        m_Caption.Value = a_Reward.Caption;
    }
}
