namespace Pobbles.Game;

/// <summary>What "Show me!" does: points at the place where a quest can be advanced.</summary>
public static class QuestHints
{
    const string BUILDING_TAB_PREFIX = "UIBuildingTab.";
    const string TOME_TAB_PREFIX = "UIElement.";
    const float ZOOM = 30;

    /// <summary>Keeps a large building in view, even while only its scaffolding stands.</summary>
    const float ZOOM_PER_WIDTH = 6;
    const float MIN_TURN_DEGREES = 5;
    const float MAX_TURN_DEGREES = 15;

    /// <summary>A pointer in another screen outlasts the quests popup closing and that screen opening.</summary>
    const int STACK_CHANGES_TO_OTHER_SCREEN = 2;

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
        string parameter = a_Hint.m_ParamString;
        switch (a_Hint.m_HintTargetType)
        {
            case "ShowTabInBuildMenu":
                return ShowBuildingTab(id.Replace(BUILDING_TAB_PREFIX, ""));
            case "PointAtRandomFlimbo":
                return PanAndPoint(QuestTargets.RandomCreature(id)?.HintTarget);
            case "PromptUserToDragRandomFlimbo":
                return PanAndPoint(QuestTargets.RandomCreature(id)?.HintTarget, HintTargetManager.HintPointerPrefab_PressAndHold);
            case "PointAtRandomFlimboBetweenLevels":
                return PanAndPoint(QuestTargets.RandomCreature(id, parameter.Split(':'))?.HintTarget);
            case "PointAtBuilding" or "GenericShowHintTarget":
                return PanAndPoint(Find(id));
            case "PointAtObstacle":
                return PanAndPoint(
                    QuestTargets.FirstOnTheWayTo(ObstaclesManager.Instance!.GetActiveObstacleEntity(id))?.HintTarget
                );
            case "PointAtAnyObstacle":
                return PanAndPoint(QuestTargets.EasiestObstacle()?.HintTarget);
            case "PointAtRandomBuilding":
                return PanAndPoint(QuestTargets.RandomBuilding(parameter)?.HintTarget);
            case "PointAtImprovableBuilding":
                return PanAndPoint(QuestTargets.ImprovableBuilding(parameter)?.HintTarget);
            case "CollectGoldFromRandomBuilding":
                return PanAndPoint(QuestTargets.PayingBuilding()?.HintTarget);
            case "PromptUserToDragRandomBuilding":
                return Point(QuestTargets.RandomBuilding()?.HintTarget, HintTargetManager.HintPointerPrefab_PressAndHold);
            case "PointAtNextTower":
                return PanAndPoint(QuestTargets.NextStepToATower()?.HintTarget);
            case "ShowBuildMenu":
                BuildMenuManager.Instance!.DisplayBuildMenu(BuildingCategory.Standard);
                return Point(Find(id), null, STACK_CHANGES_TO_OTHER_SCREEN);
            case "PointAtTomesMenuButton":
                return ShowTomeTab(id);
            default:
                Log.Error($"[{nameof(QuestHints)}] HintTargetData has unhandled type [{a_Hint.m_HintTargetType}]!");
                return false;
        }
    }

    static HintTarget? Find(string a_ID) => HintTargetManager.Instance!.GetHintTarget(a_ID);

    static bool ShowBuildingTab(string a_BuildingID)
    {
        BuildMenuManager.Instance!.DisplayBuildingInBuildMenu(a_BuildingID, false, STACK_CHANGES_TO_OTHER_SCREEN);
        return BuildMenuManager.Instance.GetBuildMenu(a_BuildingID) != null;
    }

    /// <summary>A tome that has not been found, or has been read, leaves the way to the quest's next hint.</summary>
    static bool ShowTomeTab(string a_TargetID)
    {
        string tomeID = a_TargetID.Replace(TOME_TAB_PREFIX, "");
        if (!TomesManager.Instance!.IsTomeFound(tomeID) || TomesManager.Instance.IsTomeDeciphered(tomeID))
            return false;
        UIPopup_TomeInfo.Instance!.Open();
        return Point(Find(a_TargetID), null, STACK_CHANGES_TO_OTHER_SCREEN);
    }

    /// <summary>The pointer appears once the quests popup has closed.</summary>
    static bool Point(HintTarget? a_Target, string? a_Pointer = null, int a_StackChanges = 1)
    {
        a_Target?.ActivateOnUIStackChangeEvent(false, null, null, a_Pointer, a_StackChanges);
        return a_Target != null;
    }

    static bool PanAndPoint(HintTarget? a_Target, string? a_Pointer = null)
    {
        // Some things are on the island before the story shows them, such as the boat.
        if (a_Target is not { TargetWorldTransform.Active: true })
            return false;
        if (a_Target.Owner.Rect == null)
        {
            CameraController camera = SceneInputManager.Instance!.CameraController!;
            // The camera may still look from above at an earlier quest's target.
            CameraControllerStateObject start = camera.ClampToRest(camera.GetCurrentState());
            float turn = Chance.Between(MIN_TURN_DEGREES, MAX_TURN_DEGREES);
            float rotation = start.Rotation + (Chance.Share() < .5f ? -turn : turn);
            float width = a_Target.Owner.Above<GameEntity_Building>()?.BuildingFootprint.Size.X ?? 0;
            float zoom = MathF.Max(ZOOM, ZOOM_PER_WIDTH * width);
            CameraControllerStateObject view = new(a_Target.TargetWorldTransform.Position, rotation, start.Tilt, zoom);
            if (a_Target.Owner.Above<GameEntity>() is { } entity)
                view = camera.RiseIfCovered(entity, view);
            camera.StartCinematicPanEvent(a_Target.TargetWorldTransform, true, rotation, view.Tilt, zoom);
        }
        return Point(a_Target, a_Pointer);
    }
}
