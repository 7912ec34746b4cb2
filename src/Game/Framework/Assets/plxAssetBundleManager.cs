namespace Pobbles.Game;

/// <summary>
/// Downloads asset bundles and adds them to <see cref="plxResources"/>. A callback runs once all of its bundles have either
/// loaded or failed.
/// </summary>
public sealed partial class plxAssetBundleManager : BehaviourSingletonPersistent<plxAssetBundleManager>
{
    internal const string FOLDER = "AssetBundles";

    readonly List<(IReadOnlyList<plxAssetBundleData> Required, Action<bool>? Callback)> m_AssetBundleLoadingCallbacks = [];
    plxAssetBundleInfo m_Catalogue = new();

    /// <summary>Raised when the manifest cannot be downloaded or parsed.</summary>
    public static event Action? OnAssetBundleManifestError;
    public static event Action<plxAssetBundleData>? OnAssetBundleDownloadError;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Catalogue = plxAssetBundleInfo.Load();
    }

    protected override void OnDestroyed()
    {
        foreach (plxAssetBundleData entry in m_Catalogue.AssetBundles)
        {
            if (entry.DownloadedAssetBundle != null)
            {
                plxResources.RemoveResourceAssetBundle(entry.DownloadedAssetBundle);
            }
        }
    }

    public IReadOnlyList<plxAssetBundleData> AssetBundlesRequiredForScene(string a_Scene) =>
        [.. m_Catalogue.AssetBundles.Where(a_Entry => a_Entry.IsNeededForScene(a_Scene))];

    public bool AreAllAssetBundlesLoadedForScene(string a_Scene) =>
        AssetBundlesRequiredForScene(a_Scene).All(a_Entry => a_Entry.DownloadedAssetBundle != null);

    // The Load methods return true if the callback was invoked immediately.

    public bool LoadAssetBundlesForScene(string a_Scene, Action<bool>? a_Callback) =>
        LoadAssetBundles(AssetBundlesRequiredForScene(a_Scene), a_Callback);

    public bool LoadAssetBundle(string a_Name, Action<bool>? a_Callback) => LoadAssetBundles([a_Name], a_Callback);

    public bool LoadAllAssetBundles(Action<bool>? a_Callback) => LoadAssetBundles(m_Catalogue.AssetBundles, a_Callback);

    /// <summary>The callback gets false if none of the names is in the catalogue.</summary>
    public bool LoadAssetBundles(IEnumerable<string> a_Names, Action<bool>? a_Callback)
    {
        plxAssetBundleData[] entries =
        [
            .. a_Names
                .Select(a_Name => m_Catalogue.AssetBundles.FirstOrDefault(a_Entry => a_Entry.BundleName == a_Name))
                .OfType<plxAssetBundleData>(),
        ];
        if (entries.Length > 0)
            return LoadAssetBundles(entries, a_Callback);
        a_Callback?.Invoke(false);
        return true;
    }

    public bool LoadAssetBundles(IReadOnlyList<plxAssetBundleData> a_Entries, Action<bool>? a_Callback)
    {
        if (a_Entries.All(a_Entry => a_Entry.IsDownloaded))
        {
            Log.Info("All bundles are already downloaded - hitting callback!");
            a_Callback?.Invoke(true);
            return true;
        }
        m_AssetBundleLoadingCallbacks.Add((a_Entries, a_Callback));
        foreach (plxAssetBundleData entry in a_Entries.Where(a_Entry => !a_Entry.IsBeingDownloaded))
        {
            entry.IsBeingDownloaded = true;
            StartRoutine(LoadBundle(entry));
        }
        return false;
    }

    /// <summary>
    /// The summed progress (0 to 1 each) and the number of active downloads, optionally only those that a scene needs.
    /// </summary>
    public (float ProgressComplete, int TotalAmount) AssetBundleLoadingProgress(string a_Scene = "")
    {
        WebRequest[] calls =
        [
            .. m_ActiveWWWCalls
                .Where(a_Call => a_Scene == "" || a_Call.Entry?.IsNeededForScene(a_Scene) == true)
                .Select(a_Call => a_Call.Request),
        ];
        return (calls.Sum(a_Call => a_Call.Progress), calls.Length);
    }

    void CheckCallbacks()
    {
        // Iterate backwards, because a callback may request more bundles and so append to the list.
        for (int i = m_AssetBundleLoadingCallbacks.Count - 1; i >= 0; i--)
        {
            (IReadOnlyList<plxAssetBundleData> required, Action<bool>? callback) = m_AssetBundleLoadingCallbacks[i];
            if (required.All(a_Entry => a_Entry.IsDownloaded))
            {
                m_AssetBundleLoadingCallbacks.RemoveAt(i);
                Log.Info("!!! Just finished loading all the asset bundles required! Hitting the callback now...");
                callback.Raise(true);
            }
        }
    }

    static plxAssetBundleManager() =>
        Statics.OnReset(() =>
        {
            OnAssetBundleManifestError = null;
            OnAssetBundleDownloadError = null;
        });
}
