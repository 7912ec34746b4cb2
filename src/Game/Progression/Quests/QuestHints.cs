namespace Pobbles.Game;

/// <summary>What "Show me!" does: points at the place where a quest can be advanced.</summary>
public static class QuestHints
{
    const string BUILDING_TAB_PREFIX = "UIBuildingTab.";
    const string TOME_TAB_PREFIX = "UIElement.";

    /// <summary>
    /// Follows the first of the quest's hints that leads to something. If none does, points at another open quest's next step and
    /// says what this one waits for. The other must not only wait as well and, while the player saves coins for this one, must not
    /// take any. Returns false if there is nothing to point at.
    /// </summary>
    public static bool Show(DBData_Quest a_Quest, out string a_WhyNot)
    {
        (NextStep step, string? pointer) = Find(a_Quest);
        a_WhyNot = step.Text;
        if (step.Show(a_Pointer: pointer))
            return true;
        (NextStep other, pointer) = QuestManager
            .LocalPlayerInstance!.QuestsInProgress.Where(a_Other => a_Other != a_Quest && a_Other.m_Age == a_Quest.m_Age)
            .Select(Find)
            .Where(a_Found => a_Found.Step is { Target: not null, IsOnlyWaiting: false })
            .FirstOrDefault(a_Found => step.Price == 0 || a_Found.Step.Price == 0);
        string reason = a_WhyNot != "" ? a_WhyNot : "Not just yet!";
        return (other with { Text = $"{reason} Do this meanwhile." }).Show(a_Pointer: pointer);
    }

    /// <summary>The player level that the quest waits for. Zero if there is something to do for it now.</summary>
    public static int LevelNeeded(DBData_Quest a_Quest) => Find(a_Quest).Step is { Target: null } step ? step.Level : 0;

    /// <summary>During a dialogue the pointer belongs to the dialogue, and stays.</summary>
    public static void ClearPointer()
    {
        if (DialogueManager.Instance is not { IsAnyDialogueActive: true })
            HintTarget.ClearActivePointer();
    }

    /// <summary>The step and its pointer's template. Without a target, the step is the first that says what is missing.</summary>
    static (NextStep Step, string? Pointer) Find(DBData_Quest a_Quest)
    {
        NextStep waiting = NextStep.None;
        foreach (HintTargetData hint in a_Quest.HintTargetDatas)
        {
            NextStep step = Follow(a_Quest, hint);
            bool isDrag = hint.m_HintTargetType.StartsWith("PromptUserToDrag", StringComparison.Ordinal);
            if (step.Target != null)
                return (step, isDrag ? HintTargetManager.HintPointerPrefab_PressAndHold : null);
            if (waiting.Text == "")
                waiting = step;
        }
        return (waiting, null);
    }

    static NextStep Follow(DBData_Quest a_Quest, HintTargetData a_Hint)
    {
        string id = a_Hint.m_HintTargetID;
        string parameter = a_Hint.m_ParamString;
        switch (a_Hint.m_HintTargetType)
        {
            case "ShowTabInBuildMenu" or "ShowBuildMenu":
                return QuestTargets.BuildingFor(a_Quest, id.Replace(BUILDING_TAB_PREFIX, ""));
            case "PointAtRandomFlimbo" or "PromptUserToDragRandomFlimbo":
                return new(QuestTargets.RandomCreature(id)?.HintTarget);
            case "PointAtRandomFlimboBetweenLevels":
                return new(QuestTargets.Pupil(id, parameter.Split(':'))?.HintTarget);
            case "PointAtBuilding" or "GenericShowHintTarget":
                return new(NextStep.Find(id));
            case "PointAtObstacle":
                return NextStep.TowardsClearing(ObstaclesManager.Instance!.GetActiveObstacleEntity(id));
            case "PointAtAnyObstacle":
                return NextStep.TowardsClearing(QuestTargets.EasiestObstacle());
            case "PointAtRandomBuilding":
                return new(QuestTargets.RandomBuilding(parameter)?.HintTarget);
            case "PointAtImprovableBuilding":
                return NextStep.TowardsUpgrade(QuestTargets.ImprovableBuilding(parameter));
            case "CollectGoldFromRandomBuilding":
                return new(QuestTargets.PayingBuilding()?.HintTarget);
            case "PromptUserToDragRandomBuilding":
                return new(QuestTargets.RandomBuilding()?.HintTarget);
            case "PointAtNextVoyage":
                return NextStep.TowardsVoyage();
            case "PointAtNextTower":
                return QuestTargets.NextStepToATower();
            case "PointAtTomesMenuButton":
                return NextStep.TowardsTome(TomesDatabase.Instance!.GetData(id.Replace(TOME_TAB_PREFIX, ""))!);
            default:
                Log.Error($"[{nameof(QuestHints)}] HintTargetData has unhandled type [{a_Hint.m_HintTargetType}]!");
                return NextStep.None;
        }
    }
}
