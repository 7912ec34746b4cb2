namespace Pobbles.Game;

/// <summary>The offer to leave an era once its wonder has been celebrated. Stays pending while the child stays.</summary>
public abstract class TransitionGate(EProgressionPoint a_WonderBuilt, Func<DialogueManager, Action<Action?>> a_EntryPoint)
    : DialogueGate(a_EntryPoint)
{
    static bool HasMovedOn => PlayerProgressManager.LocalPlayerInstance!.GetLatestAge() != SceneEraHelper.CurrentEra;

    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && Manager.IsProgressionPointCompleted(a_WonderBuilt);

    protected override void OnProgressionPointFinished() =>
        Log.Info(
            HasMovedOn
                ? "Player opted to transition to next Age, finishing progression point."
                : "Player has delayed their transition to next Age, NOT finishing progression point."
        );

    protected override bool WasProgressionPointCompletedSuccessfully() => HasMovedOn;
}
