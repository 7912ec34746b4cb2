namespace Pobbles.Game;

/// <summary>
/// Starts the starting tutorial and holds the basic tools of guided steps. Dialogues use them through their
/// <see cref="Guidance"/>, which undoes them.
/// </summary>
public sealed class TutorialManager : BehaviourSingleton<TutorialManager>
{
    TutorialArrow m_TutorialArrow;
    TutorialText m_TutorialText;
    StartingTutorial m_StartingTutorial;

    [Authored]
    float m_HighlightSpeed = 5,
        m_HighlightFrequencyMin,
        m_HighlightFrequencyMax = .4f;

    [Authored]
    Colour m_HighlightColor = Colour.White;

    public TutorialArrow TutorialArrow => m_TutorialArrow;
    public TutorialText TutorialText => m_TutorialText;
    public StartingTutorial StartingTutorial => m_StartingTutorial;

    protected override void OnDestroyed() => RestoreAllButtonInteraction();

    public void StartStartingTutorial(Action? a_Callback)
    {
        Log.Info($" USER CATEGORY : {ScolaServerManager.GetCurrentUser()?.profile?.userCategory}");
        m_StartingTutorial.StartTutorial(() =>
        {
            OnTutorialFinished(ETutorial.StartingTutorial);
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_TUTORIAL_COMPLETED_STARTING_TUTORIAL, true);
            a_Callback?.Invoke();
        });
    }

    public void OnTutorialFinished(ETutorial a_TutorialType)
    {
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        save.TutorialData.SetTutorialCompleted(a_TutorialType);
        StartingTutorial.RememberPlayer();
        save.EnableSavingAndSaveImmediately();
    }

    /// <summary>Replaces any earlier lock. Locked controls look disabled and ignore the pointer and the keyboard.</summary>
    public void DisableAllButtonInteractionExceptThisOne(params Control?[] a_Controls) =>
        DisableAllButtonInteractionExcept(a_Control => a_Controls.Contains(a_Control));

    /// <summary>The message popup always stays usable, because it may have to report an error.</summary>
    public void DisableAllButtonInteractionExcept(Predicate<Control> a_IsKept) =>
        Interface.ControlFilter = a_Control => a_IsKept(a_Control) || a_Control.Owner.Above<UIPopup_GenericPopup>() != null;

    public void RestoreAllButtonInteraction() => Interface.ControlFilter = null;

    /// <summary>Calls back at the next click only. Returns an action that cancels this.</summary>
    /// <param name="a_DisablePersistentListeners">Keeps that click from the handlers that the control's template names.</param>
    public Action AddButtonCallback(Control a_Button, Action a_Callback, bool a_DisablePersistentListeners)
    {
        a_Button.Clicked.AuthoredMuted = a_DisablePersistentListeners;
        a_Button.Clicked.Add(OnClicked);
        return Cancel;

        void Cancel()
        {
            a_Button.Clicked.AuthoredMuted = false;
            a_Button.Clicked.Remove(OnClicked);
        }

        void OnClicked()
        {
            Cancel();
            a_Callback();
        }
    }

    public void HighlightGameEntity(GameEntity a_GameEntity)
    {
        foreach (Model model in a_GameEntity.Owner.AllBelow<Model>(true))
            model.Highlight(m_HighlightColor, m_HighlightSpeed, m_HighlightFrequencyMin, m_HighlightFrequencyMax);
    }

    public void UnHighlightGameEntity(GameEntity a_GameEntity)
    {
        foreach (Model model in a_GameEntity.Owner.AllBelow<Model>(true))
            model.StopHighlight();
    }

    /// <summary>Highlights the entity until its next tap, and calls back then. Returns an action that cancels this.</summary>
    public Action HighlightGameEntityAndAddClickCallback(GameEntity a_GameEntity, Action? a_Callback)
    {
        HighlightGameEntity(a_GameEntity);
        a_GameEntity.RegisterOnClickCallback(OnClicked);
        return Cancel;

        void Cancel()
        {
            a_GameEntity.UnRegisterOnClickCallback(OnClicked);
            UnHighlightGameEntity(a_GameEntity);
        }

        void OnClicked(Component? a_Source)
        {
            Cancel();
            if (a_GameEntity is GameEntity_Flimbo flimbo)
            {
                flimbo.AIManager.Enabled = true;
                flimbo.ResumeAI();
            }
            a_Callback?.Invoke();
        }
    }
}
