/*
 * Plays through the island with key presses to show that its buttons can be reached and used
 * without a pointer. Choose tabs until the wanted button has the focus and presses Enter, and
 * Escape closes what is open. Both let a second pass afterwards, so a popup has time to open or
 * close before the next check. The second test strings trade, building, clearing and machine
 * together in one session, each step relying on the state that the last one left.
 */
namespace Pobbles.IslandPlaythrough;

/// <summary>The island's HUD and popups, worked with Tab, Enter and Escape.</summary>
public sealed class KeyboardTests : Computer
{
    /// <summary>
    /// Bounds the search, so a button outside the tab order fails the test with its name instead of
    /// looping for ever.
    /// </summary>
    const int MAX_TAB_PRESSES = 60;
    const string STUMP = "StoneAge.Obstacle.3";

    /// <summary>
    /// Asks whether the popup stack holds anything, so one check serves for whichever popup a
    /// button opens.
    /// </summary>
    static bool IsPopupOpen => UIManager.Instance!.StackOccupied;

    [Fact]
    public void EveryButtonOfTheHudOpensItsPopupAndEscapeClosesIt()
    {
        StartOnIsland();
        foreach (string button in new[] { "Player", "Hint", "CurrencyPlusButton", "Menu", "Friends", "Tomes", "Quests", "Build" })
        {
            Choose(button);
            Assert.True(IsPopupOpen, $"{button} opened nothing.");
            Escape();
            Assert.False(IsPopupOpen, $"Escape did not close what {button} opened.");
        }
    }

    [Fact]
    public void TheKeysTradeUpgradeSellClearAndWorkTheMachine()
    {
        StartOnIsland();
        // Drops what the start has logged, so the check at the end covers just the play that
        // follows.
        Lines.Clear();
        Pebbles = 0;
        Choose("CurrencyPlusButton");
        Choose("Exchange", "Okay");
        WaitFor(() => Said.Contains("Success!"));
        Choose("Okay");
        Assert.Equal(100, Pebbles);

        UnlockBuilding("StrawHut");
        GameEntity_Building hut = Build("StrawHut");
        TapBuilding(hut);
        Choose("Upgrade");
        ConfirmBuilding(hut);
        TapBuilding(hut);
        Choose("Sell", "YES");
        Assert.Empty(Buildings.BuildingsData);

        UnlockClearing();
        GameEntity_Obstacle obstacle = ObstaclesManager.Instance!.GetActiveObstacleEntity(STUMP)!;
        // The click is raised directly on the obstacle. The keys take over with the popup that it
        // opens.
        obstacle.OnEvent_Click(null);
        Choose("Clear this area!");
        Assert.True(obstacle.IsClearEventInProgress);

        CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
        purse.SetCurrency(PEBBLES, 200, true);
        // Three tickets are enough for either kind of box.
        purse.SetCurrency(Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET, 3);
        UnlockBuilding("HappinessMachine");
        GameEntity_Building machine = Build("HappinessMachine");
        Roster.SpawnStartingFlimbos(1);
        TapBuilding(machine);
        Choose("Slot2", "PurchaseBtn");
        WaitFor(() => FindButton("TakeItem") != null);
        // The number of items in a box varies, so they are taken until the button is gone.
        while (FindButton("TakeItem") != null)
            Choose("TakeItem");
        Escape();
        Assert.False(IsPopupOpen);
        // A box costs 2 or 3 tickets, which leaves 1 or 0 of the three.
        Assert.InRange(purse.GetCurrency(Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET), 0, 1);
        // Warnings and errors go to the family's log file, which ordinary play must not fill.
        Assert.All(Lines, a_Line => Assert.StartsWith("Info", a_Line));
    }

    /// <summary>Tabs to each button in turn and presses Enter on it.</summary>
    void Choose(params string[] a_NamesOrLabels)
    {
        foreach (string name in a_NamesOrLabels)
        {
            WaitFor(() => FindButton(name) != null, a_What: name);
            FrameLoop.Run(.5f);
            // Looked up again after the half second, since the focus is compared by reference and
            // must be matched with the control that is there now.
            Control button = FindButton(name)!;
            for (int presses = 0; presses < MAX_TAB_PRESSES && Interface.Focus != button; presses++)
                PressKey(Key.Tab);
            Assert.True(Interface.Focus == button, $"Tab does not reach {name}.");
            PressKey(Key.Enter);
            FrameLoop.Run(1);
        }
    }

    static void Escape()
    {
        PressKey(Key.Escape);
        FrameLoop.Run(1);
    }
}
