namespace Pobbles.Game;

/// <summary>The collection of all tomes, by era, and a page for each tome that follows its state.</summary>
public sealed partial class UIPopup_TomeInfo : UIPopup<UIPopup_TomeInfo>
{
    const float SCROLL_TOP = 1;

    SceneObject m_CollectionPage;
    Tabs m_AgeTabs;
    Scroll m_TomeList;
    Column m_Shelves;
    readonly OrderedDictionary<Era, Grid> m_ContentRootDict = [];
    Era m_DisplayedAge;

    /// <summary>The tome whose page is shown; empty while the collection is.</summary>
    string m_TomeID = "";

    public bool IsOpen => Active;

    static TomesManager Tomes => TomesManager.Instance!;

    public override void Open() => Open("");

    /// <param name="a_TomeID">Empty opens the collection of the scene's era.</param>
    public void Open(string a_TomeID)
    {
        m_UIGroup.Open();
        m_DisplayedAge = SceneEraHelper.CurrentEra;
        m_TomeID = a_TomeID;
        DisableAlertIcons();
        Refresh("");
        AnalyticsManager.Tomes_Open();
    }

    public override void Close()
    {
        if (!Active || m_UIGroup.IsClosing)
            return;
        RemoveBuildingUnlockedAlert();
        m_TomeID = "";
        // A dialogue may close the popup while it is still opening.
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
        UpdateAlertIconStates();
        AnalyticsManager.Tomes_Close();
    }

    /// <param name="a_TomeID">Empty keeps what is shown.</param>
    public void Refresh(string a_TomeID)
    {
        BuildTabs();
        if (a_TomeID != "")
            m_TomeID = a_TomeID;
        if (m_TomeID == "" || !ViewTomeInfo(m_TomeID))
            ReturnToMain();
    }

    public void ReturnToMain()
    {
        RemoveBuildingUnlockedAlert();
        m_TomeID = "";
        m_TomePage.SetActive(false);
        m_CollectionPage.SetActive(true);
        ViewTomeCollectionForAge(m_DisplayedAge);
    }

    public void ViewTomeCollectionForAge(Era a_Age)
    {
        if (!m_ContentRootDict.ContainsKey(a_Age))
            return;
        m_DisplayedAge = a_Age;
        m_AgeTabs.SetSilently(m_ContentRootDict.IndexOf(a_Age));
        foreach ((Era era, Grid shelf) in m_ContentRootDict)
            shelf.Owner.SetActive(era == a_Age);
        ResetVerticalScrollPosition();
    }

    public void ResetVerticalScrollPosition() => m_TomeList.VerticalPosition = SCROLL_TOP;

    /// <summary>The tome's tab in the collection of any era; null if it has none.</summary>
    public UITomeTab? GetTomeButton(string a_TomeID)
    {
        BuildTabs();
        return m_ContentRootDict
            .Values.SelectMany(a_Shelf => a_Shelf.Rows<UITomeTab>())
            .FirstOrDefault(a_Tab => a_Tab.DBData.m_ID == a_TomeID);
    }

    void OnAgeTabChosen(int a_Index) => ViewTomeCollectionForAge(m_ContentRootDict.GetAt(a_Index).Key);

    void BuildTabs()
    {
        if (m_ContentRootDict.Count > 0)
            return;
        TomesDatabase table = TomesDatabase.Instance!;
        foreach ((Era era, List<string> tomes) in table.AllTomes)
        {
            Grid shelf = Templates.Make("TomeShelf", m_Shelves.Owner).Get<Grid>()!;
            shelf.Owner.SetActive(false);
            shelf.Fill<string, UITomeTab>(tomes, (a_Tab, a_TomeID) => a_Tab.Initialise(table.GetData(a_TomeID)!));
            m_ContentRootDict[era] = shelf;
        }
        m_AgeTabs.Names = [.. m_ContentRootDict.Keys.Select(a_Era => a_Era.ToString().Replace("Age", ""))];
    }
}
