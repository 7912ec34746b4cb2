/*
 * Plays the Renaissance story in a running game, from the arrival through the workshop, the
 * shipyard and the masterpieces to the artist's quiz and the palazzo. Tests cause an event with
 * helpers such as Find, Decipher and Raise, then call PlayBeat, which waits for the progression
 * point that the event should start and plays it out. Shorter tests take the story out of its
 * usual order: an obstacle cleared early, a tome read between taps, or a workshop placed before
 * its dialogue.
 */
using static Pobbles.Game.EProgressionPoint;

namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class RenaissanceStoryTests : EraPlayer
{
    /// <summary>
    /// Looked up anew at each use, because a level-up brings a new artist and a restart loads the
    /// island again. Do not keep the result across either.
    /// </summary>
    static GameEntity_Flimbo Artist => GameEntity_GreatArtistDummy.GreatArtist!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheStoryLeadsFromTheArrivalToItsLastDialogue(bool a_Interrupts)
    {
        Interrupts = a_Interrupts;
        ArriveIn(Era.BronzeAge, Era.DynastyAge, Era.RenaissanceAge);
        int before = Coins;
        PlayBeat(RenaissanceAge_Intro);
        Assert.Equal(before + 30, Coins);
        PlayWorkshopAndShipyard();
        MakeTheMasterpieces();

        // The first talk goes through the figure found in the scene and is put off; the quiz
        // attempts after it go through Artist.
        TapBubbleOf(Scenes.Find<GameEntity_GreatArtistDummy>()!);
        Talk("Not now");
        PassQuizAtThirdTry(Artist, "Conservatory", RenaissanceAge_Quiz);
        Decipher("Conservatory");
        PlayBeat(RenaissanceAge_DecipherTomePolazzo);
        Raise("Conservatory");
        // Must come before PlayBeat, which would play the dialogue to its end. The interrupted run
        // skips it and goes straight to the beat with its restarts.
        if (!Interrupts)
            AssertPalazzoIsInView();
        PlayBeat(RenaissanceAge_BuiltPolazzo);
        // Uninterrupted, the last dialogue follows by itself. After a restart it must still be on
        // offer, now behind the artist's bubble.
        if (Interrupts)
        {
            Reopen();
            TapBubbleOf(Artist);
        }
        Talk();

        Assert.Contains(Read, a_Line => a_Line.Contains("Nothing is ever finished"));
        // No figure may keep a bubble once the story has been told.
        Assert.All(Scenes.FindAll<GameEntity_GreatArtistDummy>(), a_Figure => Assert.Null(a_Figure.AlertBubble));
        Assert.Equal(4, Roster.ActiveFlimbos.Count);
        ReturnToIsland();
        AssertAllPlayed(Era.RenaissanceAge);
    }

    [Fact]
    public void AChildWhoCameHereFirstGoesOnToTheDynastyAgeOnceThatIsReleased()
    {
        ArriveIn(Era.BronzeAge, Era.RenaissanceAge);
        PlayBeat(RenaissanceAge_Intro);
        // Clearing the obstacle first means that its beat must still complete, but without telling
        // the child to follow an arrow.
        ClearAtOnce(Obstacles.GetActiveObstacleEntity("RenaissanceAge.Obstacle.24")!);
        Decipher("InventorsWorkshop");
        PlayBeat(RenaissanceAge_DecipherTomeWorkshop);
        Raise("InventorsWorkshop");
        PlayBeat(RenaissanceAge_BuiltWorkshop);
        PlayBeat(RenaissanceAge_ObstacleClearing);
        Assert.DoesNotContain(Read, a_Line => a_Line.Contains("Follow the arrow"));

        // With the next age switched off, the artist's bubble leads to a talk that ends on this
        // island. Once it is on, the bubble must be there again and lead to the offer to sail. The
        // palazzo's point is completed directly, so that none of the steps before it need playing.
        Constants.DYNASTY_AGE_ENABLED = false;
        Gates.CompleteProgressionPoint(RenaissanceAge_BuiltPolazzo, true);
        TapBubbleOf(Artist);
        Talk();
        Constants.DYNASTY_AGE_ENABLED = true;
        TapBubbleOf(Artist);
        SailTo(Era.DynastyAge);
    }

    [Fact]
    public void ATomeThatIsReadWhileTheChildTapsOnTheIslandWaitsForAPause()
    {
        ArriveIn(Era.RenaissanceAge);
        PlayBeat(RenaissanceAge_Intro);
        TapWhileATomeIsRead("InventorsWorkshop");
        PlayBeat(RenaissanceAge_DecipherTomeWorkshop);
    }

    [Fact]
    public void NobodyTellsAChildToFindTheWorkshopThatIsBeingBuilt()
    {
        ArriveIn(Era.RenaissanceAge);
        PlayBeat(RenaissanceAge_Intro);
        ReturnToIsland();
        // The camera goes to free ground before the menu opens, as Raise also does before it
        // places a building.
        LookAt(FreeGroundFor("InventorsWorkshop").Position);
        ShowInBuildMenu("InventorsWorkshop");
        UnlockBuilding("InventorsWorkshop");
        PlaceBuilding("InventorsWorkshop");
        // No Decipher is called here, yet the beat must start and keep its praise of the drawings
        // while leaving out the search.
        PlayBeat(RenaissanceAge_DecipherTomeWorkshop);
        Assert.Contains(Read, a_Line => a_Line.Contains("What lovely drawings"));
        Assert.DoesNotContain(Read, a_Line => a_Line.Contains("Find the workshop"));
    }

    /// <summary>Its dialogue starts while the construction site, which is much lower, is still shown.</summary>
    void AssertPalazzoIsInView()
    {
        WaitFor(() => IsInDialogue);
        FrameLoop.Run(3);
        GameEntity_Building palazzo = BuildingNamed("Conservatory");
        float top = Camera.Main!.WorldToScreen(palazzo.Owner.Position + palazzo.IconOffset).Y;
        // The icon's point must lie between half and nine tenths of the screen height: on a screen
        // 1000 high, from 500 to 900.
        Assert.InRange(top / Camera.Screen.Y, .5f, .9f);
    }

    void PlayWorkshopAndShipyard()
    {
        Decipher("InventorsWorkshop");
        PlayBeat(RenaissanceAge_DecipherTomeWorkshop);
        Raise("InventorsWorkshop");
        PlayBeat(RenaissanceAge_BuiltWorkshop);
        PlayBeat(RenaissanceAge_ObstacleClearing);
        Assert.True(UIPopup_ObstacleInfo.Instance!.Active);
        Find("Shipyard");
        // This point is only awaited until it completes. Its dialogue is then started by name, so
        // that AssertAllPlayed finds it among the finished ones.
        WaitFor(() => Gates.IsProgressionPointCompleted(RenaissanceAge_DiscoverTomeOfShipyard));
        ReturnToIsland();
        DialogueManager.Instance!.PlayDialogue(nameof(Dialogue_RenaissanceAge_OnDiscoveredTomeOfShipyard), null);
        Talk();
        Raise("Shipyard");
        PlayBeat(RenaissanceAge_BuiltShipyard);
        Press("Cancel");
    }

    void MakeTheMasterpieces()
    {
        Find("DavidStatue");
        PlayBeat(RenaissanceAge_DiscoverTomeOfStatue);
        Assert.True(UIPopup_TomeInfo.Instance!.Active);
        Raise("DavidStatue");
        PlayBeat(RenaissanceAge_BuiltStatue);

        // This tome is found before the artist has the level for it, the next one after.
        Find("Column");
        PlayBeat(RenaissanceAge_DiscoverTomeOfColumn);
        FrameLoop.Run(1);
        // Finding the tome too early must lead the child to the artist's own popup, with a hint
        // showing, before any levelling up.
        Assert.Equal(Artist, CreaturePopup.Activator);
        Assert.NotNull(HintTarget.ActiveHintTarget);
        LevelUpArtist();
        PlayBeat(RenaissanceAge_GreatArtistToLevel2);
        Raise("Column");
        PlayBeat(RenaissanceAge_BuiltColumn);
        LevelUpArtist();
        PlayBeat(RenaissanceAge_GreatArtistToLevel3);
        Find("Painting");
        PlayBeat(RenaissanceAge_DiscoverTomeOfMonaLisa);
        Assert.True(UIPopup_TomeInfo.Instance!.Active);
        Raise("Painting");
        PlayBeat(RenaissanceAge_BuiltMonaLisa);
        PlayBeat(RenaissanceAge_BuiltAllMasterpieces);
    }

    void LevelUpArtist()
    {
        ReturnToIsland();
        FlimboUpgradable state = Artist.FlimboUpgradable;
        state.HasExpRequiredToLevel(out int earned, out int needed);
        // Adds just what is missing: with 30 earned of 100 needed, 70. The wisdom for the next
        // upgrade is topped up as well, before the popup opens and its train button is tapped.
        state.AddExp(needed - earned);
        Guidance.TopUp(Constants.CURRENCY_TYPE_WISDOM, state.GetNextUpgrade()!.m_WisdomCost);
        CreaturePopup.Open(Artist);
        FrameLoop.Run(1);
        Tap(HintTargetManager.Instance!.GetHintTarget(Guidance.TRAIN_BUTTON)!.Owner.Rect!.ScreenCentre);
        // The greeting waits for the end of the level-up that brings the new artist.
        WaitFor(() => IsInDialogue);
        Assert.False(state.IsLevellingUp);
    }
}
