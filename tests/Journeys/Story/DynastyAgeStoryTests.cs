/*
 * Plays the Dynasty Age story in a running game and checks its beats, rewards and the offer to
 * sail on. Each test arrives afresh, then alternates between causing an event, such as a
 * deciphered tome or a raised building, and PlayBeat, which waits for the matching progression
 * point and plays it out. The full journey runs once straight through and once with restarts
 * inside the beats, and ends by checking that the era's dialogues have finished.
 */
using static Pobbles.Game.EProgressionPoint;

namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class DynastyAgeStoryTests : EraPlayer
{
    const string TREE_ID = "Dynasty.Obstacle.33";

    static DynastyIslandTowerManager Towers => DynastyIslandTowerManager.Instance!;
    static GameEntity_Flimbo GuanYu => Roster.GetFlimboByName("Guan Yu")!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheStoryLeadsFromTheArrivalToTheRenaissance(bool a_Interrupts)
    {
        Interrupts = a_Interrupts;
        ArriveIn(Era.BronzeAge, Era.DynastyAge);
        // Read before the intro, because the interrupted run restarts within that beat and the 60
        // coins must still be paid just once.
        int before = Coins;
        PlayBeat(DynastyAge_Intro);
        Assert.Equal(before + 60, Coins);
        Assert.Equal(4, Roster.ActiveFlimbos.Count);
        Assert.Equal("Breezy", CreaturePopup.Activator!.FlimboUpgradable.FlimboName);

        Find("Shipyard");
        PlayBeat(DynastyAge_DiscoverTomeOfShipyard);
        Raise("Shipyard");
        PlayBeat(DynastyAge_BuiltShipyard);
        Press("Cancel");
        CaptureTheTowers();

        // Passing the quiz hands over the Great Wall tome, so Decipher, which asserts that the
        // tome is found, needs no Find before it.
        PassQuizAtThirdTry(GuanYu, "GreatWall", DynastyAge_Quiz);
        Decipher("GreatWall");
        PlayBeat(DynastyAge_DecypheredTomeOfGreatWall);
        Raise("GreatWall");
        PlayBeat(DynastyAge_BuiltGreatWall);
        Talk("I still have things to do");
        if (Interrupts)
            Reopen();
        TapBubbleOf(GuanYu);
        SailTo(Era.RenaissanceAge);
        AssertAllPlayed(Era.DynastyAge);
    }

    [Fact]
    public void TheCampIsCelebratedAlthoughItsTreeWasClearedBefore()
    {
        ArriveIn(Era.DynastyAge);
        PlayBeat(DynastyAge_Intro);
        // With the tree gone before the camp is built, the beat must still play, but without the
        // line that asks for a tap on it.
        ClearAtOnce(Obstacles.GetActiveObstacleEntity(TREE_ID)!);
        Decipher("BarracksSky");
        PlayBeat(DynastyAge_DecypheredTomeOfBarracks);
        Raise("BarracksSky");
        PlayBeat(DynastyAge_BuiltBarracks);
        Assert.DoesNotContain(Read, a_Line => a_Line.Contains("Tap the tree"));
        // The advice to build more camps waits until there is one.
        PlayBeat(DynastyAge_TowerExposedNoGenerals);
        ReturnToIsland();
    }

    [Fact]
    public void ATomeThatIsReadWhileTheChildTapsOnTheIslandWaitsForAPause()
    {
        ArriveIn(Era.DynastyAge);
        PlayBeat(DynastyAge_Intro);
        TapWhileATomeIsRead("BarracksSky");
        PlayBeat(DynastyAge_DecypheredTomeOfBarracks);
    }

    void CaptureTheTowers()
    {
        Decipher("BarracksSky");
        PlayBeat(DynastyAge_DecypheredTomeOfBarracks);
        Raise("BarracksSky");
        PlayBeat(DynastyAge_BuiltBarracks);
        Assert.True(UIPopup_ObstacleInfo.Instance!.Active);
        Assert.False(Obstacles.GetActiveObstacleEntity(TREE_ID)!.IsBlockedByOtherObstacles());
        CaptureNextTower();
        Talk();
        ReturnToIsland();
        // Started directly instead of awaited, while towers are still left to capture.
        DialogueManager.Instance!.PlayDialogue_DynastyAge_YetToCaptureAllTowers(null);
        Talk();

        ReturnToIsland();
        ClearAtOnce(Obstacles.GetActiveObstacleEntity(TREE_ID)!);
        PlayBeat(DynastyAge_TowerExposedNoGenerals);
        Raise("BarracksEast");
        Raise("BarracksSouth");
        PlayBeat(DynastyAge_GeneralTrainedNoExposedTowers);

        // Skips ahead to 14 captured towers. The count alone must start no dialogue; the real
        // capture after it brings the final beat.
        GameEventManager.LocalPlayerInstance!.SetGameEventValue(Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED, 14);
        ReturnToIsland();
        Assert.False(IsInDialogue);
        CaptureNextTower();
        PlayBeat(DynastyAge_AllTowersCaptured);
    }

    void CaptureNextTower()
    {
        ReturnToIsland();
        // Waiting() is null until a spawned general shows a bubble, and TapBubbleOf needs that
        // bubble to be there.
        WaitFor(() => Waiting() != null, 120);
        TapBubbleOf(Waiting()!);

        static GameEntity? Waiting() =>
            Towers.GetSpawnedArmyGenerals().FirstOrDefault(a_General => a_General.AlertBubble != null);
    }
}
