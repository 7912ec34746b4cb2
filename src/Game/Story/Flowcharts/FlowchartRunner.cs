using System.Collections;

namespace Pobbles.Game;

/// <summary>Runs a dialogue's flowchart, one block at a time. It stops when the dialogue's object is deactivated.</summary>
public sealed class FlowchartRunner(Dialogue a_Dialogue, Flowchart a_Flowchart, SayBox a_Box)
{
    /// <summary>Lets a dialogue finish its set-up in the frame after its start, before the first line.</summary>
    const int START_DELAY_FRAMES = 2;

    readonly Dictionary<string, string> m_Variables = [];
    Routine? m_Running;

    /// <summary>Incremented when the running block is replaced, which a block notices after each call that it makes.</summary>
    int m_Generation;

    /// <summary>A flowchart without a start block waits for its first message.</summary>
    public void Start()
    {
        if (a_Flowchart.Blocks.ContainsKey(Flowchart.START))
            Begin(Flowchart.START, START_DELAY_FRAMES);
    }

    /// <summary>Replaces the running block by the one with that name, which starts in the next frame.</summary>
    public void Send(string a_Message) => Begin(a_Message, 1);

    /// <summary>Sets a variable for "if" statements and for {name} in lines.</summary>
    public void Set(string a_Name, object a_Value) => m_Variables[a_Name] = a_Value.ToString() ?? "";

    public void StopAllBlocks()
    {
        m_Generation++;
        m_Running?.Stop();
    }

    void Begin(string a_Block, int a_DelayFrames)
    {
        StopAllBlocks();
        a_Box.Hide();
        m_Running = a_Dialogue.StartRoutine(Run(a_Block, a_DelayFrames));
    }

    IEnumerator Run(string a_Block, int a_DelayFrames)
    {
        int generation = m_Generation;
        for (int frame = 0; frame < a_DelayFrames; frame++)
            yield return null;

        Queue<Statement> statements = Open(a_Block);
        while (generation == m_Generation && statements.TryDequeue(out Statement? statement))
        {
            switch (statement)
            {
                case Statement.Line line:
                    Say(line);
                    bool asks = statements.TryPeek(out Statement? next) && next is Statement.Menu;
                    yield return Wait.Until(() => asks ? a_Box.IsLineComplete : a_Box.IsLineDismissed);
                    break;
                case Statement.Menu menu:
                    a_Box.Ask([.. menu.Choices.Select(a_Choice => Fill(a_Choice.Text))]);
                    yield return Wait.Until(() => a_Box.Answer != null);
                    statements = Open(menu.Choices[a_Box.Answer!.Value].Target);
                    break;
                case Statement.Jump jump:
                    statements = Open(jump.Target);
                    break;
                case Statement.Branch branch when IsTaken(branch):
                    statements = Open(branch.Target);
                    break;
                case Statement.Pause pause:
                    a_Box.Hide();
                    yield return Wait.Seconds(pause.Seconds);
                    break;
                case Statement.Show show:
                    a_Box.Hide();
                    bool hasArrived = false;
                    a_Dialogue.RunStep(() => a_Dialogue.ShowBuilding(show, () => hasArrived = true));
                    yield return Wait.Until(() => hasArrived);
                    break;
                case Statement.EndIfBuilt end when BuildingManager.Instance!.GetBuildingTypeCount(end.BuildingTypeID) > 0:
                    a_Dialogue.RunStep(a_Dialogue.FinishDialogue);
                    break;
                case Statement.Call call:
                    a_Box.Hide();
                    a_Dialogue.RunStep(() => a_Dialogue.Invoke(call));
                    break;
            }
        }
        if (generation == m_Generation)
            a_Box.Hide();
    }

    /// <summary>An unknown block aborts the dialogue, which would otherwise wait for ever with the input off.</summary>
    Queue<Statement> Open(string a_Block)
    {
        if (a_Flowchart.Blocks.TryGetValue(a_Block, out List<Statement>? block))
            return new(block);
        Log.Error($"[{a_Flowchart.Name}] The flowchart has no block [{a_Block}].", a_Dialogue);
        a_Dialogue.Abort();
        return [];
    }

    void Say(Statement.Line a_Line)
    {
        if (a_Line.Speaker is { } speaker)
            a_Dialogue.ShowCharacter(speaker);
        else
            a_Dialogue.HideAllCharacters();
        a_Box.Say(Fill(a_Line.Text), a_Line.Motion);
    }

    bool IsTaken(Statement.Branch a_Branch)
    {
        string value = m_Variables.GetValueOrDefault(a_Branch.Variable, "");
        if (!a_Branch.OrMore)
            return value.Equals(a_Branch.Value, StringComparison.OrdinalIgnoreCase);
        return int.TryParse(value, out int number) && int.TryParse(a_Branch.Value, out int least) && number >= least;
    }

    /// <summary>Replaces each {name} by that variable's value.</summary>
    public string Fill(string a_Text) =>
        m_Variables.Aggregate(a_Text, (a_Filled, a_Variable) => a_Filled.Replace($"{{{a_Variable.Key}}}", a_Variable.Value));
}
