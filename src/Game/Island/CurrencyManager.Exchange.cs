using System.Collections;
using System.Globalization;

namespace Pobbles.Game;

/// <summary>What is paid, what is received for it, and the text that goes along with a purchase.</summary>
public sealed record ExchangeRate(int Cost, int Amount, string Label);

// What learning credits and creature tickets buy, as the document "CurrencyExchange" says.
public partial class CurrencyManager
{
    const int DEFAULT_CREDITS_A_MINUTE = 2;
    const string CREDITS = "KQCredit",
        TICKETS = "PobbleTicket";

    static Dictionary<string, object?>? exchange;

    /// <summary>False, with the failure values of all prices, when the document is missing or is no JSON object.</summary>
    public static bool LoadExchangeTable() =>
        ReadExchangeTable(plxResources.Load<string>(Constants.DATABASE_FOLDER + "CurrencyExchange"));

    static bool ReadExchangeTable(string? a_Text)
    {
        exchange = a_Text.FromJSON() as Dictionary<string, object?>;
        return exchange != null;
    }

    /// <summary>From where the design tables come, too.</summary>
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
                "Ok"
            );
        }
    }

    /// <summary>What credits buy of "currency" or "energy"; none when the document does not say.</summary>
    public static IReadOnlyList<ExchangeRate>? getKQCreditToTypeExchange(string a_Type) => Rates(CREDITS, a_Type);

    /// <summary>What tickets buy of "currency" or "energy"; none when the document does not say.</summary>
    public static IReadOnlyList<ExchangeRate>? getPobbleTicketToTypeExchange(string a_Type) => Rates(TICKETS, a_Type);

    /// <summary>Credits for each minute that is left of a timer of that kind.</summary>
    public static int timerCompleteKQCreditsCost(string a_Kind) =>
        WholeNumber(Find(CREDITS, "completeTimer", a_Kind, "credit")) ?? DEFAULT_CREDITS_A_MINUTE;

    public static string timerCompleteKQCreditsLabel(string a_Kind) =>
        Find(CREDITS, "completeTimer", a_Kind, "label") as string ?? "?";

    /// <summary>The fewest and the most tickets that a happy creature gives.</summary>
    public static (float Min, float Max) minMaxPobbleTicketHappinessReward() =>
        (Find(TICKETS, "happinessAward") as string)?.Split('-') is [var least, var most]
        && WholeNumber(least) is { } min
        && WholeNumber(most) is { } max
        && min <= max
            ? (min, max)
            : (1, 1);

    public static int towerAtkLvUpPobbleTicketCost(int a_Level) => towerLvUpPobbleTicketCost("attack", a_Level);

    public static int towerDefLvUpPobbleTicketCost(int a_Level) => towerLvUpPobbleTicketCost("defense", a_Level);

    public static int towerHpLvUpPobbleTicketCost(int a_Level) => towerLvUpPobbleTicketCost("health", a_Level);

    /// <summary>0 for a level without a price. Of two prices for one level, the later counts.</summary>
    public static int towerLvUpPobbleTicketCost(string a_Type, int a_Level) =>
        WholeNumber(
            Objects(Find(TICKETS, "towerUpgrade", a_Type))
                ?.LastOrDefault(a_Price => WholeNumber(a_Price.GetValueOrDefault("level")) == a_Level)
                ?.GetValueOrDefault("cost")
        ) ?? 0;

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
        object? value = exchange;
        foreach (string key in a_Path)
            value = (value as Dictionary<string, object?>)?.GetValueOrDefault(key);
        return value;
    }

    static int? WholeNumber(object? a_Value) =>
        int.TryParse(
            Convert.ToString(a_Value, CultureInfo.InvariantCulture),
            NumberStyles.Integer,
            CultureInfo.InvariantCulture,
            out int number
        )
            ? number
            : null;
}
