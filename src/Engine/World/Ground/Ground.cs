using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A point on the ground and its kind: Sea, Path, or the kind of the terrace.</summary>
public readonly record struct GroundPoint(Vector3 Place, string Kind);

/// <summary>A piece of solid scenery and the circle of ground that it occupies.</summary>
public readonly record struct SolidScenery(Model Model, Vector2 Place, float Radius)
{
    public string Name => Model.Owner.Name;
}

/// <summary>The scene's island. Creates a child object for each of its landmarks and answers queries about the ground.</summary>
public sealed class Ground : Component
{
    /// <summary>The distance that buildings keep from the edge of a terrace or lake.</summary>
    const float EDGE_MARGIN = .3f;

    [Authored]
    string m_Island = "";
    readonly List<Model> m_Solid = [];
    readonly List<SceneObject> m_Soft = [];
    readonly Dictionary<string, SceneObject> m_Marks = [];
    SolidScenery[]? m_Solids;

    public static Ground? Current { get; private set; }

    public string Name
    {
        get => m_Island;
        set
        {
            if (m_Island == value)
                return;
            m_Island = value;
            if (IsCreated)
                CreateLandmarks();
            if (Current == this)
                Navigation.SetGround(CreateWalkGrid);
        }
    }

    /// <summary>Null if there is no island of that name.</summary>
    public Island? Island { get; private set; }

    protected internal override void OnCreated() => CreateLandmarks();

    protected internal override void OnEnabled()
    {
        Current = this;
        Navigation.SetGround(CreateWalkGrid);
        if (Island != null)
            Model.CommonPalette = Island.Palette.Name;
    }

    protected internal override void OnDisabled()
    {
        if (Current != this)
            return;
        Current = null;
        Navigation.SetGround(null);
    }

    WalkGrid? CreateWalkGrid() => Island == null ? null : WalkGrid.Of(this, Island);

    void CreateLandmarks()
    {
        foreach (SceneObject child in Owner.Children.ToArray())
        {
            if (child.Name.Length > 0 && child.Get<LandmarkTag>() != null)
                child.DestroyNow();
        }

        m_Solid.Clear();
        m_Soft.Clear();
        m_Marks.Clear();
        m_Solids = null;
        if (!Island.All.TryGetValue(m_Island, out Island? island))
        {
            Island = null;
            if (m_Island.Length > 0)
                Log.Error($"There is no island '{m_Island}'; expected one of {string.Join(", ", Island.All.Keys)}.", this);
            return;
        }
        Island = island;
        Model.CommonPalette = island.Palette.Name;
        foreach (Landmark landmark in island.Landmarks)
        {
            SceneObject thing = new(landmark.Name, Owner);
            thing.Add<LandmarkTag>();
            thing.LocalPosition = new(landmark.Place.X, landmark.Height ?? island.Height(landmark.Place), landmark.Place.Y);
            thing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, landmark.Turn * MathF.PI / 180);
            m_Marks.TryAdd(landmark.Name, thing);
            if (landmark.Model == null)
                continue;
            Model model = thing.Add<Model>();
            model.Size = landmark.Size;
            model.Name = landmark.Model;
            if (landmark.Solid)
                m_Solid.Add(model);
            else
                m_Soft.Add(thing);
        }
    }

    /// <summary>Identifies the children that were created from landmarks.</summary>
    sealed class LandmarkTag : Component;

    /// <summary>The object at a named place, or the first piece of scenery with that model. Throws if the island has neither.</summary>
    public SceneObject Mark(string a_Name) =>
        m_Marks.GetValueOrDefault(a_Name) ?? throw new KeyNotFoundException($"The island '{m_Island}' has no mark '{a_Name}'.");

    /// <summary>The marks whose names are the prefix followed by 1, 2, 3 and so on, in that order.</summary>
    public List<SceneObject> Marks(string a_Prefix)
    {
        List<SceneObject> marks = [];
        while (m_Marks.TryGetValue($"{a_Prefix}{marks.Count + 1}", out SceneObject? mark))
            marks.Add(mark);
        return marks;
    }

    public float Height(float a_X, float a_Z) => Island?.Height(new(a_X, a_Z)) ?? 0;

    public Vector3 On(float a_X, float a_Z) => new(a_X, Height(a_X, a_Z), a_Z);

    public string Kind(float a_X, float a_Z)
    {
        if (Island?.At(new(a_X, a_Z)) is not { } terrace)
            return Island.SEA;
        for (int i = 0; i < Island.Trails.Count; i++)
        {
            Trail trail = Island.Trails[i];
            if (trail.Height == terrace.Height && trail.Covers(new(a_X, a_Z)))
                return Island.PATH;
        }

        return terrace.Kind;
    }

    /// <summary>Whether a circle is on raised ground and clear of edges, lakes, paths, solid scenery and reserved areas.</summary>
    public bool Buildable(float a_X, float a_Z, float a_Radius = .5f)
    {
        Vector2 place = new(a_X, a_Z);
        if (Island?.At(place) is not { } terrace || terrace == Island.Terraces[0])
            return false;
        if (Island.Terraces.Any(a_Terrace => a_Terrace.Edge.PassesNear(place, a_Radius + EDGE_MARGIN)))
            return false;
        if (Island.IsInLake(place, a_Radius + EDGE_MARGIN))
            return false;
        if (Island.Trails.Any(a_Trail => a_Trail.Height == terrace.Height && a_Trail.Covers(place, a_Radius)))
            return false;
        if (IsReserved(place))
            return false;
        foreach (SolidScenery solid in Solids)
        {
            if (Vector2.Distance(solid.Place, place) < solid.Radius + a_Radius)
                return false;
        }
        return true;
    }

    /// <summary>Whether nothing can be built here because a landmark keeps the place free.</summary>
    public bool IsReserved(Vector2 a_Place)
    {
        foreach (Landmark landmark in Island?.Landmarks ?? [])
        {
            Vector2 offset = Vector2.Abs(a_Place - landmark.Place);
            if (offset.X < landmark.Reserved.X / 2 && offset.Y < landmark.Reserved.Y / 2)
                return true;
        }
        return false;
    }

    /// <summary>Hides the scenery that is not solid, such as flowers, inside the given boxes, and shows it everywhere else.</summary>
    public void HidePlantsUnder(IReadOnlyCollection<(Vector2 Low, Vector2 High)> a_Boxes)
    {
        Vector2 plantRadius = new(.6f);
        foreach (SceneObject plant in m_Soft)
        {
            Vector2 place = new(plant.Position.X, plant.Position.Z);
            bool covered = a_Boxes.Any(a_Box => place == Vector2.Clamp(place, a_Box.Low - plantRadius, a_Box.High + plantRadius));
            plant.SetActive(!covered);
        }
    }

    /// <summary>The first use waits until the scenery's models are built, since their shapes give the radii.</summary>
    public SolidScenery[] Solids => m_Solids ??= [.. MeasureSolids()];

    /// <summary>The distance along a ray to the nearest piece of solid scenery; null if there is none.</summary>
    public float? HitScenery(Ray a_Ray) => m_Solid.Min(a_Thing => a_Thing.Hit(a_Ray));

    IEnumerable<SolidScenery> MeasureSolids() =>
        from thing in m_Solid
        let shape = thing.Shape
        where shape != null
        let place = new Vector2(thing.Owner.Position.X, thing.Owner.Position.Z)
        select new SolidScenery(thing, place, MathF.Max(shape.Foot.X, shape.Foot.Y) * thing.Size);

    /// <summary>Where a ray hits the ground or the sea; null if it does not point downwards.</summary>
    public GroundPoint? Hit(Ray a_Ray)
    {
        if (a_Ray.Direction.Y > -1e-4f)
            return null;
        Vector3 AtHeight(float a_Height) => a_Ray.At((a_Height - a_Ray.From.Y) / a_Ray.Direction.Y) with { Y = a_Height };
        foreach (Terrace terrace in (Island?.Terraces ?? []).Reverse())
        {
            Vector3 place = AtHeight(terrace.Height);
            if (a_Ray.From.Y >= terrace.Height && terrace.Edge.Contains(new(place.X, place.Z)))
                return new(place, Kind(place.X, place.Z));
        }
        Vector3 sea = AtHeight(0);
        return new(sea, Island.SEA);
    }
}
