namespace Pobbles.Game;

public sealed partial class Guidance
{
    /// <summary>The creature popup's main button, which trains or levels up.</summary>
    public const string TRAIN_BUTTON = "UIElement.FlimboUI.TrainButton";

    /// <summary>
    /// Has the child tap a creature, press its train button and play a tutorial quiz, such as "Tutorial1". However the quiz
    /// went, the creature then has the experience for its next level.
    /// </summary>
    public void TrainCreature(GameEntity_Flimbo? a_Creature, string a_Quiz, Action a_Then)
    {
        TapEntity(a_Creature, CameraView.Character, () => PressButton(TRAIN_BUTTON, StartQuiz, a_Muted: true));

        void StartQuiz()
        {
            UIPopup_FlimboInfo.Instance!.Close();
            PlayQuiz(QuizPath("Tutorial", a_Quiz), a_Creature, FillExperience);
        }

        void FillExperience(QuizResults? a_Results)
        {
            FlimboUpgradable state = a_Creature!.FlimboUpgradable;
            state.HasExpRequiredToLevel(out int earned, out int needed);
            if (needed > earned)
                state.AddExp(needed - earned);
            a_Then();
        }
    }

    /// <summary>
    /// Provides the wisdom, has the child tap a creature and level it up, and calls back when its level-up has played. Calls back
    /// at once if the creature lacks the experience, because the button would then start a quiz.
    /// </summary>
    public void LevelUpCreature(GameEntity_Flimbo? a_Creature, Action a_Then)
    {
        if (a_Creature?.FlimboUpgradable is not { } state || !state.HasExpRequiredToLevel())
        {
            GiveUp("level-up", a_Then);
            return;
        }
        TopUp(Constants.CURRENCY_TYPE_WISDOM, state.GetNextUpgrade()!.m_WisdomCost);
        TapEntity(a_Creature, CameraView.Character, () => PressButton(TRAIN_BUTTON, AwaitLevelUp));

        void AwaitLevelUp() => When(() => !state.IsLevellingUp, OnLevelledUp);

        void OnLevelledUp()
        {
            SceneInputManager.Instance!.CameraController!.ReturnToDefaultView(null);
            CompleteStep(a_Then);
        }
    }
}
