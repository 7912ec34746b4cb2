/*
 * Sets up the gallery's scenes in the world, from single models to whole islands. The name lists
 * put a prefix before each known entry, and the matching Open method cuts it off again to find the
 * entry. The Open methods place their objects and usually end with Look, which does nothing while
 * a main camera exists, so the first call decides the view. OpenGround also serves exhibits that
 * put their own things on an island.
 */
using System.Numerics;

namespace Pobbles.Gallery;

/// <summary>Models, animated creatures, islands and effects. BronzeAge.Hut selects an era's variant, and Hut:3 a level.</summary>
static class WorldExhibits
{
    const float TILT = 30;

    public static IEnumerable<string> Models => ModelLibrary.Current.Names.Order(StringComparer.Ordinal);
    public static IEnumerable<string> Movements => Motions.For(["Pobble"])!.All.Select(m => "Move" + m.Name);
    public static IEnumerable<string> Islands => Island.All.Keys.Select(i => "Island" + i);
    public static IEnumerable<string> EffectNames => Effects.All.Keys.Select(e => "Effect" + e);

    public static void OpenModel(string a_Name)
    {
        // "BronzeAge.Hut:3" splits into the level 3 and the name "BronzeAge.Hut", then into the
        // era and "Hut". A name with no dot, or with more than one, stays whole and leaves the
        // palette alone.
        string[] words = a_Name.Split(':');
        string name = words[0];
        if (name.Split('.') is [var era, var plain])
        {
            // The palette is static, so it stays in force after this exhibit, and Look takes the
            // background colour from it.
            Model.CommonPalette = era;
            name = plain;
        }
        Model model = new SceneObject(a_Name).Add<Model>();
        if (words.Length > 1)
            model.Level = int.Parse(words[1]);
        model.Name = name;
        // Without a shape there is nothing to measure, so no camera is placed either.
        if (model.Shape is not { } shape)
            return;
        if (shape.Walks)
            Turn(model.Owner, 180);
        // The height counts in full and the larger ground extent by .7. A model 2 high, 4 wide and
        // 1 deep has size 2.8 and gets a view 8.96 units wide.
        float size = MathF.Max(shape.High.Y, MathF.Max(shape.High.X - shape.Low.X, shape.High.Z - shape.Low.Z) * .7f);
        Look(new(0, shape.High.Y * .45f, 0), size * 3.2f);
    }

    /// <summary>The ten creatures, each at a later point of the same motion.</summary>
    public static void OpenMovement(string a_Name)
    {
        string[] creatures = ["Zippy", "Treeny", "Braver", "Blossom", "Dreamy", "Jolly", "Breezy", "Specky", "Smarty", "Glamy"];
        for (int i = 0; i < creatures.Length; i++)
        {
            // Two rows of five, with X from -7.2 to 7.2. Creature 7 stands at X 0 in the row at Z
            // -3, the one nearer to the camera.
            SceneObject creature = new(creatures[i]) { Position = new((i % 5 - 2) * 3.6f, 0, i < 5 ? 3 : -3) };
            Turn(creature, 180);
            creature.Add<Model>().Name = creatures[i];
            // No animator is added here, so one has to come with the named model.
            Animator animator = creature.Get<Animator>()!;
            // The starts lie 5 frames apart, from 1 to 46, so a single moment shows ten stages of
            // the motion.
            Delay.Frames(1 + i * 5, () => animator.Trigger(a_Name["Move".Length..]));
        }
        Look(new(0, 1, 0), 20);
    }

    /// <summary>An island as a new player finds it, with all its obstacles.</summary>
    public static void OpenIsland(string a_Name)
    {
        Ground ground = OpenGround(a_Name["Island".Length..]);
        foreach (ObstacleSite site in ground.Island!.Obstacles)
        {
            SceneObject obstacle = new(site.ID) { Position = ground.On(site.Place.X, site.Place.Y) };
            obstacle.Add<Model>().Name = site.Model;
        }
    }

    /// <summary>An island without obstacles, and a camera that shows all of it.</summary>
    public static Ground OpenGround(string a_Island)
    {
        Ground ground = Ground.Current ?? new SceneObject("Ground").Add<Ground>();
        // The name selects the island, so it is set before Island is read. A ground that already
        // exists is renamed, not doubled.
        ground.Name = a_Island;
        Contour coast = ground.Island!.Coast;
        // A coast 60 units wide gets a view of 68.4 units, and one of 50 gets the minimum of 58.
        Look(new(0, 0, -1.5f), MathF.Max(58, (coast.Max.X - coast.Min.X) * 1.14f));
        return ground;
    }

    public static void OpenEffect(string a_Name)
    {
        new SceneObject("Zippy").Add<Model>().Name = "Zippy";
        Turn(Scenes.Find("Zippy")!, 180);
        // Plays the effect and books its own next call, so the effect repeats every 2.5 seconds.
        void Again()
        {
            Particles.Once(a_Name["Effect".Length..], Vector3.Zero);
            Delay.Seconds(2.5f, Again);
        }
        Again();
        Look(new(0, 1.5f, 0), 14);
    }

    /// <summary>An interface page on a board in the world, with one creature in front and one behind.</summary>
    public static void OpenPageInTheWorld()
    {
        SceneObject page = Templates.Make("ControlsPage");
        WorldImage board = new SceneObject("Board") { Position = new(0, 3, 0) }.Add<WorldImage>();
        board.Area = new(7.1f, 4);
        board.Texture = Interface.Picture(page.Rect!);
        // The picture is drawn from the live page, so the page may only go afterwards.
        page.Destroy();
        Turn(board.Owner, 160);
        foreach ((string? name, float x, float z) in new[] { ("Zippy", -2f, -2f), ("Braver", 3.5f, 1f) })
        {
            SceneObject creature = new(name) { Position = new(x, 0, z) };
            Turn(creature, 180);
            creature.Add<Model>().Name = name;
        }
        Look(new(0, 2, 0), 14);
    }

    /// <summary>A creature that a second camera draws over an interface page, in a part of the window.</summary>
    public static void OpenCreatureOverAPage()
    {
        Exhibits.Open("ButtonsPage");
        // The layer of its own lets the second camera pick out this creature, which stands 100
        // units below the rest of the world.
        SceneObject creature = new("Jolly") { Layer = "Portrait", Position = new(0, -100, 0) };
        Turn(creature, 180);
        creature.Add<Model>().Name = "Jolly";
        Camera camera = new SceneObject("PortraitCamera").Add<Camera>();
        camera.Layers = creature.Layer;
        camera.Order = 100;
        // From about 18 units away, a field of 10 degrees covers roughly 3.2 units of height.
        camera.FieldOfView = 10;
        camera.Viewport = new(.6f, .1f, .3f, .6f);
        camera.Owner.Position = creature.Position + new Vector3(0, 2.5f, -18);
        camera.LookAt(creature.Position + Vector3.UnitY);
    }

    public static void Turn(SceneObject a_Object, float a_Degrees) =>
        a_Object.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, a_Degrees * MathF.PI / 180);

    /// <summary>A camera whose view is the given number of units wide.</summary>
    public static void Look(Vector3 a_At, float a_Wide, float? a_FieldOfView = null)
    {
        if (Camera.Main != null)
            return;
        Camera camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = a_FieldOfView ?? camera.FieldOfView;
        Vector3 ground = ModelLibrary.Current.Palettes[Model.CommonPalette].Colour("Ground") * 255;
        camera.Background = new((byte)ground.X, (byte)ground.Y, (byte)ground.Z);
        // The width becomes a height through the aspect, and half the field of view gives the
        // distance. A width of 20 at aspect 2 and 90 degrees gives 10 / (2 * 1) = 5.
        float distance = a_Wide / camera.Aspect / (2 * MathF.Tan(camera.FieldOfView * MathF.PI / 360)),
            tilt = TILT * MathF.PI / 180;
        // Sine and cosine keep the camera at exactly that distance: at 10 units it stands 5 up and
        // 8.66 back, on the negative Z side.
        camera.Owner.Position = a_At + new Vector3(0, MathF.Sin(tilt), -MathF.Cos(tilt)) * distance;
        camera.LookAt(a_At);
    }
}
