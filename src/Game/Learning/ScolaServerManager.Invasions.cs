/*
 * Fetches the invasions scheduled for the current user and builds each one with its monsters,
 * dates and rewards. GetNextInvasion hands each element to InvasionFrom, which calls UtcDate for
 * the dates and RewardsFrom for each reward set, and that in turn calls RewardItemFrom.
 */
using System.Globalization;

namespace Pobbles.Game;

public sealed partial class ScolaServerManager
{
    /// <summary>
    /// Requests the current user's scheduled invasions, in the server's order. Loading an era waits for a callback, so an
    /// unreadable schedule is reported as an error.
    /// </summary>
    public static void GetNextInvasion(Action<List<ScheduledInvasionData>>? a_OnResponse, Action<string>? a_OnError) =>
        PostAndParse(
            $"{aleUrl}/multiplayer/show",
            ["userName", currentUser?.id],
            a_Reply => a_Reply.Array.ConvertAll(a_Element => InvasionFrom(ReplyReading.AsObject(a_Element))),
            a_OnResponse,
            a_OnError
        );

    static ScheduledInvasionData InvasionFrom(ReplyObject a_Invasion) =>
        new(
            a_Invasion.Needed<string>("_id"),
            a_Invasion.Needed<string>("code"),
            a_Invasion.Needed<bool>("skippable"),
            a_Invasion.Needed<float>("difficulty"),
            [.. a_Invasion.NeededArray("monsterType").Select(ReplyReading.TextOf)],
            UtcDate(a_Invasion, "startDate"),
            UtcDate(a_Invasion, "endDate"),
            [.. a_Invasion.NeededArray("rewards").Select(a_Element => RewardsFrom(ReplyReading.AsObject(a_Element)))]
        );

    /// <summary>
    /// A time without an offset is taken as the device's local time and converted: 12:00 on a
    /// device at UTC+2 becomes 10:00 UTC. A time with an offset is converted by that offset.
    /// </summary>
    static DateTime UtcDate(ReplyObject a_Invasion, string a_Key) =>
        a_Invasion.NeededDate(a_Key, DateTimeStyles.AssumeLocal | DateTimeStyles.AdjustToUniversal);

    static InvasionRewardItem RewardItemFrom(ReplyObject a_Item) =>
        new(
            a_Item.Needed<string>("code"),
            a_Item.Needed<string>("_id"),
            a_Item.Needed<int>("amount"),
            a_Item.Needed<string>("name")
        );

    static InvasionRewards RewardsFrom(ReplyObject a_Rewards)
    {
        Dictionary<string, InvasionRewardItem> items = [];
        // An item that cannot be read is only logged, so it does not make the whole schedule fail.
        List<InvasionRewardItem> parsed = a_Rewards
            .NeededArray("items")
            .ReadEach(RewardItemFrom, (_, _) => Log.Warning("Error parsing Invasion reward item"));
        foreach (InvasionRewardItem item in parsed)
        {
            // Assigning by key lets the last item win if a code occurs twice, where Add would
            // throw.
            items[item.code] = item;
        }
        return new(a_Rewards.Needed<string>("_id"), a_Rewards.Needed<int>("points"), a_Rewards.Needed<int>("star"), items);
    }
}
