namespace Pobbles.Game;

/// <summary>Base class for a scene's manager of one save section. It binds to the save of the island being shown.</summary>
/// <param name="a_Subject">What it manages, for the log.</param>
public abstract class IslandManager<T>(string a_Subject) : BehaviourSingleton<T>
    where T : IslandManager<T>
{
    protected ServerSaveDataManager? m_SSDM;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (ServerSaveDataManager.CurrentPlayerInstance is { } save)
            SetServerSaveDataManager(save);
        else
            Log.Error($"Cannot init {a_Subject} manager. SSDM is null!");
    }

    public void SetServerSaveDataManager(ServerSaveDataManager a_Manager)
    {
        m_SSDM = a_Manager;
        LoadData();
    }

    /// <summary>Loads now, or as soon as the save has loaded.</summary>
    public void LoadData()
    {
        if (!m_SSDM.IsAlive())
            Log.Error($"[{Owner.Name}] SSDM is null, cannot load {a_Subject.ToLowerInvariant()} data!");
        WhenLoaded(() => DoLoadData(m_SSDM!));
    }

    public void ReloadData() => LoadData();

    /// <summary>Reads the manager's record from the save.</summary>
    protected abstract void DoLoadData(ServerSaveDataManager a_Save);

    /// <summary>Runs the action once the save has loaded, unless the scene has ended by then.</summary>
    protected void WhenLoaded(Action a_Action) =>
        m_SSDM
            .OrNone()
            ?.FireOnDataLoadedOrNow(() =>
            {
                if (this.IsAlive())
                    a_Action();
            });
}
