using System.Collections;
using System.Globalization;

namespace Pobbles.Game;

/// <summary>Caches downloaded files, so that each version of a URL is fetched only once.</summary>
public static partial class ServerCaching
{
    const string FOLDER = "WWWCache/";
    const string INDEX = FOLDER + "CachingFile.txt";

    sealed record CachedFile(int Version, int Number);

    static readonly Dictionary<string, CachedFile> s_Files = [];
    static string s_IndexFile = "";

    /// <summary>
    /// Loads the cached file, or downloads it if no version at least this new is cached. A negative version is always
    /// downloaded. The callback is called once, even if the download fails.
    /// </summary>
    public static void WWWDownloadOrCache(
        string a_URL,
        int a_Version,
        Action<WebRequest, object?>? a_CompleteCallback,
        object? a_Context
    )
    {
        bool cached = a_Version >= 0 && WWWCachedVersionNumber(a_URL) >= a_Version && WWWHasCachedURL(a_URL);
        WebRequest request = cached ? WebRequest.OfFile(PathOf(s_Files[a_URL])) : WebRequest.Get(a_URL);
        StaticBehaviourEvents.Instance?.StartRoutine(WaitAndCallBack());

        IEnumerator WaitAndCallBack()
        {
            yield return request;
            // A full disk must not keep the file from the caller.
            if (request.Succeeded && !cached)
                Guard.Run(() => WWWCacheRawBytes(request.Bytes, a_URL, a_Version));
            a_CompleteCallback?.Invoke(request, a_Context);
        }
    }

    public static void WWWCacheRawBytes(byte[] a_Bytes, string a_URL, int a_Version)
    {
        ReadIndex();
        int number = s_Files.TryGetValue(a_URL, out CachedFile? known)
            ? known.Number
            : s_Files.Values.Select(a_File => a_File.Number).DefaultIfEmpty(int.MinValue).Max() + 1;
        s_Files[a_URL] = new CachedFile(a_Version, number);
        LocalStorage.SaveBytes(PathOf(s_Files[a_URL]), a_Bytes);
        WriteIndex();
    }

    public static bool WWWHasCachedURL(string a_URL)
    {
        ReadIndex();
        return s_Files.TryGetValue(a_URL, out CachedFile? file) && LocalStorage.HasFileAtPath(PathOf(file));
    }

    /// <summary>Returns the cached version, or -1 if the URL is not cached.</summary>
    public static int WWWCachedVersionNumber(string a_URL)
    {
        ReadIndex();
        return s_Files.TryGetValue(a_URL, out CachedFile? file) ? file.Version : -1;
    }

    public static void WWWRemoveCachedURL(string a_URL)
    {
        ReadIndex();
        if (!s_Files.Remove(a_URL, out CachedFile? file))
            return;
        LocalStorage.DeleteFileAtPath(PathOf(file));
        WriteIndex();
    }

    public static void WWWClearCache()
    {
        s_Files.Clear();
        LocalStorage.DeleteFolder(LocalStorage.GetFullPath(FOLDER));
    }

    static string PathOf(CachedFile a_File) =>
        LocalStorage.GetFullPath(FOLDER + a_File.Number.ToString(CultureInfo.InvariantCulture));

    // One line per URL: "url,version,file number". The URL itself may contain commas.
    static void WriteIndex() =>
        LocalStorage.SaveString(
            s_IndexFile,
            string.Concat(s_Files.Select(a_File => $"{a_File.Key},{a_File.Value.Version},{a_File.Value.Number}\n"))
        );

    static void ReadIndex()
    {
        if (s_IndexFile == LocalStorage.GetFullPath(INDEX))
            return;
        s_IndexFile = LocalStorage.GetFullPath(INDEX);
        s_Files.Clear();
        foreach (string line in LocalStorage.ReadString(s_IndexFile).Split('\n'))
        {
            int last = line.LastIndexOf(',');
            int middle = last > 0 ? line.LastIndexOf(',', last - 1) : -1;
            if (middle < 0)
                continue;
            if (
                int.TryParse(line.AsSpan(middle + 1, last - middle - 1), CultureInfo.InvariantCulture, out int version)
                && int.TryParse(line.AsSpan(last + 1), CultureInfo.InvariantCulture, out int number)
            )
            {
                s_Files[line[..middle]] = new CachedFile(version, number);
            }
            else
            {
                Log.Error($"Couldn't parse an integer from string [{line}] for Caching Version String.");
            }
        }
    }

    static ServerCaching() =>
        Statics.OnReset(() =>
        {
            s_IndexFile = "";
            s_Files.Clear();
        });
}
