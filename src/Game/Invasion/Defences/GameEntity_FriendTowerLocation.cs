using System.Numerics;

namespace Pobbles.Game;

/// <summary>A spot on which a friend's tower can stand for the next battle.</summary>
public sealed class GameEntity_FriendTowerLocation : GameEntity
{
    /// <summary>The height that can be tapped while the spot is empty.</summary>
    const float BASE_HEIGHT = 2.4f;
    const float WIDTH = 3;
    const float RUBBLE_SIZE = .75f;

    /// <summary>The marker of an empty spot.</summary>
    SceneObject m_Base;

    /// <summary>Null while the spot is empty.</summary>
    public Model? TowerInstance { get; private set; }

    /// <summary>Empty while the spot is empty.</summary>
    public string TowerID { get; private set; } = "";

    /// <summary>The lender's user name.</summary>
    public string FriendID { get; private set; } = "";

    protected override void OnCreated()
    {
        RegisterOnClickCallback(OnClicked);
        UpdateLook();
    }

    /// <summary>Replaces the present tower. An unknown tower leaves the spot empty.</summary>
    public void BuildFriendTower(string a_TowerID, string a_FriendID)
    {
        DeleteTower();
        DBData_Building? building = BuildingsDatabase.Instance!.GetData(InvasionManager.GenerateBuildingIDFromTowerID(a_TowerID));
        if (building == null)
            return;
        TowerInstance = new SceneObject("Model", Owner).Add<Model>();
        TowerInstance.Name = building.m_Prefab;
        TowerID = a_TowerID;
        FriendID = a_FriendID;
        UpdateLook();
    }

    public void DeleteTower()
    {
        TowerInstance?.Owner.DestroyNow();
        TowerInstance = null;
        TowerID = "";
        FriendID = "";
        UpdateLook();
    }

    /// <summary>Leaves ruins in the spot's place, and hides the spot.</summary>
    public void InstantiateRubble()
    {
        Model rubble = new SceneObject("Rubble") { Position = Owner.Position }.Add<Model>();
        rubble.Name = "Rubble";
        rubble.Size = RUBBLE_SIZE;
        Owner.SetActive(false);
    }

    void UpdateLook()
    {
        m_Base.SetActive(TowerInstance == null && !InvasionManager.IsDoingInvasion);
        BoxCollider box = Get<BoxCollider>()!;
        box.Size = new Vector3(WIDTH, TowerInstance?.Shape?.High.Y ?? BASE_HEIGHT, WIDTH);
        box.Centre = new Vector3(0, box.Size.Y / 2, 0);
    }

    void OnClicked(Component? a_Source)
    {
        if (ServerSaveDataManager.IsInLocalPlayerInstance)
            UIPopup_InvasionTowerInfo.Instance!.Open(this);
    }
}
