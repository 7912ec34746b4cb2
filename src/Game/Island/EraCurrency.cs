namespace Pobbles.Game;

public static class EraCurrency
{
    public static readonly IReadOnlyList<Era> Eras = [Era.StoneAge, Era.BronzeAge, Era.RenaissanceAge, Era.DynastyAge];

    /// <summary>The id of the currency that an era's buildings earn and cost; empty if it is not a playable era.</summary>
    public static string Currency(this Era a_Era) =>
        a_Era switch
        {
            Era.StoneAge => Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE,
            Era.BronzeAge => Constants.CURRENCY_TYPE_IN_AGE02_BRONZE_AGE,
            Era.RenaissanceAge => Constants.CURRENCY_TYPE_IN_AGE03_RENAISSANCE_AGE,
            Era.DynastyAge => Constants.CURRENCY_TYPE_IN_AGE04_DYNASTY_AGE,
            _ => "",
        };

    /// <summary>The sprite name of the era's currency.</summary>
    public static string CurrencyIcon(this Era a_Era) =>
        "Icons/"
        + a_Era switch
        {
            Era.BronzeAge => "bronze",
            Era.RenaissanceAge => "coins",
            Era.DynastyAge => "silver",
            _ => "pebble",
        };
}
