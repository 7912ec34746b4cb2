/*
 * A refresh event updates the popup if it is open; otherwise, if there is news, it queues an
 * opening until the UI stack is empty. Completions are announced at the end of the opening
 * sequence, or at once if the popup is already open, and are then marked as viewed.
 */
namespace Pobbles.Game;

/// <summary>Lists the daily challenges. It opens by itself when new ones were drawn or one was completed.</summary>
public sealed class UIPopup_DailyChallenges : UIPopup<UIPopup_DailyChallenges>
{
    Column m_ChallengeRows;
    DailyChallengeManager? m_Challenges;

    /// <summary>Cleared by any opening, so that a queued one does not show the same news again.</summary>
    bool m_HasNews;

    protected override void OnFirstFrame()
    {
        m_UIGroup.m_OnEndOpenSequenceE += AnnounceCompletions;
        m_Challenges = DailyChallengeManager.CurrentPlayerInstance;
        m_Challenges?.m_OnRefreshChallengeUIE += OnRefresh;
    }

    protected override void OnDestroyed() => m_Challenges?.m_OnRefreshChallengeUIE -= OnRefresh;

    public override void Open()
    {
        m_HasNews = false;
        m_UIGroup.Open();
        Refresh();
    }

    public override void Close() => m_UIGroup.Close();

    public void Refresh()
    {
        List<(DailyChallenge Challenge, SingleDailyChallengeData Record)> active = m_Challenges!.ActiveChallenges;
        // With two active challenges, rows 0 and 1 show them and the remaining rows show as
        // unavailable.
        m_ChallengeRows.Fill<int, UIContent_DailyChallengeItem>(
            Enumerable.Range(0, DailyChallengeData.MAX_CHALLENGES),
            (a_Row, a_Index) =>
            {
                if (a_Index < active.Count)
                    a_Row.Show(active[a_Index].Challenge, active[a_Index].Record);
                else
                    a_Row.ShowUnavailable();
            }
        );
    }

    void OnRefresh(bool a_HasNewChallenges)
    {
        // A closing popup counts as closed, so news that arrives then queues a new opening.
        if (Active && !m_UIGroup.IsClosing)
        {
            Refresh();
            AnnounceCompletions();
        }
        else if (a_HasNewChallenges || m_Challenges!.HasPendingDailyChallengeNotifications)
        {
            m_HasNews = true;
            UIManager.Instance!.QueueOnStackEmptiedEvent(OpenForNews);
        }
    }

    void OpenForNews()
    {
        // The queued call may run after the popup was destroyed, or after the child has already
        // opened it by hand.
        if (this.IsAlive() && m_HasNews && !Interruption.Postpone(OpenForNews))
            Open();
    }

    void AnnounceCompletions()
    {
        // Rows celebrate before the records are marked, since marking ends the AwaitsNotification
        // state that they test.
        foreach (UIContent_DailyChallengeItem row in m_ChallengeRows.Rows<UIContent_DailyChallengeItem>())
            row.CelebrateIfJustCompleted();
        m_Challenges!.MarkDailyChallengesAsViewed();
    }
}
