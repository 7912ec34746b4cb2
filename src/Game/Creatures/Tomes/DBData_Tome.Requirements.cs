namespace Pobbles.Game;

// What the local player needs to decipher a tome, and the building that it stands for.
public sealed partial class DBData_Tome
{
    /// <summary>The type id of the building that the tome is named after; empty if the id is malformed.</summary>
    public string BuildingID => m_ID.Split('.') is [string era, _, string name, ..] ? $"Building.{era}.{name}" : "";

    public DBData_Building? Building => BuildingsDatabase.Instance!.GetData(BuildingID);

    /// <summary>The requirements that name a type and at least one creature.</summary>
    public IEnumerable<FlimboRequirement> ValidRequirements =>
        m_FlimboRequirements.Where(a_Row => a_Row.m_FlimboCount > 0 && a_Row.m_FlimboType != "");

    IEnumerable<DecipherCost> ValidCosts =>
        m_DecipherCosts.Where(a_Cost => a_Cost.m_CurrencyAmount > 0 && a_Cost.m_CurrencyType != "");

    public bool AreDecipherCostsMet() =>
        ValidCosts.All(a_Cost =>
            CurrencyManager.LocalPlayerInstance?.GetCurrency(a_Cost.m_CurrencyType) >= a_Cost.m_CurrencyAmount
        );

    /// <summary>Where a tome is that the player has not found, and from which level it can be reached.</summary>
    public string WhereToFind
    {
        get
        {
            if (!IsOfSceneEra)
                return "Look for this tome on its own island.";
            string place = Building?.m_UnlockMessage ?? "";
            if (ObstaclesDatabase.Instance!.Data.Values.FirstOrDefault(a_Row => a_Row.m_HiddenTomeID == m_ID) is not { } cover)
                return place;
            if (ObstaclesManager.Instance!.IsObstacleCleared(cover.m_ID))
                return "The tome lies on the island. Pick it up!";
            return cover.MissingLevel > 0 ? $"{place} Get it at level {cover.MissingLevel}!" : $"{place} Find it and read it!";
        }
    }

    /// <summary>What the local player has to do before reading the tome. Empty if nothing is missing.</summary>
    public string WhyUnreadable =>
        !AreDecipherCostsMet() ? "Answer quizzes to earn Wisdom Vials"
        : UnmetRequirement is not { } missing ? ""
        : !IsOfSceneEra ? "Read this tome on its own island"
        : missing.NeedsMoreCreatures ? "You need more Pobbles here. You may find some on a voyage!"
        : "Train your Pobbles to level them up";

    /// <summary>Only creatures on the island count, so a tome that requires some is read in its own era.</summary>
    public bool IsOfSceneEra => Building?.m_Era == SceneEraHelper.CurrentEra;

    /// <summary>Returns false, and takes nothing, if the costs are not met.</summary>
    public bool ConsumeDeciperCosts()
    {
        if (!AreDecipherCostsMet())
            return false;
        foreach (DecipherCost cost in ValidCosts)
            CurrencyManager.LocalPlayerInstance!.AddCurrency(cost.m_CurrencyType, -cost.m_CurrencyAmount);
        return true;
    }

    /// <summary>The strictest requirement for which the island lacks a creature; null if there is none.</summary>
    public FlimboRequirement? UnmetRequirement
    {
        get
        {
            List<GameEntity_Flimbo> pool = FlimboManager.Instance!.ActiveFlimbosNew;
            return ValidRequirements
                .OrderByDescending(a_Row => a_Row.m_FlimboLevel)
                .FirstOrDefault(a_Row => a_Row.AssignRequiredFlimbos(pool).Count < a_Row.m_FlimboCount);
        }
    }

    /// <summary>Each of the island's creatures counts towards one requirement at most.</summary>
    public bool AreFlimboRequirementsMet(out List<GameEntity_Flimbo> a_Assigned)
    {
        a_Assigned = [];
        List<GameEntity_Flimbo> pool = [.. FlimboManager.Instance?.ActiveFlimbosNew ?? []];
        // The highest level chooses first, so that an easy requirement does not take the only strong creature.
        foreach (FlimboRequirement requirement in ValidRequirements.OrderByDescending(a_Row => a_Row.m_FlimboLevel))
            a_Assigned.AddRange(requirement.AssignRequiredFlimbos(pool));
        return a_Assigned.Count >= ValidRequirements.Sum(a_Row => a_Row.m_FlimboCount);
    }
}

public sealed partial class FlimboRequirement
{
    /// <summary>Whether voyages find such creatures. The others come with the story.</summary>
    public bool IsForCommonType => m_FlimboType == FlimboManager.CommonTypeOf(SceneEraHelper.CurrentEra);

    /// <summary>For a requirement that is not met: whether it stays so even if all of the island's creatures learn more.</summary>
    public bool NeedsMoreCreatures => IsForCommonType && FlimboManager.Instance!.ActiveFlimbos.Where(IsOfType).All(IsMetBy);

    /// <summary>Removes the first suitable creatures from the pool, up to the required count, and returns them.</summary>
    public List<GameEntity_Flimbo> AssignRequiredFlimbos(List<GameEntity_Flimbo> a_Pool)
    {
        List<GameEntity_Flimbo> taken = [.. a_Pool.Where(IsMetBy).Take(m_FlimboCount)];
        a_Pool.RemoveAll(taken.Contains);
        return taken;
    }

    bool IsMetBy(GameEntity_Flimbo a_Flimbo) => IsOfType(a_Flimbo) && a_Flimbo.FlimboUpgradable.CurrentLevel >= m_FlimboLevel;

    bool IsOfType(GameEntity_Flimbo a_Flimbo) =>
        a_Flimbo.FlimboUpgradable.FlimboTypeID.StartsWith(m_FlimboType, StringComparison.Ordinal);
}
