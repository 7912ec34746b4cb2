namespace Pobbles.Game;

/// <summary>One era's card in the era popup.</summary>
public sealed class UIAgeSelectTabItem : Component
{
    [Authored]
    Era m_Age;

    Text m_AgeNameText,
        m_UnavailableCountDown;
    Image m_UnavailableIcon;
    SceneObject m_SelectedIcon;
    bool m_IsOwned;
    ModelView m_Wonder;

    public Era Age => m_Age;
    public bool IsLocked => m_UnavailableIcon.Owner.ActiveSelf;
    Button Button => Get<Button>()!;

    /// <param name="a_Reason">Why the era cannot be chosen, unless it has not been released yet.</param>
    public void InitAndUnlock(bool a_IsAvailable, string a_Reason)
    {
        m_IsOwned = PlayerProgressManager.LocalPlayerInstance!.HasAgeBeenUnlocked(m_Age);
        m_UnavailableIcon.Owner.SetActive(!a_IsAvailable);
        m_UnavailableIcon.Sprite = m_IsOwned ? "Icons/tick" : "Icons/lock";
        m_UnavailableCountDown.Value = a_IsAvailable ? "" : CheckRelease() ?? a_Reason;
        Button.Interactable = a_IsAvailable;
        Button.Why = m_UnavailableCountDown.Value;
    }

    public void Select() => ShowSelected(true);

    public void UnSelect() => ShowSelected(false);

    /// <summary>The view makes its model when it is first shown, so the model's shade is set here.</summary>
    protected override void OnLateFrame()
    {
        foreach (Model model in m_Wonder.Models)
            model.Shade = IsLocked && !m_IsOwned ? Shade.Grey : Shade.Normal;
    }

    /// <summary>The configured release text; null once the era is released.</summary>
    string? CheckRelease()
    {
        if (PlayerProgressData.IsAgeEnabled(m_Age))
            return null;
        return m_Age == Era.DynastyAge ? Constants.DYNASTY_AGE_RELEASE_DATE : Constants.RENAISSANCE_AGE_RELEASE_DATE;
    }

    void ShowSelected(bool a_IsSelected)
    {
        Button.Chosen = a_IsSelected;
        m_SelectedIcon.SetActive(a_IsSelected && !IsLocked);
        m_AgeNameText.Colour = a_IsSelected ? "Green" : "Ink";
    }

    void OnClicked() => Owner.Above<UIPopup_SelectAgePopup>()!.OnAgeButtonSelected(this);
}
