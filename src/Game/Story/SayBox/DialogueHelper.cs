namespace Pobbles.Game;

/// <summary>How a speaker looks and sounds.</summary>
/// <param name="Voice">The variant of <paramref name="Sound"/> to play; empty if it has only one.</param>
/// <param name="Size">Scales the model to fit the portrait.</param>
public sealed record Character(string Name, string Model, string Voice, ESFX Sound = ESFX.Flimbo_Idle, float Size = 1)
{
    public Shade Shade { get; init; }
}

/// <summary>The characters that can speak in a flowchart.</summary>
public static class DialogueHelper
{
    static readonly string[] s_Pobbles =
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

    static readonly Character[] s_Cast =
    [
        .. s_Pobbles.Select(a_Name => new Character(a_Name, a_Name, a_Name)),
        new("Ug", "Yeti", "Treeny", Size: .75f),
        new("Cleo", "Cleopatra", "Glamy"),
        new("Guan Yu", "GuanYu", "Braver"),
        new("Michelangelo", "Michelangelo", "Treeny"),
        new("Raphael", "Raphael", "Specky"),
        new("Leonardo", "Leonardo", "Smarty"),
        new("Sphinx", "Sphynx", "", ESFX.NPC_Sphynx_PeerDownNose, .72f),
        new("Professor Zuv", "ProfessorZuv", "", ESFX.NPC_ProfessorZuv_Thinking, .88f),
        new("???", "ProfessorZuv", "", ESFX.NPC_ProfessorZuv_Thinking, .88f) { Shade = Shade.Silhouette },
    ];

    /// <summary>Null for an unknown name. Letter case is ignored.</summary>
    public static Character? Find(string a_Name) =>
        s_Cast.FirstOrDefault(a_Character => a_Character.Name.Equals(a_Name, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// The era in which a speaker lives: 101 to 199 in the Stone Age, then the Bronze Age and the Dynasty Age. None for the era of
    /// the island.
    /// </summary>
    public static Era EraOf(int a_Speaker) =>
        (a_Speaker / 100) switch
        {
            1 => Era.StoneAge,
            2 => Era.BronzeAge,
            3 => Era.DynastyAge,
            _ => Era.None,
        };

    /// <summary>An unknown name gives the first Pobble, so that a line always has a speaker.</summary>
    public static Character Character(string a_Name) => Find(a_Name) ?? s_Cast[0];
}
