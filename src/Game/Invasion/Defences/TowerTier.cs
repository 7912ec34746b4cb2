namespace Pobbles.Game;

/// <summary>One of the three upgrades that a tower can have for the next battle. They are paid in Pobble tickets.</summary>
/// <param name="Name">Used in titles, and as the name of the indicator's badge.</param>
/// <param name="Wording">What the purchase question calls it.</param>
/// <param name="Get">Takes the tower id, as does <paramref name="Set"/>.</param>
/// <param name="PriceOf">Takes the tier to be bought.</param>
public sealed record TowerTier(
    string Name,
    string Wording,
    string Icon,
    Func<string, int> Get,
    Action<string, int> Set,
    Func<int, int> PriceOf
)
{
    public static readonly TowerTier Attack = new(
        "Attack",
        "attack power",
        "sword",
        InvasionManager.getTowerAtkLv,
        InvasionManager.setTowerAtkLv,
        CurrencyManager.towerAtkLvUpPobbleTicketCost
    );
    public static readonly TowerTier Defence = new(
        "Defence",
        "defence",
        "shield",
        InvasionManager.getTowerDefLv,
        InvasionManager.setTowerDefLv,
        CurrencyManager.towerDefLvUpPobbleTicketCost
    );
    public static readonly TowerTier Health = new(
        "Health",
        "health",
        "love",
        InvasionManager.getTowerHpLv,
        InvasionManager.setTowerHpLv,
        CurrencyManager.towerHpLvUpPobbleTicketCost
    );

    public static readonly TowerTier[] All = [Attack, Defence, Health];

    /// <summary>The attack tiers multiply a tower's damage by this.</summary>
    public static int DamageFactor(string a_TowerID)
    {
        int factor = Attack.Get(a_TowerID) + 1;
        return factor * factor;
    }

    /// <summary>False for the attack tier of the two towers that do no damage.</summary>
    public bool AppliesTo(string a_TowerID) => this != Attack || a_TowerID is not ("TowerSpecky" or "TowerJolly");
}
