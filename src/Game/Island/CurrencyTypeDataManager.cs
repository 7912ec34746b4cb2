namespace Pobbles.Game;

/// <summary>Looks up currency ids and icons. <see cref="Era.None"/> stands for the era of the current scene.</summary>
public static class CurrencyTypeDataManager
{
    /// <summary>The Stone Age's currency outside the era scenes.</summary>
    public static string GetCurrencyTypeForAge(Era a_Age = Era.None) =>
        Resolve(a_Age).Currency() is { Length: > 0 } currency ? currency : Era.StoneAge.Currency();

    public static string GetCurrencyIconForAge(Era a_Age = Era.None) => Resolve(a_Age).CurrencyIcon();

    /// <summary>The sprite name of any currency. An unknown id gets the icon of the scene's era.</summary>
    public static string GetCurrencyIcon(string a_Currency) =>
        a_Currency switch
        {
            Constants.CURRENCY_TYPE_WISDOM => "Icons/wisdom",
            Constants.CURRENCY_TYPE_ENERGY => "Icons/energy",
            Constants.CURRENCY_TYPE_KQ_CREDIT => "Icons/credit",
            Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET => "Icons/ticket",
            _ => GetCurrencyIconForAge(EraCurrency.Eras.FirstOrDefault(a_Era => a_Era.Currency() == a_Currency)),
        };

    /// <summary>A currency's name after a number: "pebbles", "Wisdom Vials", or "pebble" for an amount of 1.</summary>
    public static string NameOf(string a_Currency, int a_Amount = 2) =>
        (a_Currency == Constants.CURRENCY_TYPE_WISDOM ? "Wisdom Vial" : a_Currency)
        + (a_Amount == 1 || a_Currency == Constants.CURRENCY_TYPE_ENERGY ? "" : "s");

    /// <summary>
    /// An amount with its currency's name: "1 pebble", "3 Wisdom Vials", "5 energy". No-break spaces keep it in one line.
    /// </summary>
    public static string Describe(int a_Amount, string a_Currency) =>
        $"{a_Amount} {NameOf(a_Currency, a_Amount)}".Replace(' ', '\u00A0');

    static Era Resolve(Era a_Age) => a_Age == Era.None ? SceneEraHelper.CurrentEra : a_Age;
}
