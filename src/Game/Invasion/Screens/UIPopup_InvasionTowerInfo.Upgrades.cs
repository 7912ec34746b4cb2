/*
 * Fills the attribute and upgrade rows of the shown tower and sells the upgrades. AttributesOf
 * pairs each attribute with what the bought tiers add, and a press on an upgrade leads to
 * OfferTier, which checks the purse and asks for confirmation. Buying records the tier, takes the
 * tickets and calls ShowUpgrades again, so that both lists show the new state.
 */
namespace Pobbles.Game;

// The shown tower's attributes, and the upgrades that last for one battle.
public sealed partial class UIPopup_InvasionTowerInfo
{
    const string TICKETS = Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET;

    void ShowUpgrades(DBData_InvasionTower a_Tower)
    {
        // Attributes with a base value of 0 are left out, whatever was added to them.
        m_Attributes.Fill<(DBData_InvasionTowerAttribute Attribute, float Added), UIInvasionTowerAttribute>(
            AttributesOf(a_Tower).Where(a_Row => a_Row.Attribute.value != 0),
            (a_View, a_Row) => a_View.Init(a_Row.Attribute, a_Row.Added)
        );
        m_Tiers.Fill<TowerTier, UIInvasionTierButton>(
            TowerTier.All.Where(a_Kind => a_Kind.AppliesTo(a_Tower.towerID)),
            (a_Button, a_Kind) => a_Button.Init(a_Kind, a_Tower.towerID, () => OfferTier(a_Kind, a_Tower))
        );
    }

    /// <summary>Each attribute, with what the bought tiers add to it.</summary>
    static IEnumerable<(DBData_InvasionTowerAttribute Attribute, float Added)> AttributesOf(DBData_InvasionTower a_Tower)
    {
        // The factor includes the base damage, so one is taken off to get the increase: factor 3
        // on damage 10 adds 20, and factor 1 adds 0, which the row leaves blank.
        int damageAdded = TowerTier.DamageFactor(a_Tower.towerID) - 1;
        foreach (DBData_InvasionTowerAttribute attribute in a_Tower.allAttributes)
            yield return (attribute, attribute.attributeID == "damage" ? attribute.value * damageAdded : 0);
        // Defence and health are not in the tower's own table, so they get a row once a tier is
        // bought, on a base of 100%: tier 2 shows 100% and 200% added.
        if (TowerTier.Defence.Get(a_Tower.towerID) is > 0 and int defence)
            yield return (new("DefUp", "Defence", "%", 100), defence * 100);
        if (TowerTier.Health.Get(a_Tower.towerID) is > 0 and int health)
            yield return (new("HpUp", "Health", "%", 100), health * 100);
    }

    void OfferTier(TowerTier a_Kind, DBData_InvasionTower a_Tower)
    {
        int tier = a_Kind.Get(a_Tower.towerID) + 1;
        int price = a_Kind.PriceOf(tier);
        string title = $"Upgrade Tower {a_Kind.Name}";
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        if (Purse.GetCurrency(TICKETS) < price)
        {
            popup.Show1ButtonPopup(title, "Oops! You do not have enough Pobble Tickets.", "Okay");
            return;
        }
        string question = $"Do you want to use {price} Pobble Tickets to upgrade tower {a_Kind.Wording} to tier {tier}?";
        popup.Show2ButtonPopup(title, question, "Okay", "Cancel", Buy);

        // Runs after the player agrees, with the tier and price that the question named.
        void Buy()
        {
            a_Kind.Set(a_Tower.towerID, tier);
            Purse.AddCurrency(TICKETS, -price);
            AudioManager.Instance?.PlayUIClip(AudioClip.Find("UI_BuySell_Success"));
            Building?.Indicator.show();
            ShowUpgrades(a_Tower);
        }
    }
}
