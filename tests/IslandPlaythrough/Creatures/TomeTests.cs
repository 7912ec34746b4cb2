/*
 * Follows tomes from being found, through deciphering, to the building that they unlock. The tests
 * give the player wisdom vials, add a tome through the manager, and then either press buttons in
 * the collection or start the deciphering directly. Time is moved on to finish it, and the result
 * is read from the recorded unlock event, the vials left and the queue of announcements. Other
 * tests cover the creatures that a tome requires, tomes not yet found, and a saved tome that the
 * table no longer holds.
 */
namespace Pobbles.IslandPlaythrough;

public sealed class TomeTests : Computer
{
    const string ELDERS = "StoneAge.Tome.VillageEldersHut",
        ELDERS_UNLOCKED = "EventID.StoneAge.UnlockBuilding.VillageEldersHut";

    static TomesManager Tomes => TomesManager.Instance!;
    static UIPopup_TomeInfo Popup => UIPopup_TomeInfo.Instance!;

    /// <summary>
    /// Reads and writes the player's real wisdom balance, so a test can set the sum before a
    /// purchase and see afterwards what was taken.
    /// </summary>
    static int Vials
    {
        get => CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_WISDOM);
        set => CurrencyManager.LocalPlayerInstance!.SetCurrency(Constants.CURRENCY_TYPE_WISDOM, value, true);
    }

    [Fact]
    public void AChildDeciphersATomeAndIsLedToItsBuilding()
    {
        StartOnIsland();
        // The tome costs 4, so 3 vials show the state in which reading is not offered.
        Vials = 3;
        Tomes.AddNewTome(ELDERS);
        Assert.Equal(TomeAlert.New, Popup.Alert);
        Press("Tomes");
        Press("Tome of Village Elders' Hut");
        FrameLoop.Run(.5f);
        Assert.True(Shows("Have 4 Wisdom Vials") && Shows("3/4") && Shows("No Pobbles required"));
        Assert.Null(FindButton("Read it!"));
        Press("PanelClose");
        Assert.Equal(TomeAlert.None, Popup.Alert);
        // Having been looked at, the tome is no longer new. It raises an alert again only because
        // it can now be paid for.
        Vials = 9;
        Assert.Equal(TomeAlert.CanAfford, Popup.Alert);

        Press("Tomes");
        Press("Tome of Village Elders' Hut");
        Press("Read it!");
        // A second start is refused while the first runs. The 5 vials left out of 9 show that the
        // price was taken once, and the unlock is not recorded before the time is up.
        Assert.False(Tomes.InitiateTomeDecipherEvent(ELDERS));
        Assert.Equal((5, 0), (Vials, TimesRecorded(ELDERS_UNLOCKED)));
        PassTime(TimeSpan.FromSeconds(30));
        Press("Show me!");
        WaitFor(() => UIBuildMenu.ActiveBuildMenu?.Contains("Building.StoneAge.VillageEldersHut") == true);
        Assert.Equal(1, TimesRecorded(ELDERS_UNLOCKED));
        // The child was led to the building from the tome itself, so no separate announcement may
        // be waiting.
        Assert.False(UIPopup_BuildingUnlocked.Instance!.HasAnythingInQueue());
    }

    [Fact]
    public void ReadingThatEndsWhileTheCollectionIsOpenShowsThereAndIsNotAnnouncedAgain()
    {
        StartOnIsland();
        Vials = 4;
        Tomes.AddNewTome(ELDERS);
        Assert.True(Tomes.InitiateTomeDecipherEvent(ELDERS));
        Press("Tomes");
        SceneObject hourglass = Popup.GetTomeButton(ELDERS)!.Owner.Find("Clock")!;
        Assert.True(hourglass.Active);
        PassTime(TimeSpan.FromSeconds(30));
        WaitFor(() => !hourglass.Active);
        // The announcement is queued while the collection is open, and looking at the finished
        // tome must remove it.
        Assert.True(UIPopup_BuildingUnlocked.Instance!.HasAnythingInQueue());
        Press("Tome of Village Elders' Hut");
        Press("PanelClose");
        Assert.False(UIPopup_BuildingUnlocked.Instance!.HasAnythingInQueue());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DecipheringEndsOnceWhileTheGameIsClosed(bool a_TimerIsLost)
    {
        StartOnIsland();
        Vials = 4;
        Tomes.AddNewTome(ELDERS);
        Assert.True(Tomes.InitiateTomeDecipherEvent(ELDERS));
        // Without its timer the deciphering has nothing to end it while the game is closed, so the
        // next start must finish it anyway.
        if (a_TimerIsLost)
            WaitTimeManager.LocalPlayerInstance!.RemoveWaitTimer("TomeManager.Decipher." + ELDERS, false);

        // The first start completes the deciphering. The second makes sure that loading again does
        // not record the unlock twice.
        for (int start = 0; start < 2; start++)
        {
            Close();
            // The clock moves between Close and Start, so the running game never sees the minute
            // pass.
            ServerClock.Offset += TimeSpan.FromMinutes(1);
            Start();
            Until(() => TomesManager.Instance?.IsTomeDeciphered(ELDERS) == true && InputWorks);
            FrameLoop.Run(1);
        }
        Assert.Equal((1, 0, false), (TimesRecorded(ELDERS_UNLOCKED), Vials, Tomes.IsDecipherInProgress(ELDERS)));
    }

    // Stonehenge needs one creature of level 4 and two more of level 3.
    [Theory]
    [InlineData(new[] { 4, 3, 3 }, "")]
    [InlineData(new[] { 3, 5, 3 }, "")]
    [InlineData(new[] { 4, 4 }, "You need more Pobbles here. You may find some on a voyage!")]
    [InlineData(new[] { 3, 3, 3 }, "Train your Pobbles to level them up")]
    public void EachCreatureCountsForOneRequirement(int[] a_Levels, string a_Why)
    {
        const string STONEHENGE = "StoneAge.Tome.Stonehenge";
        StartOnIsland();
        Vials = 70;
        Tomes.AddNewTome(STONEHENGE);
        // With levels 3, 5, 3 the second creature fills the level 4 place and the others the two
        // places of level 3, so order does not matter. Levels 4, 4 lack a third creature, and 3,
        // 3, 3 are enough creatures with none of level 4.
        foreach (int level in a_Levels)
            FlimboManager.Instance!.SpawnNewFlimbo(Era.StoneAge)!.FlimboUpgradable.CurrentLevel = level;

        Popup.Open(STONEHENGE);
        FrameLoop.Run(.5f);
        Assert.True(Shows("Have 1 Pobble at Lv4 and 2 more at Lv3 or above"));
        Assert.Equal(a_Why, TomesDatabase.Instance!.GetData(STONEHENGE)!.WhyUnreadable);
        Assert.Equal(a_Why == "", Tomes.InitiateTomeDecipherEvent(STONEHENGE));
        // A refused start must leave the 70 vials untouched.
        Assert.Equal(a_Why == "" ? 0 : 70, Vials);
    }

    [Fact]
    public void AHiddenTomeIsLookedForOnItsOwnIsland()
    {
        StartOnIsland();
        Popup.Open("StoneAge.Tome.School");
        FrameLoop.Run(.5f);
        Assert.True(Shows("Get it at level 3!"));
        Popup.Open("BronzeAge.Tome.Library");
        Assert.True(Shows("Look for this tome on its own island."));
    }

    [Fact]
    public void ATomeThatTheTableHasLostStaysInTheSaveWithoutAnAlert()
    {
        const string GONE = "StoneAge.Tome.Gone";
        StartOnIsland();
        Assert.False(Tomes.AddNewTome(GONE));
        // AddNewTome refuses an unknown ID, so the entry is written straight into the data, with
        // its alert on, to get it into the save.
        Tomes.TomesData[GONE] = new(GONE) { AlertUser = true };
        Tomes.SaveData();

        Restart();
        // The entry survives loading, but its alert is not passed on to the popup.
        Assert.Equal((true, TomeAlert.None), (Tomes.IsTomeFound(GONE), Popup.Alert));
        Popup.Open(GONE);
        Press("Tome of School");
        Assert.True(Shows("You have not found this tome yet."));
    }
}
