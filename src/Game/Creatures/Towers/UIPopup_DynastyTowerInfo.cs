using static Pobbles.Game.GameEntity_DynastyIslandTower;

namespace Pobbles.Game;

/// <summary>Tells the child what a tower still needs to be captured, or that it has been captured.</summary>
public sealed class UIPopup_DynastyTowerInfo : UIPopup<UIPopup_DynastyTowerInfo>
{
    Text m_BlockedParent;
    SceneObject m_FreeParent,
        m_AwaitedParent,
        m_CapturedParent;
    EntityOverlayCameraHelper m_Picture;

    public override void Open() => m_UIGroup.Open();

    public void Open(GameEntity_DynastyIslandTower a_Tower)
    {
        Open();
        // An idle general sets out within seconds.
        bool lacksGenerals = DynastyIslandTowerManager.Instance!.SpareGenerals < 0;
        SceneObject shown = a_Tower.State switch
        {
            TowerState.Captured => m_CapturedParent,
            TowerState.Blocked => m_BlockedParent.Owner,
            TowerState.Exposed when lacksGenerals => m_FreeParent,
            _ => m_AwaitedParent,
        };
        foreach (SceneObject text in (SceneObject[])[m_BlockedParent.Owner, m_FreeParent, m_AwaitedParent, m_CapturedParent])
            text.SetActive(text == shown);
        m_BlockedParent.Value = $"This tower is not ours yet. {WayTo(a_Tower)} will come. Then tap his yellow bubble!";
        m_Picture.Initialise("Post", a_Tower.State == TowerState.Captured ? 2 : 1);
    }

    public override void Close() => m_UIGroup.Close();

    /// <summary>Begins a sentence about the way that the obstacle blocks.</summary>
    internal static string ClearTheWay(GameEntity_Obstacle? a_Barrier)
    {
        if (a_Barrier is { IsBeingCleared: true })
            return "Your Pobbles are clearing the way";
        int level = a_Barrier?.DBData.MissingLevel ?? 0;
        return level > 0 ? $"At level {level} you can clear the way" : "Clear the way";
    }

    /// <summary>What brings a general to a blocked tower.</summary>
    static string WayTo(GameEntity_DynastyIslandTower a_Tower) =>
        a_Tower.Barrier is { } barrier
            ? $"{ClearTheWay(barrier)} to it, and a general from one of your camps"
            : "Build the Central Camp, and a general";
}
