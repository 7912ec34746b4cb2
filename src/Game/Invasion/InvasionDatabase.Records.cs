namespace Pobbles.Game;

public sealed class DBData_InvasionConstants(TableRow a_Row)
{
    /// <summary>Seconds.</summary>
    public readonly float attackDuration = a_Row.Number(1);

    // The percentage of the island that must be left standing to earn 1, 2 or 3 stars.
    public readonly int winScore1Star = a_Row.Integer(2);
    public readonly int winScore2Star = a_Row.Integer(3);
    public readonly int winScore3Star = a_Row.Integer(4);

    // Fractions of the cost and time that it took to build the level.
    public readonly float repairCostPercentage = a_Row.Number(5);
    public readonly float repairTimePercentage = a_Row.Number(6);

    readonly int m_LeastRepairCost = a_Row.Integer(7);
    readonly float m_LeastRepairTime = a_Row.Number(8);

    /// <summary>In the currency that the level cost. Zero if it has no price.</summary>
    public int RepairCost(SingleUpgrade a_Level)
    {
        if (a_Level.UpgradeCosts.Count == 0)
            return 0;
        int share = (int)MathF.Round(a_Level.UpgradeCosts[0].m_CurrencyAmount * repairCostPercentage);
        return Math.Max(m_LeastRepairCost, share);
    }

    /// <summary>In whole seconds.</summary>
    public float RepairTime(SingleUpgrade a_Level) =>
        MathF.Max(m_LeastRepairTime, MathF.Round(a_Level.m_BuildTime * repairTimePercentage));
}

/// <summary>A defence tower and the attributes shown on its info screen.</summary>
public sealed class DBData_InvasionTower(TableRow a_Row)
{
    public readonly string towerID = a_Row.ID;
    public readonly string name = a_Row.Text(2);
    public readonly string description = a_Row.Text(3);

    readonly List<DBData_InvasionTowerAttribute> attributes =
    [
        new("damage", "Damage", "", a_Row.Number(4)),
        new("range", "Range", " tiles", a_Row.Number(5)),
        new("attackInterval", "Attack Interval", "sec", a_Row.Number(6)),
    ];

    public DBData_InvasionTowerAttribute[] allAttributes => [.. attributes];

    public DBData_InvasionTowerAttribute? GetAttribute(string a_AttributeID) =>
        attributes.Find(a_Attribute => a_Attribute.attributeID == a_AttributeID);

    public void AddAttribute(DBData_InvasionTowerAttribute a_Attribute) => attributes.Add(a_Attribute);
}

public sealed class DBData_InvasionTowerAttribute(string a_AttributeID, string a_DisplayName, string a_Suffix, float a_Value)
{
    public readonly string attributeID = a_AttributeID;
    public readonly string displayName = a_DisplayName;

    /// <summary>The unit shown after the value.</summary>
    public readonly string suffix = a_Suffix;
    public readonly float value = a_Value;

    internal DBData_InvasionTowerAttribute(TableRow a_Row)
        : this(a_Row.Text(2), a_Row.Text(3), a_Row.Text(4), a_Row.Number(5)) { }
}

public sealed class DBData_InvasionEnemy(TableRow a_Row)
{
    public readonly string enemyID = a_Row.ID;
    public readonly string groupID = a_Row.Text(2);
    public readonly int health = (int)MathF.Floor(a_Row.Number(3));

    /// <summary>Damage per attack.</summary>
    public readonly int damage = (int)MathF.Floor(a_Row.Number(4));
    public readonly float moveSpeed = a_Row.Number(5);

    /// <summary>Seconds between two attacks.</summary>
    public readonly float attackInterval = a_Row.Number(6);

    /// <summary>The cost of one such enemy, taken from the battle's budget of points.</summary>
    public readonly int invasionPoints = (int)MathF.Floor(a_Row.Number(7));
}

/// <summary>A family of enemies.</summary>
public sealed class DBData_InvasionEnemyGroup(TableRow a_Row)
{
    public readonly string groupID = a_Row.ID;
    public readonly string name = a_Row.Text(2);
    public readonly string description = a_Row.Text(3);
}
