namespace Pobbles.Game;

/// <summary>Announces clearing, and has the child start on one obstacle.</summary>
public sealed class Dialogue_StoneAge_ClearObstacles : Dialogue
{
    const string MESSAGE_OBSTACLE_CLEARED = "StoneAge_ClearObstacles_OnObstacleCleared";
    const string OBSTACLE_ID = "StoneAge.Obstacle.1";

    static GameEntity_Obstacle? Obstacle => ObstaclesManager.Instance!.GetActiveObstacleEntity(OBSTACLE_ID);

    /// <summary>The obstacle may have been cleared before the child was free to listen.</summary>
    protected override void OnDialogueStarted() =>
        SetVariable("IsObstacleUntouched", Obstacle is { IsClearEventInProgress: false });

    public void ShowClearingIsUnlockedPopup() =>
        Guidance.Announce("Clearing Obstacles", "Your Pobbles can now clear obstacles!", "Okay", PromptForObstacle);

    void PromptForObstacle()
    {
        GameEntity_Obstacle? obstacle = Obstacle;
        // The game may have been closed after the clearing had begun.
        if (obstacle == null || obstacle.IsClearEventInProgress)
        {
            Send(MESSAGE_OBSTACLE_CLEARED);
            return;
        }
        Guidance.TopUpForClearing(obstacle);
        Guidance.TapEntity(
            obstacle,
            CameraView.Building,
            () => Guidance.PressButton("UIElement.ObstacleUI.InteractionButton", OnClearPressed)
        );
    }

    void OnClearPressed()
    {
        UIPopup_ObstacleInfo.Instance!.Close();
        Send(MESSAGE_OBSTACLE_CLEARED);
    }
}
