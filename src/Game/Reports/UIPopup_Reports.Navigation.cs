namespace Pobbles.Game;

// Which page is shown: the tabs, the way back, and the header above the page.
public sealed partial class UIPopup_Reports
{
    /// <param name="Input">The row that a detail page is about; null for a tab's page.</param>
    /// <param name="Choices">The rows that the header's list offers in its place.</param>
    sealed record Visit(ReportPage Page, ScolaReportData? Input, ScolaReportData[] Choices);

    /// <summary>The first pages are those of the tabs, in the same order.</summary>
    ReportPage[] m_Pages;
    Tabs m_Tabs;
    SceneObject m_Header;
    Button m_BackButton;
    Text m_Heading;
    Text m_Subheading;
    DropDown m_ChoiceDropdown;

    /// <summary>The current page on top of the pages that led to it. Empty while there is no child or no grade.</summary>
    readonly Stack<Visit> m_Trail = [];

    /// <summary>Opens a page from which the back button returns to the current one.</summary>
    public void ShowDetail<TPage>(ScolaReportData? a_Input = null, IEnumerable<ScolaReportData>? a_Choices = null)
        where TPage : ReportPage
    {
        m_Trail.Push(new(m_Pages.OfType<TPage>().Single(), a_Input, [.. a_Choices ?? []]));
        Load();
    }

    /// <summary>Replaces the current page with another about the same row.</summary>
    public void ShowInstead<TPage>()
        where TPage : ReportPage
    {
        Visit current = m_Trail.Pop();
        ShowDetail<TPage>(current.Input, current.Choices);
    }

    public void ShowTabOf<TPage>()
        where TPage : ReportPage => ShowTab(Array.FindIndex(m_Pages, a_Page => a_Page is TPage));

    /// <summary>Replaces the rows that the header's list offers.</summary>
    public void SetChoices(IEnumerable<ScolaReportData> a_Choices)
    {
        Visit visit = m_Trail.Pop();
        m_Trail.Push(visit with { Choices = [.. a_Choices] });
        ShowChoices(m_Trail.Peek());
    }

    /// <summary>Stands in for a detail page that does not exist. The back button returns to the current page.</summary>
    public void ComingSoon_ShowWindow()
    {
        m_Trail.Push(m_Trail.Peek() with { Input = null });
        ShowLoading();
        ShowHeader();
        m_IntervalDropdown.Owner.SetActive(false);
        m_FormatDropdown.Owner.SetActive(false);
        ShowNotice("Coming Soon", "This report is not available yet.");
    }

    void ShowTab(int a_Tab)
    {
        m_Tabs.SetSilently(a_Tab);
        m_Trail.Clear();
        m_Trail.Push(new(m_Pages[a_Tab], null, []));
        Load();
    }

    void OnBackButtonClicked()
    {
        if (m_Trail.Count < 2)
            return;
        m_Trail.Pop();
        Load();
    }

    void OnChoiceChanged(int a_Choice)
    {
        Visit visit = m_Trail.Pop();
        m_Trail.Push(visit with { Input = ChoicesOf(visit)[a_Choice] });
        Load();
    }

    void ShowHeader()
    {
        m_Trail.TryPeek(out Visit? visit);
        m_Header.SetActive(visit != null);
        m_Tabs.Owner.SetActive(visit != null);
        if (visit == null)
            return;
        m_BackButton.Owner.SetActive(m_Trail.Count > 1);
        m_Heading.Value = visit.Page.Heading;
        m_Subheading.Value = "";
        m_IntervalDropdown.Owner.SetActive(visit.Page.HasInterval);
        m_FormatDropdown.Owner.SetActive(visit.Page.HasFormat);
        ShowChoices(visit);
    }

    void ShowChoices(Visit a_Visit)
    {
        m_ChoiceDropdown.Close();
        m_ChoiceDropdown.Owner.SetActive(a_Visit.Input != null);
        if (a_Visit.Input == null)
            return;
        string[] names = [.. ChoicesOf(a_Visit).Select(ReportText.NameOf)];
        m_ChoiceDropdown.Choices = names;
        m_ChoiceDropdown.SetSilently(Array.IndexOf(names, ReportText.NameOf(a_Visit.Input)));
    }

    /// <summary>Always includes the row that is shown, so that the list never names another one.</summary>
    static ScolaReportData[] ChoicesOf(Visit a_Visit) =>
        [.. a_Visit.Choices.Append(a_Visit.Input!).DistinctBy(ReportText.NameOf)];

    /// <summary>Names the period and grade of the reply itself, which need not be the chosen grade.</summary>
    void ShowSubheading(ReportPage a_Page, ChildReport a_Report)
    {
        string grade = $"{a_Report.Question.SubjectID}, grade {a_Report.Question.GradeID}";
        string period = HelperFunctions.GeneratePeriodString(
            ReportText.Local(a_Report.StartDate),
            ReportText.Local(a_Report.EndDate)
        );
        if (a_Report.Question.GradeID != m_Selection.SelectedGradeID)
            m_Subheading.Value = $"Only for the current grade: {a_Report.Question.GradeID}";
        else
            m_Subheading.Value = a_Page.HasInterval ? period : grade;
    }
}
