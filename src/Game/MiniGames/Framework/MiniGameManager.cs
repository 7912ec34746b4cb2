using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>What all mini-games share: start, end, reward and high scores. A mini-game's scene holds exactly one.</summary>
public abstract class MiniGameManager : BehaviourSingleton<MiniGameManager>
{
    [Authored]
    MiniGameType m_MiniGameType;

    [Authored]
    List<PerformanceReward> m_PerformanceRewards = [];
    Canvas m_UIParticlesCanvas;

    public abstract string LeaderboardName { get; }
    public string PeriodicLeaderboardName => LeaderboardName + "-Periodic";
    public string AllTimeLeaderboardName => LeaderboardName + "-AllTime";
    public string MinigameCompleteGameEventString => "EventID.MiniGameCompleted." + LeaderboardName;
    public MiniGameType MinigameType => m_MiniGameType;
    public Canvas UIParticlesCanvas => m_UIParticlesCanvas;

    /// <summary>True from <see cref="StartMinigame"/> until <see cref="EndMinigame"/>.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>The era whose currency the game pays.</summary>
    public Era RewardEra =>
        m_MiniGameType switch
        {
            MiniGameType.MG01_WhackAFlimbo => Era.StoneAge,
            MiniGameType.MG02_EndlessRunner => Era.BronzeAge,
            MiniGameType.MG03_ShootingGallery => Era.DynastyAge,
            MiniGameType.MG04_FallingStatues => Era.RenaissanceAge,
            _ => Era.None,
        };

    static LeaderboardDataManager Boards => LeaderboardDataManager.Instance!;

    /// <summary>Negative if there is no score.</summary>
    public virtual int GetScore() => -1;

    protected abstract void SetCurrencyReward(int a_Value);
    protected abstract void OnStartMinigame();
    protected abstract void OnEndMinigame();
    protected abstract void OnResetMiniGame();

    protected virtual void OnInitialise() => UIPopup_MiniGameMenuBase.Instance!.Open();

    protected override void OnFirstFrame()
    {
        OnInitialise();
        RefreshLeaderboard();
    }

    public void StartMinigame()
    {
        IsRunning = true;
        OnStartMinigame();
        AnalyticsManager.MiniGames_Play($"{m_MiniGameType}");
    }

    public void ResetMiniGame() => OnResetMiniGame();

    /// <summary>Pays the reward, even above the purse's limit, and shows the results, once per game.</summary>
    public void EndMinigame()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        int score = GetScore();
        AnalyticsManager.MiniGames_End($"{m_MiniGameType}", $"{score}");
        if (score >= 0)
            GameEventManager.LocalPlayerInstance!.RecordGameEvent($"{MinigameCompleteGameEventString}:{score}", false);

        int reward = RewardFor(score);
        if (reward > 0)
        {
            if (RewardEra != Era.None)
                CurrencyManager.LocalPlayerInstance!.AddCurrency(RewardEra.Currency(), reward, true);
            SetCurrencyReward(reward);
        }
        OnEndMinigame();
    }

    /// <summary>The largest amount among the rows that the score reaches.</summary>
    public int RewardFor(int a_Score) =>
        m_PerformanceRewards
            .Where(a_Row => a_Row.m_PointsRequired >= 0 && a_Score >= a_Row.m_PointsRequired)
            .Select(a_Row => a_Row.m_Reward_Currency)
            .Append(0)
            .Max();

    /// <summary>A round counts as won if it reaches the middle row of the reward table.</summary>
    public bool IsWinningScore(int a_Score) =>
        m_PerformanceRewards.Count > 0 && a_Score >= m_PerformanceRewards[m_PerformanceRewards.Count / 2].m_PointsRequired;

    /// <summary>Submits the score to each board on which it beats the player's cached best.</summary>
    public void CompareWithHighScoreAndUpdateLeaderboardIfRequired(int a_Score)
    {
        if (RowIfBetter(PeriodicLeaderboardName, a_Score) is not { } periodic)
        {
            RefreshLeaderboard();
            return;
        }
        List<LeaderboardScore> rows = [periodic];
        if (RowIfBetter(AllTimeLeaderboardName, a_Score) is { } allTime)
            rows.Add(allTime);
        Boards.AsyncSubmitNewLocalPlayerLeaderboardScores(rows, () => RefreshLeaderboard());
    }

    /// <summary>Refreshes the player's own entries and, if there are any, the top lists. Then runs the callback.</summary>
    public void RefreshLeaderboard(Action? a_OnResponse = null)
    {
        string[] ids = [PeriodicLeaderboardName, AllTimeLeaderboardName];
        Boards.AsyncRefreshLocalPlayerLeaderboardScore(ids, () => Boards.AsyncRefreshLeaderboardFullList(ids, a_OnResponse));
    }

    public static void UpdateWinConsecutiveMinigamesBadge(bool a_Won)
    {
        BadgesManager badges = BadgesManager.LocalPlayerInstance!;
        if (a_Won)
            badges.AddProgressForBadge(BadgesManager.BADGE_ID_WIN_CONSECUTIVE_MINIGAMES, 1);
        else
            badges.SetProgressForBadge(BadgesManager.BADGE_ID_WIN_CONSECUTIVE_MINIGAMES, 0);
    }

    static LeaderboardScore? RowIfBetter(string a_Board, int a_Score)
    {
        LeaderboardScore row = Boards.GetLocalPlayerLeaderboardScore(a_Board) ?? new() { levelId = a_Board };
        if (int.TryParse(row.score, out int best) && best >= a_Score)
            return null;
        row.screenName = GameManager.Instance!.CurrentGameContentItem?.creatorScreenName ?? "";
        row.score = $"{a_Score}";
        return row;
    }
}
