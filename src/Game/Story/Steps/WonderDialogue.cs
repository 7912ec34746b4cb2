namespace Pobbles.Game;

/// <summary>The celebration of a wonder, which announces the next age.</summary>
public abstract class WonderDialogue : Dialogue
{
    const string MESSAGE_CELEBRATION_COMPLETED = "CelebrationCompleted";

    /// <summary>How long the fireworks are seen without a line or a message over them.</summary>
    const float FIREWORKS_SECONDS = 2.5f;

    public void TriggerFlimboCelebrationCutscene() => Guidance.After(FIREWORKS_SECONDS, AnnounceNewAge);

    public void FlimboCelebrationCutsceneCompleted() => Send(MESSAGE_CELEBRATION_COMPLETED);

    void AnnounceNewAge() => Guidance.Announce("", "A new Age is Dawning!", "Woohoo!", FlimboCelebrationCutsceneCompleted);
}
