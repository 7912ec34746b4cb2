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

    /// <summary>What the local player lacks to pay a price in the era's currency, in words. Empty if nothing is missing.</summary>
    public static string Shortage(this Era a_Era, int a_Price)
    {
        string currency = a_Era.Currency();
        CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
        int missing = a_Price - purse.GetCurrency(currency);
        if (missing <= 0)
            return "";
        int level = a_Era.LevelToCarry(a_Price);
        return level == 0
            ? $"You need {missing} more {CurrencyTypeDataManager.NameOf(currency, missing)}!"
            : $"Reach level {level} first. Then you can carry {CurrencyTypeDataManager.Describe(a_Price, currency)}!";
    }

    /// <summary>The player level from which the purse can hold a price in the era's currency. Zero if it can already.</summary>
    public static int LevelToCarry(this Era a_Era, int a_Price)
    {
        if (a_Price <= CurrencyManager.LocalPlayerInstance!.GetCurrencyCap(a_Era.Currency()))
            return 0;
        int level = 1;
        while (PlayerProgressManager.Row(a_Era, level) is { } row && row.m_AgeCurrencyCap < a_Price)
            level++;
        return level;
    }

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
