namespace Pobbles.Game;

/// <summary>Offers one upgrade with its price. Once that is bought, it shows a star in place of the price.</summary>
public sealed class UIInvasionTierButton : Component
{
    Image m_TierIcon;
    Text m_TierName;
    Price m_Price;
    SceneObject m_Bought;
    Action? m_Offer;

    public void Init(TowerTier a_Kind, string a_TowerID, Action a_Offer)
    {
        bool isBought = a_Kind.Get(a_TowerID) > 0;
        int tickets = CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET);
        m_Offer = a_Offer;
        Owner.Name = $"Upgrade{a_Kind.Name}";
        m_TierIcon.Sprite = $"Icons/{a_Kind.Icon}";
        m_TierName.Value = a_Kind.Name;
        m_Price.Show(a_Kind.PriceOf(1), tickets);
        m_Price.Owner.SetActive(!isBought);
        m_Bought.SetActive(isBought);
        Get<Button>()!.Interactable = !isBought;
    }

    void OnClick() => m_Offer?.Invoke();
}
