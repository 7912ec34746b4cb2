/*
 * Turns the state of a finished battle into an InvasionResults and then writes its lasting effects
 * to the player's save. RunBattle calls BuildResults first, which derives stars from the score and
 * rewards from the stars, and passes the outcome to SaveAttackResults after the fight has been
 * stopped. That method marks fallen buildings, clears friends' towers, pays the currencies and
 * resets tower tiers before it starts the upload.
 */
using static Pobbles.Game.Constants.Invasion;

namespace Pobbles.Game;

// The outcome of a battle, and the part of it that lasts.
public sealed partial class InvasionGameplayManager
{
    static int StarsForVictory(int a_Score)
    {
        // The higher threshold is tested first. A victory is worth at least one star, even with a
        // score below both thresholds.
        if (a_Score >= Rules.winScore3Star)
            return 3;
        return a_Score >= Rules.winScore2Star ? 2 : 1;
    }

    InvasionResults BuildResults(InvasionResults.ResultType a_Result)
    {
        // Every kind of failure gets 0 stars, and the rewards are still summed, so a tier listed
        // for 0 stars would count after a defeat.
        int stars = a_Result == InvasionResults.ResultType.Victory ? StarsForVictory(Score) : 0;
        Dictionary<string, int> rewards = SumRewards(stars);
        InvasionResults results = new()
        {
            invasionCode = m_InvasionData.code,
            result = a_Result,
            timeElapsed = TimeElapsed,
            timeLeft = TimeLeft,
            numStars = stars,
            score = Score,
            numBuildings = m_InvasionTargets.Count,
            numBuildingsLost = NumBuildingsDestroyed,
            numEnemies = m_Enemies.Count,
            numEnemiesKilled = NumEnemiesKilled,
            destroyedBuildingIDs = [.. m_DestroyedBuildings],
            numFriendTowers = m_NumFriendTowers,
            numIslandInvasionPoints = m_IslandInvasionPoints,
            rewardWisdom = rewards[REWARD_ID_WISDOM],
            rewardAgeCurrency = rewards[REWARD_ID_AGECURRENCY],
            rewardGlimraPoints = rewards[REWARD_ID_GLIMRAPOINTS],
        };
        Log.Info($"Invasion finished! [ Result: {a_Result}, Score: {results.score}, Stars: {stars} ]");
        return results;
    }

    /// <summary>Adds up all reward tiers for that number of stars, by reward code.</summary>
    Dictionary<string, int> SumRewards(int a_Stars)
    {
        // Each known code starts at 0, so BuildResults can read all three even when no tier
        // mentions them.
        Dictionary<string, int> sums = new()
        {
            [REWARD_ID_WISDOM] = 0,
            [REWARD_ID_AGECURRENCY] = 0,
            [REWARD_ID_GLIMRAPOINTS] = 0,
        };
        // Only tiers with exactly this number of stars count: three stars do not include the tiers
        // for one and two.
        IEnumerable<InvasionRewards> tiers = m_InvasionData.rewards.Where(a_Tier => a_Tier.star == a_Stars);
        foreach ((string code, InvasionRewardItem item) in tiers.SelectMany(a_Tier => a_Tier.items))
        {
            // The sum is formed as a long and then limited, so 2,000,000,000 + 500,000,000 gives
            // 2,147,483,647 instead of wrapping to a negative number. An unknown code is logged
            // and skipped.
            if (sums.TryGetValue(code, out int sum))
                sums[code] = (int)Math.Clamp((long)sum + item.qty, 0, int.MaxValue);
            else
                Log.Error("Unknown invasion reward: " + code);
        }
        return sums;
    }

    /// <summary>Writes to the player's own save, never to the battle's copy. All of it goes up in one upload.</summary>
    void SaveAttackResults(InvasionResults a_Results)
    {
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        MarkDestroyedBuildings(save);
        InvasionData invasions = save.InvasionData;
        invasions.ClearFriendTowers();
        save.InvasionData = invasions;
        // An invasion started with the cheat code pays nothing, but its damage and the used-up
        // tiers are still recorded.
        if (a_Results.invasionCode != INVASION_CHEAT_ID)
        {
            Pay(Constants.CURRENCY_TYPE_WISDOM, a_Results.rewardWisdom);
            Pay(SceneEraHelper.CurrentEra.Currency(), a_Results.rewardAgeCurrency);
        }
        // Must come before the upload below, so that the save goes up with the tiers already
        // reset. The tutorial makes the same changes but starts no upload here.
        resetAllTowerLvUps();
        if (!IsTutorial)
            save.EnableSavingAndSaveImmediately();
    }

    /// <summary>A prize arrives whole, even above the purse's limit.</summary>
    static void Pay(string a_Currency, int a_Amount)
    {
        // Zero amounts are skipped, so a battle without a prize does not touch the purse.
        if (a_Amount > 0)
            CurrencyManager.LocalPlayerInstance!.AddCurrency(a_Currency, a_Amount, true);
    }

    void MarkDestroyedBuildings(ServerSaveDataManager a_Save)
    {
        // The data is read once, changed for all fallen buildings and assigned back at the end.
        // Ids are looked up in the current era only; a missing one is logged, and the others are
        // still marked.
        BuildingData buildings = a_Save.BuildingsData;
        foreach (string id in m_DestroyedBuildings)
        {
            if (buildings.m_BuildingsDataDict.OfEra(SceneEraHelper.CurrentEra).TryGetValue(id, out SingleBuildingData? record))
                record.Destroyed = true;
            else
                Log.Error($"Trying to mark building [ {id} ] as damaged by can't find the building id in the save data!");
        }
        a_Save.BuildingsData = buildings;
    }

    /// <summary>Tiers last for one battle. They are used up by every tower that fought, whether it still stands or not.</summary>
    void resetAllTowerLvUps()
    {
        // Targets without a tower give null, which OfType drops. If two towers share an id, the
        // second pass finds no tier above 0 and writes nothing.
        foreach (string towerID in m_InvasionTargets.Select(a_Target => a_Target.Tower?.TowerID).OfType<string>())
        {
            foreach (TowerTier kind in TowerTier.All.Where(a_Kind => a_Kind.Get(towerID) > 0))
                kind.Set(towerID, 0);
        }
    }
}
