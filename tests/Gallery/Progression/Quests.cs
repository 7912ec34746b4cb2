/*
 * Walks a running game through the quests popup and takes pictures along the way. Run first
 * records a game event that makes a reward claimable, claims it and follows "Show me!", then
 * starts the Stone Age quests and sends three of them through ShowMe. Unlocks, events and tomes
 * stay in force for the pictures that follow, so moving a step changes the later ones.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The quests popup with a reward waiting, a long list, and where "Show me!" leads.</summary>
sealed class Quests : GameExhibit
{
    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(2);
        GameEventManager events = GameEventManager.LocalPlayerInstance!;
        Unlock("StrawHut");
        events.RecordGameEvent("EventID.FlimboLevelUp.StoneAge.2", true);
        Wait();
        UIPopup_Quests.Instance!.HighlightQuestsHUDButton();
        Wait(.1f);
        Picture("marker");
        Click("Quests");
        Wait();
        Picture("open");
        Click("Claim Reward!");
        Wait(.3f);
        Picture("claimed");
        Click("Show me!");
        Wait(2);
        Picture("shown");

        Unlock("Granary");
        events.SetGameEventValue("EventID.StoneAge.BuildingConstructed.Workshop.1", 1);
        foreach (string id in QuestsDatabase.Instance!.GetQuestList(Era.StoneAge)!)
            QuestManager.LocalPlayerInstance!.StartQuest(id, false);
        ShowMe("Quest.StoneAge.MakeRoom", "obstacle");
        ShowMe("Quest.StoneAge.Granary", "too-expensive");
        TomesManager.Instance!.AddNewTome("StoneAge.Tome.Stonehenge");
        ShowMe("Quest.StoneAge.Stonehenge", "unreadable-tome");
        BuildMenuManager.Instance!.DisplayBuildingInBuildMenu("Building.StoneAge.Granary", true);
        Wait();
        Picture("no-hand");
    }

    /// <summary>Allows a building without announcing it.</summary>
    static void Unlock(string a_Building)
    {
        // One suffix builds both names: "Granary" gives EventID.StoneAge.UnlockBuilding.Granary
        // here and Building.StoneAge.Granary for the queue below.
        GameEventManager.LocalPlayerInstance!.SetGameEventValue($"EventID.StoneAge.UnlockBuilding.{a_Building}", 1);
        UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue($"Building.StoneAge.{a_Building}");
    }

    /// <summary>
    /// Finds the row by quest ID, so the quest must already be started; First throws otherwise.
    /// </summary>
    static void ShowMe(string a_QuestID, string a_Label)
    {
        UIBuildMenu.ActiveBuildMenu?.Close();
        Wait();
        Click("Quests");
        Wait();
        UIQuestTab row = Scenes.FindAll<UIQuestTab>().First(a_Row => a_Row.DBData.m_ID == a_QuestID);
        // The click below goes to a screen position, so the row has to be scrolled into view
        // before its button's centre is read.
        UIPopup_Quests.Instance!.Owner.Below<Scroll>()!.Reveal(row.Owner.Rect!);
        Wait();
        Picture(a_Label + "-row");
        Click(row.Owner.Below<Button>()!.Owner.Rect!.ScreenCentre);
        Wait(2);
        Picture(a_Label);
    }
}
