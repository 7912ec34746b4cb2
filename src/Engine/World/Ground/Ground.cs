using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A point of the ground and what is there: Sea, Path, or the kind of the terrace.</summary>
public readonly record struct GroundPoint(Vector3 Place, string Kind);

/// <summary>The island of the scene. Its landmarks become objects below it, which others find by name.</summary>
public sealed class Ground : Component
{
    [Authored]
    string m_Island = "";
    readonly List<Model> m_Solid = [];
    readonly List<SceneObject> m_Soft = [];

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
                Settle();
            if (Current == this)
                Navigation.SetGround(WalkOn);
        }
    }

    /// <summary>None when there is no island of that name.</summary>
    public Island? Island { get; private set; }

    protected internal override void OnCreated() => Settle();

    protected internal override void OnEnabled()
    {
        Current = this;
        Navigation.SetGround(WalkOn);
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

    WalkGrid? WalkOn() => Island == null ? null : WalkGrid.Of(this, Island);

    void Settle()
    {
        foreach (SceneObject child in Owner.Children.ToArray())
        {
            if (child.Name.Length > 0 && child.Get<Landed>() != null)
                child.DestroyNow();
        }

        m_Solid.Clear();
        m_Soft.Clear();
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
            thing.Add<Landed>();
            thing.LocalPosition = new(landmark.Place.X, landmark.Height ?? island.Height(landmark.Place), landmark.Place.Y);
            thing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, landmark.Turn * MathF.PI / 180);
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

    /// <summary>Marks what the island brought along.</summary>
    sealed class Landed : Component;

    public float Height(float a_X, float a_Z) => Island?.Height(new(a_X, a_Z)) ?? 0;

    public Vector3 On(float a_X, float a_Z) => new(a_X, Height(a_X, a_Z), a_Z);

    public string Kind(float a_X, float a_Z)
    {
        if (Island?.At(new(a_X, a_Z)) is not { } terrace)
            return Island.SEA;
        foreach (Trail trail in Island.Trails)
        {
            if (trail.Height == terrace.Height && trail.Covers(new(a_X, a_Z)))
                return Island.PATH;
        }

        return terrace.Kind;
    }

    /// <summary>How far it is to the nearest edge of the level on which a place lies, its own or that of a higher one.</summary>
    public float Room(float a_X, float a_Z)
    {
        if (Island?.At(new(a_X, a_Z)) is not { } terrace)
            return 0;
        float room = terrace.Inside(new(a_X, a_Z));
        foreach (Terrace other in Island.Terraces)
        {
            if (other.Height > terrace.Height)
                room = MathF.Min(room, -other.Inside(new(a_X, a_Z)));
        }

        return room;
    }

    /// <summary>Whether something of that half width can be built there: on raised ground, off the edges and paths, clear of the island's own things.</summary>
    public bool Buildable(float a_X, float a_Z, float a_Half = .5f)
    {
        if (
            Island == null
            || Island.At(new(a_X, a_Z)) is not { } terrace
            || terrace == Island.Terraces[0]
            || Room(a_X, a_Z) < a_Half + .3f
        )
        {
            return false;
        }

        Vector2 place = new(a_X, a_Z);
        foreach (Trail trail in Island.Trails)
        {
            if (trail.Height == terrace.Height && trail.Covers(place, a_Half))
                return false;
        }

        return !Solids.Any(s => Vector2.DistanceSquared(s.Place, place) < (s.Radius + a_Half) * (s.Radius + a_Half));
    }

    /// <summary>Grass and flowers give way to whatever is built there: each box is given by its low and its high corner. They grow again where no box is left.</summary>
    public void GiveWay(IReadOnlyCollection<(Vector2 Low, Vector2 High)> a_Built)
    {
        const float LEAVES = .6f;
        foreach (SceneObject thing in m_Soft)
        {
            Vector2 place = new(thing.Position.X, thing.Position.Z);
            thing.SetActive(
                !a_Built.Any(b => place == Vector2.Clamp(place, b.Low - new Vector2(LEAVES), b.High + new Vector2(LEAVES)))
            );
        }
    }

    /// <summary>Where the island's own things stand, and how far they reach on the ground.</summary>
    public IEnumerable<(string Name, Vector2 Place, float Radius)> Solids =>
        from thing in m_Solid
        let shape = thing.Shape
        where shape != null
        select (
            thing.Owner.Name,
            new Vector2(thing.Owner.Position.X, thing.Owner.Position.Z),
            MathF.Max(shape.Foot.X, shape.Foot.Y) * thing.Size
        );

    /// <summary>Where a ray meets the ground or the sea; none when it goes up.</summary>
    public GroundPoint? Hit(Ray a_Ray)
    {
        if (a_Ray.Direction.Y > -1e-4f)
            return null;
        Vector3 Level(float a_Height) => a_Ray.At((a_Height - a_Ray.From.Y) / a_Ray.Direction.Y) with { Y = a_Height };
        foreach (Terrace terrace in (Island?.Terraces ?? []).Reverse())
        {
            Vector3 place = Level(terrace.Height);
            if (a_Ray.From.Y >= terrace.Height && terrace.Inside(new(place.X, place.Z)) > 0)
                return new(place, Kind(place.X, place.Z));
        }
        Vector3 sea = Level(0);
        return new(sea, Island.SEA);
    }
}
