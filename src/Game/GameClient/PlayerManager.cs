namespace Pobbles.Game;

/// <summary>
/// A manager of one player's saved state. It lies on or below the save manager's object; a visited island gets one of its own.
/// </summary>
public abstract class PlayerManager : Component
{
    protected ServerSaveDataManager? m_SSDM;

    /// <summary>Binds the manager to a player's save and loads from it.</summary>
    public virtual void SetServerSaveDataManager(ServerSaveDataManager a_Manager)
    {
        m_SSDM = a_Manager;
        LoadData();
    }

    public void ReloadData() => LoadData();

    /// <summary>Loads now, or as soon as the save has arrived.</summary>
    protected virtual void LoadData() => m_SSDM.OrNone()?.FireOnDataLoadedOrNow(DoLoadData);

    /// <summary>Takes the manager's record from the save.</summary>
    protected abstract void DoLoadData();
}

/// <summary>The same with the ways to find it: <c>class CurrencyManager : PlayerManager&lt;CurrencyManager&gt;</c>.</summary>
public abstract class PlayerManager<T> : PlayerManager
    where T : PlayerManager<T>
{
    public static T? LocalPlayerInstance => ServerSaveDataManager.LocalPlayerInstance?.Manager<T>();

    /// <summary>The visited player's; none while the own island is shown.</summary>
    public static T? RemotePlayerInstance => ServerSaveDataManager.RemotePlayerInstance?.Manager<T>();

    /// <summary>That of the island that is shown.</summary>
    public static T? CurrentPlayerInstance => RemotePlayerInstance ?? LocalPlayerInstance;
}
