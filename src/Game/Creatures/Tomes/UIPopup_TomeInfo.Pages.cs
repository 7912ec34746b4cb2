/*
 * Fills and switches the page of the tome in m_TomeID. ViewTomeInfo asks TomesManager for the
 * tome's state and picks one view method; each of these calls ShowPage for the common parts and
 * then adds its own. While the deciphering page is up, OnFrame polls the timer through
 * UpdateGauge, which turns to the celebration once the time has run out. ShowPage also notes the
 * unlocked building, so that RemoveBuildingUnlockedAlert can take it out of the other popup's
 * queue on closing or on return to the collection.
 */
namespace Pobbles.Game;

// The page of one tome. Its cover and name are always shown; the rest depends on the tome's state.
public sealed partial class UIPopup_TomeInfo
{
    SceneObject m_TomePage,
        m_Undiscovered,
        m_Undeciphered,
        m_Deciphering,
        m_Deciphered,
        m_JustDeciphered,
        m_Fact,
        m_ShowMeButton;
    TomeCover m_Cover;
    Text m_TomeName,
        m_BuildingName,
        m_DiscoverHint,
        m_Description,
        m_TimeLeft;
    TomeRequirementRow m_WisdomCost,
        m_FlimboRequirement;
    Button m_UnlockButton;
    Gauge m_ProgressGauge;
    UIParticleController m_Celebration;

    /// <summary>The unlocked building that the child has seen on a tome's page; empty if there is none.</summary>
    string m_AnnouncedBuildingID = "";

    /// <summary>
    /// Looked up from m_TomeID at each read, so the id must be set before this is used.
    /// </summary>
    DBData_Tome? ShownTome => TomesDatabase.Instance!.GetData(m_TomeID);

    /// <summary>
    /// Close empties m_TomeID without hiding the page, so both are checked; otherwise the gauge
    /// would go on polling for an empty id.
    /// </summary>
    protected override void OnFrame()
    {
        if (m_TomeID != "" && m_Deciphering.Active)
            UpdateGauge();
    }

    /// <summary>Returns false if the table has no such tome.</summary>
    public bool ViewTomeInfo(string a_TomeID)
    {
        m_TomeID = a_TomeID;
        HintTarget.ClearActivePointer();
        if (ShownTome is not { } tome)
            return false;
        Tomes.DisableAlertForTome(a_TomeID);
        // The first match wins: a deciphered tome shows as such even if a timer is left over, and
        // a found tome with neither falls through to its costs.
        if (!Tomes.IsTomeFound(a_TomeID))
            ViewUndiscovered(tome);
        else if (Tomes.IsTomeDeciphered(a_TomeID))
            ViewDeciphered(tome);
        else if (Tomes.IsDecipherInProgress(a_TomeID))
            ViewDeciphering(tome);
        else
            ViewUndeciphered(tome);
        return true;
    }

    /// <summary>Celebrates the moment at which a tome is deciphered. Returns false if the table has no such tome.</summary>
    public bool ViewTomeDecipheredEvent(string a_TomeID)
    {
        m_TomeID = a_TomeID;
        if (ShownTome is not { } tome)
            return false;
        ShowPage(m_JustDeciphered, tome);
        // Repeated after ShowPage, which takes the shade from the save: the timer can reach zero
        // before the manager has marked the tome, and the cover would still be grey.
        m_Cover.Show(tome, Shade.Normal);
        Tomes.DisableAlertForTome(a_TomeID);
        m_Celebration.Play();
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("Tome_Deciphered"));
        return true;
    }

    /// <summary>
    /// After a success, Refresh runs ViewTomeInfo again, which now finds the timer and turns to the
    /// deciphering page. After a refusal the page stays as it is.
    /// </summary>
    public void InitiateDecipherEvent()
    {
        if (Tomes.InitiateTomeDecipherEvent(m_TomeID))
            Refresh(m_TomeID);
    }

    /// <summary>The dialogue about a new tome comes first, because it sends the child to the build menu.</summary>
    public void DisplayBuildingInBuildMenu()
    {
        // Kept in a local because Close empties m_TomeID, and the delayed call still needs the
        // building's id.
        if (ShownTome is not { } tome)
            return;
        Close();
        ProgressionPointManager.Instance!.RunAfterWaitingPoint(() =>
            BuildMenuManager.Instance!.DisplayBuildingInBuildMenu(tome.BuildingID, false)
        );
    }

    /// <summary>Keeps the building-unlocked popup from announcing what the child has just seen here.</summary>
    public void RemoveBuildingUnlockedAlert()
    {
        if (m_AnnouncedBuildingID == "")
            return;
        UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue(m_AnnouncedBuildingID);
        m_AnnouncedBuildingID = "";
    }

    void ShowPage(SceneObject a_Page, DBData_Tome a_Tome)
    {
        m_CollectionPage.SetActive(false);
        m_TomePage.SetActive(true);
        // A state page missing from this list would not be hidden when another one is shown.
        SceneObject[] pages = [m_Undiscovered, m_Undeciphered, m_Deciphering, m_Deciphered, m_JustDeciphered];
        foreach (SceneObject page in pages)
            page.SetActive(page == a_Page);

        SingleUpgrade? building = a_Tome.Building?.GetUpgradeData(1);
        bool isUnlocked = a_Page == m_Deciphered || a_Page == m_JustDeciphered;
        m_Cover.Show(a_Tome, Tomes.CoverShade(a_Tome.m_ID));
        m_TomeName.Value = a_Tome.m_TomeName;
        m_BuildingName.Value = building?.m_BuildingName ?? "Unknown building";
        m_Description.Value = building?.m_Description ?? "";
        m_Fact.SetActive(isUnlocked && building != null);
        m_ShowMeButton.SetActive(isUnlocked && a_Tome.IsOfSceneEra);
        if (isUnlocked)
            m_AnnouncedBuildingID = a_Tome.BuildingID;
    }

    void ViewUndiscovered(DBData_Tome a_Tome)
    {
        ShowPage(m_Undiscovered, a_Tome);
        // Must follow ShowPage, which has just written the real name.
        m_BuildingName.Value = "?";
        string hint = a_Tome.WhereToFind;
        m_DiscoverHint.Value = hint == "" ? "Keep exploring to find this tome." : hint;
        AnalyticsManager.Tome_ShowUndiscovered(m_TomeID);
    }

    void ViewDeciphered(DBData_Tome a_Tome)
    {
        ShowPage(m_Deciphered, a_Tome);
        AnalyticsManager.Tome_ShowUnlocked(m_TomeID);
    }

    void ViewDeciphering(DBData_Tome a_Tome)
    {
        ShowPage(m_Deciphering, a_Tome);
        UpdateGauge();
        m_ProgressGauge.Snap();
    }

    void UpdateGauge()
    {
        // False means that the timer is gone, as after the manager has finished it. The
        // celebration hides the deciphering page, so OnFrame stops calling this and it plays once.
        if (!Tomes.GetDecipherProgressData(m_TomeID, out float progress, out TimeSpan left) || left <= TimeSpan.Zero)
        {
            ViewTomeDecipheredEvent(m_TomeID);
            return;
        }
        m_ProgressGauge.Value = progress;
        m_TimeLeft.Value = left.ToCountdown();
    }

    void ViewUndeciphered(DBData_Tome a_Tome)
    {
        ShowPage(m_Undeciphered, a_Tome);
        m_WisdomCost.ShowCost(a_Tome);
        m_FlimboRequirement.ShowFlimbos(a_Tome);
        // Set only when the page is shown; the manager checks again before it takes payment.
        m_UnlockButton.Interactable = ServerSaveDataManager.IsInLocalPlayerInstance && Tomes.CanAffordDecipherCost(m_TomeID);
        m_UnlockButton.Why = a_Tome.WhyUnreadable;
        AnalyticsManager.Tome_ShowLocked(m_TomeID);
    }
}
