namespace Pobbles.Game;

/// <summary>A point whose dialogue plays once a tome has been deciphered.</summary>
public abstract class DecipheredTomeGate(Func<DialogueManager, Action<Action?>> a_EntryPoint) : DialogueGate(a_EntryPoint)
{
    [Authored]
    string m_TomeID = "";

    public override bool ComesByItself => true;

    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && TomesManager.Instance!.IsTomeDeciphered(m_TomeID);
}
