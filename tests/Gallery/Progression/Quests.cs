using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The quests popup with a reward waiting, a long list, and where "Show me!" leads.</summary>
sealed class Quests : GameExhibit
{
    protected override void Run()
    {
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.FlimboLevelUp.StoneAge.2", true);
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
        UIBuildMenu.ActiveBuildMenu!.Close();

        foreach (string id in QuestsDatabase.Instance!.GetQuestList(Era.StoneAge)!)
            QuestManager.LocalPlayerInstance!.StartQuest(id, false);
        ShowMe("Quest.StoneAge.Yeti", "obstacle");
        TomesManager.Instance!.AddNewTome("StoneAge.Tome.Stonehenge");
        ShowMe("Quest.StoneAge.Stonehenge", "tome");
        UIPopup_TomeInfo.Instance!.Close();
        ShowMe("Quest.StoneAge.PocketMoney", "nothing");
    }

    static void ShowMe(string a_QuestID, string a_Label)
    {
        Wait();
        Click("Quests");
        Wait();
        UIQuestTab row = Scenes.FindAll<UIQuestTab>().First(a_Row => a_Row.DBData.m_ID == a_QuestID);
        UIPopup_Quests.Instance!.Owner.Below<Scroll>()!.Reveal(row.Owner.Rect!);
        Wait();
        Picture(a_Label + "-row");
        Click(row.Owner.Below<Button>()!.Owner.Rect!.ScreenCentre);
        Wait(3);
        Picture(a_Label);
    }
}
