/*
 * Tabs take their size, font and colours from the nearest tab group above them. The base tab
 * applies size and font once on creation, and its colour whenever its active state is set. The
 * derived tab adds hiding and a click event that passes the tab itself, so one handler can serve
 * several tabs.
 */
namespace Pobbles.Game;

/// <summary>A tab button.</summary>
public class UIPopupTab : Button
{
    UIPopupTabGroup? TabGroup => Owner.Above<UIPopupTabGroup>();
    public bool IsActive => Chosen;

    protected override void OnCreated()
    {
        if (TabGroup is not { } group)
            return;
        Owner.Rect!.Minimum = new(group.MinWidth, group.MinHeight);
        if (m_Label != null)
            m_Label.Style = group.TabFont;
    }

    public void SetTabText(string a_Text) => Text = a_Text;

    public void SetTabActiveState(bool a_TabIsActive)
    {
        Chosen = a_TabIsActive;
        // Outside a group, the fixed colour names apply.
        Colour = a_TabIsActive ? TabGroup?.ActiveTabColour ?? "White" : TabGroup?.InactiveTabColour ?? "Flat";
    }
}

/// <summary>A tab that can be hidden and passes itself to its click event.</summary>
public sealed class UIPopup_SingleTab : UIPopupTab
{
    public event Action<UIPopup_SingleTab>? OnTabClicked;

    public string TitleText => Text;
    public bool IsHidden => !Owner.ActiveSelf;

    public void SetTabTitle(string a_Title)
    {
        SetTabText(a_Title);
        Owner.SetActive(true);
    }

    public void SetTabToActive() => Show(true);

    public void SetTabToInactive() => Show(false);

    public void HideTab() => Owner.SetActive(false);

    void Show(bool a_Active)
    {
        // Setting either state also reveals a hidden tab.
        Owner.SetActive(true);
        SetTabActiveState(a_Active);
    }

    public override void Click()
    {
        base.Click();
        // A disabled tab raises no event, even if Click is called from code.
        if (Interactable)
            OnTabClicked.Raise(this);
    }
}
