namespace Pobbles.Game;

/// <summary>Thanks a child for coming: a row of days, each with its present, and a key that gives today's.</summary>
public sealed class DailyRewardPopup : UIPopup<DailyRewardPopup>
{
    SingleDailyRewardButton[] m_RewardButtons;
    int m_CurrentRewardLevel;
    bool m_IsClaimed;

    public override void Open() => Open(0);

    /// <summary>On the first day of a row the level is 0. After the last present comes the first one.</summary>
    public void Open(int a_RewardLevel)
    {
        (m_CurrentRewardLevel, m_IsClaimed) = (a_RewardLevel % m_RewardButtons.Length, false);
        for (int day = 0; day < m_RewardButtons.Length; day++)
            m_RewardButtons[day].Show(day.CompareTo(m_CurrentRewardLevel));
        m_UIGroup.Open();
    }

    public override void Close() => m_UIGroup.Close();

    public void ClaimReward()
    {
        // While the popup comes it cannot close, but the key can be pressed.
        if (!m_IsClaimed)
            GameManager.Instance?.GiveDailyReward(m_RewardButtons[m_CurrentRewardLevel].Reward);
        m_IsClaimed = true;
        Close();
    }
}

/// <summary>One day, as its file says.</summary>
public sealed class SingleDailyRewardButton : Component
{
    const float SIZE_TODAY = 1.14f;

    [Authored]
    EDailyRewardType m_DailyRewardType = EDailyRewardType.Currency;

    [Authored]
    string m_DailyRewardId = Constants.CURRENCY_TYPE_CURRENT_AGE;

    [Authored]
    int m_Quantity;
    Image m_RewardIcon;
    Text m_RewardQuantityText;
    SceneObject m_Claimed;

    public DailyRewardData Reward => new(m_DailyRewardType, m_DailyRewardId, m_Quantity);

    string Picture =>
        m_DailyRewardId switch
        {
            Constants.CURRENCY_TYPE_CURRENT_AGE => SceneEraHelper.CurrentEra.CurrencyIcon(),
            Constants.CURRENCY_TYPE_WISDOM => "Icons/wisdom",
            Constants.CURRENCY_TYPE_ENERGY => "Icons/energy",
            _ => "Icons/gift",
        };

    /// <summary>Below 0 the day is over, at 0 it is today, above it is still to come.</summary>
    public void Show(int a_Day)
    {
        Get<Image>()!.Colour = a_Day == 0 ? "Sunny" : "Sand";
        Owner.LocalScale = new(a_Day == 0 ? SIZE_TODAY : 1);
        (m_RewardIcon.Sprite, m_RewardIcon.Shade) = (Picture, a_Day < 0 ? Shade.Grey : Shade.Normal);
        m_RewardQuantityText.Value = a_Day < 0 ? "" : $"x{m_Quantity}";
        m_Claimed.SetActive(a_Day < 0);
    }
}
