using System.Collections;
using System.Security.Cryptography;

namespace Pobbles.Game;

public sealed partial class plxAssetBundleManager
{
    const string MANIFEST = "AssetBundleManifest.json";
    const float DOWNLOAD_TIMEOUT_SECONDS = 300;

    readonly List<(WebRequest Request, plxAssetBundleData? Entry)> m_ActiveWWWCalls = [];
    Routine? m_ManifestRoutine;

    /// <summary>
    /// The SHA-256 digest of each bundle on the content host, by name. Null until the manifest has been downloaded.
    /// </summary>
    public IReadOnlyDictionary<string, string>? ServerAssetBundleManifest { get; private set; }

    /// <summary>The cached manifest of an earlier run, loaded if the download fails.</summary>
    public IReadOnlyDictionary<string, string> LocalAssetBundleManifest { get; private set; } = new Dictionary<string, string>();

    /// <summary>Stays true once the download has started, because the manifest is fetched only once per run.</summary>
    public bool IsLoadingAssetBundleManifest => m_ManifestRoutine != null;
    public bool HasFinishedLoadingAssetBundleManifest => m_ManifestRoutine is { Running: false };
    public bool GotErrorLoadingAssetBundleManifest => HasFinishedLoadingAssetBundleManifest && ServerAssetBundleManifest == null;

    static string CachePath(string a_Name) => LocalStorage.GetFullPath($"{FOLDER}/{a_Name}");

    /// <summary>
    /// Uses the cached or shipped copy if its digest matches the host's manifest, otherwise downloads and verifies the bundle. If
    /// the host is unreachable, falls back to the cached or shipped copy.
    /// </summary>
    IEnumerator LoadBundle(plxAssetBundleData a_Entry)
    {
        Log.Info($"!!! Going to get asset bundle [{a_Entry.BundleID}] - [{a_Entry.BundleName}]...");
        yield return m_ManifestRoutine ??= StartRoutine(LoadManifest());
        string? expected = ServerAssetBundleManifest?.GetValueOrDefault(a_Entry.BundleName);
        byte[]? package = null;
        yield return RunInBackground(() => package = ReadFromDevice(a_Entry, expected));
        if (package == null && expected != null)
        {
            WebRequest request = WebRequest.Get(a_Entry.RemoteServerFileURL, DOWNLOAD_TIMEOUT_SECONDS);
            yield return Call(request, a_Entry);
            string? error = request.Error;
            if (error == null && DigestOf(request.Bytes) != expected)
                error = "The download's digest does not match the manifest.";
            if (error == null)
            {
                Log.Info(
                    $"!!! SUCCESS! Finished download asset bundle [{a_Entry.BundleID}] - [{a_Entry.BundleName}] from url [{a_Entry.RemoteServerFileURL}]!"
                );
                package = request.Bytes;
                // If caching fails (a full disk, say), the bundle is downloaded again in the next run.
                Guard.Run(() => LocalStorage.SaveBytes(CachePath(a_Entry.BundleName), package), this);
            }
            else
            {
                Log.Error(
                    $"!!! Error downloading asset bundle [{a_Entry.BundleID}] - [{a_Entry.BundleName}] from url [{a_Entry.RemoteServerFileURL}]! Error was:\n{error}"
                );
            }
        }
        if (package != null)
        {
            yield return RunInBackground(() => a_Entry.DownloadedAssetBundle = Unpack(a_Entry.BundleName, package));
        }
        Finish(a_Entry);
    }

    void Finish(plxAssetBundleData a_Entry)
    {
        if (a_Entry.DownloadedAssetBundle is { } bundle)
        {
            Log.Info($"!!! Finished loading asset bundle [{a_Entry.BundleName}].");
            // Register the bundle's sprites, templates and scenes, so that they can be loaded by name.
            Guard.Run(() => Sprites.AddFolder(FolderOf(a_Entry.BundleName) + "/Sprites"), this);
            Guard.Run(() => Templates.AddFolder(FolderOf(a_Entry.BundleName)), this);
            plxResources.AddResourceAssetBundle(bundle);
        }
        else
        {
            Log.Error($"!!! Failure! There is no asset bundle [{a_Entry.BundleName}]!");
            a_Entry.DownloadedWithError = true;
            OnAssetBundleDownloadError.Raise(a_Entry);
        }
        CheckCallbacks();
    }

    IEnumerator LoadManifest()
    {
        string url = m_Catalogue.AssetBundleManifestURL;
        Log.Info($"Downloading Asset Bundle Manifest from [{url}]...");
        WebRequest request = WebRequest.Get(url);
        yield return Call(request, null);
        ServerAssetBundleManifest = request.Succeeded ? ReadManifest(request.Text) : null;
        if (ServerAssetBundleManifest != null)
        {
            Log.Info("Got Asset Bundle Manifest!");
            Guard.Run(() => LocalStorage.SaveBytes(CachePath(MANIFEST), request.Bytes), this);
            yield break;
        }
        Log.Error($"Got error downloading manifest from [{url}]. Error was [{request.Error ?? "it cannot be read"}].");
        LocalAssetBundleManifest = ReadManifest(LocalStorage.ReadString(CachePath(MANIFEST))) ?? LocalAssetBundleManifest;
        OnAssetBundleManifestError.Raise();
    }

    IEnumerator Call(WebRequest a_Request, plxAssetBundleData? a_Entry)
    {
        m_ActiveWWWCalls.Add((a_Request, a_Entry));
        yield return a_Request;
        m_ActiveWWWCalls.Remove((a_Request, a_Entry));
    }

    byte[]? ReadFromDevice(plxAssetBundleData a_Entry, string? a_Expected)
    {
        byte[] cached = LocalStorage.ReadBytes(CachePath(a_Entry.BundleName));
        if (
            cached.Length > 0
            && DigestOf(cached) == (a_Expected ?? LocalAssetBundleManifest.GetValueOrDefault(a_Entry.BundleName))
        )
        {
            return cached;
        }
        byte[] shipped = LocalStorage.ReadBytes(a_Entry.LocalDiskFileLocation);
        return shipped.Length > 0 && (a_Expected == null || DigestOf(shipped) == a_Expected) ? shipped : null;
    }

    static Dictionary<string, string>? ReadManifest(string a_Text) =>
        (a_Text.FromJSON() as Dictionary<string, object?>)
            ?.Where(a_Pair => a_Pair.Value is string)
            .ToDictionary(a_Pair => a_Pair.Key, a_Pair => (string)a_Pair.Value!);

    static string DigestOf(byte[] a_Package) => Convert.ToHexString(SHA256.HashData(a_Package));

    static string FolderOf(string a_Name) => $"{Folders.Temporary}/{FOLDER}/{a_Name}";

    static plxAssetBundle Unpack(string a_Name, byte[] a_Package)
    {
        ZipPackage.UnZipToFolder(a_Package, FolderOf(a_Name));
        return new plxAssetBundle(a_Name, FolderOf(a_Name));
    }

    /// <summary>Runs work on a background thread and returns something that a routine can yield. Exceptions are logged.</summary>
    static IWait RunInBackground(Action a_Work)
    {
        bool isDone = false;
        MainThread.RunInBackground(() =>
        {
            Guard.Run(a_Work);
            MainThread.Post(() => isDone = true);
            return Task.CompletedTask;
        });
        return Wait.Until(() => isDone);
    }
}
