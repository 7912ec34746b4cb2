namespace Pobbles.Game;

/// <summary>A page of <see cref="UIPopup_Reports"/>: it names its report and draws it. The popup does the loading.</summary>
public abstract class ReportPage : Component
{
    [Authored]
    string m_Heading = "";

    [Authored]
    string m_AnalyticsName = "";

    /// <summary>Continues a sentence that starts with the child's name. Shown if the report has no rows.</summary>
    [Authored]
    string m_WhyEmpty = "";

    [Authored]
    bool m_HasInterval,
        m_HasFormat;

    public string Heading => m_Heading;
    public string AnalyticsName => m_AnalyticsName;
    public string WhyEmpty => m_WhyEmpty;
    public bool HasInterval => m_HasInterval;
    public bool HasFormat => m_HasFormat;
    public abstract ReportRequest Request { get; }

    protected UIPopup_Reports Popup => Owner.Above<UIPopup_Reports>()!;

    /// <summary>Returns false if the report has nothing to show.</summary>
    public abstract bool Display(ChildReport a_Report);

    /// <summary>For a page whose list in the header needs a report of its own.</summary>
    public virtual void LoadChoices() { }
}

public abstract class ReportPage<TReport> : ReportPage
    where TReport : ChildReport
{
    public sealed override bool Display(ChildReport a_Report)
    {
        foreach (Scroll scroll in Owner.AllBelow<Scroll>(true))
            scroll.VerticalPosition = 1;
        return Fill((TReport)a_Report);
    }

    /// <summary>Returns false if the report has nothing to show.</summary>
    protected abstract bool Fill(TReport a_Report);
}
