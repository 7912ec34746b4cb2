namespace Pobbles.Game;

/// <summary>A rate with the ids of the currencies bought and paid. Only tickets can lift a balance above its cap.</summary>
public sealed record ExchangeOffer(ExchangeRate Rate, string Bought, string Paid)
{
    public bool IsPaidInCredits => Paid == Constants.CURRENCY_TYPE_KQ_CREDIT;

    /// <summary>How much of the amount reaches the balance. What credits buy above the cap is lost.</summary>
    public int AmountReceived(CurrencyManager a_Currencies)
    {
        int room = a_Currencies.GetCurrencyCap(Bought) - a_Currencies.GetCurrency(Bought);
        return IsPaidInCredits ? Math.Clamp(room, 0, Rate.Amount) : Rate.Amount;
    }
}

/// <summary>One card of the exchange screen.</summary>
public sealed class KQCreditExchangeEntry : Component
{
    Text m_ToAmt,
        m_Warning;
    Image m_ToCurrencyIcon;
    Price m_Price;
    Button m_Exchange;

    public ExchangeOffer Offer { get; private set; } = null!;

    public void init(ExchangeOffer a_Offer, Action<ExchangeOffer> a_OnClicked)
    {
        Offer = a_Offer;
        m_ToAmt.Value = $"{a_Offer.Rate.Amount}";
        m_ToCurrencyIcon.Sprite = CurrencyTypeDataManager.GetCurrencyIcon(a_Offer.Bought);
        m_Price.Picture = CurrencyTypeDataManager.GetCurrencyIcon(a_Offer.Paid);
        m_Exchange.Clicked.Replace(() => a_OnClicked(a_Offer));
    }

    /// <summary>Shows whether the player can afford the offer, and warns if part of it would be lost to the cap.</summary>
    public void Refresh(CurrencyManager a_Currencies, bool a_IsBusy)
    {
        m_Price.Show(Offer.Rate.Cost, a_Currencies.GetCurrency(Offer.Paid));
        m_Exchange.Interactable = !a_IsBusy;
        int received = Offer.AmountReceived(a_Currencies);
        m_Warning.Owner.SetActive(received < Offer.Rate.Amount);
        m_Warning.Value = received > 0 ? $"Room for {received}" : "No room";
    }
}
