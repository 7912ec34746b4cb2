/*
 * Holds what the design table says about one level, gathered from several rows. The constructor
 * reads the level's own row; BuildingsDatabase then passes each further row of the same building
 * and level to Add, which sorts it by kind into a list or a single property. Other classes see the
 * lists through read-only views, while the methods that check, charge and award for the local
 * player walk them directly.
 */
namespace Pobbles.Game;

/// <summary>One level of a building type: its costs, requirements and rewards.</summary>
public sealed partial class SingleUpgrade(TableRow a_Row)
{
    /// <summary>
    /// DBData_Building keys its levels by this number and refuses one below 1.
    /// </summary>
    public readonly int m_Level = a_Row.Integer(2);
    public readonly string m_BuildingName = a_Row.Text(3);

    /// <summary>Seconds that it takes to build this level.</summary>
    public readonly float m_BuildTime = a_Row.Number(4, float.MaxValue);

    /// <summary>Seconds between two payouts.</summary>
    public readonly float m_ResourceTimer = a_Row.Number(5, float.MaxValue);
    public readonly string m_Description = a_Row.Text(6);

    readonly List<UpgradeCost> m_UpgradeCosts = [];
    readonly List<WorldEventRequirement> m_WorldEventRequirements = [];
    readonly List<WorldEventAward> m_WorldEventAwards = [];
    readonly List<UpgradePayout> m_UpgradePayouts = [];
    readonly List<ProductionBonus> m_ProductionBonuses = [];

    public IReadOnlyList<UpgradeCost> UpgradeCosts => m_UpgradeCosts;
    public IReadOnlyList<WorldEventRequirement> WorldEventRequirements => m_WorldEventRequirements;
    public IReadOnlyList<WorldEventAward> WorldEventAwards => m_WorldEventAwards;
    public IReadOnlyList<UpgradePayout> UpgradePayouts => m_UpgradePayouts;
    public IReadOnlyList<ProductionBonus> ProductionBonuses => m_ProductionBonuses;
    public CollaborationRequirement? UpgradeCollaborationRequirement { get; private set; }
    /// <summary>
    /// Null without an INVASION row, or if the last one lacked a number.
    /// </summary>
    public BuildingInvasionData? InvasionData { get; private set; }
    /// <summary>
    /// Starts with an empty list, for which getCap returns -1, so a level without a cap row sets no
    /// limit. DBData_Building.Quota reads only the caps of level 1.
    /// </summary>
    public BuildingCapPerLevel CapPerLevel { get; private set; } = new([]);

    public bool HasCollaborationRequirement => UpgradeCollaborationRequirement != null;

    /// <summary>
    /// Takes the amount from the first cost row of that currency, or 0 if there is none.
    /// </summary>
    public int GetUpgradeCost(string a_CurrencyType) =>
        m_UpgradeCosts.Find(a_Cost => a_Cost.m_CurrencyType == a_CurrencyType)?.m_CurrencyAmount ?? 0;

    /// <summary>The fraction that this building adds to the payouts of all others: 0.05 is 5 % more.</summary>
    public float GetProductionBonus(string a_CurrencyType) =>
        m_ProductionBonuses.Find(a_Bonus => a_Bonus.m_ResourceType == a_CurrencyType)?.m_ResourceBonusModifier ?? 0;

    /// <summary>Adds a table row that belongs to this level. Rows of an unknown kind are ignored.</summary>
    internal void Add(TableRow a_Row)
    {
        // The caller has already chosen this level by the row's cell 2, so the number is not
        // compared again here.
        switch (a_Row.Kind)
        {
            case "UPGRADE_COST":
                m_UpgradeCosts.Add(new UpgradeCost(a_Row));
                break;
            case "WORLD_EVENT_REQUIREMENT":
                m_WorldEventRequirements.Add(new WorldEventRequirement(a_Row));
                break;
            case "WORLD_EVENT_AWARD":
                m_WorldEventAwards.Add(new WorldEventAward(a_Row.Text(3)));
                break;
            case "PAYOUT_AWARD":
                m_UpgradePayouts.Add(new UpgradePayout(a_Row));
                break;
            case "PRODUCTION_BONUS":
                m_ProductionBonuses.Add(new ProductionBonus(a_Row));
                break;
            case "BUILDING_CAP_PER_LEVEL":
                // A later cap row replaces the earlier caps instead of extending them.
                CapPerLevel = BuildingCapPerLevel.Read(a_Row);
                break;
            case "INVASION":
                InvasionData = BuildingInvasionData.Read(a_Row);
                break;
            // The first requirement is kept and a further one only logged, so this guarded case
            // has to stand before the plain one.
            case "COLLABORATION_REQUIREMENT" when HasCollaborationRequirement:
                a_Row.LogError(
                    0,
                    "SingleUpgrade.AddCollaborationRequirement : Unable to add multiple collaboration requirements to a single building level"
                );
                break;
            case "COLLABORATION_REQUIREMENT":
                UpgradeCollaborationRequirement = new CollaborationRequirement(a_Row);
                break;
        }
    }
}
