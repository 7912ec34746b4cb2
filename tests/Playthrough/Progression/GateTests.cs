/*
 * Checks when story gates start, wait, finish and get remembered. Add defines a TestGate from
 * markup, with the settings under test as attributes, and puts it below the manager's own object.
 * Record then raises the event that makes the manager look for gates to start. TestGate counts its
 * starts, and its Blocks and Succeeds decide how long it stays active and whether it counts as
 * completed.
 */
namespace Pobbles.Playthrough;

/// <summary>Counts its starts. It finishes inside its start, or plays the given flowchart blocks.</summary>
public sealed class TestGate : ProgressionPoint
{
    public int Starts { get; private set; }
    /// <summary>
    /// Null makes the gate finish inside its own start, before the call that started it returns.
    /// Otherwise it stays active until the dialogue ends.
    /// </summary>
    public string? Blocks { get; set; }
    public bool Succeeds { get; set; } = true;

    protected override void OnProgressionPointStarted()
    {
        Starts++;
        if (Blocks == null)
            FinishProgressionPoint();
        else
            ScriptedDialogue.Play(Blocks, null, FinishProgressionPoint);
    }

    protected override bool WasProgressionPointCompletedSuccessfully() => Succeeds;
}

public sealed class GateTests : Computer
{
    const EProgressionPoint FIRST = EProgressionPoint.BronzeAge_Placeholder2;
    const string EVENT = "EventID.Test.Happened";

    public GateTests() => StartOnIsland();

    protected override bool PlaysStory => true;
    static ProgressionPointManager Gates => ProgressionPointManager.Instance!;

    /// <summary>
    /// The settings go into the tag as they are, so they must be valid attributes. Two gates in one
    /// test need different types, because the manager tracks completion by type.
    /// </summary>
    static TestGate Add(string a_Settings = "", EProgressionPoint a_Type = FIRST)
    {
        Templates.Define("AddedGate", $"""<TestGate progressionPointType="{a_Type}" {a_Settings}/>""");
        return Templates.Make("AddedGate", Gates.Owner).Get<TestGate>()!;
    }

    static void Record(string a_Event = EVENT) => GameEventManager.LocalPlayerInstance!.RecordGameEvent(a_Event, true);

    /// <summary>
    /// The event is recorded twice, so '&gt;=2' is met and '&gt;=3' is not. 'EventID.Never&gt;=0'
    /// holds without any event, while the bare 'EventID.Never' does not. A trigger may be longer
    /// than the recorded event, as with '.Twice', but the shorter 'EventID.Test' does not match.
    /// Where a gate starts, it starts once, though the event comes twice.
    /// </summary>
    [Theory]
    [InlineData("", 1)]
    [InlineData("requirements='EventID.Test.Happened>=2|EventID.Never>=0'", 1)]
    [InlineData("requirements='EventID.Test.Happened>=3'", 0)]
    [InlineData("requirements='EventID.Never'", 0)]
    [InlineData("requiredEventTriggerArray='EventID.Test.Happened.Twice'", 1)]
    [InlineData("requiredEventTriggerArray='EventID.Test'", 0)]
    [InlineData("agesCanStartIn='BronzeAge DynastyAge'", 0)]
    [InlineData("canStartInLocalPlayerScene='false'", 0)]
    [InlineData("startAutomaticallyWhenRequirementsAreMet='false'", 0)]
    public void TwoEventsStartAGateIfItsSettingsAllow(string a_Settings, int a_Starts)
    {
        TestGate gate = Add(a_Settings);
        Record();
        Record();
        Assert.Equal(a_Starts, gate.Starts);
        Assert.False(Gates.IsAnyProgressionPointActive());
    }

    [Fact]
    public void GatesWaitForAPopupPlayOnceEachAndAreRemembered()
    {
        TestGate first = Add("disableSavingWhileActive='true'");
        TestGate second = Add("", EProgressionPoint.BronzeAge_Placeholder3);
        first.Blocks = "[start]\n: Hello.\nend";
        // Opened before the events, so both gates become due while a popup is in the way.
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("", "", "Okay");
        Record();
        Record();
        FrameLoop.Run(1);
        Assert.Equal(0, first.Starts);
        Press("Okay");
        WaitFor(() => SayBox.IsShowing);
        Assert.True(ServerSaveDataManager.LocalPlayerInstance!.IsSavingDisabled);
        // Only one gate runs at a time: the second starts when the first one's dialogue has been
        // read.
        Assert.Equal(0, second.Starts);
        ReadLines();
        Assert.Equal((1, 1), (first.Starts, second.Starts));

        Restart();
        // A new object of the same type, so its 0 starts show that completion was saved by type.
        // After the reset the type can start again.
        TestGate again = Add();
        Record();
        Assert.Equal(0, again.Starts);
        Gates.ResetProgressionPoint(FIRST);
        Assert.True(Gates.StartProgressionPointIfPossible(FIRST));
    }

    [Fact]
    public void AGateThatWaitedForABuildingToBePlacedLeavesTimeToPlaceTheNext()
    {
        TestGate gate = Add("requirements='EventID.Test.Happened'");
        UnlockBuilding("StrawHut");
        ShowInBuildMenu("StrawHut");
        Record();
        PlaceBuilding("StrawHut");
        // The gate is due already, but placing a building holds it back for more than two seconds,
        // so the next one can be placed.
        FrameLoop.Run(2);
        Assert.Equal(0, gate.Starts);
        PlaceBuilding("StrawHut");
        WaitFor(() => gate.Starts == 1);
    }

    [Fact]
    public void AGateFollowsAtOnceFromTheOneBeforeEvenAfterATap()
    {
        TestGate first = Add();
        TestGate second = Add("", EProgressionPoint.BronzeAge_Placeholder3);
        first.Blocks = "[start]\n: Hello.\nend";
        TapWorld(Ground.Current!.Mark("Start").Position);
        Record();
        WaitFor(() => SayBox.IsShowing);
        // Recorded during the first gate's dialogue, so the second gate has to follow when that
        // ends.
        Record();
        ReadLines();
        // Shows that the tap still counted as recent, so the second gate did not wait for it to
        // pass.
        Assert.True(SceneInputManager.Instance!.IsTapping);
        Assert.Equal((1, 1), (first.Starts, second.Starts));
    }

    [Fact]
    public void APostponedGateStaysPendingAndCannotStartDuringADialogue()
    {
        TestGate gate = Add("startAutomaticallyWhenRequirementsAreMet='false'");
        // The start succeeds but leaves the gate uncompleted, so the later refusal is due to the
        // dialogue and not to completion.
        gate.Succeeds = false;
        Assert.True(Gates.StartProgressionPointIfPossible(FIRST));
        Assert.False(Gates.IsProgressionPointCompleted(FIRST));
        ScriptedDialogue.Play("[start]\n: Hello.\nend");
        Assert.False(Gates.StartProgressionPointIfPossible(FIRST));
        ReadLines();
        Assert.Equal(1, gate.Starts);
    }

    [Fact]
    public void AGateWhoseDialogueFailsIsLeftForTheNextSceneAndBlocksNothing()
    {
        ExpectException<MissingMethodException>();
        TestGate broken = Add("disableSavingWhileActive='true'");
        // No method has this name, so the dialogue throws and never reaches the gate's finish.
        broken.Blocks = "[start]\ncall Nothing";
        Record();
        FrameLoop.Run(1);
        TestGate next = Add("", EProgressionPoint.BronzeAge_Placeholder3);
        Record();
        // The second event starts the next gate but not the broken one again. Saving and input
        // must be back on, although the broken gate had switched saving off.
        Assert.Equal((1, 1), (broken.Starts, next.Starts));
        Assert.False(Gates.IsProgressionPointCompleted(FIRST));
        Assert.False(ServerSaveDataManager.LocalPlayerInstance!.IsSavingDisabled);
        Assert.True(InputWorks);
    }
}
