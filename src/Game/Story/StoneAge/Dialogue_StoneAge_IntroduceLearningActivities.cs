namespace Pobbles.Game;

public sealed class Dialogue_StoneAge_IntroduceLearningActivities : Dialogue
{
    public void StartGuidedIntroToLearningActivitiesPopup() =>
        Guidance.PressButtons(["UIElement.MainMenuButton", "UIElement.MainMenu.LearningActivitiesButton"], FinishDialogue);
}
