namespace Pobbles.Game;

/// <summary>The eras of an island. The numeric values are saved, so do not reorder them.</summary>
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
