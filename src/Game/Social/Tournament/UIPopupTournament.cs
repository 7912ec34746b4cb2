using System.Collections;

namespace Pobbles.Game;

/// <summary>The weekly challenge: a quiz for an entry fee, with prizes and a leaderboard. It keeps its status while closed.</summary>
public sealed partial class UIPopupTournament : UIPopup<UIPopupTournament>
{
    const float REFRESH_SECONDS = 120;

    /// <summary>The time that the server may need to record a quiz's results.</summary>
    const float RESULTS_DELAY_SECONDS = 2;

    /// <summary>Server time minus device time.</summary>
    TimeSpan m_TimeOffset;
    Routine? m_PendingRefresh;
    bool m_HasBeenAnnounced;

    /// <summary>Null while no tournament is set up.</summary>
    public TournamentStatus? Status { get; private set; }

    /// <summary>True from the first moment that there is a tournament or a leaderboard to show.</summary>
    public bool IsAvailable => m_HasBeenAnnounced |= tourneyState() != ZippysChallengeState.NoTourney;

    /// <summary>The countdown to the start of an announced tournament, and otherwise to its end.</summary>
    public string Countdown
    {
        get
        {
            if (Status == null)
                return "";
            DateTime until = tourneyState() == ZippysChallengeState.StartingSoon ? Status.StartDate : Status.EndDate;
            return TournamentTime.Countdown(until - Now);
        }
    }

    static DateTime DeviceTime => Clock.LocalTime.ToUniversalTime();
    DateTime Now => DeviceTime + m_TimeOffset;

    public ZippysChallengeState tourneyState() => Status?.StateAt(Now) ?? ZippysChallengeState.NoTourney;

    protected override void OnFirstFrame()
    {
        if (ServerSaveDataManager.IsInLocalPlayerInstance && ScolaServerManager.GetCurrentUser() != null)
            updateTourneyStatus();
    }

    /// <summary>Fetches the status. The callback is not called after a failure, which is retried two minutes later.</summary>
    public void updateTourneyStatus(Action? a_Callback = null)
    {
        ScolaServerManager.GetTournamentStatus(OnReply, OnError);

        void OnReply(string a_Text)
        {
            if (!this.IsAlive())
                return;
            ReplyObject? reply = MiniJSON.jsonDecode(a_Text) as ReplyObject;
            if (reply is { Count: 0 })
            {
                OnNoTournament();
            }
            else if (reply != null && TournamentStatus.Read(reply) is { } status)
            {
                OnStatus(status);
            }
            else
            {
                OnError("The reply is not a tournament.");
                return;
            }
            a_Callback?.Invoke();
        }

        void OnError(string a_Error)
        {
            Log.Warning($"GetTournamentStatusError! : {a_Error}");
            if (this.IsAlive())
                ScheduleRefresh(REFRESH_SECONDS);
        }
    }

    /// <summary>Fetches the status after a quiz, and once more shortly afterwards if the results are not in it yet.</summary>
    public void RefreshAfterQuiz() =>
        updateTourneyStatus(() =>
        {
            if (tourneyState() == ZippysChallengeState.Active)
                ScheduleRefresh(RESULTS_DELAY_SECONDS);
        });

    void OnStatus(TournamentStatus a_Status)
    {
        Status = a_Status;
        if (a_Status.Now is { } serverTime)
            m_TimeOffset = serverTime - DeviceTime;
        if (m_StartPage.Active)
            FillStartPage(a_Status);
    }

    void OnNoTournament()
    {
        Status = null;
        ScheduleRefresh(REFRESH_SECONDS);
        GetLeaderboard(a_Entries => m_HasBeenAnnounced |= a_Entries.Count > 0);
    }

    /// <summary>Replaces the pending refresh, so that there is never more than one.</summary>
    void ScheduleRefresh(float a_Seconds)
    {
        m_PendingRefresh?.Stop();
        m_PendingRefresh = StartRoutine(RefreshLater());

        IEnumerator RefreshLater()
        {
            yield return Wait.Seconds(a_Seconds);
            updateTourneyStatus();
        }
    }

    void GetLeaderboard(Action<List<ReplyObject>> a_OnEntries, Action? a_OnFailed = null)
    {
        ScolaServerManager.GetTournamentLeaderboard(OnReply, OnError);

        void OnReply(string a_Text)
        {
            if (MiniJSON.jsonDecode(a_Text) is not List<object?> entries)
                OnError("The reply is not a list.");
            else if (this.IsAlive())
                a_OnEntries([.. entries.OfType<ReplyObject>()]);
        }

        void OnError(string a_Error)
        {
            Log.Warning($"ShowLeaderboardPage error:{a_Error}");
            if (this.IsAlive())
                a_OnFailed?.Invoke();
        }
    }
}
