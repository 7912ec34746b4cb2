namespace Pobbles.Game;

/// <summary>What "Show me!" does: points at the place where a quest can be advanced.</summary>
public static class QuestHints
{
    const string BUILDING_TAB_PREFIX = "UIBuildingTab.";
    const int MIN_LEVEL = 1;
    const int MAX_LEVEL = 5;
    const float ZOOM = 30;
    const float MIN_TURN_DEGREES = 5;
    const float MAX_TURN_DEGREES = 15;

    static IReadOnlyList<GameEntity_Building> Buildings => BuildingManager.Instance!.GetAllInstantiatedBuildings();

    /// <summary>Follows the first of the quest's hints that finds something. Returns false if none does.</summary>
    public static bool Show(DBData_Quest a_Quest) => a_Quest.HintTargetDatas.Any(ActivateHintTargetForHintTargetData);

    /// <summary>During a dialogue the pointer belongs to the dialogue, and stays.</summary>
    public static void ClearPointer()
    {
        if (DialogueManager.Instance is not { IsAnyDialogueActive: true })
            HintTarget.ClearActivePointer();
    }

    static bool ActivateHintTargetForHintTargetData(HintTargetData a_Hint)
    {
        string id = a_Hint.m_HintTargetID;
        switch (a_Hint.m_HintTargetType)
        {
            case "ShowTabInBuildMenu":
                return ShowBuildingTab(id.Replace(BUILDING_TAB_PREFIX, ""));
            case "PointAtRandomFlimbo":
                return PanAndPoint(RandomCreature(id, MIN_LEVEL, MAX_LEVEL));
            case "PromptUserToDragRandomFlimbo":
                return PanAndPoint(RandomCreature(id, MIN_LEVEL, MAX_LEVEL), HintTargetManager.HintPointerPrefab_PressAndHold);
            case "PointAtRandomFlimboBetweenLevels":
                return PanAndPoint(RandomCreature(id, a_Hint.m_ParamString.Split(':')));
            case "PointAtBuilding" or "PointAtObstacle" or "GenericShowHintTarget":
                return PanAndPoint(Find(id));
            case "PointAtRandomBuilding":
                return PanAndPoint(RandomOf(BuildingManager.Instance!.GetAllBuildingsOfType(a_Hint.m_ParamString)));
            case "CollectGoldFromRandomBuilding":
                return PanAndPoint(PayingBuilding());
            case "PromptUserToDragRandomBuilding":
                return Point(RandomOf(Buildings), HintTargetManager.HintPointerPrefab_PressAndHold);
            case "ShowBuildMenu":
                BuildMenuManager.Instance!.DisplayBuildMenu(BuildingCategory.Standard);
                return Point(Find(id));
            case "PointAtTomesMenuButton":
                UIPopup_TomeInfo.Instance!.Open();
                return Point(Find(id));
            default:
                Log.Error($"[{nameof(QuestHints)}] HintTargetData has unhandled type [{a_Hint.m_HintTargetType}]!");
                return false;
        }
    }

    static HintTarget? Find(string? a_ID) => a_ID == null ? null : HintTargetManager.Instance!.GetHintTarget(a_ID);

    static bool ShowBuildingTab(string a_BuildingID)
    {
        BuildMenuManager.Instance!.DisplayBuildingInBuildMenu(a_BuildingID, false, 2);
        return BuildMenuManager.Instance.GetBuildMenu(a_BuildingID) != null;
    }

    static HintTarget? RandomCreature(string a_TypePrefix, string[] a_Levels)
    {
        if (a_Levels.Length < 2)
            return RandomCreature(a_TypePrefix, 0, 0);
        int lowest = int.TryParse(a_Levels[0], out int first) ? first : MIN_LEVEL;
        int highest = int.TryParse(a_Levels[1], out int second) ? second : MAX_LEVEL;
        return RandomCreature(a_TypePrefix, lowest, highest);
    }

    static HintTarget? RandomCreature(string a_TypePrefix, int a_MinLevel, int a_MaxLevel) =>
        Find(FlimboManager.Instance!.GetRandomFlimbo(null, a_TypePrefix, a_MinLevel, a_MaxLevel)?.HintTargetID);

    static HintTarget? RandomOf(IReadOnlyList<GameEntity_Building> a_Buildings) =>
        a_Buildings.Count == 0 ? null : Find(a_Buildings[Chance.Closed(0, a_Buildings.Count - 1)].HintTargetID);

    /// <summary>Prefers a building whose payout is ready.</summary>
    static HintTarget? PayingBuilding()
    {
        GameEntity_Building? building = Buildings
            .Where(a_Building => a_Building.PayoutWaitTimer != null && !a_Building.IsDestroyedOrRepairing())
            .Where(a_Building => !a_Building.UpgradeComponent.IsUpgrading)
            .OrderByDescending(a_Building => a_Building.HasPayoutReady())
            .FirstOrDefault();
        return Find(building?.HintTargetID);
    }

    /// <summary>The pointer appears once the quests popup has closed.</summary>
    static bool Point(HintTarget? a_Target, string? a_Pointer = null)
    {
        a_Target?.ActivateOnUIStackChangeEvent(false, a_HintPointerPrefabOverride: a_Pointer);
        return a_Target != null;
    }

    static bool PanAndPoint(HintTarget? a_Target, string? a_Pointer = null)
    {
        if (a_Target is { Owner.Rect: null })
        {
            CameraController camera = SceneInputManager.Instance!.CameraController!;
            float turn = Chance.Between(MIN_TURN_DEGREES, MAX_TURN_DEGREES);
            float rotation = camera.CurrentRotation + (Chance.Share() < .5f ? -turn : turn);
            camera.StartCinematicPanEvent(a_Target.TargetWorldTransform, true, rotation, camera.CurrentTilt, ZOOM);
        }
        return Point(a_Target, a_Pointer);
    }
}
