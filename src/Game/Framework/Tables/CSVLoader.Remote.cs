/*
 * Downloads a table's CSV in a routine that LoadDatabase starts, and falls back to the shipped
 * copy when that yields no records. Either way OnLoaded then raises the loaded event and
 * deregisters the table from DatabaseManager.
 */
using System.Collections;

namespace Pobbles.Game;

public abstract partial class CSVLoader<T_ThisType, T_SerialisedDataType>
{
    /// <summary>Downloads the table again if remote tables are enabled but the shipped copy was loaded.</summary>
    public void ReloadRemoteDatabasesIfLoadedFromDefaultFile()
    {
        if (!Constants.USE_LOCAL_DB && m_LoadedFromDefaultDatabase)
        {
            // Until the new load ends, GetData returns null for every id.
            Data = [];
            LoadDatabase();
        }
    }

    IEnumerator FetchAndLoadDataFromRemoteResource()
    {
        // The timestamp bypasses HTTP caches.
        string address = $"{DownloadURL}?p={Clock.LocalTime.Ticks}";
        Log.Info($"{Prefix} Fetching database from URL [{address}]...");
        WebRequest request = WebRequest.Get(address);
        yield return request;

        if (request.Succeeded)
        {
            // Unreadable or empty text gives an empty dictionary, not an exception, so the record
            // count tells whether parsing worked.
            Data = DeserialiseUsingCSVFileReader(request.Text);
            if (LoadedFromDatabase)
                Log.Info($"{Prefix} Successfully loaded in data from the content host! Entry count: [{Data.Count}]");
            else
                Log.Error($"{Prefix} Could not load database data from the content host. Will instead load from the local one!");
        }
        else
        {
            Log.Error(
                $"{Prefix} Error downloading CSV file, loading from local instead. URL was [{address}]\nError: [{request.Error}]"
            );
        }

        // A failed request leaves Data untouched, so records that DatabaseManager imported during
        // the download are kept and the shipped file is not read again.
        if (LoadedFromDatabase || ImportCSVFromLocalResource())
            OnLoaded();
        else
            Log.Error($"{Prefix} No data loaded!");
    }
}
