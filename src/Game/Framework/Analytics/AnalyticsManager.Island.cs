/*
 * Reports what happens on the player's island: pobbles, buildings, obstacles, currencies, boxes
 * and tomes. Each method passes one named event with its parameters to Send and calculates
 * nothing, so costs and balances are the caller's figures. Clearing an obstacle also sets a flag
 * that SendSummary reads. Event names and keys are plain strings that do not always match the
 * method names, so renaming a method must leave them alone.
 */
namespace Pobbles.Game;

public sealed partial class AnalyticsManager
{
    /// <summary>
    /// A missing ID is sent as an empty string, so the key is present either way.
    /// </summary>
    public static void TrainPobble(string? a_PobbleEntityID) => Send("pobbleTrain", ("pobbleId", a_PobbleEntityID ?? ""));

    /// <summary>
    /// The level is passed as text, "5", while Pobble_Upgrade passes the number 5 under a different
    /// key.
    /// </summary>
    public static void PobbleLevelUp(string? a_PobbleEntityID, int a_NewLevel) =>
        Send("pobbleLevelUp", ("pobbleId", a_PobbleEntityID ?? ""), ("newLv", a_NewLevel.ToString()));

    /// <summary>
    /// The event says flimbo where the method says pobble. The cost goes out as wisdomChange with
    /// its sign unchanged.
    /// </summary>
    public static void Pobble_Upgrade(int a_NewLevel, int a_WisdomCost, int a_WisdomBalance) =>
        Send("flimboUpgrade", ("newLevel", a_NewLevel), ("wisdomChange", a_WisdomCost), ("wisdomBalance", a_WisdomBalance));

    public static void HappinessReward(string a_PobbleName) => Send("happinessReward", ("pobble", a_PobbleName));

    /// <summary>
    /// The cost is sent as goldChange just as given. Currency_AddGold uses the same key for gold
    /// collected, so a total over both has to tell them apart by event name.
    /// </summary>
    public static void Building_Built(string a_BuildingType, int a_GoldCost, int a_GoldBalance) =>
        Send("buildingBuild", ("buildingType", a_BuildingType), ("goldChange", a_GoldCost), ("goldBalance", a_GoldBalance));

    public static void Building_Finished(string a_BuildingType) => Send("buildingFinish", ("buildingType", a_BuildingType));

    public static void Building_Upgraded(string a_BuildingType, int a_NewLevel, int a_GoldCost, int a_GoldBalance) =>
        Send(
            "buildingUpgrade",
            ("buildingType", a_BuildingType),
            ("newLevel", a_NewLevel),
            ("goldChange", a_GoldCost),
            ("goldBalance", a_GoldBalance)
        );

    public static void Obstacle_StartClear(string a_ObstacleType, int a_GoldChange, int a_GoldBalance)
    {
        // Remembered for SendSummary, in addition to the event sent now. Further obstacles leave
        // the flag as it is.
        s_ClearedObstacle = true;
        Send("obstacleClear", ("obstacleType", a_ObstacleType), ("goldChange", a_GoldChange), ("goldBalance", a_GoldBalance));
    }

    public static void Currency_AddGold(int a_GoldChange, int a_GoldBalance) =>
        Send("goldCollect", ("goldChange", a_GoldChange), ("goldBalance", a_GoldBalance));

    public static void Currency_AddWisdomVials(int a_WisdomChange, int a_WisdomBalance) =>
        Send("wisdomVialsCollect", ("wisdomChange", a_WisdomChange), ("wisdomBalance", a_WisdomBalance));

    /// <summary>
    /// Reports four currencies in one event, zero amounts included. The eight parameters are all
    /// integers, so swapped arguments would compile unnoticed; named arguments avoid that.
    /// </summary>
    public static void Currency_Usage(
        int a_PebblesCollected,
        int a_PebblesSpent,
        int a_BronzeCoinsCollected,
        int a_BronzeCoinsSpent,
        int a_WisdomVialsCollected,
        int a_WisdomVialsSpent,
        int a_EnergyCollected,
        int a_EnergySpent
    ) =>
        Send(
            "currencyUsage",
            ("pebblesCollected", a_PebblesCollected),
            ("pebblesSpent", a_PebblesSpent),
            ("bronzeCoinsCollected", a_BronzeCoinsCollected),
            ("bronzeCoinsSpent", a_BronzeCoinsSpent),
            ("wisdomVialsCollected", a_WisdomVialsCollected),
            ("wisdomVialsSpent", a_WisdomVialsSpent),
            ("energyCollected", a_EnergyCollected),
            ("energySpent", a_EnergySpent)
        );

    /// <summary>
    /// The ID travels as "identifier" here and in KQCreditsAward, but as "id" in the tome events.
    /// Spending and gaining differ by event name, not by sign.
    /// </summary>
    public static void KQCreditsConsume(string a_Id, int a_CreditsCost) =>
        Send("kqCreditsConsume", ("identifier", a_Id), ("credits", a_CreditsCost));

    public static void KQCreditsAward(string a_Id, int a_Credits) =>
        Send("kqCreditsAward", ("identifier", a_Id), ("credits", a_Credits));

    public static void buyPremiumHappyBox() => Send("buyPremiumHappyBox");

    public static void buyNormalHappyBox() => Send("buyNormalHappyBox");

    public static void GameAction_Explore() => Send("explore");

    public static void Tomes_Open() => Send("tomesShow");

    public static void Tomes_Close() => Send("tomesClose");

    /// <summary>
    /// The state of the tome is in the event name, not in a parameter, so the caller picks the
    /// method that fits.
    /// </summary>
    public static void Tome_ShowUndiscovered(string a_TomeID) => Send("tomeShowUndiscovered", ("id", a_TomeID));

    public static void Tome_ShowLocked(string a_TomeID) => Send("tomeShowLocked", ("id", a_TomeID));

    public static void Tome_ShowUnlocked(string a_TomeID) => Send("tomeShowUnlocked", ("id", a_TomeID));
}
