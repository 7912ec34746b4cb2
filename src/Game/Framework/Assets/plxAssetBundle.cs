namespace Pobbles.Game;

/// <summary>A catalogue entry for one bundle, with its download state.</summary>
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

    /// <summary>The path of the copy shipped with the game, which may not exist.</summary>
    public string LocalDiskFileLocation => $"{Folders.Shipped}/{plxAssetBundleManager.FOLDER}/{BundleName}";

    public string RemoteServerFileURL => plxBuildHelper.ExpandAddress(m_BundlePath) + BundleName;

    /// <summary>True once the bundle has been requested. It stays true afterwards.</summary>
    public bool IsBeingDownloaded { get; internal set; }
    public bool DownloadedWithError { get; internal set; }
    public plxAssetBundle? DownloadedAssetBundle { get; internal set; }

    /// <summary>True when loading has finished, successfully or not.</summary>
    public bool IsDownloaded => DownloadedWithError || DownloadedAssetBundle != null;

    public bool IsNeededForScene(string a_Scene) => m_RequiredForScenes.Contains(a_Scene);
}

/// <summary>The catalogue of downloadable bundles. Empty if the game has no catalogue file.</summary>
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

/// <summary>An unpacked bundle. Files are looked up by name, without folder or extension.</summary>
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

    /// <summary>Null if the bundle has no such file or it cannot be decoded as that type.</summary>
    public T? LoadAsset<T>(string a_Name)
        where T : class => Find(a_Name) is { } file ? plxResources.Read<T>(file) : null;

    internal string? Find(string a_Name) => m_Files.GetValueOrDefault(a_Name);
}
