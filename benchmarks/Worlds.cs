using System.Numerics;
using Pobbles.Gallery;

namespace Pobbles.Benchmarks;

/// <summary>Models, and an island with 60 buildings, 40 creatures and the HUD without a window.</summary>
static class Worlds
{
    static readonly string[] s_Buildings =
    [
        "Hut",
        "House",
        "Workshop",
        "Granary",
        "Stall",
        "Well",
        "Fountain",
        "Pine",
        "Crops",
        "Slab",
    ];
    static readonly string[] s_Creatures =
    [
        "Zippy",
        "Treeny",
        "Braver",
        "Blossom",
        "Dreamy",
        "Jolly",
        "Breezy",
        "Specky",
        "Smarty",
        "Glamy",
    ];

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            ("World: build a creature", () => $"{Build("Zippy"), 8:0.0} ms"),
            ("World: build a hut", () => $"{Build("Hut"), 8:0.0} ms"),
            ("World: build a hut, close up", () => $"{Build("Hut", ModelLibrary.CLOSE), 8:0.0} ms"),
            (
                "World: build the ground of an island",
                () => $"{Timing.Fastest(5, () => _ = new GroundMeshes(Island.All["StoneAge"])), 8:0} ms"
            ),
            ("World: without a window", Headless),
        ];

    static double Build(string a_Name, float a_Gap = ModelLibrary.USUAL) =>
        Timing.Fastest(9, () => ModelLibrary.Current.Build(a_Name, "StoneAge", 1, a_Gap));

    static string Headless()
    {
        const int MINUTE = 60 * 60;
        Fill();
        FrameLoop.Run(1);
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        double milliseconds = Timing.Fastest(
            1,
            () =>
            {
                for (int i = 0; i < MINUTE; i++)
                    FrameLoop.Step();
            }
        );
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Scenes.Clear();
        return $"{60_000 / milliseconds, 8:0} times as fast as real time, {bytes / MINUTE} bytes a frame";
    }

    static void Fill()
    {
        Exhibits.Open("UIScreen_Island");
        // The sample screen has a picture where the world would be.
        Scenes.Find("UIScreen_Island")!.Children[0].DestroyNow();
        Chance.Seed(1);
        Ground ground = new SceneObject("Ground").Add<Ground>();
        ground.Name = "StoneAge";
        for (int i = 0; i < 100; i++)
        {
            bool building = i < 60;
            Vector2 place = Vector2.Zero;
            for (int tries = 0; tries == 0 || tries < 400 && !ground.Buildable(place.X, place.Y, building ? 1 : .5f); tries++)
                place = new(Chance.Between(-24, 24), Chance.Between(-14, 16));
            SceneObject thing = new("Thing") { Position = ground.On(place.X, place.Y) };
            Model model = thing.Add<Model>();
            model.Name = building ? s_Buildings[i % 10] : s_Creatures[i % 10];
            if (!building && i % 2 == 0)
                thing.Get<Animator>()!.SetNumber("MovementSpeed", 1);
        }
        Camera camera = new SceneObject("Camera").Add<Camera>();
        camera.Owner.Position = new(0, 36, -63);
        camera.LookAt(Vector3.Zero);
    }
}
