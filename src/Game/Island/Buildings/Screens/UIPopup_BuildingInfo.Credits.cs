/*
 * Ends a building's running timer in exchange for credits. A click captures the current Job, and
 * the confirmation popup, the charge and the shop's callback all pass that same Job along. The
 * timer is altered only in the callback, so asking, declining or lacking credits leaves it
 * untouched.
 */
namespace Pobbles.Game;

// Finishing a building's timer with credits.
public sealed partial class UIPopup_BuildingInfo
{
    /// <summary>A timer that credits can finish, and the words that go with its kind.</summary>
    sealed record Job(WaitTimer Timer, string Kind, string Subject, string AnalyticsID, string FinishedText);

    /// <summary>A repair comes first, because it also completes an upgrade that was running.</summary>
    Job? CurrentJob
    {
        get
        {
            // A building broken by monsters counts as destroyed, so it has no job until its repair
            // runs.
            if (m_Activator == null || m_Activator.IsDestroyed())
                return null;
            if (m_Activator.RepairWaitTimer is { } repair)
                return new(repair, "repair", "repairs", "RepairWaitTimer", "Repair Complete!");
            if (m_Activator.UpgradeComponent.WaitTimer is { } upgrade)
                return new(upgrade, "building", "construction/upgrade", "UpgradeWaitTimer", "Construction Complete!");
            if (m_Activator.PayoutWaitTimer is { } payout)
                return new(payout, "harvest", "harvest", "PayoutWaitTimer", "Ready to collect!");
            return null;
        }
    }

    public void FinishNowButtonClicked()
    {
        if (CurrentJob is not { Timer.HasTimeRemaining: true } job || !ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        string price = CurrencyTypeDataManager.Describe(CreditPrice(job), Constants.CURRENCY_TYPE_KQ_CREDIT);
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "Finish Now!",
            $"Do you want to complete the {job.Subject} now for {price}?",
            "Okay",
            () => finishTimerWithCredits(job)
        );
    }

    /// <summary>Charges for the time that is left now, which may be less than when the player was asked.</summary>
    void finishTimerWithCredits(Job a_Job)
    {
        int price = CreditPrice(a_Job);
        // The timer may have run out while the question was open; then nothing is charged.
        if (price <= 0)
            return;
        UIPopup_KQCreditsShop shop = UIPopup_KQCreditsShop.Instance!;
        if (shop.getCreditBalance() < price)
        {
            UIPopup_GenericPopup.Instance!.OpenPopup("Oops!", "You do not have enough DE Radevus.");
            return;
        }
        string message = $"+{(int)a_Job.Timer.TimeRemaining.TotalMinutes}mins";
        string label = CurrencyManager.timerCompleteKQCreditsLabel(a_Job.Kind);
        shop.ConsumeKQCredits(price, message, label, () => OnCreditsSpent(a_Job, price));
    }

    void OnCreditsSpent(Job a_Job, int a_Price)
    {
        // Both times go into the past before the save, so that the finished state is what gets
        // stored.
        a_Job.Timer.StartTime = DateTime.MinValue;
        a_Job.Timer.EndTime = DateTime.MinValue;
        WaitTimeManager.LocalPlayerInstance?.SaveWaitTimers();
        AnalyticsManager.KQCreditsConsume(a_Job.AnalyticsID, a_Price);
        // The popup may be gone or show another building by now. Records compare by value, so a
        // newly made Job still equals the captured one.
        if (this.IsAlive() && CurrentJob == a_Job)
            Close();
    }

    /// <summary>
    /// Rounds up: at a rate of 1 per minute, 90 seconds left give 1.5 and cost 2.
    /// </summary>
    static int CreditPrice(Job a_Job) =>
        (int)Math.Ceiling(a_Job.Timer.TimeRemaining.TotalMinutes * CurrencyManager.timerCompleteKQCreditsCost(a_Job.Kind));
}
