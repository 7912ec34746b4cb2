/*
 * Rows for the dashboard's four lists, each showing one item and handing its actions to
 * DashboardPopup. Initialize stores the item and then calls Show, which must set everything that
 * the row displays, since a row may be given another item later. Topics and subtopics share
 * ShowState, which chooses between the on, off and locked buttons. The rows do not change their
 * items themselves; the popup does so after the server has replied.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>A row of one of the dashboard's lists.</summary>
public abstract class DashboardRow<TItem> : UITableElement
{
    protected static DashboardPopup Dashboard => DashboardPopup.Instance!;
    /// <summary>
    /// Holds the default value until Initialize has run, so the actions below need an initialised
    /// row.
    /// </summary>
    protected TItem Item { get; private set; } = default!;

    public void Initialize(TItem a_Item)
    {
        Item = a_Item;
        Show();
    }

    protected abstract void Show();
}

/// <summary>A row for a part of the journey, which a parent can switch on and off unless it is locked.</summary>
public abstract class DashboardSwitchRow<TItem> : DashboardRow<TItem>
{
    Text m_NameText;
    SceneObject m_OnButton,
        m_OffButton,
        m_LockedButton,
        m_CurrentActiveImage;

    /// <summary>
    /// At most one of the on and off buttons is visible, and neither if a_CanSwitch is false. A
    /// free subtopic that is current therefore shows no lock and no switch, only the current mark.
    /// </summary>
    protected void ShowState(string a_Name, bool a_IsFree, bool a_CanSwitch, bool a_IsActive, bool a_IsCurrent)
    {
        // Read before the buttons change, since the focused one may be hidden below. The focus
        // then moves to the button for the new state, so the keyboard keeps its place after a
        // switch.
        bool hasFocus = Interface.Focus?.Owner is { } focused && (focused == m_OnButton || focused == m_OffButton);
        m_NameText.Value = a_Name;
        m_LockedButton.SetActive(!a_IsFree);
        m_OnButton.SetActive(a_CanSwitch && a_IsActive);
        m_OffButton.SetActive(a_CanSwitch && !a_IsActive);
        m_CurrentActiveImage.SetActive(a_IsCurrent);
        if (hasFocus)
            Interface.Focus = (a_IsActive ? m_OnButton : m_OffButton).Get<Button>();
    }
}

public sealed class DashboardTopicInfo : DashboardSwitchRow<ScolaTopic>
{
    protected override void Show() => ShowState(Item.description, Item.free, Item.free, Item.active, Item.current);

    void Switch(bool a_On) => Dashboard.ToggleTopic(Item, a_On);

    /// <summary>
    /// Asks for true each time, whereas a subtopic's ReAssess flips the present value and so can
    /// also withdraw the request.
    /// </summary>
    void ReAssess() => Dashboard.ReAssessTopic(Item, true);

    void ViewSubtopics() => Dashboard.OnTopicSelected(Item);
}

public sealed class DashboardSubtopicInfo : DashboardSwitchRow<ScolaSubtopic>
{
    Button m_RecommendationsButton;
    UIStarRating m_StarRating;

    protected override void Show()
    {
        // The current subtopic cannot be switched, even when it is free; a topic has no such
        // limit.
        ShowState(Item.description, Item.free, Item.free && !Item.current, Item.active, Item.current);
        m_RecommendationsButton.Interactable = Item.recommendations is { Length: > 0 };
        // Takes the last report as the latest, which relies on the array running from oldest to
        // newest. With no reports, loaded or not, the stars are hidden.
        ScolaSubtopicReport? latest = Item.reports?.LastOrDefault();
        m_StarRating.Owner.SetActive(latest != null);
        m_StarRating.SetRating(latest?.mastery ?? 0);
    }

    void Switch(bool a_On) => Dashboard.ToggleSubtopic(Item, a_On);

    void ReAssess() => Dashboard.ReAssessSubtopic(Item, !Item.reassess);

    void ViewReports() => Dashboard.ViewReports(Item);

    void ViewRecommendations() => Dashboard.ViewRecommendations(Item);
}

public sealed class DashboardReportInfo : DashboardRow<ScolaSubtopicReport>
{
    Text m_DateText;
    UIStarRating m_StarRating;
    SceneObject m_EmailButton;

    protected override void Show()
    {
        // The date is parsed independently of the user's culture but written in it. Text that does
        // not parse is shown as it came.
        bool isDate = DateTime.TryParse(Item.date, CultureInfo.InvariantCulture, out DateTime date);
        m_DateText.Value = isDate ? date.ToString("d MMM yyyy, HH:mm", CultureInfo.CurrentCulture) : Item.date;
        // Keeps the stars between 1 and 5: a mastery of 0 shows one star, and 7 shows five.
        m_StarRating.SetRating(Math.Clamp(Item.mastery, 1, 5));
        m_EmailButton.SetActive(Deployment.SendsMail);
    }

    void EmailReport() => Dashboard.EmailReport(Item);
}

public sealed class DashboardRecommendationInfo : DashboardRow<ScolaRecommendation>
{
    Text m_RecommendationText,
        m_DiagnosisText;

    protected override void Show()
    {
        m_RecommendationText.Value = Paragraphs(a_Item => a_Item.recommendation);
        m_DiagnosisText.Value = Paragraphs(a_Item => a_Item.diagnosis);
    }

    /// <summary>
    /// Empty texts are left out before joining, so "A", "" and "B" give two paragraphs with a
    /// single blank line between them.
    /// </summary>
    string Paragraphs(Func<ScolaRecommendationItem, string> a_Text) =>
        string.Join("\n\n", Item.items.Select(a_Text).Where(a_Paragraph => a_Paragraph != ""));
}
