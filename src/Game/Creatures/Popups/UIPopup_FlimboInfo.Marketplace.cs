/*
 * Swaps the main panel for a shop with the food offered in the current era. showPobbleStorePanel
 * fills the entries and sets up a second copy of the creature, whose animator, Shopper, reacts to
 * choosing and buying. UpdateMarketplace keeps balances and prices current while the panel is
 * active, and HideMarketplace removes the copy again.
 */
namespace Pobbles.Game;

// The panel in which food is bought.
public sealed partial class UIPopup_FlimboInfo
{
    SceneObject m_PobbleStorePanel;
    Column m_PobbleStoreItems;
    EntityOverlayCameraHelper m_PobbleStoreFlimboOverlayHelper;
    ReceivedCard m_ItemBuySuccessPanel;
    Text m_CurrentCashText,
        m_CurrentKQCreditsText;
    Image m_CurrentCashIcon;

    /// <summary>Animates the creature's copy in the marketplace; null while that is hidden.</summary>
    Animator_Flimbo? Shopper { get; set; }

    public void showPobbleStorePanel()
    {
        if (Activator?.CurrentModel is not { } model)
            return;
        Era era = SceneEraHelper.CurrentEra;
        m_MainPobblePanel.SetActive(false);
        m_PobbleStorePanel.SetActive(true);
        m_ItemBuySuccessPanel.Hide();
        m_CurrentCashIcon.Sprite = era.CurrencyIcon();
        m_PobbleStoreItems.Fill<PobbleItemDefn, UIPopup_FlimboStoreItem>(
            PobbleItemDefn.OfferedIn(era),
            (a_Entry, a_Item) => a_Entry.setItemInfo(a_Item)
        );
        setPanelTitle("Marketplace");
        // Each opening adds an animator to the copy it has just set up, so Shopper must be
        // assigned anew and not reused from an earlier visit.
        Shopper = m_PobbleStoreFlimboOverlayHelper.Initialise(model.Name, model.Stage).Owner.Add<Animator_Flimbo>();
        Shopper.PlayAnimationTrigger(EAnimTrigger.StartThinking);
    }

    public void openKQCreditsShop() => UIPopup_KQCreditsShop.Instance!.openAtBuyCurrency();

    public void storePobbleShowBuyingEmotion() => Shopper?.PlayAnimationTrigger(EAnimTrigger.Cheer);

    public void hidePobbleStoreBuySuccess()
    {
        m_ItemBuySuccessPanel.Hide();
        Shopper?.PlayAnimationTrigger(EAnimTrigger.ReturnToDefault);
    }

    /// <summary>Returns whether an entry was choosing a count.</summary>
    internal bool CancelStoreChoice() =>
        m_PobbleStoreItems.Rows<UIPopup_FlimboStoreItem>().Any(a_Entry => a_Entry.resetBuyState());

    /// <summary>The player may have left the marketplace while the credit server was being asked.</summary>
    internal void OnFoodBought(PobbleItemDefn a_Item, int a_Count)
    {
        CancelStoreChoice();
        // The choice is cancelled in either case, but without the panel there is no place for the
        // success card. The shelf is refilled instead, because a food that was not in stock before
        // has no row there yet.
        if (!m_PobbleStorePanel.Active)
        {
            FillShelf();
            return;
        }
        m_ItemBuySuccessPanel.Show(a_Item.name, $"x {a_Count}", a_Item.Sprite);
        Shopper?.PlayAnimationTrigger(EAnimTrigger.StartDancing);
    }

    void HideMarketplace()
    {
        m_PobbleStorePanel.SetActive(false);
        m_PobbleStoreFlimboOverlayHelper.DestroyTarget();
        // Cleared together with the copy it animated, so that later calls through Shopper?. do
        // nothing.
        Shopper = null;
    }

    void UpdateMarketplace()
    {
        if (!m_PobbleStorePanel.ActiveSelf)
            return;
        m_CurrentCashText.Value = $"{Purse.GetCurrency(SceneEraHelper.CurrentEra.Currency())}";
        m_CurrentKQCreditsText.Value = $"{UIPopup_KQCreditsShop.Instance!.getCreditBalance()}";
        // Prices are redrawn along with the balances, since a balance can change while the panel
        // is open.
        foreach (UIPopup_FlimboStoreItem entry in m_PobbleStoreItems.Rows<UIPopup_FlimboStoreItem>())
            entry.ShowPrice();
    }
}
