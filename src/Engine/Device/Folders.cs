namespace Pobbles.Engine;

/// <summary>Where files lie. All paths use "/" and have none at the end.</summary>
public static class Folders
{
    static string? s_Own,
        s_Shipped,
        s_UserData,
        s_Temporary;

    /// <summary>The files that come with the game: the nearest folder "assets" beside or above the program.</summary>
    public static string Shipped
    {
        get => s_Shipped ??= Own;
        set => s_Shipped = Plain(value);
    }

    /// <summary>What the game keeps for its players.</summary>
    public static string UserData
    {
        get =>
            s_UserData ??= Made(
                Path.Combine(
                    Environment.GetFolderPath(
                        Environment.SpecialFolder.LocalApplicationData,
                        Environment.SpecialFolderOption.Create
                    ),
                    "Pobbles"
                )
            );
        set => (s_UserData, s_Temporary) = (Made(value), null);
    }

    /// <summary>What may be gone the next time.</summary>
    public static string Temporary
    {
        get => s_Temporary ??= Made(Path.Combine(UserData, "Temporary"));
        set => s_Temporary = Made(value);
    }

    /// <summary>The program's own assets, whatever a test has set in their place: the interface cannot do without them.</summary>
    internal static string Own => s_Own ??= FindShipped();

    static string FindShipped()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            if (Directory.Exists(Path.Combine(folder.FullName, "assets")))
                return Plain(Path.Combine(folder.FullName, "assets"));
        }

        throw new DirectoryNotFoundException($"The folder 'assets' is neither beside nor above {AppContext.BaseDirectory}.");
    }

    static string Made(string a_Path) => Plain(Directory.CreateDirectory(a_Path).FullName);

    static string Plain(string a_Path) => Path.GetFullPath(a_Path).Replace('\\', '/').TrimEnd('/');
}
