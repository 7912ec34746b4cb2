namespace Pobbles.Game;

/// <summary>Assigns IDs to buildings and creatures. Each type counts up from 1, and the counters are saved.</summary>
public sealed class IDManager : BehaviourSingleton<IDManager>
{
    ServerSaveDataManager? m_SSDM;
    EntityIDData? m_EntityIDData;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (ServerSaveDataManager.CurrentPlayerInstance is { } manager)
            SetServerSaveDataManager(manager);
        else
            Log.Error("Cannot init ID manager. SSDM is null!");
    }

    public void SetServerSaveDataManager(ServerSaveDataManager a_Manager)
    {
        m_SSDM = a_Manager;
        ReloadData();
    }

    public void ReloadData() => m_SSDM.OrNone()?.FireOnDataLoadedOrNow(() => m_EntityIDData = m_SSDM!.EntityIDsData);

    /// <summary>Returns the type's next ID, or -1 if the type is empty or the save has not loaded.</summary>
    public int AcquireID(string a_Kind)
    {
        if (string.IsNullOrEmpty(a_Kind) || m_EntityIDData == null)
            return -1;
        int id = m_EntityIDData.m_IDsDict[a_Kind] = m_EntityIDData.m_IDsDict.GetValueOrDefault(a_Kind) + 1;
        m_SSDM!.EntityIDsData = m_EntityIDData;
        return id;
    }

    public bool IsIDTracked(string a_Kind) => HighestIDAllocation(a_Kind) >= 0;

    /// <summary>Returns the last ID assigned for the type, or -1 if there is none.</summary>
    public int HighestIDAllocation(string a_Kind) =>
        !string.IsNullOrEmpty(a_Kind) && m_EntityIDData?.m_IDsDict.TryGetValue(a_Kind, out int id) == true ? id : -1;
}
