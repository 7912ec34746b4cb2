using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Finds the exhibits of this project and opens them by name.</summary>
static class Exhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        .. typeof(Exhibit)
            .Assembly.GetTypes()
            .Where(a_Type => a_Type.IsSubclassOf(typeof(Exhibit)) && !a_Type.IsAbstract)
            .Select(a_Type => (Exhibit)Activator.CreateInstance(a_Type)!)
            .OrderBy(a_Exhibit => a_Exhibit.Order)
            .ThenBy(a_Exhibit => a_Exhibit.GetType().Name, StringComparer.Ordinal),
    ];

    /// <summary>Registers the gallery's own templates.</summary>
    public static void AddAssets()
    {
        Templates.AddFolder(FindFolder());
    }

    /// <summary>Whatever follows a colon in the name is an argument for the exhibit, as in Hut:3.</summary>
    public static void Open(string a_Name)
    {
        Exhibit? exhibit = All.FirstOrDefault(a_Exhibit => a_Exhibit.Names.Contains(a_Name.Split(':')[0]));
        if (exhibit == null)
        {
            string guess = Guess.For(a_Name, All.SelectMany(a_Exhibit => a_Exhibit.Names));
            throw new ExhibitException($"There is no '{a_Name}'{guess}. Run the gallery without a name for a list.");
        }
        // The real game's scenes bring their own.
        if (exhibit is not GameExhibit && UIManager.Instance == null)
            Templates.Make("ScreenBasics");
        exhibit.Open(a_Name);
    }

    static string FindFolder()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            if (Directory.Exists(folder.FullName + "/tests/Gallery/Assets"))
                return folder.FullName + "/tests/Gallery/Assets";
        }

        throw new DirectoryNotFoundException("The gallery runs where its sources are.");
    }
}
