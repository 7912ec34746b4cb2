namespace Pobbles.Game;

/// <summary>One kind of food on the creature popup's shelf. It is hidden while its count is 0.</summary>
public sealed class UIPopup_FlimboDragItem : Button
{
    Image m_ItemIcon;
    Text m_ItemCntText,
        m_ItemNameText;

    public PobbleItemDefn itemDefn { get; private set; } = null!;

    public void setItemInfo(PobbleItemDefn a_Item)
    {
        itemDefn = a_Item;
        Owner.Name = a_Item.id;
        m_ItemNameText.Value = a_Item.name;
        m_ItemIcon.Sprite = a_Item.Sprite;
    }

    public void updateCount(int a_Count)
    {
        m_ItemCntText.Value = $"x{a_Count}";
        Owner.SetActive(a_Count > 0);
    }

    void OnFoodPressed(Contact a_Touch) => UIPopup_FlimboInfo.Instance!.BeginFoodDrag(this);

    void OnFoodClicked()
    {
        if (Interface.UsingKeyboard)
            UIPopup_FlimboInfo.Instance!.Feed(itemDefn);
    }
}
