/*
 * Keeps a running total per counted currency of what AddCurrency adds and removes, sends the
 * totals when OnPaused or the closing event calls for it, and then starts again from 0.
 */
namespace Pobbles.Game;

// Totals of currency collected and spent, sent to analytics when the application pauses or closes.
public partial class CurrencyManager
{
    /// <summary>
    /// SendUsage passes the totals by position, so the order here must match the order of its
    /// arguments.
    /// </summary>
    static readonly string[] s_CountedCurrencies =
    [
        Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE,
        Constants.CURRENCY_TYPE_IN_AGE02_BRONZE_AGE,
        Constants.CURRENCY_TYPE_WISDOM,
        Constants.CURRENCY_TYPE_ENERGY,
    ];

    readonly int[] m_Collected = new int[s_CountedCurrencies.Length],
        m_Spent = new int[s_CountedCurrencies.Length];

    protected override void OnCreated()
    {
        Application.Paused += OnPaused;
        Application.Closing += SendUsage;
    }

    protected override void OnDestroyed()
    {
        Application.Paused -= OnPaused;
        Application.Closing -= SendUsage;
    }

    void OnPaused(bool a_Paused)
    {
        if (a_Paused)
            SendUsage();
    }

    /// <summary>
    /// Spent totals stay negative: adding 50 and then -20 leaves 50 collected and -20 spent.
    /// Currencies outside the list are ignored.
    /// </summary>
    void CountUsage(string a_Currency, int a_Amount)
    {
        int index = Array.IndexOf(s_CountedCurrencies, a_Currency);
        if (index >= 0)
            (a_Amount > 0 ? m_Collected : m_Spent)[index] += a_Amount;
    }

    void SendUsage()
    {
        if (m_Collected.Concat(m_Spent).All(a_Amount => a_Amount == 0))
            return;
        AnalyticsManager.Currency_Usage(
            m_Collected[0],
            m_Spent[0],
            m_Collected[1],
            m_Spent[1],
            m_Collected[2],
            m_Spent[2],
            m_Collected[3],
            m_Spent[3]
        );
        Array.Clear(m_Collected);
        Array.Clear(m_Spent);
    }
}
