using System.Numerics;

namespace Pobbles.Game;

/// <summary>A creature's look: a model in assets/Models at one of its growth stages, counted from 1.</summary>
public sealed record FlimboModel(string Name, int Stage = 1)
{
    /// <summary>The sprite of the creature's head.</summary>
    public string HeadSprite => "Heads/" + Name;

    /// <summary>The model named after the individual or, if there is none, that of its type. Null for an unknown type.</summary>
    /// <param name="a_EntityID">Such as "StoneAge.Flimbo.Vodorav:1". A type id alone gives the type's model.</param>
    public static FlimboModel? Of(string a_EntityID, int a_Level)
    {
        string? own = FlimboInfoDatabase.Instance?.GetData(a_EntityID)?.m_FlimboName;
        string? ofType = FlimbosDatabase.Instance?.GetData(a_EntityID.Split(':')[0])?.m_Prefab;
        string? name = own != null && ModelLibrary.Current.Has(own) ? own : ofType;
        return string.IsNullOrEmpty(name) ? null : new(name, Math.Clamp(a_Level, 1, Constants.MAX_FLIMBO_LEVEL));
    }

    /// <summary>Creates the animated model at its parent's origin.</summary>
    public Animator_Flimbo Instantiate(SceneObject? a_Parent = null)
    {
        SceneObject owner = new(Name, a_Parent) { LocalPosition = Vector3.Zero };
        owner.Layer = a_Parent?.Layer ?? owner.Layer;
        Model model = owner.Add<Model>();
        model.Level = Stage;
        model.Name = Name;
        return owner.Add<Animator_Flimbo>();
    }
}
