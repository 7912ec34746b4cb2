namespace Pobbles.Game;

/// <summary>Plays the dialogues of the story, one at a time.</summary>
public sealed class DialogueManager : BehaviourSingleton<DialogueManager>
{
    Dialogue_StoneAge_Prelogin? m_Intro_Prelogin;

    public bool IsAnyDialogueActive => m_Intro_Prelogin is { Active: true };

    /// <summary>Plays the greeting for a child who is new on this device. Returns false if it is already playing.</summary>
    public bool PlayDialogue_Intro_Prelogin(Action? a_OnComplete) => m_Intro_Prelogin?.Play(a_OnComplete) == true;
}
