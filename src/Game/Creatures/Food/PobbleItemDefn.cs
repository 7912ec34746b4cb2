namespace Pobbles.Game;

/// <summary>A kind of food. The player's stock of it is the currency manager's item count under its id.</summary>
/// <param name="creditCost">Above 0 for food that is bought with credits instead of the era's currency.</param>
/// <param name="value">What it adds to the hunger meter, which is full at 1.</param>
/// <param name="plural">Null if it is the name with an "s".</param>
public sealed record PobbleItemDefn(string id, string name, int currencyCost, int creditCost, float value, string? plural = null)
{
    public static readonly IReadOnlyList<PobbleItemDefn> stoneAgeItemDefinitions =
    [
        new("Stone_age_Item01", "Coconut Juice", 0, 5, .5f),
        new("Stone_age_Item02", "Dinosaur Egg", 30, 0, .15f),
        new("Stone_age_Item03", "BBQ Catfish", 100, 0, .5f, "BBQ Catfish"),
        new("Stone_age_Item04", "Roast Meat", 0, 10, 1),
        new("Stone_age_Item05", "Spring Water", 15, 0, .07f),
    ];

    public static readonly IReadOnlyList<PobbleItemDefn> bronzeAgeItemDefinitions =
    [
        new("Bronze_age_Item01", "Roast Chicken", 0, 10, 1),
        new("Bronze_age_Item02", "Flatbread", 100, 0, .5f),
        new("Bronze_age_Item03", "Bunch of Grapes", 30, 0, .15f, "Bunches of Grapes"),
        new("Bronze_age_Item04", "Jug of Milk", 0, 5, .5f, "Jugs of Milk"),
        new("Bronze_age_Item05", "Fountain Water", 15, 0, .07f),
    ];

    public static readonly IReadOnlyList<PobbleItemDefn> dynastyAgeItemDefinitions =
    [
        new("Dynasty_age_Item01", "Steamed Mantou", 100, 0, .5f, "Steamed Mantou"),
        new("Dynasty_age_Item02", "Bowl of Rice", 0, 10, 1, "Bowls of Rice"),
        new("Dynasty_age_Item03", "Tangerine", 30, 0, .15f),
        new("Dynasty_age_Item04", "Puer Tea", 0, 5, .5f),
        new("Dynasty_age_Item05", "Well Water", 15, 0, .07f),
    ];

    public static readonly IReadOnlyList<PobbleItemDefn> allPobbleItemDefinitions =
    [
        .. stoneAgeItemDefinitions,
        .. bronzeAgeItemDefinitions,
        .. dynastyAgeItemDefinitions,
    ];

    public string Sprite => "Food/" + id;
    public bool CostsCredits => creditCost > 0;
    public int UnitPrice => CostsCredits ? creditCost : currencyCost;
    public int Percent => (int)MathF.Round(value * 100);

    public string NameFor(int a_Count) => a_Count == 1 ? name : plural ?? name + "s";

    /// <summary>The food on offer in an era. The Renaissance has none of its own and uses the Dynasty Age's.</summary>
    public static IReadOnlyList<PobbleItemDefn> OfferedIn(Era a_Era) =>
        a_Era switch
        {
            Era.StoneAge => stoneAgeItemDefinitions,
            Era.BronzeAge => bronzeAgeItemDefinitions,
            _ => dynastyAgeItemDefinitions,
        };
}
