namespace Pobbles.Game;

/// <summary>Gives out the numbers of buildings and creatures: for each kind 1, 2, 3 and so on, for as long as the island lives.</summary>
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

    /// <summary>The next number of the kind; -1 without a kind, and before the island is there.</summary>
    public int AcquireID(string a_Kind)
    {
        if (string.IsNullOrEmpty(a_Kind) || m_EntityIDData == null)
            return -1;
        int id = m_EntityIDData.m_IDsDict[a_Kind] = m_EntityIDData.m_IDsDict.GetValueOrDefault(a_Kind) + 1;
        m_SSDM!.EntityIDsData = m_EntityIDData;
        return id;
    }

    public bool IsIDTracked(string a_Kind) => HighestIDAllocation(a_Kind) >= 0;

    /// <summary>The last number given to the kind; -1 when there was none.</summary>
    public int HighestIDAllocation(string a_Kind) =>
        !string.IsNullOrEmpty(a_Kind) && m_EntityIDData?.m_IDsDict.TryGetValue(a_Kind, out int id) == true ? id : -1;
}
