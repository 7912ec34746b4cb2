/*
 * Checks how model texts become shapes, how shown models are aimed, hit and culled, and how a
 * trail follows its object. Build writes a text into the user folder and loads a library from
 * there, so a test can define its own models. Show instead puts a model into the scene by name,
 * looked up among the models already known.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class ModelTests : EngineTest
{
    const string MILL = """
        Mill size 2
          drum Sand 1 3
          sails: box Wood .3 2 .1 at 0 1.5 1.1
          sails: turns z 8 at 0 2 1
          smoke .5 at 0 3 1 from 2
        Farm
          box Wood 1 1 1
          use Mill at 10 0 0 turn 0 90 0 size .5

        """;

    static Shape Build(string a_Text, string a_Name, int a_Level = 1)
    {
        // Models lies inside assets, and the "/.." below leads back to assets, where the library
        // expects the colours.
        string folder = Directory.CreateDirectory(Path.Combine(Folders.UserData, "assets/Models")).FullName;
        // Overwriting is needed because one test builds twice in the same folder.
        File.Copy(Folders.Shipped + "/Colours.txt", folder + "/../Colours.txt", true);
        File.WriteAllText(folder + "/Test.txt", a_Text);
        return ModelLibrary.Load(folder + "/..").Build(a_Name, "StoneAge", a_Level);
    }

    /// <summary>
    /// Compares by distance, since rotations leave small rounding errors.
    /// </summary>
    static void AssertNear(Vector3 a_Expected, Vector3 a_Actual) =>
        Assert.True(Vector3.Distance(a_Expected, a_Actual) < .01f, $"Expected {a_Expected}, found {a_Actual}.");

    static Model Show(string a_Name)
    {
        Model model = new SceneObject(a_Name).Add<Model>();
        model.Name = a_Name;
        return model;
    }

    [Fact]
    public void AUsedModelKeepsItsMovementAndSmokeWhereItIsPlaced()
    {
        Shape farm = Build(MILL, "Farm", 2);
        ShapePart sails = Assert.Single(farm.Parts, a_Part => a_Part.Movement != null);
        // The pivot 0 2 1 is doubled by the mill's size to 0 4 2 and halved by the use to 0 2 1.
        // The turn by 90 degrees makes that 1 2 0, and the place adds 10 along x.
        AssertNear(new(11, 2, 0), sails.Pivot);
        // After a quarter of a turn about the mill's front, which now faces +x.
        AssertNear(Vector3.UnitZ, Vector3.Transform(Vector3.UnitY, sails.Movement!.At(2)));
        AssertNear(new(11, 3, 0), Assert.Single(farm.Chimneys).Place);
        // The smoke is marked "from 2", so the same text built at level 1 has no chimney.
        Assert.Empty(Build(MILL, "Farm").Chimneys);
    }

    [Fact]
    public void AnAimedPartFacesItsTargetHoweverTheModelStands()
    {
        Model model = Show("Zippy");
        model.Owner.Position = new(3, 0, 4);
        model.Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1);
        // The target is level with the model along z and about 1000 away, so the height of the
        // body hardly tilts the direction, which is therefore -x.
        model.AimPart("body", new(-1000, 0, 4));
        AssertNear(
            -Vector3.UnitX,
            Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, model.PartTransform(0) * model.ToWorld))
        );
    }

    [Fact]
    public void AMissingModelIsLoggedAndShownAsABlockUnderItsOwnName()
    {
        ExpectException<AssetException>();
        Model model = Show("NoSuchModel");
        Assert.Same(ModelLibrary.Current.StandIn, model.Shape);
        Assert.NotNull(model.Hit(new(new(0, 1, -10), Vector3.UnitZ)));
        Assert.Equal("NoSuchModel", model.Name);
    }

    [Theory, InlineData(1, 1, 2), InlineData(-3, 1, -1), InlineData(0, 1, -1)]
    public void HiddenFaceCullingKeepsWhatFacesTheViewerAndDropsTheRest(float a_X, float a_Y, float a_Z)
    {
        // The small ball lies wholly inside the large one. Centres of its triangles are at most 1
        // from the middle and those of the large ball nearly 2, so 1.5 tells them apart.
        MeshData mesh = Build("Egg\n  ball Sand 2\n  ball Wood 1", "Egg").Parts[0].Mesh;
        Vector3 toViewer = Vector3.Normalize(new(a_X, a_Y, a_Z));
        ushort[] seen = MeshVisibility.TrianglesSeenFrom([mesh], MeshVisibility.SectorOf(toViewer));
        // Each three indices make a triangle. Comparing centres makes the order of the triangles
        // irrelevant.
        HashSet<Vector3> Centres(ushort[] a_Triangles) =>
            [
                .. a_Triangles
                    .Chunk(3)
                    .Select(a_Corners => (mesh.Points[a_Corners[0]] + mesh.Points[a_Corners[1]] + mesh.Points[a_Corners[2]]) / 3),
            ];

        HashSet<Vector3> kept = Centres(seen);
        // Assert.Subset takes the larger set first: what faces the viewer on the outer ball must
        // be among the kept.
        Assert.Subset(
            kept,
            Centres(mesh.Triangles).Where(a_Centre => a_Centre.Length() > 1.5f && Vector3.Dot(a_Centre, toViewer) > 0).ToHashSet()
        );
        // The selection is made for a whole sector of directions, so some triangles that face
        // slightly away may stay. At radius 2, -1.4 allows about 44 degrees beyond the rim.
        Assert.DoesNotContain(kept, a_Centre => a_Centre.Length() < 1.5f || Vector3.Dot(a_Centre, toViewer) < -1.4f);
    }

    [Fact]
    public void ATrailFollowsItsObjectAndFadesWhenItStops()
    {
        WorldTrail trail = new SceneObject("Arrow").Add<WorldTrail>();
        for (int frame = 1; frame <= 60; frame++)
        {
            trail.Owner.Position = new(frame, 0, 0);
            FrameLoop.Step();
        }
        Assert.Equal((new Vector3(60, 0, 0), 1f), trail[trail.Count - 1]);
        // The object moves one unit a frame, so the oldest point lies Seconds * 60 units behind.
        // With .5 seconds that would be 30, and 29 to 32 would pass.
        Assert.InRange(trail[0].Place.X, 60 - trail.Seconds * 60 - 1, 60 - trail.Seconds * 60 + 2);
        FrameLoop.Run(1);
        // After a second at rest the old points have expired, and at most the current place is
        // left.
        Assert.InRange(trail.Count, 0, 1);
    }
}
