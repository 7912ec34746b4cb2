namespace Pobbles.Game;

/// <summary>A finished wonder, whose dialogue is followed at once by the offer to leave the era.</summary>
public abstract class WonderGate(EProgressionPoint a_Transition, Func<DialogueManager, Action<Action?>> a_EntryPoint)
    : DialogueGate(a_EntryPoint)
{
    protected override void DialogueFinished()
    {
        FinishProgressionPoint();
        Manager.StartProgressionPointIfPossible(a_Transition);
    }
}
