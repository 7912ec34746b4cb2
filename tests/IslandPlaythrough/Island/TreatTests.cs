/*
 * Covers the treat machine and the food that creatures eat, checking that payment and goods stay
 * in step. Balances are set on the purse, the purchases go through the popups, and a restart comes
 * before the final counts, so these come from the save. The machine tests build the machine and
 * spawn a creature before using it. The food test buys in the market and then drags food about the
 * creature popup, where both the drop target and the hunger decide whether it is eaten.
 */
using System.Numerics;

namespace Pobbles.IslandPlaythrough;

public sealed class TreatTests : Computer
{
    const string TICKETS = Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET,
        JUICE = "Stone_age_Item01",
        EGG = "Stone_age_Item02";

    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    static UIPopup_HappinessMachine MachinePopup => UIPopup_HappinessMachine.Instance!;
    /// <summary>
    /// Adds up the counts of all defined items, because the test cannot know which food a box will
    /// hold.
    /// </summary>
    static int FoodCount => PobbleItemDefn.allPobbleItemDefinitions.Sum(a_Item => Purse.GetItemCount(a_Item.id));

    static Vector2 PixelInPopup(string a_Name) => CreaturePopup.Owner.Find(a_Name)!.Rect!.ScreenCentre;

    void ChooseBox(GameEntity_Building a_Machine)
    {
        TapBuilding(a_Machine);
        // The popup must know its machine before a slot can be chosen, and the test reads the
        // price from that machine later.
        WaitFor(() => MachinePopup.Machine != null);
        Press("Slot2");
    }

    [Fact]
    public void TheMachineChargesOnlyForABoxThatItDelivers()
    {
        StartOnIsland();
        // Adds the difference, which brings the balance to 200 whatever it was.
        Purse.AddCurrency(PEBBLES, 200 - Pebbles, true);
        UnlockBuilding("HappinessMachine");
        GameEntity_Building machine = Build("HappinessMachine");
        Until(() => InputWorks);
        Roster.SpawnStartingFlimbos(1);
        ChooseBox(machine);
        Press("PurchaseBtn");
        WaitFor(() => Said.Contains("not have enough Pobble Tickets"));
        Press("Okay");

        Purse.SetCurrency(TICKETS, 3);
        Press("PurchaseBtn");
        // Closing the panel straight after the purchase abandons the box. Three seconds later
        // neither tickets nor food may have changed.
        Press("PanelClose");
        FrameLoop.Run(3);
        Assert.Equal(3, Purse.GetCurrency(TICKETS));
        Assert.Equal(0, FoodCount);

        ChooseBox(machine);
        // The kind of box is read from the machine: a premium pack costs 3 tickets, another 2. It
        // must be read before the box is opened.
        int price = MachinePopup.Machine!.premiumPackSelected() ? 3 : 2;
        int pebbles = Pebbles;
        Press("Lever");
        Press("TakeItem");
        Restart();
        Assert.Equal(3 - price, Purse.GetCurrency(TICKETS));
        // The food allowed depends on the price: 2 or 3 pieces for 2 tickets, 3 to 5 for 3
        // tickets.
        Assert.InRange(FoodCount, price, 2 * price - 1);
        Assert.InRange(Pebbles - pebbles, 10 * price, 474);
    }

    [Theory]
    [InlineData(Era.StoneAge)]
    [InlineData(Era.RenaissanceAge)]
    public void TheMachineCanBeSoldAndBuiltAgain(Era a_Era)
    {
        StartOnIsland();
        GoToEra(a_Era);
        Purse.SetCurrency(a_Era.Currency(), 200, true);
        UnlockBuilding("HappinessMachine");
        GameEntity_Building machine = Build("HappinessMachine");
        Until(() => InputWorks);
        Roster.SpawnStartingFlimbos(1);
        // The quota is full with one machine, so building again at the end works only if the sale
        // has freed the place.
        Assert.True(Buildings.isBuildingTypeQuotaFull(machine.EntityTypeID));
        TapBuilding(machine);
        Press("SellMachineBtn");
        Press("Yeah!");
        // The sale runs on over some frames. Both the machine and its popup must be gone before
        // the restart.
        WaitFor(() => !machine.IsAlive() && !MachinePopup.Active, 5);
        Restart();
        Assert.Empty(Buildings.BuildingsData);
        Assert.Equal(100, Purse.GetCurrency(a_Era.Currency()));

        Purse.SetCurrency(a_Era.Currency(), 200, true);
        PlaceBuilding("HappinessMachine");
    }

    [Fact]
    public void BoughtFoodIsUsedUpOnlyWhenItIsEaten()
    {
        StartOnIsland();
        // Enough for two eggs but not a third, and then for the juice. 10 must be left at the end.
        Pebbles = 70;
        Roster.SpawnStartingFlimbos(1);
        FrameLoop.Run(1);
        FlimboUpgradable state = Roster.ActiveFlimbos[0].FlimboUpgradable;
        OpenCreaturePopup(Roster.ActiveFlimbos[0]);
        Press("Market");
        Press("Buy." + EGG);
        Press("IncBtn");
        Press("Buy");
        Press("TakeItem");
        Press("Buy." + EGG);
        Press("Buy");
        WaitFor(() => Said.Contains("enough pebbles to buy 1 Dinosaur Egg."));
        Press("Okay");
        Press("Buy." + JUICE);
        Press("Buy." + JUICE);
        Press("Buy");
        Press("TakeItem");
        Press("BackToPobble");
        FrameLoop.Run(.5f);

        // Hungry enough for the juice to count. Hunger rises towards 1 as the creature is fed.
        state.hungerValue = .6f;
        // Dropped beside the portrait, so the egg must stay in stock.
        Drag(PixelInPopup(EGG), PixelInPopup("FlavourText"));
        // The heart lies on the portrait, which takes food all over.
        Drag(PixelInPopup(JUICE), PixelInPopup("Stroke"));
        FrameLoop.Run(.5f);
        Assert.True(state.hungerValue >= .99f);
        // The creature is full by now, so this egg is refused even on the portrait. Both eggs are
        // therefore still there after the restart.
        Drag(PixelInPopup(EGG), PixelInPopup("PobblePortrait"));
        Restart();
        Assert.Equal(10, Pebbles);
        Assert.Equal(2, Purse.GetItemCount(EGG));
        Assert.Equal(0, Purse.GetItemCount(JUICE));
    }
}
