namespace Pobbles.Game;

/// <summary>One friend-tower spot in the tower popup: empty, or with its tower and the friend who lent it.</summary>
public sealed class UIInvasionFriendSection : Component
{
    ModelThumbnail m_Picture;
    Text m_SpotTitle,
        m_FriendName;
    Button m_Choose;

    /// <summary>The index in <see cref="InvasionManager.FriendTowerLocations"/>.</summary>
    public int FriendLocationID { get; private set; }

    /// <summary>Marks the spot that the player has tapped on the island.</summary>
    public bool IsHighlighted
    {
        set => m_Choose.Chosen = value;
    }

    /// <summary>The hint target id of a spot's button.</summary>
    public static string HintIDOf(int a_Index) => $"UIElement.InvasionTowerInfo.ChooseFriendButton.{a_Index}";

    public void Init(int a_Index)
    {
        FriendLocationID = a_Index;
        IsHighlighted = false;
        GameEntity_FriendTowerLocation spot = InvasionManager.Instance!.FriendTowerLocations[a_Index];
        bool isEmpty = spot.TowerInstance == null;
        m_Picture.Show(spot.TowerInstance?.Name ?? "FriendTowerBase");
        m_SpotTitle.Value = InvasionDatabase.Instance!.GetTower(spot.TowerID)?.name ?? "Empty spot";
        m_FriendName.Value = isEmpty ? "" : $"from {spot.FriendID}";
        m_Choose.Text = isEmpty ? "Pick a friend" : "Swap";
        m_Choose.Colour = isEmpty ? "Green" : "Blue";
        m_Choose.Get<HintTarget>()!.SetHintTargetID(HintIDOf(a_Index));
    }

    void OnChooseClicked() => Owner.Above<UIPopup_InvasionTowerInfo>()!.ChooseFriendForTowerLocation(FriendLocationID);
}
