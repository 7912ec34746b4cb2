namespace Pobbles.Game;

/// <summary>One tome: what deciphering it requires, and the game event that is recorded afterwards.</summary>
public sealed partial class DBData_Tome(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    public readonly string m_TomeName = a_Row.Text(2);
    public readonly string m_WorldEventTriggeredID = a_Row.Text(3);

    /// <summary>Seconds.</summary>
    public readonly float m_DecipherTime = a_Row.Number(4);

    /// <summary>The model shown while the tome lies on the island.</summary>
    public readonly string m_Prefab = a_Row.Text(5);

    readonly List<DecipherCost> m_DecipherCosts = [];
    readonly List<FlimboRequirement> m_FlimboRequirements = [];

    public IReadOnlyList<DecipherCost> DecipherCosts => m_DecipherCosts;
    public IReadOnlyList<FlimboRequirement> FlimboRequirements => m_FlimboRequirements;
    public bool HasCosts => m_DecipherCosts.Count > 0;
    public bool HasRequirements => m_FlimboRequirements.Count > 0;

    internal void AddDecipherCost(DecipherCost a_Cost) => m_DecipherCosts.Add(a_Cost);

    internal void AddFlimboRequirement(FlimboRequirement a_Requirement) => m_FlimboRequirements.Add(a_Requirement);
}

public sealed class DecipherCost(TableRow a_Row)
{
    public readonly string m_CurrencyType = a_Row.Text(2);
    public readonly int m_CurrencyAmount = a_Row.Integer(3);
}

/// <summary>Creatures that must live on the island before the tome can be deciphered.</summary>
public sealed partial class FlimboRequirement(TableRow a_Row)
{
    /// <summary>A creature type id, or a prefix of one.</summary>
    public readonly string m_FlimboType = a_Row.Text(2);

    /// <summary>The minimum level.</summary>
    public readonly int m_FlimboLevel = a_Row.Integer(3);
    public readonly int m_FlimboCount = a_Row.Integer(4);
}
