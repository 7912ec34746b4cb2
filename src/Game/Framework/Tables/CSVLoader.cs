namespace Pobbles.Game;

/// <summary>A record of a design table.</summary>
public abstract class BaseDatabaseData(string a_ID)
{
    public readonly string m_ID = a_ID;
}

/// <summary>The non-generic view of a table that <see cref="DatabaseManager"/> uses.</summary>
public interface IDesignTable
{
    bool ImportCSVFromLocalResource();
    void ReloadRemoteDatabasesIfLoadedFromDefaultFile();
}

/// <summary>
/// Base class for a design table. Loads the CSV file named <see cref="DatabaseName"/> on its first frame and keeps the records by
/// id. Subclasses parse the rows.
/// </summary>
public abstract partial class CSVLoader<T_ThisType, T_SerialisedDataType> : BehaviourSingleton<T_ThisType>, IDesignTable
    where T_ThisType : CSVLoader<T_ThisType, T_SerialisedDataType>
    where T_SerialisedDataType : class
{
    bool m_LoadedFromDefaultDatabase;

    public event Action? m_Event_OnDatabaseLoaded;

    /// <summary>The name of the table and of its file.</summary>
    public abstract string DatabaseName { get; }

    /// <summary>Alternative sources for development and test builds. The loader does not read them.</summary>
    public virtual string DevUrl => "";

    /// <inheritdoc cref="DevUrl"/>
    public virtual string QAUrl => "";
    public virtual string Live_Url => Constants.DATABASE_URL + DatabaseName + Constants.DATABASE_FILE_EXTENSION;
    public string DownloadURL => Live_Url;
    public string FileVersion { get; set; } = "0.0";

    /// <summary>Empty while the table is not loaded.</summary>
    public Dictionary<string, T_SerialisedDataType> Data { get; private set; } = [];

    public bool LoadedFromDatabase => Data.Count > 0;

    string Prefix => $"[{Owner.Name}|{GetType().FullName}]";

    public T_SerialisedDataType? GetData(string a_ID) => Data.GetValueOrDefault(a_ID);

    /// <summary>Builds the records from the rows after the header.</summary>
    protected abstract Dictionary<string, T_SerialisedDataType> DeserialiseRows(IEnumerable<TableRow> a_Rows);

    protected override void OnFirstFrame()
    {
        if (Owner.Parent == null)
            Owner.KeepAcrossScenes = true;
        if (!LoadedFromDatabase)
            LoadDatabase();
    }

    public void LoadDatabase()
    {
        if (DatabaseManager.Instance is not { } manager)
        {
            Log.Warning($"{Prefix} No instance of DatabaseManager exists! Suspending load until one is created...");
            return;
        }

        manager.Register(this);
        if (!Constants.USE_LOCAL_DB)
        {
            StartRoutine(FetchAndLoadDataFromRemoteResource());
        }
        else if (ImportCSVFromLocalResource())
        {
            Delay.Frames(1, OnLoaded, this);
            Log.Info($"{Prefix} Successfully loaded in data from embedded CSV! Entry count: [{Data.Count}]");
        }
        else
        {
            Log.Error($"{Prefix} No data loaded!");
        }
    }

    /// <summary>Loads the shipped file. Returns false if there are no records.</summary>
    public bool ImportCSVFromLocalResource()
    {
        m_LoadedFromDefaultDatabase = true;
        string path = Constants.DATABASE_FOLDER + DatabaseName;
        if (plxResources.Load<string>(path) is { } text)
            Data = DeserialiseUsingCSVFileReader(text);
        else
            Log.Error($"{Prefix} No TextFile resource at directory [{path}]!");
        return LoadedFromDatabase;
    }

    // Not called for a table without records, which stays registered until start-up times out.
    void OnLoaded()
    {
        m_Event_OnDatabaseLoaded.Raise();
        DatabaseManager.Instance?.Deregister(this);
    }

    Dictionary<string, T_SerialisedDataType> DeserialiseUsingCSVFileReader(string a_Text)
    {
        List<TableRow> rows = [.. ReadRows(new CsvFileReader(new StringReader(a_Text)))];
        if (rows.Count == 0)
        {
            Log.Error($"{Prefix} CSV file appears to be empty!");
            return [];
        }
        try
        {
            return DeserialiseRows(rows.Skip(1));
        }
        catch (Exception error)
        {
            Log.Error($"{Prefix} Unable to read CSV! Error:\n{error.Message}");
            return [];
        }
    }

    IEnumerable<TableRow> ReadRows(CsvFileReader a_Reader)
    {
        List<string> cells = [];
        for (int line = 1; a_Reader.ReadRow(cells); line++)
        {
            TableRow row = new(DatabaseName, line, [.. cells]);
            if (a_Reader.LacksQuote)
                row.LogError(cells.Count - 1, "There is a quotation mark too few or too many.");
            yield return row;
        }
    }
}
