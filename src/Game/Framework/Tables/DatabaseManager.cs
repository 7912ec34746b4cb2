namespace Pobbles.Game;

/// <summary>Waits for all design tables to load, and holds up <see cref="InitialisationManager"/> until they have.</summary>
public sealed class DatabaseManager : ObjectRegistrar<DatabaseManager, Component>
{
    static IEnumerable<IDesignTable> Tables => Scenes.FindAll<IDesignTable>();

    protected override void OnCreated()
    {
        base.OnCreated();
        OnInitialisationStart();
    }

    protected override void OnInitialisationComplete() => InitialisationManager.Instance?.Deregister(this);

    /// <summary>Loads the shipped copy of every table. The fallback when downloading takes too long.</summary>
    public void ImportFromLocalResource()
    {
        foreach (IDesignTable table in Tables)
            table.ImportCSVFromLocalResource();
    }

    /// <summary>Downloads the tables that fell back to their shipped copy. Does nothing while tables are still loading.</summary>
    public void ReloadAllDatabases()
    {
        if (!InitialisationComplete)
            return;
        foreach (IDesignTable table in Tables)
            table.ReloadRemoteDatabasesIfLoadedFromDefaultFile();
        if (!InitialisationComplete)
            OnInitialisationStart();
    }

    void OnInitialisationStart() => InitialisationManager.Instance?.Register(this);
}
