namespace Pobbles.Game;

/// <summary>Opens the scene's build menus, of which there is one for each category.</summary>
public sealed class BuildMenuManager : BehaviourSingleton<BuildMenuManager>
{
    readonly List<UIBuildMenu> m_BuildMenusInScene = [];

    public int BuildMenusInScene => m_BuildMenusInScene.Count;
    public IReadOnlyList<UIBuildMenu> BuildMenus => m_BuildMenusInScene;

    public void RegisterBuildMenu(UIBuildMenu a_Menu)
    {
        if (!m_BuildMenusInScene.Contains(a_Menu))
            m_BuildMenusInScene.Add(a_Menu);
    }

    public void UnregisterBuildMenu(UIBuildMenu a_Menu) => m_BuildMenusInScene.Remove(a_Menu);

    public UIBuildMenu? GetBuildMenu(BuildingCategory a_Category) =>
        m_BuildMenusInScene.Find(a_Menu => a_Menu.BuildingCategory == a_Category);

    /// <summary>The menu that lists a building type, or null.</summary>
    public UIBuildMenu? GetBuildMenu(string a_BuildingID) => m_BuildMenusInScene.Find(a_Menu => a_Menu.Contains(a_BuildingID));

    public void DisplayBuildMenu(BuildingCategory a_Category) => GetBuildMenu(a_Category)?.Open();

    /// <summary>Opens the menu that lists a building type, and points at its tab.</summary>
    public void DisplayBuildingInBuildMenu(string a_BuildingID, bool a_AutoDisableHintTarget, int a_StackChanges) =>
        GetBuildMenu(a_BuildingID)?.OpenMenuAtTab(a_BuildingID, true, a_AutoDisableHintTarget, a_StackChanges);
}
