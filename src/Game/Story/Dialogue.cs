namespace Pobbles.Game;

/// <summary>
/// One beat of the story. Its lines are the flowchart with the class's name in assets/Story, which calls the class's public
/// methods and waits for its messages. The messages are constants named MESSAGE_..., so that a test can check them.
/// <see cref="DialogueManager"/> makes a new object for each run and destroys it at the finish, which also ends its routines and
/// the delayed calls that it owns.
/// </summary>
public abstract class Dialogue : Component
{
    FlowchartRunner? m_Flowchart;
    Action? m_CallbackWhenFinished;

    public bool IsPlaying { get; private set; }

    /// <summary>Whether it ended because of an error, in which case its starter is not called back.</summary>
    public bool WasAborted { get; private set; }

    /// <summary>Locks, pointers and subscriptions. Whatever is set up through it is undone at the finish.</summary>
    protected Guidance Guidance => field ??= new(this);

    /// <summary>Whether world and UI input are off from the start. Both are turned on at the finish.</summary>
    protected virtual bool BlocksInput => true;

    protected virtual Flowchart Flowchart => Flowchart.All[GetType().Name];
    static SayBox Box => DialogueManager.Instance!.SayBox;

    /// <summary>Called by the manager only. The dialogue may finish inside this call.</summary>
    public void StartDialogue(Action a_Callback)
    {
        Log.Info($"Dialogue [ {GetType().Name} ] started!");
        IsPlaying = true;
        m_CallbackWhenFinished = a_Callback;
        RunStep(() =>
        {
            m_Flowchart = new(this, Flowchart, Box);
            if (BlocksInput)
                Guidance.BlockInput();
            if (Flowchart.IsTalkOnly && Flowchart.Lines.Any())
                registerSkipBtn();
            m_Flowchart.Start();
            OnDialogueStarted();
        });
    }

    /// <summary>Does nothing if the dialogue has already finished.</summary>
    public void FinishDialogue()
    {
        if (!IsPlaying)
            return;
        IsPlaying = false;
        Log.Info($"Dialogue [ {GetType().Name} ] finished!");
        m_Flowchart?.StopAllBlocks();
        clearDialogBox();
        clearSkipBtn();
        Guidance.Release();
        Guard.Run(OnDialogueFinished, this);
        m_CallbackWhenFinished.Raise();
        Owner.SetActive(false);
        Owner.Destroy();
    }

    /// <summary>Cleans up as a finish does, but does not report completion, so the beat plays again in a later scene.</summary>
    public void Abort()
    {
        WasAborted |= IsPlaying;
        FinishDialogue();
    }

    /// <summary>Runs a step unless the dialogue has finished. An exception aborts the dialogue, which frees the controls.</summary>
    public void RunStep(Action a_Step)
    {
        if (!IsPlaying)
            return;
        try
        {
            a_Step();
        }
        catch (Exception error)
        {
            Log.Error(error, this);
            Abort();
        }
    }

    /// <summary>Carries out a flowchart's call.</summary>
    public virtual void Invoke(Statement.Call a_Call)
    {
        FlowchartCall call =
            FlowchartCall.Resolve(GetType(), a_Call) ?? throw new MissingMethodException(GetType().Name, a_Call.Method);
        call.Invoke(this);
    }

    /// <summary>Carries out a flowchart's "show" or "celebrate". The callback runs when the camera has arrived.</summary>
    internal void ShowBuilding(Statement.Show a_Show, Action a_Then)
    {
        if (a_Show.Celebrates)
            Guidance.Celebrate(a_Show.BuildingTypeID, a_Then);
        else
            Guidance.ShowWhole(a_Show.BuildingTypeID, a_Then);
    }

    /// <summary>Goes to the flowchart's FinishNow block, or finishes if there is none.</summary>
    public virtual void skip()
    {
        clearSkipBtn();
        if (Flowchart.Blocks.ContainsKey(Flowchart.FINISH_NOW))
            Send(Flowchart.FINISH_NOW);
        else
            FinishDialogue();
    }

    public void registerSkipBtn() => Box.SetSkip(() => RunStep(skip));

    public void clearSkipBtn() => Box.SetSkip(null);

    public void clearDialogBox() => Box.Hide();

    public virtual void HideAllCharacters() => Box.Portrait.Show(null);

    /// <summary>Shows the character who has this id in the flowchart's lines.</summary>
    public virtual void ShowCharacter(int a_CharNum)
    {
        Statement.Line? line = Flowchart.Lines.FirstOrDefault(a_Line => a_Line.Speaker == a_CharNum);
        if (line == null)
            Log.Error($"[{Owner.Name}] Cannot get render target helper for character id [ {a_CharNum} ]", this);
        Box.Portrait.Show(
            line == null ? null : DialogueHelper.Character(m_Flowchart!.Fill(line.Name)),
            DialogueHelper.EraOf(a_CharNum)
        );
    }

    /// <summary>Shows that character and plays the animation. A line's own motion needs no call.</summary>
    public virtual void PlayAnimationTriggerForCharacter(int a_CharNum, EAnimTrigger a_AnimTrigger)
    {
        ShowCharacter(a_CharNum);
        Box.Portrait.Play(a_AnimTrigger.ToString());
    }

    /// <summary>Starts the flowchart's block of that name in the next frame, in place of the one that is running.</summary>
    protected void Send(string a_Message)
    {
        if (IsPlaying)
            m_Flowchart!.Send(a_Message);
    }

    protected void SetVariable(string a_Name, object a_Value) => m_Flowchart!.Set(a_Name, a_Value);

    protected virtual void OnDialogueStarted() { }

    /// <summary>Called after the guidance has been undone and before the starter's callback.</summary>
    protected virtual void OnDialogueFinished() { }

    /// <summary>A scene load ends a dialogue without a finish, but its subscriptions must not outlive it.</summary>
    protected override void OnDestroyed()
    {
        if (IsPlaying)
            Guidance.Unsubscribe();
        IsPlaying = false;
    }
}
