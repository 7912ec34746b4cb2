/*
 * Runs one popup in two modes that differ in which eras are offered, which tab starts out marked
 * and what happens on confirmation. Each opening method stores its callbacks and then calls Show,
 * which locks or unlocks the tabs and clears the choice. A tap on a tab sets the choice, and the
 * button hands the chosen era to CloseWith. Closing without a choice takes the same path with
 * Era.None.
 */
namespace Pobbles.Game;

/// <summary>Lets the child travel to an era that is unlocked or, at the end of an era, pick the next one.</summary>
public sealed class UIPopup_SelectAgePopup : UIPopup<UIPopup_SelectAgePopup>
{
    Text m_Title;
    Button m_AgeSelect_InteractButton;
    SceneObject m_Prompt;
    UIAgeSelectTabItem[] m_AgeSelectTabs;
    UIAgeSelectTabItem? m_SelectedAgeTabItem;
    Action<Era>? m_SelectedCallback;
    Action? m_CloseCallback;

    static PlayerProgressManager Progress => PlayerProgressManager.LocalPlayerInstance!;

    public override void Open() => OpenAsVisitAge();

    public void OpenAsVisitAge()
    {
        m_SelectedCallback = a_Era => GameManager.Instance!.LoadIntoEraScene(a_Era, Progress);
        m_CloseCallback = null;
        Show("Visit Age", Progress.HasAgeBeenUnlocked, "Not found yet", SceneEraHelper.CurrentEra);
    }

    /// <summary>Exactly one of the two actions runs when the popup closes.</summary>
    public void OpenAsSelectNewAge(Action<Era> a_Selected, Action? a_Closed)
    {
        m_SelectedCallback = a_Selected;
        m_CloseCallback = a_Closed;
        // This only marks a tab. Show clears the choice, so the child still has to tap one before
        // the button appears.
        Era firstNew = m_AgeSelectTabs.Select(a_Tab => a_Tab.Age).FirstOrDefault(IsNew);
        Show("Select New Age", IsNew, "Already yours", firstNew);

        static bool IsNew(Era a_Era) => !Progress.HasAgeBeenUnlocked(a_Era);
    }

    public override void Close() => CloseWith(Era.None);

    public void OnAgeButtonSelected(UIAgeSelectTabItem a_Tab)
    {
        // A locked tab is marked too, but it clears the choice, which hides the button and brings
        // back the prompt.
        Mark(a_Tab.Age);
        SetChoice(a_Tab.IsLocked ? null : a_Tab);
    }

    public void OnButtonPressed()
    {
        if (m_SelectedAgeTabItem != null)
            CloseWith(m_SelectedAgeTabItem.Age);
    }

    void Show(string a_Title, Predicate<Era> a_IsOffered, string a_Reason, Era a_Marked)
    {
        m_Title.Value = a_Title;
        foreach (UIAgeSelectTabItem tab in m_AgeSelectTabs)
            tab.InitAndUnlock(a_IsOffered(tab.Age) && PlayerProgressData.IsAgeEnabled(tab.Age), a_Reason);
        Mark(a_Marked);
        SetChoice(null);
        m_UIGroup.Open();
    }

    void Mark(Era a_Era)
    {
        foreach (UIAgeSelectTabItem tab in m_AgeSelectTabs)
        {
            if (tab.Age == a_Era)
                tab.Select();
            else
                tab.UnSelect();
        }
    }

    void SetChoice(UIAgeSelectTabItem? a_Tab)
    {
        m_SelectedAgeTabItem = a_Tab;
        // With no tab the left side is null, which equals no era, so isHere is false.
        bool isHere = a_Tab?.Age == SceneEraHelper.CurrentEra;
        m_AgeSelect_InteractButton.Text = isHere ? "Stay here" : "Set sail!";
        m_AgeSelect_InteractButton.Icon = isHere ? "Icons/flag" : "Icons/boat";
        m_AgeSelect_InteractButton.Owner.SetActive(a_Tab != null);
        m_Prompt.SetActive(a_Tab == null);
    }

    /// <param name="a_Era">None if nothing was chosen.</param>
    void CloseWith(Era a_Era)
    {
        // If the group reports that it did not close, the callbacks are kept and neither is
        // raised.
        if (!m_UIGroup.Close())
            return;
        // Both fields are emptied before a callback runs, so a callback that opens the popup again
        // keeps the new callbacks it sets.
        Action<Era>? selected = m_SelectedCallback;
        Action? closed = m_CloseCallback;
        m_SelectedCallback = null;
        m_CloseCallback = null;
        if (a_Era == Era.None)
            closed.Raise();
        else if (a_Era != SceneEraHelper.CurrentEra)
            selected.Raise(a_Era);
    }
}
