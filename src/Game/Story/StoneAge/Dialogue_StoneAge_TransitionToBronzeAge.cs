/*
 * Plugs the Stone Age into the shared age transition: the choices only record analytics, and the
 * move itself is requested from the base class by TriggerBronzeAgeTransition alone.
 */
namespace Pobbles.Game;

/// <summary>The professor's offer to move on to the Bronze Age.</summary>
public sealed class Dialogue_StoneAge_TransitionToBronzeAge()
    : AgeTransitionDialogue(EProgressionPoint.StoneAge_TransitionToBronzeAge)
{
    public override void Choice_ThingsToDo() => AnalyticsManager.StoneAgeDialogue_ProfessorZuv_ThingsToDo();

    public override void Choice_ChangeMind() => AnalyticsManager.StoneAgeDialogue_ProfessorZuv_ChangeMind();

    public override void Choice_ReadyForNewAge() => AnalyticsManager.StoneAgeDialogue_ProfessorZuv_ReadyForNewAge();

    public void TriggerBronzeAgeTransition() => LeaveFor(Era.BronzeAge);
}
