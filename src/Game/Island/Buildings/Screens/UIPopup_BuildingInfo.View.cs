/*
 * Fills the popup from the state of the building it was opened for. Refresh is the entry point: it
 * closes the popup if the building is gone, and otherwise lets one method for each section read
 * the building anew, so no section depends on what another has set. Sections that do not apply are
 * hidden rather than cleared, and their texts may still be written. The timer section shares
 * CurrentJob and CreditPrice with the code that charges credits, so the price on the button
 * follows the same formula as the charge.
 */
namespace Pobbles.Game;

public sealed partial class UIPopup_BuildingInfo
{
    ModelThumbnail m_BuildingIcon;
    Text m_BuildingName,
        m_LevelNumber,
        m_LevelText,
        m_Description,
        m_ProductionValue,
        m_ProductionBonus,
        m_AdjacencyValue,
        m_UpgradeBonusText,
        m_UpgradeTimeText,
        m_SellValue;
    Image m_ProductionIcon,
        m_SellCurrency;
    Gauge m_Progress;
    Button m_Upgrade,
        m_FinishNow,
        m_Sell,
        m_Repair,
        m_Done;
    Price m_UpgradePrice,
        m_FinishPrice,
        m_RepairPrice;
    SceneObject m_LevelBadge,
        m_Production,
        m_ProductionBoostIcon,
        m_Adjacency,
        m_UpgradeBonus,
        m_UpgradeTime,
        m_Timer;

    public void Refresh()
    {
        if (!m_Activator.IsAlive())
        {
            Close();
            return;
        }
        ShowIdentity(m_Activator);
        ShowProduction(m_Activator);
        ShowTimer();
        ShowUpgradeOffer(m_Activator);
        ShowRepairOffer(m_Activator);
        ShowSellOffer(m_Activator);
    }

    void ShowIdentity(GameEntity_Building a_Building)
    {
        SingleUpgrade? current = a_Building.UpgradeComponent.GetCurrentUpgrade();
        // A building without a current level borrows the name and description of its next one,
        // while the level badge stays hidden.
        SingleUpgrade? shown = current ?? a_Building.UpgradeComponent.GetNextUpgrade();
        m_BuildingName.Value = shown?.m_BuildingName ?? "???";
        m_Description.Value = shown?.m_Description ?? "";
        m_BuildingIcon.Show(a_Building.Model!.Name, a_Building.Model.Level);
        m_LevelBadge.SetActive(current != null);
        m_LevelNumber.Value = current?.m_Level.ToString() ?? "";
        m_LevelText.Value = DescribeState(a_Building);
    }

    /// <summary>
    /// The order of the checks matters: a building broken during an upgrade reads as broken, not as
    /// upgrading. CurrentLevel is the level already reached, so an upgrade from level 2 reads
    /// "Upgrading to level 3", and one from level 0 is the first construction.
    /// </summary>
    static string DescribeState(GameEntity_Building a_Building)
    {
        UpgradableBuilding upgrades = a_Building.UpgradeComponent;
        if (a_Building.IsDestroyedOrRepairing())
            return a_Building.IsDestroyed() ? "Broken by monsters" : "Being repaired";
        if (upgrades.IsUpgrading)
            return upgrades.CurrentLevel == 0 ? "Being built" : $"Upgrading to level {upgrades.CurrentLevel + 1}";
        if (upgrades.CurrentLevel == 0)
            return "Not built yet";
        return upgrades.GetNextUpgrade() == null ? "Highest level" : $"Level {upgrades.CurrentLevel}";
    }

    void ShowProduction(GameEntity_Building a_Building)
    {
        int payout = PayoutOf(a_Building.UpgradeComponent.GetCurrentUpgrade(), a_Building.PayoutCurrency);
        int bonus = a_Building.GetPayoutBonus(payout);
        // Production is hidden during an upgrade, even though the current level still has a
        // payout.
        m_Production.SetActive(payout > 0 && !a_Building.UpgradeComponent.IsUpgrading);
        m_ProductionIcon.Sprite = a_Building.PayoutIcon;
        m_ProductionValue.Value = payout.ToString();
        m_ProductionBonus.Value = bonus > 0 ? $"(+{bonus} bonus)" : "";
        m_ProductionBoostIcon.SetActive(GlimraRewardsManager.harvestFurryExists);

        float adjacency = a_Building.GetAdjacencyProductionBonus(EraCurrencyID);
        m_Adjacency.SetActive(adjacency > 0);
        // The cast to decimal rounds away the float's tiny error, which Ceiling would otherwise
        // lift to the next percent: 0.07 shows 7%, and 0.071 shows 8%.
        m_AdjacencyValue.Value = $"+{Math.Ceiling((decimal)adjacency * 100)}%";
    }

    void ShowTimer()
    {
        // CurrentJob is read once, so that all parts of the section describe the same timer. There
        // are three cases: no job hides the section, a running job offers to finish for credits,
        // and a job whose time is up offers the Done button instead.
        Job? job = CurrentJob;
        bool isRunning = job is { Timer.HasTimeRemaining: true };
        m_Timer.SetActive(job != null);
        m_FinishNow.Owner.SetActive(isRunning);
        // Blocks a second purchase from this button while the shop is still handling one.
        m_FinishNow.Interactable = !UIPopup_KQCreditsShop.Instance!.IsSpending;
        m_Done.Owner.SetActive(job != null && !isRunning);
        if (job == null)
            return;
        m_Progress.Value = job.Timer.PercentComplete;
        if (!isRunning)
        {
            m_Progress.Text = job.FinishedText;
            m_Done.Text = job.Timer == m_Activator!.PayoutWaitTimer ? "Collect" : "Finish";
            return;
        }
        m_Progress.Text = job.Timer.TimeRemaining.ToCountdown();
        m_FinishPrice.Show(CreditPrice(job), Purse.GetCurrency(Constants.CURRENCY_TYPE_KQ_CREDIT));
    }

    void ShowUpgradeOffer(GameEntity_Building a_Building)
    {
        UpgradableBuilding upgrades = a_Building.UpgradeComponent;
        // Null while the building is upgrading, broken or being repaired, and also at the highest
        // level. Each of these hides the offer.
        SingleUpgrade? next = upgrades.IsUpgrading || a_Building.IsDestroyedOrRepairing() ? null : upgrades.GetNextUpgrade();
        int before = PayoutOf(upgrades.GetCurrentUpgrade(), a_Building.PayoutCurrency);
        // With no next level the gain is zero or negative, so the bonus stays hidden. It is also
        // hidden before the first construction, when there is no payout to compare with. Going
        // from 10 to 15 shows "+5" and the plural of the currency.
        int gain = PayoutOf(next, a_Building.PayoutCurrency) - before;
        m_UpgradeBonus.SetActive(before > 0 && gain > 0);
        m_UpgradeBonusText.Value = $"+{gain} {a_Building.PayoutCurrency}{(gain >= 2 ? "s" : "")}";
        m_Upgrade.Owner.SetActive(next != null);
        m_UpgradeTime.SetActive(next != null);
        if (next == null)
            return;
        // A level that needs friends costs nothing, except the first one, which is paid for like
        // any other building.
        bool isFree = next.HasCollaborationRequirement && upgrades.CurrentLevel > 0;
        bool isUnlocked = next.AreWorldEventRequirementsMet();
        m_Upgrade.Text =
            isFree ? "Ask friends"
            : upgrades.CurrentLevel == 0 ? "Build"
            : "Upgrade";
        // A free level skips the check of the purse, but must still be unlocked.
        m_Upgrade.Interactable = isUnlocked && (isFree || next.CanAfford());
        m_Upgrade.Why = isUnlocked
            ? SceneEraHelper.CurrentEra.Shortage(next.GetUpgradeCost(EraCurrencyID))
            : "This level is still locked.";
        m_UpgradePrice.Owner.SetActive(!isFree);
        m_UpgradePrice.Show(next.GetUpgradeCost(EraCurrencyID), Purse.GetCurrency(EraCurrencyID));
        m_UpgradePrice.Picture = SceneEraHelper.CurrentEra.CurrencyIcon();
        string time = TimeSpan.FromSeconds((int)next.m_BuildTime).ToStringFormat(false, false, false);
        m_UpgradeTimeText.Value = $"Level {next.m_Level} takes {time}";
    }

    void ShowRepairOffer(GameEntity_Building a_Building)
    {
        // Offered only until the repair starts; from then on the timer section shows its progress.
        m_Repair.Owner.SetActive(a_Building.IsDestroyed());
        m_RepairPrice.Show(a_Building.GetRepairCost(), Purse.GetCurrency(EraCurrencyID));
        m_RepairPrice.Picture = SceneEraHelper.CurrentEra.CurrencyIcon();
    }

    void ShowSellOffer(GameEntity_Building a_Building)
    {
        int price = a_Building.CalculateRepurchasePrice();
        m_Sell.Owner.SetActive(!a_Building.Data.m_IsUnique && !a_Building.IsDestroyedOrRepairing());
        // A building still at level 0 keeps the button in view but cannot be sold.
        m_Sell.Interactable = a_Building.UpgradeComponent.CurrentLevel > 0;
        m_SellValue.Value = price > 0 ? $"+{price}" : "-";
        m_SellCurrency.Sprite = SceneEraHelper.CurrentEra.CurrencyIcon();
    }

    /// <summary>
    /// Gives 0 for a missing level as well as for a level that pays nothing in this currency, so
    /// callers can pass null and subtract the results.
    /// </summary>
    static int PayoutOf(SingleUpgrade? a_Level, string a_Currency) =>
        a_Level?.UpgradePayouts.FirstOrDefault(a_Payout => a_Payout.m_ResourceType == a_Currency)?.m_ResourceAmount ?? 0;
}
