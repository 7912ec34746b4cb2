namespace Pobbles.Game;

/// <summary>Plays the dialogues of the story, one at a time. The entry points are in DialogueManager.Entries.cs.</summary>
public sealed partial class DialogueManager : BehaviourSingleton<DialogueManager>
{
    SayBox m_SayBox;
    Dialogue? m_CurrentDialogue;

    public SayBox SayBox => m_SayBox;
    public Dialogue? CurrentDialogue => m_CurrentDialogue;
    public bool IsAnyDialogueActive => m_CurrentDialogue != null;

    /// <summary>
    /// Plays a dialogue by its class name. A template of that name, if there is one, sets the class's authored fields. While
    /// another dialogue plays, the request is refused and the callback is dropped.
    /// </summary>
    public void PlayDialogue(string a_Dialogue, Action? a_Callback)
    {
        if (IsAnyDialogueActive)
        {
            Log.Error($"Dialogue Manager: Trying to start dialogue [ {a_Dialogue} ] but you are already in a current dialogue!");
            return;
        }
        Dialogue dialogue = Templates.Make(a_Dialogue, Owner).Get<Dialogue>()!;
        m_CurrentDialogue = dialogue;
        dialogue.StartDialogue(() =>
        {
            m_CurrentDialogue = null;
            if (dialogue.WasAborted)
                ProgressionPointManager.Instance?.AbandonActiveProgressionPoint();
            else
                a_Callback.Raise();
        });
    }

    public void PlayDialogue_RenaissanceAge_DiscoveredTomeOfShipyard(Action? a_Callback) =>
        Log.Error("TOME OF SHIPYARD dialogue has been disabled", this);
}
