namespace Pobbles.Game;

/// <summary>Announces newly unlocked buildings one at a time, once nothing else is going on.</summary>
public sealed class UIPopup_BuildingUnlocked : UIPopup<UIPopup_BuildingUnlocked>
{
    readonly List<string> m_UnlockedBuildingQueue = [];
    Text m_BuildingNameText,
        m_Description;
    ModelThumbnail m_BuildingIcon;
    GameEventManager? m_Events;
    string m_BuildingID = "";
    bool m_MayOpenSinceLastFrame;

    protected override void OnFirstFrame()
    {
        m_Events = GameEventManager.CurrentPlayerInstance;
        m_Events?.m_OnAnyGameEventOccured += OnGameEvent;
    }

    protected override void OnDestroyed() => m_Events?.m_OnAnyGameEventOccured -= OnGameEvent;

    protected override void OnFrame()
    {
        // One frame's pause lets everything else that waits go first: "Build it!" leads away from here.
        bool mayOpen =
            !Active && HasAnythingInQueue() && Interruption.IsWelcome() && BuildMenuManager.Instance!.BuildMenusInScene > 0;
        if (mayOpen && m_MayOpenSinceLastFrame)
            OpenNext();
        m_MayOpenSinceLastFrame = mayOpen;
    }

    public bool IsOpen() => m_BuildingID != "";

    public bool HasAnythingInQueue() => m_UnlockedBuildingQueue.Count > 0;

    public void RemoveFromQueue(string a_BuildingTypeID) => m_UnlockedBuildingQueue.Remove(a_BuildingTypeID);

    /// <summary>Does nothing: there is nothing to show without a building.</summary>
    public override void Open() { }

    /// <summary>Returns false, and shows nothing, for an unknown building type.</summary>
    public bool Open(string a_BuildingID)
    {
        if (BuildingsDatabase.Instance!.GetData(a_BuildingID) is not { } data)
            return false;
        m_BuildingID = a_BuildingID;
        SingleUpgrade? level = data.GetUpgradeData(1);
        m_BuildingNameText.Value = level?.m_BuildingName ?? "Unknown building";
        m_Description.Value = level?.m_Description ?? "";
        m_BuildingIcon.Show(data.m_Prefab);
        m_UIGroup.Open();
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_Alert);
        Log.Info("opening building unlocked popup");
        return true;
    }

    public override void Close()
    {
        m_BuildingID = "";
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
    }

    public void OnEvent_Click()
    {
        string buildingID = m_BuildingID;
        Close();
        BuildMenuManager.Instance!.DisplayBuildingInBuildMenu(buildingID, true);
    }

    public void OnCloseClicked()
    {
        if (!OpenNext())
            Close();
    }

    bool OpenNext()
    {
        while (HasAnythingInQueue())
        {
            string next = m_UnlockedBuildingQueue[0];
            m_UnlockedBuildingQueue.RemoveAt(0);
            // The child may have built it from the build menu while the announcement waited.
            bool isBuilt = BuildingManager.Instance!.GetAllBuildingsOfType(next).Count > 0;
            if (!isBuilt && Open(next))
                return true;
        }
        return false;
    }

    /// <summary>"EventID.StoneAge.UnlockBuilding.Workshop" queues "Building.StoneAge.Workshop".</summary>
    void OnGameEvent(string a_EventID)
    {
        if (a_EventID.Split('.') is not [_, string era, "UnlockBuilding", string name, ..])
            return;
        // A tome of another era can finish here, but its building has no model on this island and cannot be built on it.
        if (era != SceneEraHelper.CurrentEra.ToString())
            return;
        string typeID = $"Building.{era}.{name}";
        if (!m_UnlockedBuildingQueue.Contains(typeID))
            m_UnlockedBuildingQueue.Add(typeID);
    }
}
