/*
 * Shows a purchase from the happiness machine, then feeding a Flimbo by drag and buying more food
 * in the market. Run first spawns the Flimbos and hands out currency, because ShowFood needs the
 * first active Flimbo and both parts spend what was given.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The happiness machine, the food shelf and the marketplace.</summary>
sealed class Treats : GameExhibit
{
    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(4);
        Give(5, Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET);
        Give(90);
        Wait();
        ShowMachine();
        ShowFood(FlimboManager.Instance.ActiveFlimbos[0]);
    }

    static void ShowMachine()
    {
        string typeID = $"Building.{SceneEraHelper.CurrentEra}.HappinessMachine";
        // The machine is created only for its popup and is destroyed at the end of this method.
        GameEntity_Building building = BuildingsDatabase.Instance!.GetData(typeID)!.GetInstance()!;
        UIPopup_HappinessMachine.Instance!.Open(building);
        Wait(2);
        Click("Slot1");
        Wait();
        Picture("selected");
        Click("PurchaseBtn");
        Wait(.5f);
        Picture("thrown");
        Wait(2);
        Picture("prize");
        Click("PanelClose");
        building.Owner.Destroy();
    }

    static void ShowFood(GameEntity_Flimbo a_Flimbo)
    {
        // Stocks two of each item before the popup opens, so that the one dragged below is there
        // to be picked up.
        foreach (PobbleItemDefn item in PobbleItemDefn.allPobbleItemDefinitions)
            CurrencyManager.LocalPlayerInstance!.AddItemCount(item.id, 2);
        a_Flimbo.FlimboUpgradable.hungerValue = .3f;
        UIPopup_FlimboInfo popup = UIPopup_FlimboInfo.Instance!;
        popup.Open(a_Flimbo);
        Wait();
        Press(popup.Owner.Find("Stone_age_Item03")!.Rect!.ScreenCentre);
        // Drops the food 70 units left of the portrait's centre, not on the centre itself.
        MoveTo(popup.Owner.Find("PobblePortrait")!.Rect!.ScreenCentre - new Vector2(70, 0));
        Picture("dragging");
        Release();
        Picture("fed");
        Click("Market");
        // Buys the fifth item on offer, so the era has to offer at least five.
        Click("Buy." + PobbleItemDefn.OfferedIn(SceneEraHelper.CurrentEra)[4].id);
        Click("IncBtn");
        Picture("market");
        Click("Buy");
        Picture("bought");
    }
}
