namespace Pobbles.Game;

/// <summary>Shows the daily login rewards, one for each day, and a button that claims today's.</summary>
public sealed class DailyRewardPopup : UIPopup<DailyRewardPopup>
{
    SingleDailyRewardButton[] m_RewardButtons;
    int m_CurrentRewardLevel;
    bool m_IsClaimed;

    public override void Open() => Open(0);

    /// <summary>The level is 0 on the first day of a login streak. It wraps round after the last reward.</summary>
    public void Open(int a_RewardLevel)
    {
        m_CurrentRewardLevel = a_RewardLevel % m_RewardButtons.Length;
        m_IsClaimed = false;
        for (int day = 0; day < m_RewardButtons.Length; day++)
            m_RewardButtons[day].Show(day.CompareTo(m_CurrentRewardLevel));
        m_UIGroup.Open();
    }

    public override void Close() => m_UIGroup.Close();

    public void ClaimReward()
    {
        // The popup cannot close during its opening animation, so the button may be pressed more than once.
        if (!m_IsClaimed)
            GameManager.Instance?.GiveDailyReward(m_RewardButtons[m_CurrentRewardLevel].Reward);
        m_IsClaimed = true;
        Close();
    }
}

/// <summary>One day's reward, as set in the popup's template.</summary>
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

    /// <param name="a_Day">Negative for a past day, 0 for today, positive for a future day.</param>
    public void Show(int a_Day)
    {
        Get<Image>()!.Colour = a_Day == 0 ? "Sunny" : "Sand";
        Owner.LocalScale = new(a_Day == 0 ? SIZE_TODAY : 1);
        m_RewardIcon.Sprite = Picture;
        m_RewardIcon.Shade = a_Day < 0 ? Shade.Grey : Shade.Normal;
        m_RewardQuantityText.Value = a_Day < 0 ? "" : $"x{m_Quantity}";
        m_Claimed.SetActive(a_Day < 0);
    }
}
