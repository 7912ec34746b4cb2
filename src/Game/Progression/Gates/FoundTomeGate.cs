namespace Pobbles.Game;

/// <summary>A point whose dialogue plays once a tome has been found.</summary>
public abstract class FoundTomeGate(Func<DialogueManager, Action<Action?>> a_EntryPoint) : DialogueGate(a_EntryPoint)
{
    [Authored]
    string m_TomeID = "";

    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && TomesManager.Instance!.IsTomeFound(m_TomeID);
}
