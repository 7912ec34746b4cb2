using Pobbles.Game;
using Pobbles.Servers;

namespace Pobbles.Gallery;

/// <summary>
/// Plays real battles in one era without drawing them, and prints for tuning the invasion table the stars, the scores, and the
/// prize less the repairs in coins. The armies and difficulties are those that the local server sends for a child's first, third,
/// fifth, seventh and eleventh invasion.
/// </summary>
class BattleBalance : GameExhibit
{
    protected sealed record Stage(string Name, int Houses, int Level, float Difficulty, string[] Monsters);

    protected sealed record Defence(string Name, string[] Towers, int FriendTowers = 0, int AttackTiers = 0);

    sealed record Outcome(InvasionResults Results, int Repairs)
    {
        public int Gain => Results.numStars * RestApi.COINS_PER_STAR - Repairs;
    }

    const float FRAME = 1 / 20f;

    static readonly string[] s_Dragons = ["Dragon1_basic", "Dragon1_special", "Biped1_boss", "Dragon1_boss"];
    protected static readonly Stage s_Grown = new("grown", 14, 2, .55f, ["Quad1_basic", "Quad1_special", "Quad1_boss"]);

    protected virtual int Runs => 4;

    protected override void Run()
    {
        // Without coins, repairs could be free.
        Give(1000);
        string[] all = Battlefield.Creatures;
        Report(new("tutorial", 4, 1, 0, ["Quad1_basic"]), new Defence("Zippy", all[..1]));
        Report(new("young", 7, 1, .25f, ["Quad1_basic"]), new("none", []), new("sensible", all[..2]), new("good", all[..4], 2));
        Stage third = new("third", 10, 2, .4f, ["Quad1_basic", "Biped1_basic"]);
        Report(third, new Defence("sensible", all[..3]), new("good", all[..6], 2));
        Report(s_Grown, new Defence("sensible", all[..5]), new("good", all[..8], 2, 1));
        Stage seventh = new("seventh", 20, 2, .7f, ["Biped1_basic", "Biped1_special", "Dragon1_basic"]);
        Report(seventh, new Defence("sensible", all[..7]), new("good", all, 2, 2));
        Report(new("full", 26, 3, 1, s_Dragons), new("sensible", all, 1), new("good", all, 3, 4));
        Report(new("new era", 7, 1, 1, s_Dragons), new("sensible", all[..3]), new("good", all[..4], 2, 1));
    }

    protected void Report(Stage a_Stage, params Defence[] a_Defences)
    {
        foreach (Defence defence in a_Defences)
        {
            Outcome[] outcomes = [.. Enumerable.Range(1, Runs).Select(a_Seed => Fight(a_Stage, defence, a_Seed))];
            InvasionResults[] runs = [.. outcomes.Select(a_Outcome => a_Outcome.Results)];
            Console.WriteLine(
                $"{SceneEraHelper.CurrentEra, -15} {a_Stage.Name, -9} {defence.Name, -9}"
                    + $" stars {string.Join("", runs.Select(a_Run => a_Run.numStars))}"
                    + $"  score {runs.Average(a_Run => a_Run.score), 3:0}"
                    + $"  beaten {runs.Average(a_Run => a_Run.numEnemiesKilled), 4:0.0} of {runs.Average(a_Run => a_Run.numEnemies), 4:0.0}"
                    + $"  repairs {string.Join(" ", outcomes.Select(a_Outcome => a_Outcome.Repairs))}"
                    + $"  gain {string.Join(" ", outcomes.Select(a_Outcome => a_Outcome.Gain))}"
                    + $"  seconds {string.Join(" ", runs.Select(a_Run => (int)a_Run.timeElapsed))}"
            );
        }
    }

    /// <summary>Fights on the child's own island, which spares loading a copy, and clears it afterwards.</summary>
    Outcome Fight(Stage a_Stage, Defence a_Defence, int a_Seed)
    {
        Chance.Seed(a_Seed);
        Battlefield.BuildVillage(a_Stage.Houses, a_Stage.Level, a_Defence.Towers);
        InvasionManager.Instance!.SetFriendTowerLocationVisibility(true);
        for (int i = 0; i < a_Defence.FriendTowers; i++)
            InvasionManager.Instance.FriendTowerLocations[i].BuildFriendTower("Tower" + Battlefield.Creatures[i], "Friend");
        foreach (string creature in a_Defence.Towers.Take(a_Defence.AttackTiers))
            InvasionManager.setTowerAtkLv("Tower" + creature, 1);

        string id = a_Stage.Name == "tutorial" ? Constants.Invasion.INVASION_TUTORIAL_ID : Constants.Invasion.INVASION_CHEAT_ID;
        InvasionGameplayManager battle = InvasionGameplayManager.Instance!;
        battle.BeginInvasion(new(id, id, false, a_Stage.Difficulty, a_Stage.Monsters, default, default, []), () => { });
        while (!Battlefield.SkipToFight())
        {
            // The same seed gives the same landing place and army, however long the dialogue takes.
            Chance.Seed(a_Seed + (int)SceneEraHelper.CurrentEra * Runs);
            FrameLoop.Step(FRAME);
        }
        while (battle.Results == null)
            FrameLoop.Step(FRAME);

        List<GameEntity_Building> buildings = [.. BuildingManager.Instance!.GetAllInstantiatedBuildings()];
        string[] lost = battle.Results.destroyedBuildingIDs;
        int repairs = buildings
            .Where(a_Building => lost.Contains(a_Building.EntityUniqueID))
            .Sum(a_Building => a_Building.GetRepairCost());
        foreach (GameEntity_Building building in buildings)
            building.RemoveFromIsland();
        Scenes.Load(Scenes.Current);
        Wait(.2f);
        return new(battle.Results, repairs);
    }
}

/// <summary>What each tower adds to a defence of three others that is a little too weak.</summary>
sealed class TowerWorth : BattleBalance
{
    protected override int Runs => 8;

    protected override void Run()
    {
        Report(s_Grown, new Defence("none", [], 3));
        foreach (string creature in Battlefield.Creatures)
            Report(s_Grown, new Defence(creature, [creature], 3));
    }
}
