namespace Pobbles.Game;

/// <summary>The barrier over the design tables. It counts as not ready itself while one of them is loading.</summary>
public sealed class DatabaseManager : ObjectRegistrar<DatabaseManager, Component>
{
    static IEnumerable<IDesignTable> Tables => Scenes.FindAll<IDesignTable>();

    protected override void OnCreated()
    {
        base.OnCreated();
        OnInitialisationStart();
    }

    protected override void OnInitialisationComplete() => InitialisationManager.Instance?.Deregister(this);

    /// <summary>Reads the shipped copy of every table, for whoever has waited long enough.</summary>
    public void ImportFromLocalResource()
    {
        foreach (IDesignTable table in Tables)
            table.ImportCSVFromLocalResource();
    }

    /// <summary>Asks for the content host's copies, where they are in use. Nothing happens while tables are still loading.</summary>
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
