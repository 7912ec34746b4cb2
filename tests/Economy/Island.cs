namespace Pobbles.Economy;

/// <summary>
/// A numeric model of one era's island: its buildings, timers and events. Time is in seconds since
/// the child first played.
/// </summary>
public sealed partial class Island
{
    readonly DesignTables m_Tables;
    readonly Purse m_Purse;
    readonly Dictionary<string, int> m_Events = [];
    readonly List<(double End, Action Finish)> m_Timers = [];

    public readonly Era Era;

    public Island(DesignTables a_Tables, Era a_Era, Purse a_Purse, double a_Now)
    {
        m_Tables = a_Tables;
        Era = a_Era;
        m_Purse = a_Purse;
        Now = a_Now;
        m_Obstacles =
        [
            .. a_Tables.Obstacles.Data.Values.Where(a_Row => a_Row.m_ObstacleName != "" && EraOfObstacle(a_Row.m_ID) == a_Era),
        ];
        m_Purse.SetCaps(LevelRow);
        BeginStory();
        UpdateQuests();
    }

    public double Now { get; private set; }
    public int Level { get; private set; } = 1;
    public bool IsFinished => Count(Story.Of(Era).Finale) > 0;

    DBData_PlayerLevel LevelRow => m_Tables.Level(Era, Level)!;

    /// <summary>Advances the time and confirms whatever finishes meanwhile.</summary>
    public void Advance(double a_Until)
    {
        while (m_Timers.Count > 0 && m_Timers.MinBy(a_Timer => a_Timer.End) is var next && next.End <= a_Until)
        {
            m_Timers.Remove(next);
            Now = Math.Max(Now, next.End);
            next.Finish();
        }
        Now = Math.Max(Now, a_Until);
        m_Purse.Regenerate(Now);
        UpdateQuests();
    }

    /// <summary>Seconds until something ends or can be collected.</summary>
    public double NextChange =>
        m_Timers
            .Select(a_Timer => a_Timer.End)
            .Concat(m_Standing.Where(a_Building => a_Building.Earns).Select(a_Building => a_Building.PayoutAt))
            .Where(a_Time => a_Time > Now)
            .DefaultIfEmpty(double.MaxValue)
            .Min() - Now;

    /// <summary>Seconds of the longest building, clearing or reading begun since this was last set. Voyages always take an hour.</summary>
    public double LongestWork { get; set; }

    public int AffordableCount =>
        Offers().Count(a_Offer => m_Purse.CanPay(a_Offer.Coins, a_Offer.Wisdom))
        + ObstaclesInReach.Count(a_Obstacle => m_Purse.CanPay(a_Obstacle.m_GoldCost, 0, a_Obstacle.m_EnergyCost));

    public int Count(string a_Event) => m_Events.GetValueOrDefault(a_Event);

    void StartTimer(double a_Seconds, Action a_Finish) => m_Timers.Add((Now + a_Seconds, a_Finish));

    void StartWork(double a_Seconds, Action a_Finish)
    {
        LongestWork = Math.Max(LongestWork, a_Seconds);
        StartTimer(a_Seconds, a_Finish);
    }

    void Record(string a_Event)
    {
        if (a_Event == "")
        {
            return;
        }
        m_Events[a_Event] = Count(a_Event) + 1;
        NoticeForQuests(a_Event);
        ContinueStory(a_Event);
    }

    static Era EraOfObstacle(string a_ID) =>
        a_ID.StartsWith("Dynasty.", StringComparison.Ordinal)
            ? Era.DynastyAge
            : EnumValidationHelper.ValidEras.GetValueOrDefault(a_ID.Split('.')[0]);
}
