/*
 * Pays the gift first and tells of it afterwards. Refresh leads to UpdateGift, which calls
 * dispenseHappinessReward once IsGiftDue holds; that stamps the claim time, adds two currencies
 * and queues a notice for each. ShowNextNotice then shows one card at a time, with
 * closeHappinessReward moving on to the next, and the main panel takes no input until the queue is
 * empty. HideNotices can drop waiting cards because their amounts are already in the purse.
 */
namespace Pobbles.Game;

// The gift that a very happy creature gives once a day.
public sealed partial class UIPopup_FlimboInfo
{
    const int CLAIM_INTERVAL_SECONDS = 86400;
    const float GIFT_HAPPINESS = .97f;

    /// <summary>The notices still to be shown. Their amounts have been paid already.</summary>
    readonly Queue<(string Icon, int Amount, string From)> m_Notices = [];
    SceneObject m_GaugeRedeemIcon,
        m_RewardNotice;
    Tween m_RewardCard;
    Image m_RewardIcon;
    Text m_NextRedeemTimeText,
        m_RewardAmtText,
        m_RewardFromWhoText;

    /// <summary>Negative once the time is over.</summary>
    static int SecondsUntilGift(FlimboUpgradable a_State) =>
        a_State.lastClaimTime - FlimboUpgradable.utcNowSecs + CLAIM_INTERVAL_SECONDS;

    /// <summary>
    /// At exactly 0 seconds the gift is not due yet, which matches UpdateGift, where 0 still counts
    /// as time left.
    /// </summary>
    static bool IsGiftDue(FlimboUpgradable a_State) =>
        SecondsUntilGift(a_State) < 0 && a_State.overallHappinessValue >= GIFT_HAPPINESS;

    /// <summary>Such as "3h 20" or "59", for a unit of minutes to follow.</summary>
    static string HoursAndMinutes(int a_Seconds) => (a_Seconds >= 3600 ? $"{a_Seconds / 3600}h " : "") + a_Seconds % 3600 / 60;

    public void showttNextHappinessRewardNotice()
    {
        if (Activator?.FlimboUpgradable is not { } state)
            return;
        string name = state.FlimboName;
        // The time can be over while happiness is still too low, so a negative value is raised to
        // 0. For 12000 seconds the text is "3h 20".
        string time = HoursAndMinutes(Math.Max(0, SecondsUntilGift(state)));
        string text = $"Make {name} happy and {name} will have a gift for you in {time}min.";
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Make your Pobble happy", text, "Okay");
    }

    /// <summary>Ignored while the notice is moving in or out.</summary>
    public void closeHappinessReward()
    {
        if (m_RewardNotice.ActiveSelf && m_RewardCard.CurrentState == Tween.State.In)
            m_RewardCard.TweenOut(null, ShowNextNotice);
    }

    void UpdateGift(FlimboUpgradable a_State)
    {
        if (IsGiftDue(a_State))
            dispenseHappinessReward(a_State);
        // Taken after the payout, which moves the claim time: the countdown then starts again at
        // about "24h 0m left".
        int seconds = SecondsUntilGift(a_State);
        m_GaugeRedeemIcon.SetActive(seconds >= 0);
        m_NextRedeemTimeText.Value = seconds >= 0 ? $"{HoursAndMinutes(seconds)}m left" : "";
    }

    void dispenseHappinessReward(FlimboUpgradable a_State)
    {
        // Starts the next waiting time. Without it every further Refresh of a happy creature would
        // pay again.
        a_State.lastClaimTime = FlimboUpgradable.utcNowSecs;
        Era era = SceneEraHelper.CurrentEra;
        (float fewest, float most) = CurrencyManager.minMaxPobbleTicketHappinessReward();
        Give(era.Currency(), era.CurrencyIcon(), Chance.Closed(100, 199));
        Give(Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET, "Icons/ticket", Chance.Closed((int)fewest, (int)most));
        AnalyticsManager.HappinessReward(a_State.Owner.Name);
        // A card that is already showing will reach the new notices when it is closed; calling
        // this regardless would replace it unread.
        if (!m_RewardNotice.ActiveSelf)
            ShowNextNotice();

        void Give(string a_Currency, string a_Icon, int a_Amount)
        {
            CurrencyManager.LocalPlayerInstance!.AddCurrency(a_Currency, a_Amount, a_AllowOvercap: true);
            m_Notices.Enqueue((a_Icon, a_Amount, a_State.FlimboName));
        }
    }

    void ShowNextNotice()
    {
        // Runs before the queue is read, so an empty queue hides the card and gives the panel its
        // input back. This is how the chain of notices ends.
        SetNoticeShown(m_Notices.Count > 0);
        if (!m_Notices.TryDequeue(out (string Icon, int Amount, string From) notice))
            return;
        m_RewardIcon.Sprite = notice.Icon;
        m_RewardAmtText.Value = $"+{notice.Amount}";
        m_RewardFromWhoText.Value = $"from\n{notice.From}";
        m_RewardCard.SetState(Tween.State.Out, true);
        m_RewardCard.TweenIn();
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_AddCoins);
    }

    /// <summary>Also keeps the keyboard from the buttons that the notice covers.</summary>
    void SetNoticeShown(bool a_Shown)
    {
        m_RewardNotice.SetActive(a_Shown);
        m_MainPobblePanel.Get<CanvasGroup>()!.Interactable = !a_Shown;
    }

    void HideNotices()
    {
        m_Notices.Clear();
        SetNoticeShown(false);
        m_EmoteBubble.SetActive(false);
    }
}
