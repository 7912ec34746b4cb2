namespace Pobbles.Game;

/// <summary>Plays the dialogues of the story, one at a time.</summary>
public sealed class DialogueManager : BehaviourSingleton<DialogueManager>
{
    Dialogue_StoneAge_Prelogin? m_Intro_Prelogin;

    public bool IsAnyDialogueActive => m_Intro_Prelogin is { Active: true };

    /// <summary>Greets a child whom the device does not know. False while it is playing already.</summary>
    public bool PlayDialogue_Intro_Prelogin(Action? a_OnComplete) => m_Intro_Prelogin?.Play(a_OnComplete) == true;
}
