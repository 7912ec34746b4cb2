/*
 * Charts the attempts at one assessment or exercise, one bar each, as scores or as percentages.
 * The two pages at the end reduce their different reports to the same tuples, and ShowScores does
 * the drawing for both.
 */
namespace Pobbles.Game;

/// <summary>The score of each attempt at one assessment or exercise.</summary>
public abstract class ScorePage<TReport> : ReportPage<TReport>
    where TReport : ChildReport
{
    /// <summary>
    /// The step and the parts shape the scale of scores; percentages use only the parts, 5 of them
    /// up to 100.
    /// </summary>
    const int SCALE_STEP = 10;
    const int SCALE_PARTS = 5;

    ReportChart m_Chart;

    protected bool ShowScores((float Score, float Percentage, DateTime Date)[] a_Attempts)
    {
        // Max below throws on an empty array, so this check has to come first.
        if (a_Attempts.Length == 0)
            return false;
        // Bar length, bar text, scale and caption all follow this one flag. If one of them did
        // not, a score would be measured against a percentage scale.
        bool isAbsolute = Popup.Format == ReportDataDisplayFormat.absolute;
        IEnumerable<ReportBar> bars = a_Attempts.Select(
            (a_Attempt, a_Index) =>
                new ReportBar(
                    ReportBar.AttemptName(a_Index, a_Attempt.Date),
                    isAbsolute ? a_Attempt.Score : a_Attempt.Percentage,
                    isAbsolute ? $"{a_Attempt.Score}" : ReportText.Percent(a_Attempt.Percentage)
                )
        );
        // The highest score sets the end of the scale, while percentages keep a fixed 100 and stay
        // comparable between exercises.
        ChartScale scale = isAbsolute
            ? ChartScale.Covering(a_Attempts.Max(a_Attempt => a_Attempt.Score), SCALE_STEP, SCALE_PARTS)
            : new(100, SCALE_PARTS, "%");
        m_Chart.Show(isAbsolute ? "Score" : "Percentage", scale, [.. bars]);
        return true;
    }
}

public sealed class AdditionalPracticesPage : ScorePage<ScolaServerResponse_GetChildReport_AdditionalPractices>
{
    public override ReportRequest Request => ScolaServerManager.GetChildReport_AdditionalPractices;

    protected override bool Fill(ScolaServerResponse_GetChildReport_AdditionalPractices a_Report) =>
        ShowScores([.. a_Report.Data.Select(a_Attempt => (a_Attempt.Score, a_Attempt.Percentage, a_Attempt.AttemptDate))]);
}

public sealed class TopicalExercisesPage : ScorePage<ScolaServerResponse_GetChildReport_TopicalExercises>
{
    public override ReportRequest Request => ScolaServerManager.GetChildReport_TopicalExercises;

    protected override bool Fill(ScolaServerResponse_GetChildReport_TopicalExercises a_Report) =>
        ShowScores([.. a_Report.Data.Select(a_Attempt => (a_Attempt.Score, a_Attempt.Percentage, a_Attempt.AttemptDate))]);
}
