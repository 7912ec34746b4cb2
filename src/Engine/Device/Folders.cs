namespace Pobbles.Engine;

/// <summary>The game's folders. Paths use "/" as the separator and have no trailing slash.</summary>
public static class Folders
{
    static string? s_BuiltIn,
        s_Shipped,
        s_UserData,
        s_Temporary;

    /// <summary>The shipped assets: by default the nearest "assets" folder beside or above the executable.</summary>
    public static string Shipped
    {
        get => s_Shipped ??= BuiltIn;
        set => s_Shipped = Normalise(value);
    }

    /// <summary>The folder for saved games and preferences.</summary>
    public static string UserData
    {
        get =>
            s_UserData ??= EnsureExists(
                Path.Combine(
                    Environment.GetFolderPath(
                        Environment.SpecialFolder.LocalApplicationData,
                        Environment.SpecialFolderOption.DoNotVerify
                    ),
                    "Pobbles"
                )
            );
        set
        {
            s_UserData = EnsureExists(value);
            s_Temporary = null;
        }
    }

    /// <summary>The folder for files that need not survive until the next run.</summary>
    public static string Temporary
    {
        get => s_Temporary ??= EnsureExists(Path.Combine(UserData, "Temporary"));
        set => s_Temporary = EnsureExists(value);
    }

    /// <summary>
    /// The real assets folder, even if a test overrides <see cref="Shipped"/>. Whatever is loaded once per process uses it.
    /// </summary>
    public static string BuiltIn => s_BuiltIn ??= FindShipped();

    static string FindShipped()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            if (Directory.Exists(Path.Combine(folder.FullName, "assets")))
                return Normalise(Path.Combine(folder.FullName, "assets"));
        }

        throw new DirectoryNotFoundException(
            $"The folder 'assets' is missing in {AppContext.BaseDirectory}. If the program came in a ZIP, please unpack all of it."
        );
    }

    /// <summary>Creates the folder. If that fails, so does the first use of it, which can tell the player why.</summary>
    static string EnsureExists(string a_Path)
    {
        try
        {
            Directory.CreateDirectory(a_Path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The folder {a_Path} cannot be created: {error.Message}");
        }
        return Normalise(a_Path);
    }

    static string Normalise(string a_Path) => Path.GetFullPath(a_Path).Replace('\\', '/').TrimEnd('/');
}
