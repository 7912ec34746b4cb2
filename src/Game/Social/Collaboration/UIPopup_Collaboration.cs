/*
 * Open accepts a building that needs help, and Refresh picks the view that fits its state: ready
 * to build, free to ask, or cooling down. Activator is the state that all steps share: the next
 * upgrade, its requirement and the collaboration record are looked up through it at each read. It
 * is set before those lookups and cleared when the popup closes. During the cooldown each frame
 * refreshes, so the view changes without a tap when the time is up or enough help has come.
 */
namespace Pobbles.Game;

/// <summary>For a building that needs friends' help: shows what it needs, asks friends, and starts the build once they have helped.</summary>
public sealed partial class UIPopup_Collaboration : UIPopup<UIPopup_Collaboration>
{
    Text m_Title,
        m_BuildingName,
        m_HelperCount,
        m_RequirementText;
    ModelThumbnail m_BuildingPicture;
    Gauge m_CooldownGauge;
    SceneObject m_Collaboration_ContentRoot,
        m_SelectFriends_ContentRoot,
        m_RequestSent_ContentRoot,
        m_CooldownNotExpired_ContentRoot,
        m_HelpArrived_ContentRoot;

    /// <summary>The building that the popup is open for.</summary>
    public GameEntity_Building? Activator { get; private set; }

    static BuildingManager Buildings => BuildingManager.Instance!;
    SingleUpgrade? NextUpgrade => Activator.OrNone()?.UpgradeComponent.GetNextUpgrade();
    SingleBuildingCollaborationData? CollaborationData => Buildings.GetCollaborationData(Activator?.EntityUniqueID ?? "");
    public CollaborationRequirement? CollaborationRequirement => NextUpgrade?.UpgradeCollaborationRequirement;

    /// <summary>
    /// Without a building there is no requirement, so this call ends in the branch that closes the
    /// group.
    /// </summary>
    public override void Open() => Open(null);

    /// <summary>Does not open unless the building is waiting for help.</summary>
    public void Open(GameEntity_Building? a_Building)
    {
        // Set before the checks because both properties read it, and cleared again if either finds
        // nothing.
        Activator = a_Building;
        if (CollaborationRequirement == null || CollaborationData == null)
        {
            Activator = null;
            m_UIGroup.CloseNow();
            return;
        }
        m_UIGroup.Open();
        m_BuildingName.Value = NextUpgrade!.m_BuildingName;
        m_BuildingPicture.Show(a_Building!.Data.m_Prefab, NextUpgrade.m_Level);
        Refresh();
    }

    public override void Close()
    {
        // If the group does not report a close, Activator stays set and the popup keeps its
        // building.
        if (!m_UIGroup.Close())
            return;
        // Must come before Activator is cleared, as the building is reached through it.
        Activator.OrNone()?.CheckForDisplayBubbleIcons();
        Activator = null;
    }

    /// <summary>
    /// The order of the tests matters. Enough helpers win over a running cooldown, so a build can
    /// start as soon as the last helper is listed.
    /// </summary>
    public void Refresh()
    {
        if (CollaborationRequirement == null || CollaborationData is not { } record)
            Close();
        else if (Buildings.CanCompleteCollaborativeBuildEvent(Activator!))
            ActivateNode(m_HelpArrived_ContentRoot, "Ready to build!");
        else if (record.HasCooldownExpired)
            ViewCollaborationMainWindow();
        else
            ViewRequestCooldownNotExpired();
    }

    protected override void OnFrame()
    {
        // Limited to the cooldown view, because Refresh in the friend selection would throw the
        // player back to the main view in the next frame.
        if (Activator is not null && m_CooldownNotExpired_ContentRoot.Active)
            Refresh();
    }

    void ViewCollaborationMainWindow()
    {
        ActivateNode(m_Collaboration_ContentRoot, "Collaboration");
        int pobbles = CollaborationRequirement!.m_FlimbosRequiredPerAssister;
        // With 3 helpers required and 1 listed, 2 are missing and the text says "each of 2
        // friends"; with 1 missing it says "a friend".
        int missing = CollaborationRequirement.m_AssistersRequired - CollaborationData!.Collaborators.Count;
        string required = pobbles > 1 ? $"{pobbles} Pobbles" : "1 Pobble";
        string from = missing > 1 ? $"each of {missing} friends" : "a friend";
        m_RequirementText.Value = $"You need {required}\nfrom {from}.";
    }

    void ViewRequestCooldownNotExpired()
    {
        ActivateNode(m_CooldownNotExpired_ContentRoot, "Not so fast");
        TimeSpan cooldown = TimeSpan.FromMinutes(Constants.COLLABORATION_REQUEST_COOLDOWN_MINUTES);
        TimeSpan passed = ServerManager.GetEstimatedServerTimeNow() - CollaborationData!.LastRequestDateTime;
        // The share of the cooldown that has passed: 15 minutes of a 60-minute cooldown give 0.25.
        // The clamp keeps the gauge within 0 and 1 whatever the estimated server time is.
        m_CooldownGauge.Value = (float)Math.Clamp(passed / cooldown, 0, 1);
        m_CooldownGauge.Text = (cooldown - passed).ToStringFormat(false, false, false);
    }

    /// <summary>
    /// Needs an open building with a requirement and a record. The views share one parent, and each
    /// of its children except a_View is hidden, so anything else placed under that parent would
    /// disappear too.
    /// </summary>
    void ActivateNode(SceneObject a_View, string a_Title)
    {
        foreach (SceneObject view in a_View.Parent!.Children)
            view.SetActive(view == a_View);
        m_Title.Value = a_Title;
        int required = CollaborationRequirement!.m_AssistersRequired;
        // Capped, so 4 helpers for a requirement of 3 read "3 of 3".
        m_HelperCount.Value = $"{Math.Min(CollaborationData!.Collaborators.Count, required)} of {required}";
    }

    public void OnClick_ConfirmCollaborationAndStartBuilding()
    {
        // Kept in a local because Close clears Activator.
        if (Activator is not { } building)
            return;
        Close();
        Buildings.CompleteCollaborativeBuildEvent(building);
        // Close has already checked the icons, but before the event was completed, so they are
        // checked again with the new state.
        building.CheckForDisplayBubbleIcons();
    }
}
