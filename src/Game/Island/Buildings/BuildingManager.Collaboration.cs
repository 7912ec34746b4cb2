namespace Pobbles.Game;

// The records of buildings that wait for friends' help.
public sealed partial class BuildingManager
{
    /// <summary>By the building's unique id, for all eras together.</summary>
    public OrderedDictionary<string, SingleBuildingCollaborationData> CollaborationsData =>
        m_BuildingsData.m_BuildingCollaborationDataDict;

    /// <summary>Null unless the building waits for help.</summary>
    public SingleBuildingCollaborationData? GetCollaborationData(string a_UniqueID) =>
        CollaborationsData.GetValueOrDefault(a_UniqueID);

    /// <summary>Keeps an existing record. Returns false if the save has not loaded.</summary>
    public bool InitiateCollaborativeBuildEvent(GameEntity_Building a_Building)
    {
        if (!m_IsLoaded)
            return false;
        CollaborationsData.TryAdd(a_Building.EntityUniqueID, new(a_Building.EntityUniqueID));
        SaveData();
        a_Building.CheckForDisplayBubbleIcons();
        return true;
    }

    public void ResetCollaborationDataCooldownTimer(GameEntity_Building a_Building)
    {
        GetCollaborationData(a_Building.EntityUniqueID)?.LastRequestDateTime = ServerManager.GetEstimatedServerTimeNow();
        SaveData();
        a_Building.CheckForDisplayBubbleIcons();
    }

    public void AddCollaborationHelper(string a_UniqueID, string a_HelperUserName)
    {
        if (a_HelperUserName == "" || GetCollaborationData(a_UniqueID) is not { } record)
            return;
        if (record.Collaborators.Contains(a_HelperUserName))
            return;
        record.Collaborators.Add(a_HelperUserName);
        SaveData();
        GetBuilding(a_UniqueID)?.CheckForDisplayBubbleIcons();
    }

    public bool CanCompleteCollaborativeBuildEvent(GameEntity_Building a_Building) =>
        GetCollaborationData(a_Building.EntityUniqueID) is { } record
        && a_Building.UpgradeComponent.GetNextUpgrade()?.IsCollaborationRequirementMet(record) == true;

    /// <summary>Starts the construction. Returns false if helpers are still missing.</summary>
    public bool CompleteCollaborativeBuildEvent(GameEntity_Building a_Building, bool a_IgnoreChecks = false)
    {
        if (!a_IgnoreChecks && !CanCompleteCollaborativeBuildEvent(a_Building))
            return false;
        CollaborationsData.Remove(a_Building.EntityUniqueID);
        SaveData();
        a_Building.UpgradeComponent.StartUpgrade();
        return true;
    }
}
