using System.Collections;
using System.Globalization;

namespace Pobbles.Game;

/// <summary>The price, the amount received for it, and the label sent with the purchase.</summary>
public sealed record ExchangeRate(int Cost, int Amount, string Label);

// Prices in learning credits and creature tickets, read from the "CurrencyExchange" JSON file.
public partial class CurrencyManager
{
    const int DEFAULT_CREDITS_A_MINUTE = 2;
    const string CREDITS = "KQCredit",
        TICKETS = "PobbleTicket";

    static Dictionary<string, object?>? s_Exchange;

    /// <summary>
    /// Returns false if the file is missing or is not a JSON object. All prices then have their fallback values.
    /// </summary>
    public static bool LoadExchangeTable() =>
        ReadExchangeTable(plxResources.Load<string>(Constants.DATABASE_FOLDER + "CurrencyExchange"));

    static bool ReadExchangeTable(string? a_Text)
    {
        s_Exchange = a_Text.FromJSON() as Dictionary<string, object?>;
        return s_Exchange != null;
    }

    /// <summary>Loads the exchange table from the same source as the design tables: local files or the server.</summary>
    static IEnumerator Coroutine_LoadKQCreditsInfo()
    {
        if (Constants.USE_LOCAL_DB)
        {
            LoadExchangeTable();
            yield break;
        }
        WebRequest document = WebRequest.Get(Constants.CURRENCY_EXCHANGE_DATA_URL);
        yield return document;
        if (document.Succeeded)
        {
            ReadExchangeTable(document.Text);
        }
        else
        {
            UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
                "Error getting DE Radevus data",
                Constants.CURRENCY_EXCHANGE_DATA_URL + " not found.",
                "Okay"
            );
        }
    }

    /// <summary>The rates for buying "currency" or "energy" with credits; null if the table has none.</summary>
    public static IReadOnlyList<ExchangeRate>? getKQCreditToTypeExchange(string a_Type) => Rates(CREDITS, a_Type);

    /// <summary>The rates for buying "currency" or "energy" with tickets; null if the table has none.</summary>
    public static IReadOnlyList<ExchangeRate>? getPobbleTicketToTypeExchange(string a_Type) => Rates(TICKETS, a_Type);

    /// <summary>The cost in credits, per remaining minute, of finishing a timer of this kind at once.</summary>
    public static int timerCompleteKQCreditsCost(string a_Kind) =>
        WholeNumber(Find(CREDITS, "completeTimer", a_Kind, "credit")) ?? DEFAULT_CREDITS_A_MINUTE;

    public static string timerCompleteKQCreditsLabel(string a_Kind) =>
        Find(CREDITS, "completeTimer", a_Kind, "label") as string ?? "?";

    /// <summary>
    /// The minimum and maximum number of tickets that a happy creature gives; (1, 1) if the table has no valid range.
    /// </summary>
    public static (float Min, float Max) minMaxPobbleTicketHappinessReward()
    {
        string[] range = (Find(TICKETS, "happinessAward") as string)?.Split('-') ?? [];
        if (range.Length != 2)
            return (1, 1);
        int? min = WholeNumber(range[0]);
        int? max = WholeNumber(range[1]);
        if (min == null || max == null || min > max)
            return (1, 1);
        return (min.Value, max.Value);
    }

    public static int towerAtkLvUpPobbleTicketCost(int a_Level) => towerLvUpPobbleTicketCost("attack", a_Level);

    public static int towerDefLvUpPobbleTicketCost(int a_Level) => towerLvUpPobbleTicketCost("defense", a_Level);

    public static int towerHpLvUpPobbleTicketCost(int a_Level) => towerLvUpPobbleTicketCost("health", a_Level);

    /// <summary>Returns 0 if the level has no price. If it has several, the last one is used.</summary>
    public static int towerLvUpPobbleTicketCost(string a_Type, int a_Level)
    {
        IEnumerable<Dictionary<string, object?>> prices = Objects(Find(TICKETS, "towerUpgrade", a_Type)) ?? [];
        Dictionary<string, object?>? price = prices.LastOrDefault(a_Price =>
            WholeNumber(a_Price.GetValueOrDefault("level")) == a_Level
        );
        return WholeNumber(price?.GetValueOrDefault("cost")) ?? 0;
    }

    static List<ExchangeRate>? Rates(string a_Payment, string a_Type) =>
        Objects(Find(a_Payment, "exchange", a_Type))
            ?.Select(a_Rate => new ExchangeRate(
                WholeNumber(a_Rate.GetValueOrDefault("cost")) ?? 0,
                WholeNumber(a_Rate.GetValueOrDefault("amount")) ?? 0,
                a_Rate.GetValueOrDefault("label") as string ?? "?"
            ))
            .ToList();

    static IEnumerable<Dictionary<string, object?>>? Objects(object? a_Value) =>
        (a_Value as List<object?>)?.OfType<Dictionary<string, object?>>();

    static object? Find(params ReadOnlySpan<string> a_Path)
    {
        object? value = s_Exchange;
        foreach (string key in a_Path)
            value = (value as Dictionary<string, object?>)?.GetValueOrDefault(key);
        return value;
    }

    static int? WholeNumber(object? a_Value)
    {
        string? text = Convert.ToString(a_Value, CultureInfo.InvariantCulture);
        return int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : null;
    }

    static CurrencyManager() => Statics.OnReset(() => s_Exchange = null);
}
