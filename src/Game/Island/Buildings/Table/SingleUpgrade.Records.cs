namespace Pobbles.Game;

public sealed class UpgradeCost(TableRow a_Row)
{
    public readonly string m_CurrencyType = a_Row.Text(3);
    public readonly int m_CurrencyAmount = a_Row.Integer(4);
}

/// <summary>A game event that must have happened, and how often.</summary>
public sealed class WorldEventRequirement(TableRow a_Row)
{
    public readonly string m_WorldEventID = a_Row.Text(3);
    public readonly int m_WorldEventCount = a_Row.Integer(4, 1);
}

/// <summary>A game event that is recorded as a reward.</summary>
public sealed class WorldEventAward(string a_WorldEventID)
{
    public readonly string m_WorldEventID = a_WorldEventID;
}

public sealed class UpgradePayout(TableRow a_Row)
{
    public readonly string m_ResourceType = a_Row.Text(3);
    public readonly int m_ResourceAmount = a_Row.Integer(4);
}

public sealed class ProductionBonus(TableRow a_Row)
{
    public readonly string m_ResourceType = a_Row.Text(3);
    public readonly float m_ResourceBonusModifier = a_Row.Number(4);
}

/// <summary>The friends' help without which a level cannot be built.</summary>
public sealed class CollaborationRequirement(TableRow a_Row)
{
    public readonly int m_AssistersRequired = a_Row.Integer(3);
    public readonly string m_FlimboTypeID = a_Row.Text(4);
    public readonly int m_FlimbosRequiredPerAssister = a_Row.Integer(5);
    public readonly float m_AssistDurationInMinutes = a_Row.Number(6);
}

/// <summary>A building's health and invasion points in a battle.</summary>
public sealed class BuildingInvasionData(int a_Health, int a_InvasionPoints)
{
    public readonly int health = a_Health;
    public readonly int invasionPoints = a_InvasionPoints;

    /// <summary>Logs an error and returns null if either number is missing. Enemies do not target such a building.</summary>
    internal static BuildingInvasionData? Read(TableRow a_Row)
    {
        float health = a_Row.Number(3, float.NaN),
            points = a_Row.Number(4, float.NaN);
        if (float.IsNaN(health) || float.IsNaN(points))
        {
            a_Row.LogError(float.IsNaN(health) ? 3 : 4, "A building needs health and points to take part in a battle.");
            return null;
        }
        return new BuildingInvasionData((int)MathF.Floor(health), (int)MathF.Floor(points));
    }
}

/// <summary>How many buildings of a type a player may have at each level.</summary>
public sealed class BuildingCapPerLevel(int[] a_Cap)
{
    const int NO_CAP = -1;

    public readonly int[] cap = a_Cap;

    /// <summary>Returns -1 if there is no limit. Levels beyond the end of the list use its last entry.</summary>
    public int getCap(int a_PlayerLevel) => cap.Length == 0 ? NO_CAP : cap[Math.Clamp(a_PlayerLevel - 1, 0, cap.Length - 1)];

    /// <summary>The cell lists the increase at each level: "1+1+2" gives the caps 1, 2 and 4.</summary>
    internal static BuildingCapPerLevel Read(TableRow a_Row)
    {
        List<int> totals = [];
        foreach (string piece in a_Row.Text(3).Split('+'))
        {
            if (!int.TryParse(piece, out int more))
            {
                a_Row.LogError(
                    3,
                    $"ERROR!!! \"{piece}\" is not a whole number deserializing building cap :{string.Join(',', a_Row.Texts(0))},"
                );
                break;
            }
            totals.Add(more + totals.LastOrDefault());
        }
        return new BuildingCapPerLevel([.. totals]);
    }
}
