/*
 * Runs the arrival and the starting tutorial, and reports to analytics how many real seconds each
 * took from its start to its finish.
 */
namespace Pobbles.Game;

public sealed class ProgressionPoint_StoneAge_Intro() : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_Intro)
{
    double m_StartTime;

    protected override void OnProgressionPointStarted()
    {
        // Read before the base call, so the measured time includes whatever the base starts.
        m_StartTime = Clock.Real;
        base.OnProgressionPointStarted();
        AnalyticsManager.IntroStart();
    }

    protected override void OnProgressionPointFinished() => AnalyticsManager.IntroComplete((float)(Clock.Real - m_StartTime));
}

/// <summary>Starts again in each scene until the tutorial's last section is done, also on the friend's island.</summary>
public sealed class ProgressionPoint_Tutorial_StartingTutorial : ProgressionPoint
{
    double m_StartTime;

    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint()
        && !StartingTutorial.IsCompleted
        && Manager.IsProgressionPointCompleted(EProgressionPoint.Intro_RaftCrashOntoIsland);

    protected override void OnProgressionPointStarted()
    {
        m_StartTime = Clock.Real;
        // The tutorial manager gets FinishProgressionPoint as its callback, since no dialogue ends
        // this step. A restart overwrites the start time, so the reported duration covers the
        // latest run.
        TutorialManager.Instance!.StartStartingTutorial(FinishProgressionPoint);
    }

    protected override void OnProgressionPointFinished() => AnalyticsManager.TutorialComplete((float)(Clock.Real - m_StartTime));
}
