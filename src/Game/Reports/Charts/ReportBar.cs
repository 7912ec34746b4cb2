namespace Pobbles.Game;

/// <summary>A chart's scale, from 0 to <paramref name="Top"/> in about equal parts.</summary>
public sealed record ChartScale(long Top, int Parts, string Unit = "")
{
    /// <summary>The values that get a label and a grid line. They are whole numbers, so the parts may differ a little.</summary>
    public IEnumerable<long> Marks => Enumerable.Range(0, Parts + 1).Select(a_Part => Top * a_Part / Parts);

    /// <summary>Ends at the smallest positive multiple of the step that is not below the largest value.</summary>
    public static ChartScale Covering(double a_Largest, int a_Step, int a_Parts) =>
        new((long)Math.Clamp(Math.Ceiling(a_Largest / a_Step), 1, int.MaxValue) * a_Step, a_Parts);

    /// <summary>From 0 to 1.</summary>
    public float ShareOf(double a_Value) => (float)Math.Clamp(a_Value / Top, 0, 1);
}

/// <summary>One row of a <see cref="ReportChart"/>.</summary>
/// <param name="Value">In the unit of the chart's scale.</param>
public sealed record ReportBar(string Name, double Value, string ValueText)
{
    public string Detail { get; init; } = "";

    /// <summary>The wrong answers, drawn after the right ones. Null in charts of time or scores.</summary>
    public (double Value, string Text)? Wrong { get; init; }
    public int? Rating { get; init; }

    /// <summary>The button at the end of the row.</summary>
    public (string Label, Action OnClick)? Action { get; init; }

    public static string AttemptName(int a_Index, DateTime a_Date) =>
        $"Attempt {a_Index + 1}, {HelperFunctions.GenerateDateString(ReportText.Local(a_Date))}";
}

/// <summary>The right and wrong answers in a topic, a practice or a quiz.</summary>
public sealed record QuestionCount(string Name, long Correct, long Wrong)
{
    public long Total => Correct + Wrong;

    /// <summary>Computed from the counts, because the server's rounded percentages would be rounded twice.</summary>
    public double CorrectPercentage => Total > 0 ? Correct * 100d / Total : 0;

    public ReportBar Bar(ReportDataDisplayFormat a_Format)
    {
        bool isAbsolute = a_Format == ReportDataDisplayFormat.absolute;
        double wrongPercentage = Total > 0 ? 100 - CorrectPercentage : 0;
        double correct = isAbsolute ? Correct : CorrectPercentage;
        double wrong = isAbsolute ? Wrong : wrongPercentage;
        return new(Name, correct, TextOf(correct))
        {
            Detail = $"{Correct} of {Total} right",
            Wrong = (wrong, Wrong == 0 ? "" : TextOf(wrong)),
        };

        string TextOf(double a_Value) => isAbsolute ? $"{a_Value:0}" : ReportText.Percent(a_Value);
    }
}
