/*
 * Once the local player's currency data is loaded in the first frame, the balance is shown at once
 * and the change events are subscribed to. A later balance event only moves the target, m_Value;
 * OnFrame eases m_CurrentValue towards it, and Display passes the rounded result and the cap to
 * the Counter.
 */
namespace Pobbles.Game;

/// <summary>Shows the player's balance of one currency, and counts up or down when it changes.</summary>
[Requires(typeof(Counter))]
public sealed class UICurrencyDisplayObject : Component
{
    [Authored]
    string m_CurrencyType = "";

    /// <summary>Whether to show the current era's currency instead of <see cref="m_CurrencyType"/>.</summary>
    [Authored]
    bool m_UseDefaultCurrencyForAge;

    /// <summary>The fraction of the remaining difference that the displayed number covers in each frame.</summary>
    [Authored]
    float m_ApproachFactor = .2f;

    Image m_Icon;
    CurrencyManager? m_Currencies;
    /// <summary>
    /// Keeps the fraction between frames; in whole numbers, small steps near the target would be
    /// lost.
    /// </summary>
    double m_CurrentValue;
    int m_Value,
        m_Cap,
        m_CurrentlyDisplayedValue;

    public string CurrencyType => m_UseDefaultCurrencyForAge ? SceneEraHelper.CurrentEra.Currency() : m_CurrencyType;

    protected override void OnFirstFrame()
    {
        if (m_UseDefaultCurrencyForAge)
            m_Icon.Sprite = SceneEraHelper.CurrentEra.CurrencyIcon();
        if (CurrencyManager.LocalPlayerInstance is not { IsDataLoaded: true } currencies)
            return;
        // Kept so that OnDestroyed unsubscribes from the same instance.
        m_Currencies = currencies;
        currencies.OnAnyCurrencyChangedE += OnValueChanged;
        currencies.OnAnyCurrencyCapChangedE += OnCapChanged;
        m_Value = currencies.GetCurrency(CurrencyType);
        m_Cap = currencies.GetCurrencyCap(CurrencyType);
        m_CurrentValue = m_Value;
        Display();
    }

    protected override void OnDestroyed()
    {
        if (m_Currencies == null)
            return;
        m_Currencies.OnAnyCurrencyChangedE -= OnValueChanged;
        m_Currencies.OnAnyCurrencyCapChangedE -= OnCapChanged;
    }

    void OnValueChanged(string a_Currency, int a_Before, int a_After)
    {
        if (a_Currency == CurrencyType)
            m_Value = a_After;
    }

    void OnCapChanged(string a_Currency, int a_Before, int a_After)
    {
        if (a_Currency != CurrencyType)
            return;
        m_Cap = a_After;
        // Needed here because OnFrame redraws only while the shown number differs from the
        // balance.
        Display();
    }

    protected override void OnFrame()
    {
        if (m_CurrentlyDisplayedValue == m_Value)
            return;
        // With a factor of .2, going from 100 to 200 shows 120, 136, 149 and so on, slowing down
        // until the rounded number equals the target.
        m_CurrentValue += (m_Value - m_CurrentValue) * m_ApproachFactor;
        Display();
    }

    void Display()
    {
        m_CurrentlyDisplayedValue = (int)Math.Round(m_CurrentValue);
        Get<Counter>()!.Show(m_CurrentlyDisplayedValue, m_Cap);
    }
}
