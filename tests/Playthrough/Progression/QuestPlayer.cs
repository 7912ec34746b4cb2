using System.Numerics;

namespace Pobbles.Playthrough;

/// <summary>The steps that the tests of the quests share.</summary>
public abstract class QuestPlayer : Computer
{
    protected static QuestManager Quests => QuestManager.LocalPlayerInstance!;
    protected static UIPopup_Quests Popup => UIPopup_Quests.Instance!;

    /// <summary>Gives the player the era's top level and enough of everything to pay any price.</summary>
    protected static void GiveEverything()
    {
        PlayerProgressManager.LocalPlayerInstance!.SetPlayerExpInAge(SceneEraHelper.CurrentEra, 100_000, a_SkipEvents: true);
        PlayerProgressManager.LocalPlayerInstance.UpdateCurrencyCaps();
        string[] currencies =
        [
            SceneEraHelper.CurrentEra.Currency(),
            Constants.CURRENCY_TYPE_WISDOM,
            Constants.CURRENCY_TYPE_ENERGY,
        ];
        foreach (string currency in currencies)
            CurrencyManager.LocalPlayerInstance!.SetCurrency(currency, 50_000, a_AllowOvercap: true);
    }

    /// <summary>Gives a shipped quest the tasks and hints of these table rows, without their second cell, and starts it.</summary>
    protected static void StartRewritten(string a_QuestID, params string[] a_Rows)
    {
        QuestsDatabase.Instance!.GetData(a_QuestID)!.Deactivate();
        DBData_Quest quest = new(RowOf($"QUEST_DATA,{SceneEraHelper.CurrentEra},Name,Do it.,1"));
        Array.ForEach(a_Rows, a_Row => quest.Add(RowOf(a_Row)));
        QuestsDatabase.Instance.Data[a_QuestID] = quest;
        Quests.StartQuest(a_QuestID, false);

        TableRow RowOf(string a_Row)
        {
            string[] cells = a_Row.Split(',');
            return new("Quests", 0, [cells[0], a_QuestID, .. cells[1..]]);
        }
    }

    /// <summary>Waits for the island, and dismisses the announcements of levels and buildings on the way.</summary>
    protected void Settle()
    {
        for (int quietFrames = 0, frames = 0; quietFrames < 10; frames++)
        {
            Assert.InRange(frames, 0, 1000);
            if (UIManager.Instance!.StackOccupied)
                PressKey(Key.Escape);
            FrameLoop.Step(FRAME);
            quietFrames = IsOnIsland ? quietFrames + 1 : 0;
        }
    }

    protected void OpenQuests()
    {
        Settle();
        Press("Quests");
        WaitFor(() => Popup is { Active: true, UIGroup.Interactable: true });
    }

    protected void PressInRowOf(string a_QuestID)
    {
        OpenQuests();
        PressInOpenList(a_QuestID);
    }

    protected void PressInOpenList(string a_QuestID)
    {
        UIQuestTab row = Popup.Owner.AllBelow<UIQuestTab>().First(a_Row => a_Row.DBData.m_ID == a_QuestID);
        Popup.Owner.Below<Scroll>()!.Reveal(row.Owner.Rect!);
        FrameLoop.Run(.2f);
        Press(row.Owner.Below<Button>()!);
    }

    /// <summary>Presses "Show me!", checks that the pointer stays and that its target is in view, and returns the target's id.</summary>
    protected string ShowMe(string a_QuestID)
    {
        Quests.StartQuest(a_QuestID, false);
        PressInRowOf(a_QuestID);
        FrameLoop.Run(3);
        HintTarget? target = HintTarget.ActiveHintTarget;
        Assert.True(target?.HintPointer != null, $"{a_QuestID} shows no pointer.");
        Vector2 pixel = target.HintPointer.TargetPixel;
        bool isInView = target.Owner.Get<Control>() is { } control
            ? Interface.ControlAt(pixel) == control
            : pixel == Vector2.Clamp(pixel, Vector2.Zero, Camera.Screen);
        Assert.True(isInView, $"{a_QuestID} points at {target.HintTargetID}, which is out of view.");
        return target.HintTargetID;
    }
}
