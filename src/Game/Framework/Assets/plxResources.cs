namespace Pobbles.Game;

/// <summary>
/// Finds the game's files by path without extension, such as "Databases/Quests". Files in loaded bundles take priority over
/// shipped files.
/// </summary>
public static class plxResources
{
    static readonly List<plxAssetBundle> s_ResourceAssetBundles = [];

    static readonly Dictionary<Type, Func<string, object?>> s_Readers = new()
    {
        [typeof(string)] = File.ReadAllText,
        [typeof(byte[])] = File.ReadAllBytes,
        [typeof(Texture)] = a_File => Texture.Decode(File.ReadAllBytes(a_File)),
    };

    public static event Action<plxAssetBundle>? OnResourcesAssetBundleAdded;

    public static void AddResourceAssetBundle(plxAssetBundle a_Bundle)
    {
        s_ResourceAssetBundles.Add(a_Bundle);
        OnResourcesAssetBundleAdded.Raise(a_Bundle);
    }

    public static void RemoveResourceAssetBundle(plxAssetBundle a_Bundle) => s_ResourceAssetBundles.Remove(a_Bundle);

    public static plxAssetBundle? GetAssetBundle(string a_Name) =>
        s_ResourceAssetBundles.Find(a_Bundle => a_Bundle.Name == a_Name);

    /// <summary>Loads a string, byte array or texture. Null if there is no such file.</summary>
    public static T? Load<T>(string a_Path)
        where T : class => Find(a_Path) is { } file ? Read<T>(file) : null;

    /// <summary>The full path of a file. Logs a warning and returns null if there is no such file.</summary>
    public static string? Find(string a_Path)
    {
        string? file = FindQuietly(a_Path);
        if (file == null)
        {
            Log.Warning(
                $"!!! Couldn't find the asset [{a_Path}] aka ({NameOf(a_Path)}) in any of the [{s_ResourceAssetBundles.Count}] asset bundles, or in resources."
            );
        }
        return file;
    }

    /// <summary>Checks for an optional file without logging a warning.</summary>
    public static bool Has(string a_Path) => FindQuietly(a_Path) != null;

    internal static T? Read<T>(string a_File)
        where T : class => (T?)s_Readers[typeof(T)](a_File);

    static string? FindQuietly(string a_Path)
    {
        string name = NameOf(a_Path);
        return s_ResourceAssetBundles.Select(a_Bundle => a_Bundle.Find(name)).FirstOrDefault(a_File => a_File != null)
            ?? FindShipped(a_Path);
    }

    /// <summary>Strips the folder, because bundles look files up by name only.</summary>
    static string NameOf(string a_Path) => a_Path[(a_Path.LastIndexOfAny(['/', '\\']) + 1)..];

    static string? FindShipped(string a_Path)
    {
        string folder = Path.GetFullPath(Path.Combine(Folders.Shipped, Path.GetDirectoryName(a_Path) ?? "")).Replace('\\', '/');
        bool isInsideShipped = (folder + "/").StartsWith(Folders.Shipped + "/", StringComparison.Ordinal);
        if (!isInsideShipped || !Directory.Exists(folder))
            return null;
        string name = Path.GetFileName(a_Path);
        return Directory
            .EnumerateFiles(folder)
            .Order()
            .FirstOrDefault(a_File => Path.GetFileNameWithoutExtension(a_File) == name);
    }

    static plxResources() =>
        Statics.OnReset(() =>
        {
            OnResourcesAssetBundleAdded = null;
            s_ResourceAssetBundles.Clear();
        });
}
