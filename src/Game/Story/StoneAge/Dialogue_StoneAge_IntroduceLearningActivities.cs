namespace Pobbles.Game;

/// <summary>Leads the child through the menu to the learning activities.</summary>
public sealed class Dialogue_StoneAge_IntroduceLearningActivities : Dialogue
{
    static readonly string[] s_Buttons =
    [
        "UIElement.MainMenuButton",
        "UIElement.MainMenu.LearningActivitiesButton",
        "UIElement.ActivitiesPopup.AssessmentsTab",
    ];

    /// <summary>Whether to leave out the press on the tab, at which the activities open anyway.</summary>
    [Authored]
    bool m_SkipTapActivitiesTabStep = true;

    public void StartGuidedIntroToLearningActivitiesPopup() =>
        Guidance.PressButtons(m_SkipTapActivitiesTabStep ? s_Buttons[..^1] : s_Buttons, FinishDialogue);
}
