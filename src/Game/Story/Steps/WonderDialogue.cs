namespace Pobbles.Game;

/// <summary>The celebration of a wonder, with fireworks above it.</summary>
public abstract class WonderDialogue(string a_BuildingTypeID) : Dialogue
{
    const string MESSAGE_CELEBRATION_COMPLETED = "CelebrationCompleted";
    const float FIREWORKS_SECONDS = 2.5f;

    public void TriggerFlimboCelebrationCutscene() => Guidance.PanToBuilding(a_BuildingTypeID, Celebrate);

    public void FlimboCelebrationCutsceneCompleted() => Send(MESSAGE_CELEBRATION_COMPLETED);

    void Celebrate()
    {
        foreach (GameEntity_Building wonder in BuildingManager.Instance!.GetAllBuildingsOfType(a_BuildingTypeID))
            Particles.Once("Fireworks", wonder.Owner.Position);
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("GameEvent_PlayerLevelUp"));
        Guidance.After(
            FIREWORKS_SECONDS,
            () => Guidance.Announce("", "A new Age is Dawning!", "Woohoo!", FlimboCelebrationCutsceneCompleted)
        );
    }
}
