/*
 * Lays out report widgets on one canvas and fills them with fixed sample values. Open registers
 * the markup, makes the screen from it, and then reaches each widget by its type. The ring chart
 * is built in stages: labels are made and initialised, handed to segments, and drawn by Generate
 * at the end. Callbacks on two of the labels write to the shared header panel, which shows that
 * they respond.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The widgets for reports that no page uses at present.</summary>
sealed class ReportWidgets : Exhibit
{
    const string SCREEN = """
        <Canvas>
          <Image place="fill" colour="Paper"/>
          <UICompositeRadial place="centre 0 40 400 400"/>
          <HeaderInfoPanel place="20 20 360 100"/>
          <Row place="top-right 20 20 320 56" gap="8">
            <UIReportIntervalSelectorToggle setting="weekly">Weekly</UIReportIntervalSelectorToggle>
            <UIReportIntervalSelectorToggle setting="monthly">Monthly</UIReportIntervalSelectorToggle>
          </Row>
          <Row place="top-right 20 90 320 56" gap="8">
            <UIReportDataDisplayFormatSelectorToggle setting="percentage">Percentage</UIReportDataDisplayFormatSelectorToggle>
            <UIReportDataDisplayFormatSelectorToggle setting="absolute">Absolute</UIReportDataDisplayFormatSelectorToggle>
          </Row>
          <UIContent_LearningObjectiveBrowserItem place="bottom 0 16 700 60"/>
        </Canvas>
        """;

    public override void Open(string a_Name)
    {
        // Make finds the markup by this name, so the definition has to come first and both calls
        // must use the same name.
        Templates.Define(nameof(ReportWidgets), SCREEN);
        SceneObject screen = Templates.Make(nameof(ReportWidgets));
        HeaderInfoPanel info = screen.Below<HeaderInfoPanel>()!;
        info.Show("Maths", "Fractions");
        screen.Below<UIReportIntervalSelectorToggle>()!.Select();
        screen.Below<UIReportDataDisplayFormatSelectorToggle>()!.Select();
        // Gives the browser item no learning objective, to show it in its empty state.
        screen.Below<UIContent_LearningObjectiveBrowserItem>()!.ScolaLearningObjective = null;

        UICompositeRadial donut = screen.Below<UICompositeRadial>()!;
        UISegmentLabel_QuestionsAttemptedBySubjectSegmentLabel total =
            donut.MakeLabel<UISegmentLabel_QuestionsAttemptedBySubjectSegmentLabel>();
        total.Initialise("24", "40%");
        UISegmentLabel_QuestionsAttemptedBySubjectLineLabel questions =
            donut.MakeLabel<UISegmentLabel_QuestionsAttemptedBySubjectLineLabel>();
        // The callback passes a third, more specific text to the header, so calling it visibly
        // changes "Fractions" to "Equivalent fractions".
        questions.Initialise(new("Fractions", 8, 16), () => info.Show("Maths", "Fractions", "Equivalent fractions"));
        UISegmentLabel_TimeSpentBySubjectLineLabel time = donut.MakeLabel<UISegmentLabel_TimeSpentBySubjectLineLabel>();
        time.Initialise("Measures", 750, 60, () => info.Show("Maths", "Measures"));
        // The two segments, 40 and 60, add up to 100, and the first agrees with the "40%" on its
        // label.
        donut.AddSegment(40, Look.Colour("Lagoon"), null, total, questions);
        donut.AddSegment(60, Look.Colour("Sunny"), null, null, time);
        // Comes after both AddSegment calls, so that the chart is generated with its full set of
        // segments.
        donut.Generate(null);
    }
}
