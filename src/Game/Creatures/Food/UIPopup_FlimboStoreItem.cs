/*
 * Sells one food in a chosen count, for credits or for the current era's currency. setItemInfo
 * must run first, since price and currency come from m_Item. A press of the button reaches onBuy,
 * which opens the count chooser or buys, depending on whether the chooser is already active. A
 * purchase takes the payment, adds to the stock and then tells the popup.
 */
namespace Pobbles.Game;

/// <summary>One kind of food in the marketplace. The first press of its button lets the player choose a count, the second buys.</summary>
public sealed class UIPopup_FlimboStoreItem : Component
{
    Image m_ItemIcon;
    Text m_ItemNameText,
        m_ItemValueText,
        m_ItemCntText;
    Price m_ItemPrice;
    SceneObject m_CountChooser;
    Button m_BuyBtn;
    PobbleItemDefn m_Item = null!;
    int m_Count = 1;

    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    static UIPopup_FlimboInfo Popup => UIPopup_FlimboInfo.Instance!;

    /// <summary>
    /// Worked out at each read, so food not sold for credits is paid for in the currency of the era
    /// that is current at that moment.
    /// </summary>
    string Currency => m_Item.CostsCredits ? Constants.CURRENCY_TYPE_KQ_CREDIT : SceneEraHelper.CurrentEra.Currency();
    int Balance => m_Item.CostsCredits ? UIPopup_KQCreditsShop.Instance!.getCreditBalance() : Purse.GetCurrency(Currency);
    /// <summary>
    /// Three Flatbread at 100 each make 300.
    /// </summary>
    int Total => m_Count * m_Item.UnitPrice;

    public void setItemInfo(PobbleItemDefn a_Item)
    {
        m_Item = a_Item;
        Owner.Name = "Store." + a_Item.id;
        m_BuyBtn.Owner.Name = "Buy." + a_Item.id;
        m_ItemIcon.Sprite = a_Item.Sprite;
        m_ItemNameText.Value = a_Item.name;
        m_ItemValueText.Value = $"Food +{a_Item.Percent}%";
        m_ItemPrice.Picture = CurrencyTypeDataManager.GetCurrencyIcon(Currency);
        resetBuyState();
    }

    /// <summary>Returns whether the player was choosing a count.</summary>
    public bool resetBuyState()
    {
        bool wasChoosing = m_CountChooser.ActiveSelf;
        m_CountChooser.SetActive(false);
        m_BuyBtn.Colour = "Blue";
        m_BuyBtn.Text = "Choose";
        setItemCountToBuy(1);
        return wasChoosing;
    }

    public void setItemCountToBuy(int a_Count)
    {
        // Decreasing from 1 asks for 0 and stays at 1, so an empty purchase cannot be chosen.
        m_Count = Math.Max(1, a_Count);
        m_ItemCntText.Value = $"x{m_Count}";
        ShowPrice();
    }

    public void ShowPrice() => m_ItemPrice.Show(Total, Balance);

    public void onIncCountToBuy() => setItemCountToBuy(m_Count + 1);

    public void onDecCountToBuy() => setItemCountToBuy(m_Count - 1);

    public void onBuy()
    {
        // With the chooser closed, the popup is first asked to cancel a choice. Choosing starts
        // here only if that returns false; otherwise the press does nothing more.
        if (m_CountChooser.ActiveSelf)
            Buy(m_Item, m_Count);
        else if (!Popup.CancelStoreChoice())
            StartChoosing();
    }

    void StartChoosing()
    {
        m_CountChooser.SetActive(true);
        m_BuyBtn.Colour = "Green";
        m_BuyBtn.Text = "Buy";
        Popup.storePobbleShowBuyingEmotion();
    }

    // Item and count are arguments because the entry can change before the credit server answers.
    void Buy(PobbleItemDefn a_Item, int a_Count)
    {
        // A balance equal to the total is enough.
        if (Balance < Total)
        {
            string currency = CurrencyTypeDataManager.NameOf(Currency);
            string text = $"You do not have enough {currency} to buy {a_Count} {a_Item.NameFor(a_Count)}.";
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Oops", text, "Okay");
        }
        else if (a_Item.CostsCredits)
        {
            // Deliver is handed over as a callback, so the food is added when the shop calls it
            // and not on this line.
            UIPopup_KQCreditsShop.Instance!.ConsumeKQCredits(Total, $"+{a_Count} {a_Item.id}", "purchasePobbleItem", Deliver);
        }
        else
        {
            Purse.AddCurrency(Currency, -Total);
            Deliver();
        }

        void Deliver()
        {
            // The stock grows even if this entry is gone by then; only the message to the popup
            // depends on it being alive.
            Purse.AddItemCount(a_Item.id, a_Count);
            if (this.IsAlive())
                Popup.OnFoodBought(a_Item, a_Count);
        }
    }
}
