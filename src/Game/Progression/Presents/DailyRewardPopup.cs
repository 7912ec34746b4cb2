namespace Pobbles.Game;

public enum EDailyRewardButtonState
{
    Claimed,
    Highlighted,
    Normal,
}

/// <summary>Shows the daily login rewards, one for each day, and a button that claims today's.</summary>
public sealed class DailyRewardPopup : UIPopup<DailyRewardPopup>
{
    /// <summary>In the event log from the day's first login until the claim, so that closing the game loses no present.</summary>
    public const string UNCLAIMED_EVENT = "EventID.DailyReward.Unclaimed";

    SingleDailyRewardButton[] m_RewardButtons;
    DailyRewardDatabase m_Rewards;
    Text m_RewardText;
    int m_CurrentRewardLevel;
    bool m_IsClaimed;

    public override void Open() => Open(0);

    /// <summary>The level is 0 on the first day of a login streak. It wraps round after the last reward.</summary>
    public void Open(int a_RewardLevel)
    {
        m_CurrentRewardLevel = a_RewardLevel % m_RewardButtons.Length;
        m_IsClaimed = false;
        for (int day = 0; day < m_RewardButtons.Length; day++)
            m_RewardButtons[day].Init(m_Rewards.GetReward(day), StateOf(day));
        DisplayReward(m_Rewards.GetReward(m_CurrentRewardLevel));
        m_UIGroup.Open();
    }

    public override void Close() => m_UIGroup.Close();

    public void ClaimReward()
    {
        // The popup cannot close during its opening animation, so the button may be pressed more than once.
        if (!m_IsClaimed)
            ServerSaveDataManager.LocalPlayerInstance!.SaveTogether(() => Pay(m_CurrentRewardLevel));
        m_IsClaimed = true;
        Close();
    }

    /// <summary>Gives the reward of a level, which need not be the one shown.</summary>
    public void Pay(int a_RewardLevel)
    {
        int day = a_RewardLevel % m_RewardButtons.Length;
        GameEventManager.LocalPlayerInstance!.DeleteGameEvent(UNCLAIMED_EVENT);
        GameManager.Instance!.GiveDailyReward(m_Rewards.GetReward(day));
        if (day < m_Rewards.RewardCount)
            return;
        Log.Info("You have received the final reward! Resetting rewards counter");
        ServerSaveDataManager.LocalPlayerInstance!.AccountData.ResetDailyRewardCounter();
    }

    EDailyRewardButtonState StateOf(int a_Day) =>
        (a_Day - m_CurrentRewardLevel) switch
        {
            < 0 => EDailyRewardButtonState.Claimed,
            0 => EDailyRewardButtonState.Highlighted,
            _ => EDailyRewardButtonState.Normal,
        };

    /// <summary>Only a present that its picture and number do not explain gets a description.</summary>
    void DisplayReward(DailyRewardData a_Reward) =>
        m_RewardText.Value = a_Reward.m_DailyRewardType switch
        {
            EDailyRewardType.Special => "A group of Dudevo visit your island!",
            EDailyRewardType.Flimbo => "A new Pobble moves to your island!",
            _ => "A little present for you. Have fun on your island!",
        };
}

/// <summary>One day's reward.</summary>
public sealed class SingleDailyRewardButton : Component
{
    const float SIZE_TODAY = 1.14f;

    Image m_RewardIcon;
    Text m_RewardQuantityText;
    SceneObject m_Claimed;

    public void Init(DailyRewardData a_Reward, EDailyRewardButtonState a_State)
    {
        bool isToday = a_State == EDailyRewardButtonState.Highlighted;
        bool isClaimed = a_State == EDailyRewardButtonState.Claimed;
        Get<Image>()!.Colour = isToday ? "Sunny" : "Sand";
        Owner.LocalScale = new(isToday ? SIZE_TODAY : 1);
        m_RewardIcon.Sprite = a_Reward.Icon;
        m_RewardIcon.Shade = isClaimed ? Shade.Grey : Shade.Normal;
        m_RewardQuantityText.Value = isClaimed ? "" : $"x{a_Reward.m_Quantity}";
        m_Claimed.SetActive(isClaimed);
    }
}
