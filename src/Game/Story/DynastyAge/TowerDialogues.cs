using static Pobbles.Game.GameEntity_DynastyIslandTower;

namespace Pobbles.Game;

public sealed class Dialogue_DynastyAge_DecypherTomeOfBarracks : Dialogue;

/// <summary>Opens the first tower, follows the first general on his way there, and points at the tree before the second.</summary>
public sealed class Dialogue_DynastyAge_BuiltBarracks : Dialogue
{
    const string MESSAGE_TOWER_CAPTURED = "TowerCaptured";
    const string TREE_ID = "Dynasty.Obstacle.33";
    const float FOLLOW_SECONDS = 3;

    static GameEntity_Obstacle? Tree => ObstaclesManager.Instance!.GetActiveObstacleEntity(TREE_ID);

    protected override void OnDialogueStarted() =>
        GameEventManager.LocalPlayerInstance!.SetGameEventValue(Constants.EVENT_STR_DYNASTY_TOWER_EXPOSED_PREFIX + 1, 1);

    public void ShowGeneralCapturingTowerSequence()
    {
        SetVariable("IsTreeUntouched", Tree is { IsClearEventInProgress: false });
        Guidance.KeepCameraAtFinish();
        Guidance.PanTo(
            DynastyIslandTowerManager.Instance!.GetSpawnedArmyGenerals().FirstOrDefault()?.Owner,
            CameraView.Building,
            () => Guidance.After(FOLLOW_SECONDS, () => Send(MESSAGE_TOWER_CAPTURED))
        );
    }

    public void ShowTree() => Guidance.PanTo(Tree?.Owner, CameraView.Building);

    public void PointAtTree()
    {
        Guidance.TopUpForClearing(Tree);
        Guidance.TapEntity(Tree, CameraView.Building, FinishDialogue);
    }
}

/// <summary>Shows the last free tower, because generals who are still idle will take the first ones.</summary>
public sealed class Dialogue_DynastyAge_TowerExposedNoGenerals : Dialogue
{
    protected override void OnDialogueStarted() =>
        Guidance.PanToClearViewOf(
            DynastyIslandTowerManager.Instance!.GetAllAvailableTowersForCapture().LastOrDefault(),
            CameraView.Building
        );
}

/// <summary>Shows the last idle general, because the first ones will take the towers that are still free.</summary>
public sealed class Dialogue_DynastyAge_GeneralBuiltNoTowersExposed : Dialogue
{
    protected override void OnDialogueStarted()
    {
        GameEntity_Obstacle? barrier = QuestTargets.BarrierOfNextTower();
        SetVariable("IsBeingCleared", barrier is { IsBeingCleared: true });
        SetVariable("level", barrier?.DBData.MissingLevel ?? 0);
        Guidance.PanToClearViewOf(
            DynastyIslandTowerManager
                .Instance!.GetSpawnedArmyGenerals()
                .LastOrDefault(a_General => a_General.TargetTower == null),
            CameraView.Building
        );
    }
}

/// <summary>Plays after each capture but the last, so its line depends on the count.</summary>
public sealed class Dialogue_DynastyAge_TowerCaptured : Dialogue
{
    protected override void OnDialogueStarted()
    {
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED, out int captured);
        SetVariable("captured", captured);
        SetVariable("left", DynastyIslandTowerManager.TOWER_COUNT - captured);
        if (captured == 1)
            ShowFlag();
    }

    /// <summary>The child may have tapped the general from so near that the tower's top is out of view.</summary>
    void ShowFlag()
    {
        Guidance.KeepCameraAtFinish();
        Guidance.PanToClearViewOf(
            DynastyIslandTowerManager.Instance!.Towers.First(a_Tower => a_Tower.State == TowerState.Captured),
            CameraView.Building
        );
    }
}

/// <summary>Nothing starts this dialogue.</summary>
public sealed class Dialogue_DynastyAge_YetToCaptureAllTowers : Dialogue;

public sealed class Dialogue_DynastyAge_AllTowersCaptured : Dialogue;
