namespace Pobbles.Game;

// The food shelf, and dragging food from it onto the portrait.
public sealed partial class UIPopup_FlimboInfo
{
    /// <summary>From this value of the hunger meter on, the creature refuses food.</summary>
    const float FULL = .99f;

    Scroll m_ItemsScroll;
    Column m_ItemsContainer;
    SceneObject m_NoItemsNotice,
        m_DropHighlight;
    Image m_DraggedFood;
    TouchArea m_PobblePortrait;

    /// <summary>The food under the pointer; null while none is dragged. It stays in the stock until it is eaten.</summary>
    PobbleItemDefn? m_HeldFood;

    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    IEnumerable<UIPopup_FlimboDragItem> ShelfItems => m_ItemsContainer.Rows<UIPopup_FlimboDragItem>();

    /// <summary>Lets the selected creature eat, without touching the stock. Returns false if it is full.</summary>
    public bool itemConsumed(PobbleItemDefn a_Item)
    {
        if (Activator?.FlimboUpgradable is not { } state)
            return false;
        Log.Info("onItemDropped" + a_Item.id);
        if (state.hungerValue >= FULL)
        {
            Refresh(EAnimTrigger.AnswerIncorrect);
            AudioManager.Instance?.PlayUIButtonUpCancelSound();
            Interface.ShowTip("I am full!", m_PobblePortrait.Owner.Rect!.ScreenCentre);
            return false;
        }
        state.hungerValue += a_Item.value;
        showHungerUp(a_Item.Percent);
        Refresh(Chance.Below(2) == 0 ? EAnimTrigger.Food : EAnimTrigger.Drink);
        PlayInPortrait(ParticleFactory.SpawnParticles_FlimboLoved(m_FlimboOverlayHelper.Entity));
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("Food_Eaten"));
        return true;
    }

    internal void Feed(PobbleItemDefn a_Item)
    {
        if (Purse.GetItemCount(a_Item.id) > 0 && itemConsumed(a_Item))
            Purse.AddItemCount(a_Item.id, -1);
        ShowFoodCounts();
    }

    internal void BeginFoodDrag(UIPopup_FlimboDragItem a_Item)
    {
        m_HeldFood = a_Item.itemDefn;
        m_DraggedFood.Sprite = m_HeldFood.Sprite;
        m_DraggedFood.Owner.SetActive(true);
        m_DraggedFood.Owner.Rect!.CentreOnPixel(Input.Pointer);
        m_DropHighlight.SetActive(true);
        ShowFoodCounts();
    }

    // The release is polled: the shelf item is hidden, and reports nothing, while its last piece is dragged.
    void UpdateFoodDrag()
    {
        if (m_HeldFood is not { } food)
            return;
        m_DraggedFood.Owner.Rect!.CentreOnPixel(Input.Pointer);
        if (Input.IsDown)
            return;
        EndFoodDrag();
        Rect shelfItem = ShelfItems.First(a_Item => a_Item.itemDefn == food).Owner.Rect!;
        if (m_PobblePortrait.Owner.Rect!.Contains(Input.Pointer))
            Feed(food);
        else if (shelfItem.Contains(Input.Pointer))
            Interface.ShowTip("Drag me onto your Pobble!", shelfItem);
    }

    void EndFoodDrag()
    {
        if (m_HeldFood == null)
            return;
        m_HeldFood = null;
        m_DraggedFood.Owner.SetActive(false);
        m_DropHighlight.SetActive(false);
        ShowFoodCounts();
    }

    void FillShelf()
    {
        m_ItemsContainer.Fill<PobbleItemDefn, UIPopup_FlimboDragItem>(
            PobbleItemDefn.allPobbleItemDefinitions.Where(a_Item => Purse.GetItemCount(a_Item.id) > 0),
            (a_Row, a_Item) => a_Row.setItemInfo(a_Item)
        );
        m_ItemsScroll.VerticalPosition = 1;
        ShowFoodCounts();
    }

    void ShowFoodCounts()
    {
        foreach (UIPopup_FlimboDragItem item in ShelfItems)
            item.updateCount(Purse.GetItemCount(item.itemDefn.id) - (item.itemDefn == m_HeldFood ? 1 : 0));
        m_NoItemsNotice.SetActive(m_HeldFood == null && !ShelfItems.Any(a_Item => a_Item.Owner.ActiveSelf));
    }
}
