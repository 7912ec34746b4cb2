namespace Pobbles.Game;

public sealed class ProgressionPoint_BronzeAge_Intro() : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_Intro);
