namespace Pobbles.Game;

/// <summary>Opens the scene's build menus, of which there is one for each category.</summary>
public sealed class BuildMenuManager : BehaviourSingleton<BuildMenuManager>
{
    readonly List<UIBuildMenu> m_BuildMenusInScene = [];

    public int BuildMenusInScene => m_BuildMenusInScene.Count;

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

    /// <summary>
    /// Opens the menu at a building type and points at its tab. If it cannot be built now, leads to what the player has to do
    /// first or, if there is nothing, only tells why.
    /// </summary>
    public void DisplayBuildingInBuildMenu(string a_BuildingID, bool a_AutoDisableHintTarget)
    {
        if (!NextStep.TowardsBuilding(a_BuildingID).Show(a_AutoDisableHintTarget))
            GetBuildMenu(a_BuildingID)?.OpenAndExplain(a_BuildingID);
    }
}
