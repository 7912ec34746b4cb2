namespace Pobbles.Playthrough;

// Clearing obstacles.
public abstract partial class Computer
{
    protected static ObstaclesManager Obstacles => ObstaclesManager.Instance!;

    /// <summary>Records the building that clearing needs, without building it.</summary>
    protected static void UnlockClearing()
    {
        string built = $"EventID.{SceneEraHelper.CurrentEra}.BuildingConstructed.{ObstaclesManager.RequiredBuildingName}.1";
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(built, true);
    }

    /// <summary>Clears an obstacle for free and at once, whatever its level and blockers.</summary>
    protected static void ClearAtOnce(GameEntity_Obstacle a_Obstacle)
    {
        CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
        purse.AddCurrency(SceneEraHelper.CurrentEra.Currency(), a_Obstacle.DBData.m_GoldCost, true);
        purse.AddCurrency(Constants.CURRENCY_TYPE_ENERGY, a_Obstacle.DBData.m_EnergyCost, true);
        a_Obstacle.StartClearing();
        a_Obstacle.finishClearingNow();
        a_Obstacle.ConfirmClearing();
        FrameLoop.Step(FRAME);
    }
}
