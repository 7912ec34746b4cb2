/*
 * Alternates between film and talk. PlaySection plays one section and, when it ends, sends the
 * message that starts the flowchart block of that name; the matching FinishDialogueSection method
 * then plays the next section, and the last one finishes the dialogue. The game's own cameras stay
 * off until the dialogue finishes.
 */
namespace Pobbles.Game;

/// <summary>The raft's voyage and crash. Each section of the film is followed by a block of lines.</summary>
public sealed class Dialogue_StoneAge_Intro : Dialogue
{
    const int SECTION_STEP = 5;

    /// <summary>
    /// Indexed by section number divided by SECTION_STEP: section 15 has index 3 and the message
    /// 'StartDialogue015'.
    /// </summary>
    static readonly string[] MESSAGES_SECTION_ENDED =
    [
        .. Enumerable.Range(0, 10).Select(a_Index => $"StartDialogue{a_Index * SECTION_STEP:000}"),
    ];

    StoneAge_Intro_Cutscene? m_Cutscene;

    protected override void OnDialogueStarted()
    {
        ShowGame(false);
        Guidance.AtFinish(() => ShowGame(true));
        SceneObject mark = Ground.Current!.Mark("RaftCrash");
        SceneObject waterline = new("Waterline", Owner) { Position = mark.Position with { Y = 0 }, Rotation = mark.Rotation };
        m_Cutscene = Templates.Make(nameof(StoneAge_Intro_Cutscene), waterline).Get<StoneAge_Intro_Cutscene>()!;
        registerSkipBtn();
        PlaySection(0);
    }

    public void FinishDialogueSection000() => PlaySection(5);

    public void FinishDialogueSection005() => PlaySection(10);

    public void FinishDialogueSection010() => PlaySection(15);

    public void FinishDialogueSection015() => PlaySection(20);

    public void FinishDialogueSection020()
    {
        // The film moves from its offset to the crash site between two sections, because the
        // places used from section 25 on are measured from there.
        m_Cutscene!.MoveCloseToIsland();
        PlaySection(25);
    }

    public void FinishDialogueSection025() => PlaySection(30);

    public void FinishDialogueSection030() => PlaySection(35);

    public void FinishDialogueSection035() => PlaySection(40);

    public void FinishDialogueSection040() => PlaySection(45);

    public void FinishDialogueSection045() => FinishDialogue();

    static void ShowGame(bool a_IsShown)
    {
        SceneInputManager.Instance!.CameraController!.MainCamera.Enabled = a_IsShown;
        UICameraHelper.UICamera!.Enabled = a_IsShown;
    }

    void PlaySection(int a_Section) =>
        m_Cutscene!.PlayAnimSection(a_Section, () => Send(MESSAGES_SECTION_ENDED[a_Section / SECTION_STEP]));
}
