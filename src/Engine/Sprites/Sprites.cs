using System.Collections.Concurrent;

namespace Pobbles.Engine;

/// <summary>The UI's SVG drawings, by path without the extension, such as "Icons/star".</summary>
public static class Sprites
{
    static readonly ConcurrentDictionary<string, string> s_Files = [];
    static readonly ConcurrentDictionary<string, Drawing> s_Drawings = [];

    /// <summary>The placeholder for missing drawings.</summary>
    static readonly Drawing s_Missing = new(
        """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><rect x="4" y="4" width="56" height="56" rx="14" fill="#D8D3E4"/></svg>"""
    );

    static Sprites() => AddFolder(Folders.BuiltIn + "/Sprites");

    public static IReadOnlyCollection<string> Names => [.. s_Files.Keys];

    public static bool Has(string a_Name) => s_Files.ContainsKey(a_Name);

    /// <summary>Registers the SVG files of a folder, if it exists.</summary>
    public static void AddFolder(string a_Folder)
    {
        if (!Directory.Exists(a_Folder))
            return;
        foreach (string file in Directory.EnumerateFiles(a_Folder, "*.svg", SearchOption.AllDirectories))
            s_Files[Path.GetRelativePath(a_Folder, file)[..^4].Replace('\\', '/')] = file;
    }

    /// <summary>
    /// Returns a drawing by name. A missing or unreadable one is logged once and replaced by a grey placeholder.
    /// </summary>
    public static Drawing Get(string a_Name) =>
        s_Drawings.TryGetValue(a_Name, out Drawing? known) ? known : s_Drawings.GetOrAdd(a_Name, Read);

    static Drawing Read(string a_Name)
    {
        if (!s_Files.TryGetValue(a_Name, out string? file))
        {
            Log.Error($"no sprite {a_Name}.svg{Guess.For(a_Name, s_Files.Keys)}");
            return s_Missing;
        }
        try
        {
            return new(File.ReadAllText(file));
        }
        catch (Exception e)
        {
            Log.Error($"{a_Name}.svg cannot be read: {e.Message}");
            return s_Missing;
        }
    }

    /// <summary>Parses all drawings in the background. The first SVG takes 180 ms, each later one up to 30 ms.</summary>
    public static Task ReadAhead() =>
        Task.Run(() =>
            Parallel.ForEach(
                s_Files.Keys,
                static a_Name =>
                {
                    Drawing drawing = Get(a_Name);
                    if (!drawing.Stretches)
                        drawing.Picture("");
                }
            )
        );
}
