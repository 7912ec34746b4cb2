namespace Pobbles.Game;

/// <summary>A tower's picture and name, in the list of towers or among those that a friend can lend.</summary>
public sealed class UIInvasionTowerButton : Component
{
    Image m_Backdrop;
    Text m_TowerLabel;
    ModelThumbnail m_Picture;
    Action<string>? m_Callback;

    public string TowerID { get; private set; } = "";
    public Button Button => Get<Button>()!;

    /// <summary>The name of the tower's model in the scene's era.</summary>
    public static string ModelOf(string a_TowerID) =>
        BuildingsDatabase.Instance!.GetData(InvasionManager.GenerateBuildingIDFromTowerID(a_TowerID))?.m_Prefab ?? "";

    /// <param name="a_Callback">Gets the tower id when the button is pressed.</param>
    public void Init(DBData_InvasionTower a_Tower, bool a_IsGrey, bool a_IsEnabled, Action<string> a_Callback)
    {
        TowerID = a_Tower.towerID;
        m_Callback = a_Callback;
        m_TowerLabel.Value = a_Tower.name;
        m_Picture.Show(ModelOf(TowerID));
        m_Picture.Image.Shade = a_IsGrey ? Shade.Grey : default;
        m_Backdrop.Colour = a_IsGrey ? "Unknown" : "Breezy";
        Button.Interactable = a_IsEnabled;
    }

    void OnClick() => m_Callback?.Invoke(TowerID);
}
