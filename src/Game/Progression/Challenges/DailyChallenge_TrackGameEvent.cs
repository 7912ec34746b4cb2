namespace Pobbles.Game;

public readonly record struct DailyChallengeRequirement_GameEventData(string m_GameEventID, bool m_MatchAsPrefix)
{
    public bool Matches(string a_EventID) =>
        m_MatchAsPrefix ? a_EventID.StartsWith(m_GameEventID, StringComparison.Ordinal) : a_EventID == m_GameEventID;
}

/// <summary>Counts game events. The progress holds a count for each requirement.</summary>
public class DailyChallenge_TrackGameEvent : DailyChallenge
{
    [Authored]
    List<DailyChallengeRequirement_GameEventData> m_RequiredGameEventIDs = [];

    /// <summary>How often one requirement counts, and the sum that completes the challenge.</summary>
    [Authored]
    int m_GameEventsCountedPerType = 1,
        m_TotalGameEventsRequired = 1;

    public IReadOnlyList<DailyChallengeRequirement_GameEventData> Requirements => m_RequiredGameEventIDs;
    public int TotalRequired => m_TotalGameEventsRequired;

    public int Counted(byte[]? a_Progress)
    {
        OrderedDictionary<string, int> counts = DeserialiseData(a_Progress);
        return m_RequiredGameEventIDs
            .Select(a_Requirement => a_Requirement.m_GameEventID)
            .Distinct()
            .Sum(a_ID => Math.Clamp(counts.GetValueOrDefault(a_ID), 0, m_GameEventsCountedPerType));
    }

    public override bool AreRequirementsComplete(byte[]? a_Progress) => Counted(a_Progress) >= m_TotalGameEventsRequired;

    public override bool OnGameEventOccurred(string a_EventID, SingleDailyChallengeData a_Record)
    {
        int index = m_RequiredGameEventIDs.FindIndex(a_Requirement => a_Requirement.Matches(a_EventID));
        if (index < 0 || !Accepts(a_EventID))
            return false;
        string id = m_RequiredGameEventIDs[index].m_GameEventID;
        OrderedDictionary<string, int> counts = DeserialiseData(a_Record.m_ByteData);
        if (counts.GetValueOrDefault(id) >= m_GameEventsCountedPerType)
            return false;
        counts[id] = counts.GetValueOrDefault(id) + 1;
        a_Record.m_ByteData = Serialise(counts);
        base.OnGameEventOccurred(a_EventID, a_Record);
        return true;
    }

    /// <summary>A further test for an event that matches a requirement.</summary>
    protected virtual bool Accepts(string a_EventID) => true;

    /// <summary>Damaged progress, which a friend's save may hold, counts as far as it can be read.</summary>
    static OrderedDictionary<string, int> DeserialiseData(byte[]? a_Progress)
    {
        OrderedDictionary<string, int> counts = [];
        if (a_Progress is not { Length: > 0 })
            return counts;
        try
        {
            EngineSerializer reader = new(a_Progress);
            for (int left = reader.DeserializeCount(); left > 0; left--)
                counts[reader.DeserializeString()] = reader.DeserializeInt();
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"The progress of a daily challenge is damaged: {error.Message}");
        }
        return counts;
    }

    static byte[] Serialise(OrderedDictionary<string, int> a_Counts)
    {
        EngineSerializer writer = new();
        writer.Serialize(a_Counts.Count);
        foreach ((string id, int count) in a_Counts)
        {
            writer.Serialize(id);
            writer.Serialize(count);
        }
        return writer.ByteArray;
    }
}

/// <summary>Counts only events that end in a colon and a number that reaches a value, such as a score.</summary>
public sealed class DailyChallenge_TrackGameEventWithIntSuffix : DailyChallenge_TrackGameEvent
{
    [Authored]
    int m_Value = 1;

    /// <summary>Whether the number must stay at or below the value instead.</summary>
    [Authored]
    bool m_UseValueAsCeiling;

    protected override bool Accepts(string a_EventID)
    {
        if (
            a_EventID.Split(':', StringSplitOptions.RemoveEmptyEntries) is not [_, string suffix]
            || !int.TryParse(suffix, out int number)
        )
        {
            return false;
        }
        return m_UseValueAsCeiling ? number <= m_Value : number >= m_Value;
    }
}
