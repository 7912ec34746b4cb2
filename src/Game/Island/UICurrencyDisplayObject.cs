namespace Pobbles.Game;

/// <summary>How much the player has of one currency. A change runs up or down to the new number.</summary>
[Requires(typeof(Counter))]
public sealed class UICurrencyDisplayObject : Component
{
    [Authored]
    string m_CurrencyType = "";

    /// <summary>Shows the currency of the island's era.</summary>
    [Authored]
    bool m_UseDefaultCurrencyForAge;

    /// <summary>The share of the way that the number goes in one frame.</summary>
    [Authored]
    float m_ApproachFactor = .2f;

    Image m_Icon;
    CurrencyManager? m_Purse;
    double m_CurrentValue;
    int m_Value,
        m_Cap,
        m_CurrentlyDisplayedValue;

    public string CurrencyType => m_UseDefaultCurrencyForAge ? SceneEraHelper.CurrentEra.Currency() : m_CurrencyType;

    protected override void OnFirstFrame()
    {
        if (m_UseDefaultCurrencyForAge)
            m_Icon.Sprite = SceneEraHelper.CurrentEra.CurrencyIcon();
        if (CurrencyManager.LocalPlayerInstance is not { IsDataLoaded: true } purse)
            return;
        m_Purse = purse;
        purse.OnAnyCurrencyChangedE += OnValueChanged;
        purse.OnAnyCurrencyCapChangedE += OnCapChanged;
        (m_Value, m_Cap) = (purse.GetCurrency(CurrencyType), purse.GetCurrencyCap(CurrencyType));
        m_CurrentValue = m_Value;
        Display();
    }

    protected override void OnDestroyed()
    {
        if (m_Purse == null)
            return;
        m_Purse.OnAnyCurrencyChangedE -= OnValueChanged;
        m_Purse.OnAnyCurrencyCapChangedE -= OnCapChanged;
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
        Display();
    }

    protected override void OnFrame()
    {
        if (m_CurrentlyDisplayedValue == m_Value)
            return;
        m_CurrentValue += (m_Value - m_CurrentValue) * m_ApproachFactor;
        Display();
    }

    void Display()
    {
        m_CurrentlyDisplayedValue = (int)Math.Round(m_CurrentValue);
        Get<Counter>()!.Show(m_CurrentlyDisplayedValue, m_Cap);
    }
}
