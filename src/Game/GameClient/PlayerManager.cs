namespace Pobbles.Game;

/// <summary>
/// Base class for managers of one player's saved state. They are on or below the save manager's object, and a visited island
/// gets its own set.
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

    /// <summary>Loads now, or as soon as the save has loaded.</summary>
    protected virtual void LoadData() => m_SSDM.OrNone()?.FireOnDataLoadedOrNow(DoLoadData);

    /// <summary>Reads the manager's record from the save.</summary>
    protected abstract void DoLoadData();
}

/// <summary>Adds static accessors. Use it as <c>class CurrencyManager : PlayerManager&lt;CurrencyManager&gt;</c>.</summary>
public abstract class PlayerManager<T> : PlayerManager
    where T : PlayerManager<T>
{
    public static T? LocalPlayerInstance => ServerSaveDataManager.LocalPlayerInstance?.Manager<T>();

    /// <summary>The visited player's manager. Null on the player's own island.</summary>
    public static T? RemotePlayerInstance => ServerSaveDataManager.RemotePlayerInstance?.Manager<T>();

    /// <summary>The manager of the island being shown.</summary>
    public static T? CurrentPlayerInstance => RemotePlayerInstance ?? LocalPlayerInstance;
}
