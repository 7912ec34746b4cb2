namespace Pobbles.Game;

/// <summary>Tells the child how to capture a tower, or that it has been captured.</summary>
public sealed class UIPopup_DynastyTowerInfo : UIPopup<UIPopup_DynastyTowerInfo>
{
    SceneObject m_BlockedParent,
        m_CapturedParent;
    EntityOverlayCameraHelper m_Picture;

    public override void Open() => m_UIGroup.Open();

    public void Open(GameEntity_DynastyIslandTower a_Tower)
    {
        Open();
        bool isCaptured = a_Tower.State == GameEntity_DynastyIslandTower.TowerState.Captured;
        m_CapturedParent.SetActive(isCaptured);
        m_BlockedParent.SetActive(!isCaptured);
        m_Picture.Initialise("Post", isCaptured ? 2 : 1);
    }

    public override void Close() => m_UIGroup.Close();
}
