namespace Pobbles.Game;

/// <summary>A series of sections, each of which is saved when it finishes.</summary>
public abstract class Tutorial : Component
{
    Action? m_CallbackWhenFinished;

    protected static ServerSaveDataManager Save => ServerSaveDataManager.LocalPlayerInstance!;

    public void StartTutorial(Action? a_CallbackWhenFinished)
    {
        Log.Info($"Starting tutorial: {GetType().Name}");
        m_CallbackWhenFinished = a_CallbackWhenFinished;
        DisplayNextTutorialSection();
    }

    public void FinishTutorial()
    {
        m_CallbackWhenFinished.Raise();
        Log.Info($"Finished tutorial: {GetType().Name}");
    }

    /// <summary>Saves the section as completed and starts the next.</summary>
    public void FinishSection(ETutorialSection a_Section)
    {
        Log.Info($"Finished tutorial section: {a_Section}");
        Save.TutorialData.SetTutorialSectionCompleted(a_Section);
        Save.EnableSavingAndSaveImmediately();
        DisplayNextTutorialSection();
    }

    protected abstract void DisplayNextTutorialSection();
}
