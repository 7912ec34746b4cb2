using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>
/// Starts the real game with local servers, signs a new child in, and runs the exhibit's steps on that child's island.
/// Frames are drawn only for pictures, so waiting is cheap.
/// </summary>
abstract partial class GameExhibit : Exhibit
{
    protected const string USER_NAME = "Zoe12";
    protected const string PASSWORD = "secret99";

    /// <summary>The era to start in; --era overrides it. All earlier eras are unlocked too.</summary>
    protected virtual Era StartEra => Era.StoneAge;

    /// <summary>Whether the story's progression points may start. If not, dialogues play only when the exhibit starts them.</summary>
    protected virtual bool PlaysStory => false;

    /// <summary>Whether the child arrives on the raft and plays the starting tutorial. Needs <see cref="PlaysStory"/>.</summary>
    protected virtual bool PlaysTutorial => false;

    /// <summary>The name that the exhibit was opened with, for a class that offers several.</summary>
    protected string Name { get; private set; } = "";

    Era ChosenEra => Viewer.Current.Options.Era ?? StartEra;

    public sealed override void Open(string a_Name)
    {
        Name = a_Name;
        _ = Viewer.Current.Servers;
        Scenes.Load(Constants.SCENE_PRE_MAIN_MENU);
        Until(() => DialogueManager.Instance is { IsAnyDialogueActive: true });
        Arrive();
        Run();
    }

    /// <summary>Leads from the greeting to where the steps start: a new child's island, unless overridden.</summary>
    protected virtual void Arrive()
    {
        ServerSaveDataManager.LocalPlayerInstance!.FireOnDataLoadedOrNow(PrepareSave);
        if (!PlaysStory)
            Scenes.Loaded += (_, _, _) => ProgressionPointManager.Instance?.StopStartingProgressionPoints();
        SignInNewChild();
        Until(() => SceneEraHelper.CurrentEra == ChosenEra && TransitionOverlay.Instance is { Active: false });
    }

    /// <summary>The exhibit's steps. The island is visible when they start.</summary>
    protected abstract void Run();

    /// <summary>
    /// Runs after the player managers have loaded the new save and before the island's scene loads. Unlocks the era and skips
    /// today's daily reward and challenges. Override it to start with more.
    /// </summary>
    protected virtual void PrepareSave()
    {
        if (!PlaysTutorial)
            StartingTutorial.Skip();
        foreach (Era era in EraCurrency.Eras.Where(a_Era => a_Era <= ChosenEra))
            PlayerProgressManager.LocalPlayerInstance!.UnlockAge(era);
        ServerSaveDataManager.LocalPlayerInstance!.AccountData.SetLastLoginDateTime(ServerManager.GetEstimatedServerTimeNow());
        DailyChallengeManager.LocalPlayerInstance!.DailyChallengeData.ResetTimeStamp();
    }

    static void SignInNewChild()
    {
        string password = ScolaServerManager.Encrypt(PASSWORD);
        ScolaServerResponse? response = null;
        ScolaServerManager.RegisterChildUserViaQuentaConnect(
            USER_NAME,
            password,
            "1",
            null,
            (_, a_Response) => response = a_Response
        );
        Until(() => response != null);
        if (response!.Failed)
            throw new ExhibitException($"The child could not be registered: {response.Error}");
        LearningFamily.SignIn(USER_NAME);
    }
}
