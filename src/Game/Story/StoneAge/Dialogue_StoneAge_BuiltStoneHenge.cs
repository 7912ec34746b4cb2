namespace Pobbles.Game;

/// <summary>Celebrates Stonehenge, and has the child wake the professor.</summary>
public sealed class Dialogue_StoneAge_BuiltStoneHenge : Dialogue
{
    const string MESSAGE_CELEBRATION_COMPLETED = "CelebrationCompleted";
    const string MESSAGE_PROFESSOR_AWAKE = "ProfessorZuvAwake";
    const float FIREWORKS_SECONDS = 2.5f;

    public void TriggerFlimboCelebrationCutscene()
    {
        GameEntity_Building? wonder = BuildingManager
            .Instance!.GetAllBuildingsOfType("Building.StoneAge.Stonehenge")
            .FirstOrDefault();
        Guidance.PanTo(wonder?.Owner, CameraView.Building, Celebrate);

        void Celebrate()
        {
            if (wonder != null)
                Particles.Once("Fireworks", wonder.Owner.Position);
            AudioManager.Instance?.PlayUIClip(AudioClip.Find("GameEvent_PlayerLevelUp"));
            Guidance.After(
                FIREWORKS_SECONDS,
                () => Guidance.Announce("", "A new Age is Dawning!", "Woohoo!", FlimboCelebrationCutsceneCompleted)
            );
        }
    }

    public void FlimboCelebrationCutsceneCompleted() => Send(MESSAGE_CELEBRATION_COMPLETED);

    public void PromptUserToTapOnProfessorZuv()
    {
        GameEntity_ProfessorZuv professor = Scenes.Find<GameEntity_ProfessorZuv>(true)!;
        Guidance.Once(
            a_Handler => professor.m_OnEnterAwakeStateOverrideE += a_Handler,
            a_Handler => professor.m_OnEnterAwakeStateOverrideE -= a_Handler,
            OnAwake
        );
        Guidance.TapEntity(professor, CameraView.Character, () => { });
    }

    void OnAwake()
    {
        Guidance.EndStep();
        Guidance.BlockInput();
        Send(MESSAGE_PROFESSOR_AWAKE);
    }
}
