/*
 * Shows how far the current voyage has come and sells its early end for credits.
 * ViewWaitingForFlimboToReturnWindow fills the page once, then OnFrame refreshes gauge, countdown
 * and price until the voyage is ready and the popup closes. OnClickFinishExploration quotes a
 * price, and finishTimerWithCredits checks the voyage and the balance before it asks for payment.
 * The voyage is finished only in the payment's callback.
 */
namespace Pobbles.Game;

// The page that counts down to the explorer's return, and finishing early for credits.
public sealed partial class UIPopup_Explore
{
    const string TIMER_KIND = UIPopup_KQCreditsShop.COMPLETE_EXPLORATION;

    Text m_ExploringFlimboName;
    Gauge m_TimeRemaining;
    Button m_FinishNow;
    Price m_CompleteCost;

    static UIPopup_KQCreditsShop Shop => UIPopup_KQCreditsShop.Instance!;

    protected override void OnFrame()
    {
        if (Active && !m_UIGroup.IsClosing && m_WaitingPage.ActiveSelf)
            ShowTimeRemaining();
    }

    public void OnClickFinishExploration()
    {
        if (!Voyages.GetExploreEventProgressData(out _, out TimeSpan left))
            return;
        // Cost and minutes are fixed here and passed on, so the player pays the quoted price
        // although the countdown runs on behind the question.
        int cost = CreditPrice(left);
        int minutes = (int)Math.Ceiling(left.TotalMinutes);
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "Complete Now!",
            $"Do you want to complete the exploration now for {CurrencyTypeDataManager.Describe(cost, Constants.CURRENCY_TYPE_KQ_CREDIT)}?",
            "Okay",
            () => finishTimerWithCredits(cost, minutes, CurrencyManager.timerCompleteKQCreditsLabel(TIMER_KIND))
        );
    }

    public void finishTimerWithCredits(int a_Credits, int a_Minutes, string a_Label)
    {
        // The voyage may have ended by itself while the question was open.
        if (!Voyages.GetExploreEventProgressData(out _, out _))
            return;
        if (Shop.getCreditBalance() < a_Credits)
        {
            UIPopup_GenericPopup.Instance!.OpenPopup("Oops!", "You do not have enough DE Radevus.");
            return;
        }
        // Captured before the payment, so that the callback finishes the voyage on this same
        // manager even if the popup is gone by then.
        ExplorationManager voyages = Voyages;
        Shop.ConsumeKQCredits(a_Credits, $"+{a_Minutes}mins", a_Label, OnPaid);

        void OnPaid()
        {
            voyages.FinishExploreNow();
            // The paid voyage is finished in any case; only the steps below need a living popup.
            if (!this.IsAlive())
                return;
            SceneInputManager.Instance!.LeaveTimeToWatch();
            Close();
        }
    }

    /// <summary>
    /// Rounds up to whole credits: at 0.5 credits per minute, 10.5 minutes give 5.25 and cost 6.
    /// </summary>
    static int CreditPrice(TimeSpan a_Left) =>
        (int)Math.Ceiling(a_Left.TotalMinutes * CurrencyManager.timerCompleteKQCreditsCost(TIMER_KIND));

    void ViewWaitingForFlimboToReturnWindow()
    {
        ShowPage(m_WaitingPage, null);
        Voyages.GetExploringFlimboUniqueID(SceneEraHelper.CurrentEra, out string id);
        string? name = FlimboInfoDatabase.Instance!.GetData(id)?.m_FlimboName;
        m_ExploringFlimboName.Value = string.IsNullOrEmpty(name) ? "This Pobble" : name;
        ShowPortrait(FlimboManager.Instance!.GetFlimbo(id), EAnimTrigger.Wave);
        ShowTimeRemaining();
        m_TimeRemaining.Snap();
    }

    void ShowTimeRemaining()
    {
        if (Voyages.IsExploreEventReadyForCompletionOrNotInProgress())
        {
            Close();
            return;
        }
        // A voyage can be not yet ready for completion and still report no progress. The gauge is
        // then full, the text announces the return and the finish button is hidden.
        bool isAway = Voyages.GetExploreEventProgressData(out float progress, out TimeSpan left);
        m_TimeRemaining.Value = isAway ? progress : 1;
        m_TimeRemaining.Text = isAway ? left.ToCountdown() : "Returning to the Island!";
        m_FinishNow.Owner.SetActive(isAway);
        m_CompleteCost.Show(CreditPrice(left), Shop.getCreditBalance());
    }
}
