namespace Pobbles.Game;

/// <summary>
/// What the player can do now to get something. If the thing itself would be refused, the step leads to what is missing for it:
/// from a locked building to its tome or to the reward that unlocks it, and from the tome to the obstacle that hides it.
/// </summary>
/// <param name="Target">Null if there is nothing to do but to wait or to play on.</param>
/// <param name="Text">Says what is missing. Empty if nothing is.</param>
/// <param name="Price">The coins that the step takes or, without a target, that the player has to save for it.</param>
/// <param name="IsOnScreen">The step is taken on the target's screen, which a tap opens only after the coins are collected.</param>
/// <param name="Level">The player level that has to be reached first. Zero if none has.</param>
public readonly partial record struct NextStep(
    HintTarget? Target,
    string Text = "",
    int Price = 0,
    bool IsOnScreen = false,
    int Level = 0
)
{
    public static readonly NextStep None = new(null);

    /// <summary>Whether the target only shows how long something still takes, such as a voyage or an upgrade.</summary>
    public bool IsOnlyWaiting
    {
        get
        {
            if (Target?.Owner.Above<UITomeTab>() is { } tome)
                return TomesManager.Instance!.IsDecipherInProgress(tome.DBData.m_ID);
            return Target?.Owner.Above<GameEntity>() switch
            {
                GameEntity_Obstacle obstacle => obstacle.IsBeingCleared,
                GameEntity_Building building => building.UpgradeComponent is { IsUpgrading: true, IsUpgradeComplete: false }
                    || (building.IsRepairing() && !building.IsRepairFinished()),
                { } marker when marker == Voyages.ExplorationVehiclePointOfInterestGameEntity =>
                    !Voyages.IsExploreEventReadyForCompletionOrNotInProgress(),
                _ => false,
            };
        }
    }

    static ExplorationManager Voyages => ExplorationManager.Instance!;

    static Era Era => SceneEraHelper.CurrentEra;

    /// <summary>Leads to the type's card in the build menu, or to the building if the player cannot have another.</summary>
    public static NextStep TowardsBuilding(string a_TypeID)
    {
        // No menu of this island lists the buildings of other eras.
        if (BuildMenuManager.Instance!.GetBuildMenu(a_TypeID)?.GetButtonForBuilding(a_TypeID) is not { } card)
            return None;
        if (card.Refusal == "")
            return new(card.HintTarget, Price: card.Price);
        List<GameEntity_Building> standing = BuildingManager.Instance!.GetAllBuildingsOfType(a_TypeID);
        if (standing.Find(a_Building => a_Building.UpgradeComponent.CurrentLevel == 0) is { } site)
            return new(site.HintTarget);
        if (BuildingsDatabase.Instance!.GetData(a_TypeID)!.m_IsUnique && standing.Count > 0)
            return new(standing[0].HintTarget);
        if (card.IsWaitingToBeClaimed)
            return new(Find("UIElement.QuestsMenuButton"), "Claim your reward first!");
        DBData_Tome? tome = TomesDatabase.Instance!.TomeOf(a_TypeID);
        if (card.IsLocked && tome != null)
            return TowardsTome(tome);
        if (card.IsTooExpensive)
            return TowardsCoins(card.Price);
        return card.IsLocked || card.LevelForAnother == 0 ? new(null, card.Refusal) : TowardsLevel(card.LevelForAnother);
    }

    /// <summary>Leads to the tome in the collection or on the island, to its obstacle, or to a creature that has to learn first.</summary>
    public static NextStep TowardsTome(DBData_Tome a_Tome)
    {
        TomesManager tomes = TomesManager.Instance!;
        string id = a_Tome.m_ID;
        if (tomes.IsTomeDeciphered(id))
            return None;
        if (!tomes.IsTomeFound(id))
        {
            if (Find(id) is { } lyingTome)
                return new(lyingTome);
            GameEntity_Obstacle? cover = ObstaclesManager
                .Instance!.GetAllObstacles()
                .Find(a_Obstacle => a_Obstacle.DBData.m_HiddenTomeID == id);
            return cover != null ? TowardsClearing(cover) : new(null, a_Tome.Building?.m_UnlockMessage ?? "");
        }
        HintTarget? page = UIPopup_TomeInfo.Instance!.GetTomeButton(id)?.Get<HintTarget>();
        string reason = a_Tome.WhyUnreadable;
        if (tomes.IsDecipherInProgress(id) || reason == "")
            return new(page);
        if (QuestTargets.PupilFor(a_Tome) is { } pupil)
            return new(pupil.HintTarget, reason);
        if (a_Tome.UnmetRequirement is { IsForCommonType: false })
            return new(page);
        // More creatures are needed, or the only one that could learn is on a voyage.
        NextStep voyage = TowardsVoyage();
        return voyage.Text == "" ? voyage with { Text = reason } : voyage;
    }

    /// <summary>Leads to the obstacle, or to the one in front of it, or to what clearing it requires.</summary>
    public static NextStep TowardsClearing(GameEntity_Obstacle? a_Obstacle)
    {
        if (a_Obstacle == null)
            return None;
        if (a_Obstacle.IsClearEventInProgress)
            return new(a_Obstacle.HintTarget);
        if (!ObstaclesManager.Instance!.IsObstacleClearingUnlocked())
            return TowardsBuilding($"Building.{Era}.{ObstaclesManager.RequiredBuildingName}");
        if (a_Obstacle.Blocker is { } blocker)
        {
            NextStep first = TowardsClearing(blocker);
            return first.Text == "" ? first with { Text = "This is in the way. It must go first!" } : first;
        }
        DBData_Obstacle row = a_Obstacle.DBData;
        if (row.MissingLevel > 0)
            return TowardsLevel(row.MissingLevel);
        if (EnergyShortage(row.m_EnergyCost) is { Length: > 0 } shortage)
            return new(null, shortage);
        return Era.Shortage(row.m_GoldCost) == ""
            ? new(a_Obstacle.HintTarget, Price: row.m_GoldCost)
            : TowardsCoins(row.m_GoldCost);
    }

    /// <summary>
    /// Leads to the building that opens voyages, to the craft, to the marker that counts down a voyage, or to the returned explorer.
    /// </summary>
    public static NextStep TowardsVoyage()
    {
        if (Voyages.IsExplorerWaiting && Voyages.GetExploringFlimboUniqueID(Era, out string explorer))
            return new(FlimboManager.Instance!.GetFlimbo(explorer)?.HintTarget);
        if (Voyages.IsExploreEventInProgress(Era))
        {
            HintTarget? marker = Voyages.ExplorationVehiclePointOfInterestGameEntity?.HintTarget;
            return new(marker, marker == null ? "Your Pobble is just leaving or coming home." : "");
        }
        if (!GameEventManager.LocalPlayerInstance!.IsEventRecorded(Voyages.SceneExplorationRequiredEventID))
            return TowardsBuilding(UIPopup_Explore.Instance!.VehicleBuildingID);
        string shortage = EnergyShortage(Constants.EXPLORE_ENERGY_COST_PER_ATTEMPT);
        return shortage == "" ? new(Find($"{Era}.ExplorationCraft")) : new(null, shortage);
    }

    public static NextStep TowardsUpgrade(GameEntity_Building? a_Building)
    {
        if (a_Building == null)
            return None;
        if (a_Building.IsDestroyed())
        {
            int repair = a_Building.GetRepairCost();
            return Era.Shortage(repair) == "" ? new(a_Building.HintTarget, "Repair this first!", repair) : TowardsCoins(repair);
        }
        UpgradableBuilding upgrades = a_Building.UpgradeComponent;
        if (a_Building.IsRepairing() || upgrades.IsUpgrading || upgrades.GetNextUpgrade() is not { } next)
            return new(a_Building.HintTarget);
        int price = next.GetUpgradeCost(Era.Currency());
        if (upgrades.CanUpgradeToNextLevel())
            return new(a_Building.HintTarget, Price: price, IsOnScreen: true);
        return next.AreWorldEventRequirementsMet() ? TowardsCoins(price) : None;
    }

    /// <summary>Leads to a building whose coins can be collected, unless the purse cannot hold the price before a higher level.</summary>
    public static NextStep TowardsCoins(int a_Price)
    {
        string shortage = Era.Shortage(a_Price);
        if (Era.LevelToCarry(a_Price) is > 0 and int level)
            return new(null, shortage, Level: level);
        GameEntity_Building? payer = QuestTargets.PayingBuilding(Era.Currency());
        return payer?.HasPayoutReady() == true ? new(payer.HintTarget, shortage) : new(null, shortage, a_Price);
    }

    static NextStep TowardsLevel(int a_Level) => new(null, $"Reach level {a_Level} first!", Level: a_Level);

    static string EnergyShortage(int a_Cost)
    {
        int missing = a_Cost - CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_ENERGY);
        return missing > 0 ? $"You need {missing} more energy. It comes back by itself!" : "";
    }

    /// <summary>The target with this id. Some things are on the island before the story shows them, such as the boat.</summary>
    public static HintTarget? Find(string a_TargetID) =>
        HintTargetManager.Instance!.GetHintTarget(a_TargetID) is { TargetWorldTransform.Active: true } target ? target : null;
}
