namespace Pobbles.Game;

/// <summary>Celebrates Stonehenge, and has the child wake the professor.</summary>
public sealed class Dialogue_StoneAge_BuiltStoneHenge : WonderDialogue
{
    const string MESSAGE_PROFESSOR_AWAKE = "ProfessorZuvAwake";

    /// <summary>The professor goes on talking in the next dialogue.</summary>
    protected override void OnDialogueStarted() => Guidance.KeepCameraAtFinish();

    public void PromptUserToTapOnProfessorZuv() =>
        Guidance.WakeGuide(Scenes.Find<GameEntity_ProfessorZuv>(true)!, () => Send(MESSAGE_PROFESSOR_AWAKE));
}
