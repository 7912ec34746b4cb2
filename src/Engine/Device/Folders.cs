namespace Pobbles.Engine;

/// <summary>Where files lie. All paths use "/" and have none at the end.</summary>
public static class Folders
{
    static string? s_BuiltIn,
        s_Shipped,
        s_UserData,
        s_Temporary;

    /// <summary>The files that come with the game: the nearest folder "assets" beside or above the program.</summary>
    public static string Shipped
    {
        get => s_Shipped ??= BuiltIn;
        set => s_Shipped = Normalise(value);
    }

    /// <summary>What the game keeps for its players.</summary>
    public static string UserData
    {
        get =>
            s_UserData ??= EnsureExists(
                Path.Combine(
                    Environment.GetFolderPath(
                        Environment.SpecialFolder.LocalApplicationData,
                        Environment.SpecialFolderOption.Create
                    ),
                    "Pobbles"
                )
            );
        set => (s_UserData, s_Temporary) = (EnsureExists(value), null);
    }

    /// <summary>What may be gone the next time.</summary>
    public static string Temporary
    {
        get => s_Temporary ??= EnsureExists(Path.Combine(UserData, "Temporary"));
        set => s_Temporary = EnsureExists(value);
    }

    /// <summary>The program's own assets, whatever a test has set in their place: the interface cannot do without them.</summary>
    internal static string BuiltIn => s_BuiltIn ??= FindShipped();

    static string FindShipped()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            if (Directory.Exists(Path.Combine(folder.FullName, "assets")))
                return Normalise(Path.Combine(folder.FullName, "assets"));
        }

        throw new DirectoryNotFoundException($"The folder 'assets' is neither beside nor above {AppContext.BaseDirectory}.");
    }

    static string EnsureExists(string a_Path) => Normalise(Directory.CreateDirectory(a_Path).FullName);

    static string Normalise(string a_Path) => Path.GetFullPath(a_Path).Replace('\\', '/').TrimEnd('/');
}
