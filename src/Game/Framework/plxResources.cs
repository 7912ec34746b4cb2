using System.Reflection;

namespace Pobbles.Game;

/// <summary>The shipped files by their paths without ending, such as "Databases/Quests".</summary>
public static class plxResources
{
    /// <summary>None when there is no such file.</summary>
    public static string? LoadText(string a_Path) => Find(a_Path) is { } file ? File.ReadAllText(file) : null;

    /// <summary>None when there is no such file.</summary>
    public static byte[]? LoadBytes(string a_Path) => Find(a_Path) is { } file ? File.ReadAllBytes(file) : null;

    /// <summary>The full path of a file; none when there is no such file.</summary>
    public static string? Find(string a_Path)
    {
        string folder = Path.GetFullPath(Path.Combine(Folders.Shipped, Path.GetDirectoryName(a_Path) ?? ""));
        string? file = (folder + "/").StartsWith(Folders.Shipped + "/", StringComparison.Ordinal) && Directory.Exists(folder)
            ? Directory.EnumerateFiles(folder).Order().FirstOrDefault(a_File => Path.GetFileNameWithoutExtension(a_File) == Path.GetFileName(a_Path))
            : null;
        if (file == null)
        {
            Log.Warning($"!!! Couldnt find the asset [{a_Path}] in resources.");
        }
        return file;
    }
}

/// <summary>Which build of the game this is.</summary>
public static class plxBuildInfo
{
    /// <summary>What players see: numbers with dots.</summary>
    public static string BundleVersion { get; } = typeof(plxBuildInfo).Assembly.GetName().Version!.ToString(3);

    /// <summary>With the mark of the source that it was built from.</summary>
    public static string FullBuildVersion { get; } =
        typeof(plxBuildInfo).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? BundleVersion;
}
