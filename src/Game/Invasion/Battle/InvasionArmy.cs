namespace Pobbles.Game;

/// <summary>Buys an invasion's enemies from a budget that grows with the island's worth.</summary>
public static class InvasionArmy
{
    /// <summary>Keeps a battle playable whatever difficulty the server sends.</summary>
    public const int MAX_ENEMIES = 60;

    public static int Budget(int a_IslandWorth, float a_Difficulty)
    {
        long extra = (int)MathF.Ceiling(a_Difficulty * a_IslandWorth);
        return (int)Math.Clamp(a_IslandWorth + extra, 0, int.MaxValue);
    }

    /// <summary>The rows of the named enemies; one named twice is twice as likely. Without any, all enemies.</summary>
    public static DBData_InvasionEnemy[] Candidates(string[]? a_MonsterTypes, DBData_InvasionEnemy[] a_All)
    {
        List<DBData_InvasionEnemy> candidates = [];
        foreach (string type in a_MonsterTypes ?? [])
        {
            if (Array.Find(a_All, a_Row => a_Row.enemyID.Equals(type, StringComparison.OrdinalIgnoreCase)) is { } row)
                candidates.Add(row);
            else
                Log.Error($"Invasion has monster type '{type}' defined but it doesn't exist in database!");
        }
        return candidates.Count > 0 ? [.. candidates] : a_All;
    }

    /// <summary>Picks at random until nothing is affordable. A budget that buys nothing still gets the cheapest enemy.</summary>
    public static List<DBData_InvasionEnemy> Buy(DBData_InvasionEnemy[] a_Candidates, int a_Budget, int a_Limit = MAX_ENEMIES)
    {
        List<DBData_InvasionEnemy> army = [];
        while (army.Count < a_Limit)
        {
            DBData_InvasionEnemy[] affordable = Array.FindAll(a_Candidates, a_Row => Price(a_Row) <= a_Budget);
            if (affordable.Length == 0)
                break;
            army.Add(Chance.Of(affordable));
            a_Budget -= Price(army[^1]);
        }
        if (army.Count == 0 && a_Candidates.MinBy(Price) is { } cheapest)
        {
            Log.Warning("No enemies were spawned because invasion points were not enough! Going to force one enemy to spawn.");
            army.Add(cheapest);
        }
        return army;
    }

    static int Price(DBData_InvasionEnemy a_Enemy) => Math.Max(1, a_Enemy.invasionPoints);
}
