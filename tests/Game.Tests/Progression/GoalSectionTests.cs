/*
 * Writes sections by hand with EngineSerializer, field by field in the order the reader expects,
 * then loads them under a given version and checks what was understood.
 */
using System.Collections;

namespace Pobbles.Game.Tests;

/// <summary>The sections of quests and daily challenges, at the versions where their layout changed.</summary>
public sealed class GoalSectionTests : EngineTest
{
    [Theory]
    [InlineData(14, 0, true)]
    [InlineData(15, 2, true)]
    [InlineData(23, 2, true)]
    [InlineData(24, 2, false)]
    public void QuestsHaveRecordsFrom15AndSettingsFrom24(int a_Version, int a_Waiting, bool a_ShowsCompleted)
    {
        EngineSerializer writer = new();
        // The single bit is false, so from 24 on ShowCompletedQuests is read as false; older
        // sections have no settings and fall back to true.
        if (a_Version >= 24)
            writer.Serialize(new BitArray(1));
        // Records are written for version 14 too, yet none may be read from them.
        writer.Serialize(2);
        foreach (string id in (string[])["A", "B"])
        {
            writer.Serialize(id);
            Array.ForEach([true, true, false, true], writer.Serialize);
        }

        QuestData data = new(new(writer.ByteArray), a_Version);
        Assert.Equal(a_Waiting, data.m_QuestDataDict.Values.Count(a_Record => a_Record.IsRewardWaiting));
        Assert.Equal(a_ShowsCompleted, data.Settings[(int)QuestDataSettings.ShowCompletedQuests]);
    }

    [Theory]
    [InlineData(29, 0, 0)]
    [InlineData(30, 2, 2)]
    [InlineData(32, 2, 2)]
    [InlineData(33, 2, 0)]
    public void PaidChallengesCountAsSeenBefore33(int a_Version, int a_Records, int a_Seen)
    {
        EngineSerializer writer = new();
        writer.Serialize(DateTime.UnixEpoch);
        writer.Serialize(2);
        foreach (string id in (string[])["A", "B"])
        {
            writer.Serialize(id);
            writer.Serialize(DateTime.UnixEpoch);
            writer.Serialize(DateTime.UnixEpoch);
            writer.Serialize((byte[]?)null);
            Array.ForEach([true, false, true], writer.Serialize);
            // From 33 on each record ends with its own seen flag, false here, so none counts as
            // seen. Before that the flag is absent and both records count as seen. Version 29
            // yields no records at all.
            if (a_Version >= 33)
                writer.Serialize(false);
        }

        DailyChallengeData data = new(new(writer.ByteArray), a_Version);
        Assert.Equal(a_Records, data.Records.Count);
        Assert.Equal(a_Seen, data.Records.Count(a_Record => a_Record.NotificationDisplayed));
    }
}
