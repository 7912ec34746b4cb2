using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A sheet at the bottom of the screen with a strip of one category's buildings, which are dragged onto the island.</summary>
public sealed partial class UIBuildMenu : UIDraggable
{
    /// <summary>In canvas units, without the category buttons.</summary>
    const float SHEET_HEIGHT = 276;

    static UIBuildMenu? s_ActiveBuildMenu;

    [Authored]
    BuildingCategory m_BuildingCategory;

    readonly OrderedDictionary<string, UIBuildingTab> m_InstantiatedTabs = [];
    Row m_Strip,
        m_Categories;
    SceneObject m_MessageBox;

    /// <summary>The card at which the hand pointed since the menu opened, even if the hand has gone by now.</summary>
    UIBuildingTab? m_ShownTab;

    /// <summary>The menu that is open or still closing. Setting it closes any other.</summary>
    public static UIBuildMenu? ActiveBuildMenu
    {
        get => s_ActiveBuildMenu.OrNone();
        set
        {
            UIBuildMenu? previous = ActiveBuildMenu;
            s_ActiveBuildMenu = value;
            if (previous == value)
                return;
            if (value == null)
                previous?.Close();
            else
                previous?.CloseInstantly();
        }
    }

    /// <summary>Whether an open menu covers this pixel.</summary>
    public static bool IsPlaceOfSheet(Vector2 a_Pixel) => a_Pixel.Y / Interface.Scale < SHEET_HEIGHT;

    public BuildingCategory BuildingCategory => m_BuildingCategory;

    protected override void OnCreated()
    {
        m_UIGroup.m_OnEndCloseSequenceE += OnClosed;
        Button own = GetCategoryButton(m_BuildingCategory);
        own.Colour = "Sunny";
    }

    protected override void OnFirstFrame()
    {
        BuildMenuManager.Instance!.RegisterBuildMenu(this);
        Populate();
    }

    protected override void OnDestroyed() => BuildMenuManager.Instance?.UnregisterBuildMenu(this);

    public bool Contains(string a_BuildingID) => m_InstantiatedTabs.ContainsKey(a_BuildingID);

    public UIBuildingTab? GetButtonForBuilding(string a_BuildingID) => m_InstantiatedTabs.GetValueOrDefault(a_BuildingID);

    public IReadOnlyList<UIBuildingTab> GetAllButtons() => m_InstantiatedTabs.Values;

    /// <summary>This menu's button that switches to a category. It has a hint target.</summary>
    public Button GetCategoryButton(BuildingCategory a_Category) => m_Categories.Owner.Find<Button>(a_Category.ToString())!;

    public void RefreshTabs()
    {
        foreach (UIBuildingTab tab in m_InstantiatedTabs.Values)
            tab.Refresh();
    }

    /// <summary>Slides in, or appears at once in place of another build menu.</summary>
    public void Open()
    {
        m_ShownTab = null;
        if (m_InstantiatedTabs.Count == 0)
            Populate();
        m_UIGroup.UseTweenTransition = ActiveBuildMenu == null;
        if (m_UIGroup.IsClosing)
            m_UIGroup.CloseNow();
        ActiveBuildMenu = this;
        m_UIGroup.Open();
        m_UIGroup.UseTweenTransition = true;
        RefreshTabs();
        if (m_BuildingCategory != BuildingCategory.Defence || InvasionManager.IsInvasionUnlocked())
            return;
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "Island Defence",
            InvasionManager.IsLatestEraShown
                ? "Unlock this exciting battle against monsters by sending out your Pobbles on exploration twice."
                : "Monsters only come to your newest island. Here your Pobbles are safe!",
            "Okay"
        );
    }

    /// <summary>Does nothing if the menu does not list the building type.</summary>
    /// <param name="a_StackChanges">The number of changes of the UI stack after which the pointer hides.</param>
    public void OpenMenuAtTab(string a_BuildingID, bool a_ShowHintPointer, bool a_AutoDisableHintTarget, int a_StackChanges)
    {
        if (GetButtonForBuilding(a_BuildingID) is not { } tab)
            return;
        Open();
        SlideToTab(tab);
        if (!a_ShowHintPointer)
            return;
        m_ShownTab = tab;
        ShowFreeGround(a_BuildingID);
        tab.HintTarget.ActivateOnUIStackChangeEvent(a_AutoDisableHintTarget, null, null, null, a_StackChanges);
    }

    /// <summary>Moves the camera if there is no room near the middle of the view, to which the hand drags a card.</summary>
    public static void ShowFreeGround(string a_BuildingID)
    {
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // The camera may still follow a creature.
        camera.StopCinematicPanEvent();
        Vector3 middle = camera.PivotCurrentPosition;
        Coordinate_Int size = BuildingsDatabase.Instance!.GetData(a_BuildingID)!.m_GridDimensions;
        BuildingGridNode? free = BuildingGrid.Instance!.FindFreeNode(size, new(middle.X, middle.Z));
        if (free != null && Vector3.Distance(free.Position, middle) > DragBehaviour_Building.SNAP_DISTANCE / 2)
            camera.StartCinematicPanEvent(free.Position, camera.CurrentRotation, camera.CurrentTilt, camera.CurrentZoom);
    }

    /// <summary>Opens the menu at a building type and says why it cannot be built.</summary>
    public void OpenAndExplain(string a_BuildingID)
    {
        OpenMenuAtTab(a_BuildingID, false, false, 1);
        StartRoutine(Explain());

        IEnumerator Explain()
        {
            yield return Wait.Until(() => m_UIGroup.Interactable || !m_UIGroup.Active);
            if (m_UIGroup.Active)
                m_InstantiatedTabs[a_BuildingID].ExplainRefusal();
        }
    }

    public void Close()
    {
        HintTarget.ClearActivePointer();
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
    }

    public void CloseInstantly()
    {
        HintTarget.ClearActivePointer();
        m_UIGroup.CloseNow();
    }

    void ShowCategory(BuildingCategory a_Category)
    {
        if (a_Category == m_BuildingCategory)
            return;
        BuildMenuManager.Instance!.DisplayBuildMenu(a_Category);
        if (Interface.UsingKeyboard && !UIPopup_GenericPopup.Instance!.Active)
            Interface.Focus = ActiveBuildMenu?.GetCategoryButton(a_Category);
    }

    void OnClosed()
    {
        if (s_ActiveBuildMenu == this)
            s_ActiveBuildMenu = null;
    }

    void Populate()
    {
        IReadOnlyList<string> types =
            BuildingsDatabase.Instance?.GetBuildingTypeList(SceneEraHelper.CurrentEra, m_BuildingCategory) ?? [];
        m_MessageBox.SetActive(types.Count == 0);
        m_Strip.Fill<string, UIBuildingTab>(
            types,
            (a_Tab, a_TypeID) =>
            {
                a_Tab.Initialise(this, a_TypeID);
                m_InstantiatedTabs[a_TypeID] = a_Tab;
            }
        );
    }

    static UIBuildMenu() => Statics.OnReset(() => s_ActiveBuildMenu = null);
}
