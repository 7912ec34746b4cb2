using System.Reflection;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>All that can be opened alone. Another kind of thing is one more entry in <see cref="s_Kinds"/>.</summary>
static class Exhibits
{
    sealed record Kind(string Name, Func<IEnumerable<string>> Names, Action<string> Open);

    static readonly Kind[] s_Kinds =
    [
        new("Scenes", () => Templates.SceneNames, a_Name => Scenes.Load(a_Name)),
        new("Messages", () => Messages.Names, Messages.Open),
        new("Entrance", () => Entrance.Names, Entrance.Open),
        new("Keyboards", () => Keyboards.Names, Keyboards.Open),
        new("Screens, popups, controls", () => Templates.Names.Order(StringComparer.Ordinal), OpenTemplate),
        new("Islands", () => WorldExhibits.Islands, WorldExhibits.OpenIsland),
        new("Islands of friends", () => Village.Names, Village.Open),
        new("Creatures that walk", () => Island.All.Keys.Select(i => "Walk" + i), Walker.Open),
        new("Creatures in motion", () => WorldExhibits.Movements, WorldExhibits.OpenMovement),
        new("Effects", () => WorldExhibits.EffectNames, WorldExhibits.OpenEffect),
        new(
            "The interface in the world, and the world over the interface",
            () => ["PageInTheWorld", "CreatureOverAPage"],
            a_Name =>
                (a_Name == "PageInTheWorld" ? (Action)WorldExhibits.OpenPageInTheWorld : WorldExhibits.OpenCreatureOverAPage)()
        ),
        new("Models", () => WorldExhibits.Models, WorldExhibits.OpenModel),
        new("Sounds and music", () => SoundPage.Names, SoundPage.Open),
    ];

    /// <summary>Makes the gallery's own pages and sample screens known.</summary>
    public static void AddAssets()
    {
        string folder = FindFolder();
        Templates.AddFolder(folder);
        Sprites.AddFolder(folder + "/Sprites");
    }

    public static IEnumerable<(string Kind, IEnumerable<string> Names)> All => s_Kinds.Select(k => (k.Name, k.Names()));

    public static bool Open(string a_Name)
    {
        if (UIManager.Instance == null)
            Templates.Make("ScreenBasics");
        Kind? kind = Array.Find(s_Kinds, k => k.Names().Contains(a_Name.Split(':')[0]));
        if (kind == null)
        {
            Console.Error.WriteLine(
                $"There is no '{a_Name}'{Guess.For(a_Name, s_Kinds.SelectMany(k => k.Names()))}. Without a name, the gallery says what there is."
            );
        }
        else
        {
            kind.Open(a_Name);
        }

        return kind != null;
    }

    /// <summary>What has a canvas of its own stands alone, and is opened when it knows how; the rest lies in the middle of one.</summary>
    static void OpenTemplate(string a_Name)
    {
        SceneObject canvas = new("Screen");
        canvas.Add<Canvas>();
        SceneObject made = UIManager.Instance!.Owner.Parent!.Find(a_Name) ?? Templates.Make(a_Name, canvas);
        if (made.Below<Canvas>(true) != null)
            made.SetParent(null);
        else if (made.Rect is { Place: { AnchorMin: var min, AnchorMax: var max } } rect && min == max)
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(.5f);
        foreach (Component component in made.Components)
        {
            Guard.Run(
                () =>
                    component
                        .GetType()
                        .GetMethod("Open", BindingFlags.Instance | BindingFlags.Public, [])
                        ?.Invoke(component, null),
                component
            );
        }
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
