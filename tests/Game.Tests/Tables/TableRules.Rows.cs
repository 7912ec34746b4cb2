/*
 * Reads the shipped CSV tables as text, because rows that the loaders pass over cannot be seen in
 * the loaded tables. s_Kinds says which kinds of row a table may contain and which of them begin a
 * record. Each table is read once from top to bottom, while the ids and levels seen so far are
 * collected, so a detail row is accepted only below the record it belongs to.
 */
namespace Pobbles.Game.Tests;

public static partial class TableRules
{
    // The row kinds of each table: first those that begin a record, then those that add to an earlier one.
    static readonly (string Table, string[] Heads, string[] Details)[] s_Kinds =
    [
        ("Badges", ["GROUP_DATA"], ["SINGLE_LEVEL"]),
        (
            "Buildings",
            ["BUILDING_DATA"],
            [
                "SINGLE_LEVEL",
                "UPGRADE_COST",
                "WORLD_EVENT_REQUIREMENT",
                "WORLD_EVENT_AWARD",
                "PAYOUT_AWARD",
                "PRODUCTION_BONUS",
                "COLLABORATION_REQUIREMENT",
                "INVASION",
                "BUILDING_CAP_PER_LEVEL",
            ]
        ),
        ("FlimboInfo", ["FLIMBO_DATA"], []),
        ("Flimbos", ["GROUP_DATA"], ["SINGLE_LEVEL"]),
        (
            "Invasion",
            ["VERSION", "INVASION_CONSTANTS", "INVASION_TOWER", "INVASION_ENEMY", "INVASION_ENEMY_GROUP"],
            ["INVASION_TOWER_ATTRIBUTE"]
        ),
        ("Obstacles", ["GROUP_DATA"], []),
        ("PlayerLevels", ["LEVEL_DATA"], []),
        ("Quests", ["QUEST_DATA"], ["QUEST_TASK", "ACCEPT_PREREQUISITE", "REWARD_CURRENCY", "WORLD_EVENT_AWARD", "HINT_TARGET"]),
        ("Tomes", ["GROUP_DATA"], ["DECIPHER_COST", "FLIMBO_REQUIREMENT"]),
    ];

    /// <summary>The loaders skip rows that match no record, often silently, so a typo in an id would make a building free.</summary>
    public static IEnumerable<string> NoRowIsPassedOver(DesignTables _)
    {
        foreach ((string table, string[] heads, string[] details) in s_Kinds)
        {
            // Both sets start empty for each table, so the same id may occur in two tables.
            HashSet<string> records = [],
                levels = [];
            foreach ((int index, string line) in File.ReadLines($"{Folders.Shipped}/Databases/{table}.csv").Index().Skip(1))
            {
                if (line.TrimStart('"').StartsWith('#'))
                    continue;
                // The two extra cells let the first three be read even from an empty line.
                string[] cells = [.. line.Split(','), "", ""];
                string kind = cells[0],
                    id = cells[1],
                    level = $"{id} level {cells[2]}";
                // Must come before the checks, or a level row in Buildings would not find its own
                // level.
                if (kind == "SINGLE_LEVEL")
                    levels.Add(level);
                // The first fault found wins. The empty line comes first, as it would otherwise be
                // called an unknown kind. For a head row, Add both records the id and detects a
                // duplicate. In Buildings, a row "UPGRADE_COST,X,2" needs the record X and its
                // level 2 above it.
                string? fault =
                    line == "" ? "an empty line ends the table"
                    : heads.Contains(kind) ? (id != "" && records.Add(id) ? null : $"[{id}] is empty or there already")
                    : !details.Contains(kind) ? $"[{kind}] is no kind of row"
                    : !records.Contains(id) ? $"there is no [{id}] above"
                    : table == "Buildings" && !levels.Contains(level) ? $"there is no [{level}] above"
                    : null;
                if (fault != null)
                    yield return $"[{table}] Line {index + 1}: {fault}.";
            }
        }
    }
}
