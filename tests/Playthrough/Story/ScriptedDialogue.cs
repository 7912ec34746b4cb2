namespace Pobbles.Playthrough;

/// <summary>A dialogue whose flowchart and one step are given by a test.</summary>
public sealed class ScriptedDialogue : Dialogue
{
    static string s_Blocks = "";
    static Action<ScriptedDialogue>? s_Step;

    public Guidance Guide => Guidance;
    protected override Flowchart Flowchart => field ??= FlowchartReader.Read("", "== Scripted\n" + s_Blocks)[0];

    /// <param name="a_Step">What "call Step" does.</param>
    public static void Play(string a_Blocks, Action<ScriptedDialogue>? a_Step = null, Action? a_Callback = null)
    {
        s_Blocks = a_Blocks;
        s_Step = a_Step;
        DialogueManager.Instance!.PlayDialogue(nameof(ScriptedDialogue), a_Callback);
    }

    public void Step() => s_Step!(this);

    public void Tell(string a_Message) => Send(a_Message);

    protected override void OnDialogueStarted()
    {
        SetVariable("level", 2);
        SetVariable("PobbleName", "Breezy");
    }
}

/// <summary>The Bronze Age's farewell, on whichever island.</summary>
public sealed class FarewellDialogue() : AgeChoiceDialogue(EProgressionPoint.BronzeAge_TransitionToNextAge)
{
    protected override string WonderTypeID => "Building.StoneAge.Stonehenge";
    protected override Flowchart Flowchart => Flowchart.All["Dialogue_BronzeAge_TransitionToNextAge"];
}

/// <summary>The professor's quiz, without its reward.</summary>
public sealed class ProfessorDialogue() : QuizDialogue("ProfZuv", "ProfZuv")
{
    protected override Flowchart Flowchart => Flowchart.All["Dialogue_StoneAge_DiscoverProfessorZuv"];

    public override void FinishDialogueSuccessfully() => FinishDialogue();
}
