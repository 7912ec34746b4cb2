/*
 * Mirrors the current player's DailyChallengeManager on the island: its reset and refresh events
 * redraw the face, the glitter and the bubble, and a tap opens the popup or says that nothing is
 * left. OnFirstFrame finds the manager and subscribes, and OnDestroyed unsubscribes, so the
 * handlers can rely on m_Challenges being set. On a visited island the face is still drawn, but
 * there is no bubble and taps do nothing.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The board on the island. It shows the challenges of the island's owner, and a bubble until it has been tapped.</summary>
public sealed class GameEntity_DailyChallengeBoard : GameEntity
{
    [Authored]
    Vector3 m_IconWorldOffset;

    [Authored]
    bool m_ShowIconBubbleOncePerIslandLoad = true;
    DailyChallengeBoard m_Face;
    Particles m_Glitter;
    DailyChallengeManager? m_Challenges;
    bool m_UserHasViewedBoard;

    protected override void OnFirstFrame()
    {
        // Returning here leaves m_Challenges null, which OnDestroyed tolerates.
        if (InvasionManager.IsDoingInvasion)
        {
            Owner.SetActive(false);
            return;
        }
        RegisterOnClickCallback(OnClicked);
        m_Challenges = DailyChallengeManager.CurrentPlayerInstance;
        if (m_Challenges == null)
            return;
        m_Challenges.m_OnDailyChallengesResetE += OnResetDailyChallenges;
        m_Challenges.m_OnRefreshChallengeUIE += OnRefresh;
        OnRefresh(false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Challenges?.m_OnDailyChallengesResetE -= OnResetDailyChallenges;
        m_Challenges?.m_OnRefreshChallengeUIE -= OnRefresh;
    }

    void OnResetDailyChallenges()
    {
        // A reset counts as news, so a bubble that was dismissed earlier may come back.
        m_UserHasViewedBoard = false;
        OnRefresh(false);
    }

    void OnRefresh(bool a_HasNewChallenges)
    {
        m_Face.Show(m_Challenges!.ActiveChallenges);
        m_Glitter.Owner.SetActive(m_Challenges.HasPendingDailyChallenges);
        CheckForDisplayBubbleIcons();
    }

    void CheckForDisplayBubbleIcons()
    {
        // With the once-per-load option off, a tap does not dismiss the bubble, and it stays while
        // a challenge is pending.
        bool isDismissed = m_ShowIconBubbleOncePerIslandLoad && m_UserHasViewedBoard;
        if (isDismissed || !ServerSaveDataManager.IsInLocalPlayerInstance || !m_Challenges!.HasPendingDailyChallenges)
        {
            AlertBubble = null;
            return;
        }
        // Refreshes come repeatedly, so an existing bubble is kept instead of spawning a second.
        AlertBubble ??= UIIconManager.Instance!.SpawnBubble(
            UIIconType.eExclamationMark_Green,
            Owner,
            m_IconWorldOffset,
            a_OnClick: () => OnEvent_Click(null)
        );
    }

    void OnClicked(Component? a_Source)
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance || !StartingTutorial.IsCompleted)
            return;
        // Set before the check below, which reads it to remove the bubble.
        m_UserHasViewedBoard = true;
        CheckForDisplayBubbleIcons();
        if (m_Challenges!.HasPendingDailyChallenges)
        {
            UIPopup_DailyChallenges.Instance!.Open();
            return;
        }
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "No Challenge Available!",
            "There are no more Daily Challenges available today.\n\nPlease come back tomorrow!",
            "Okay"
        );
    }
}
