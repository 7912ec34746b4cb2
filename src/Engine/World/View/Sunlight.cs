namespace Pobbles.Engine;

/// <summary>The colour of all light in the world: white by day, blue at night.</summary>
public sealed class Sunlight : Component
{
    [Authored]
    Colour m_Colour = Colour.White;

    public Colour Colour
    {
        get => m_Colour;
        set => m_Colour = value;
    }

    public static Sunlight? Current { get; private set; }

    protected internal override void OnEnabled() => Current = this;

    protected internal override void OnDisabled() => Current = Current == this ? null : Current;
}
