namespace Pobbles.Game;

/// <summary>The eras through which an island grows, in the order in which they are stored.</summary>
public enum Era
{
    None,
    StoneAge,
    BronzeAge,
    RenaissanceAge,
    DynastyAge,
    Last,
}

public enum MiniGameType
{
    None,
    MG01_WhackAFlimbo,
    MG02_EndlessRunner,
    MG03_ShootingGallery,
    MG04_FallingStatues,
}
