namespace Pobbles.Game;

/// <summary>One thing to do for a quest, measured by the player's game events.</summary>
public abstract partial class QuestTask
{
    /// <summary>Returns null if the task type is unknown.</summary>
    internal static QuestTask? Read(TableRow a_Row) =>
        a_Row.Text(2) switch
        {
            "TrackSingleWorldEventID" => new QuestTask_TrackSingleWorldEventID(a_Row),
            "TrackMultipleWorldEventIDs" => new QuestTask_TrackMultipleWorldEventIDs(a_Row),
            "CheckDecorationBonusCount" => new QuestTask_CheckDecorationBonusCount(a_Row),
            _ => null,
        };
}

/// <summary>A game event has to happen a number of times.</summary>
public sealed partial class QuestTask_TrackSingleWorldEventID(TableRow a_Row) : QuestTask
{
    public readonly int m_WorldEventCount = a_Row.Integer(3, 1);

    /// <summary>Whether to count every event whose id starts with <see cref="m_WorldEventID"/>.</summary>
    public readonly bool m_CheckPrefixOnly = a_Row.Flag(4);
    public readonly string m_WorldEventID = a_Row.Text(5);
}

/// <summary>Any of several game events has to happen a number of times.</summary>
public sealed partial class QuestTask_TrackMultipleWorldEventIDs(TableRow a_Row) : QuestTask
{
    public readonly int m_WorldEventCount = a_Row.Integer(3, 1);
    public readonly bool m_CheckPrefixOnly = a_Row.Flag(4);

    /// <summary>If true, the events' counts are summed. Otherwise a single event must reach the count.</summary>
    public readonly bool m_CountCumulatively = a_Row.Flag(5);
    public readonly IReadOnlyList<string> m_TrackedWorldEventIDs = a_Row.Texts(6);
}

/// <summary>The island must have a number of buildings of the Standard category.</summary>
public sealed partial class QuestTask_CheckDecorationBonusCount(TableRow a_Row) : QuestTask
{
    public readonly int m_RequiredCount = a_Row.Integer(3, 1);
}
