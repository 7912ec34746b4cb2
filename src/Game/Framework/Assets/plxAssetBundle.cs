namespace Pobbles.Game;

/// <summary>One bundle of the catalogue, and what became of it in this run.</summary>
[PLXSerializableClass]
public sealed class plxAssetBundleData
{
    [PLXSerializable(ShortName = "id")]
    int m_BundleID = -1;

    [PLXSerializable(ShortName = "name")]
    string m_BundleName = "";

    [PLXSerializable(ShortName = "path")]
    string m_BundlePath = "";

    [PLXSerializable(ShortName = "scenes")]
    string[] m_RequiredForScenes = [];

    public int BundleID => m_BundleID;
    public string BundleName => m_BundleName;

    /// <summary>Where it lies among the shipped files, if it is one of them.</summary>
    public string LocalDiskFileLocation => $"{Folders.Shipped}/{plxAssetBundleManager.FOLDER}/{BundleName}";

    public string RemoteServerFileURL => plxBuildHelper.ExpandAddress(m_BundlePath) + BundleName;

    /// <summary>Somebody has asked for it.</summary>
    public bool IsBeingDownloaded { get; internal set; }
    public bool DownloadedWithError { get; internal set; }
    public plxAssetBundle? DownloadedAssetBundle { get; internal set; }

    /// <summary>There is nothing left to wait for, also when it failed.</summary>
    public bool IsDownloaded => DownloadedWithError || DownloadedAssetBundle != null;

    public bool IsNeededForScene(string a_Scene) => m_RequiredForScenes.Contains(a_Scene);
}

/// <summary>The catalogue of what is delivered beside the game. A game without the file has everything in it.</summary>
[PLXSerializableClass]
public sealed class plxAssetBundleInfo
{
    [PLXSerializable(ShortName = "manifest")]
    string m_AssetBundleManifestURL = "";

    [PLXSerializable(ShortName = "bundles")]
    plxAssetBundleData[] m_AssetBundles = [];

    public string AssetBundleManifestURL => plxBuildHelper.ExpandAddress(m_AssetBundleManifestURL);
    public IReadOnlyList<plxAssetBundleData> AssetBundles => m_AssetBundles;

    internal static plxAssetBundleInfo Load()
    {
        plxAssetBundleInfo info = new();
        if (plxResources.Has(nameof(plxAssetBundleInfo)))
        {
            MiniJSON.jsonDecodeClass(plxResources.Load<string>(nameof(plxAssetBundleInfo)), info);
        }
        return info;
    }
}

/// <summary>The files of a bundle, known by their names without folder and ending.</summary>
public sealed class plxAssetBundle
{
    readonly Dictionary<string, string> m_Files = [];

    internal plxAssetBundle(string a_Name, string a_Folder)
    {
        Name = a_Name;
        foreach (
            string file in Directory.EnumerateFiles(a_Folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
        )
        {
            m_Files.TryAdd(Path.GetFileNameWithoutExtension(file), file.Replace('\\', '/'));
        }
    }

    public string Name { get; }

    public string[] GetAllAssetNames() => [.. m_Files.Keys];

    public bool Contains(string a_Name) => m_Files.ContainsKey(a_Name);

    /// <summary>None when the bundle has no such file, or it is of another kind.</summary>
    public T? LoadAsset<T>(string a_Name)
        where T : class => Find(a_Name) is { } file ? plxResources.Read<T>(file) : null;

    internal string? Find(string a_Name) => m_Files.GetValueOrDefault(a_Name);
}
