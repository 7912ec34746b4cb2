using static Pobbles.Game.ETutorialSection;

namespace Pobbles.Game;

/// <summary>
/// Plays the first unfinished section of a new player's tutorial. Nothing is uploaded during a section, so one that is
/// interrupted plays again from its start.
/// </summary>
public sealed class StartingTutorial : Tutorial
{
    public const string StrawHutTomeID = "StoneAge.Tome.StrawHut";
    public const string WorkshopTomeID = "StoneAge.Tome.Workshop";

    /// <summary>Stores the id of the player who is in the tutorial on this computer.</summary>
    const string PLAYER_KEY = "TutorialPlayer";

    public static string StrawHutID => TomesDatabase.Instance!.GetData(StrawHutTomeID)!.BuildingID;
    public static string WorkshopID => TomesDatabase.Instance!.GetData(WorkshopTomeID)!.BuildingID;
    public static GameEntity_Flimbo? FirstCreature => FlimboManager.Instance!.GetFlimbo("StoneAge.Flimbo.Vodorav:1");
    public static GameEntity_Flimbo? SecondCreature => FlimboManager.Instance!.GetFlimbo("StoneAge.Flimbo.Vodorav:2");

    /// <summary>Whether the local player has finished it. Daily rewards and study mode wait for this.</summary>
    public static bool IsCompleted =>
        ServerSaveDataManager.LocalPlayerInstance?.TutorialData.IsTutorialCompleted(ETutorial.StartingTutorial) == true;

    /// <summary>Whether the tutorial was interrupted for this player. Known without loading the island.</summary>
    public static bool IsInterrupted(ScolaUser a_Player) => LocalValueStore.GetString(PLAYER_KEY) == a_Player.id;

    /// <summary>Stores whether the current player is in the tutorial, for <see cref="IsInterrupted"/>.</summary>
    public static void RememberPlayer()
    {
        if (ScolaServerManager.GetCurrentUser() is not { userType: ScolaUserType.child } player)
            return;
        if (!IsCompleted)
            LocalValueStore.SetString(PLAYER_KEY, player.id);
        else if (IsInterrupted(player))
            LocalValueStore.DeleteKey(PLAYER_KEY);
    }

    /// <summary>Marks the raft's arrival and the whole tutorial as completed in the local save, without playing them.</summary>
    public static void Skip()
    {
        for (ETutorialSection section = 0; section < Last; section++)
            Save.TutorialData.SetTutorialSectionCompleted(section);
        Save.TutorialData.SetTutorialCompleted(ETutorial.StartingTutorial);
        Save.ProgressionPointData.SetProgressionPointAsCompleted(EProgressionPoint.Intro_RaftCrashOntoIsland);
        Save.ProgressionPointData.SetProgressionPointAsCompleted(EProgressionPoint.Tutorial_StartingTutorial);
    }

    protected override void DisplayNextTutorialSection()
    {
        TutorialData data = Save.TutorialData;
        ETutorialSection section = Enum.GetValues<ETutorialSection>()
            .First(a_Section => a_Section == Last || !data.IsTutorialSectionCompleted(a_Section));
        if (section == Last || data.IsTutorialCompleted(ETutorial.StartingTutorial))
        {
            FinishTutorial();
            return;
        }

        Save.DisableSavingTemporarily();
        if (ServerSaveDataManager.IsInLocalPlayerInstance || section == StartTutorial_Part3_VisitFromFriends)
            Play(section, () => FinishSection(section));
        else
            Log.Info($"StartingTutorial: Cannot start part {(int)section + 1} because we are viewing remote player!");
    }

    static void Play(ETutorialSection a_Section, Action a_Finish)
    {
        DialogueManager dialogues = DialogueManager.Instance!;
        switch (a_Section)
        {
            case StartTutorial_Part1_CollectTomeAndCompleteQuiz:
                dialogues.PlayStartingTutorialDialogue01(a_Finish);
                break;
            case StartTutorial_Part2_LevelUpFlimboAndBuildStrawHut:
                dialogues.PlayStartingTutorialDialogue02(a_Finish);
                break;
            // The first half leads to the friend's island. It finishes only if there is no way to get there.
            case StartTutorial_Part3_VisitFromFriends when ServerSaveDataManager.IsInLocalPlayerInstance:
                dialogues.PlayStartingTutorialDialogue03Part1(a_Finish);
                break;
            case StartTutorial_Part3_VisitFromFriends:
                dialogues.PlayStartingTutorialDialogue03Part2(a_Finish);
                break;
            case StartTutorial_Part4_ReturnHomeAndCompleteQuiz:
                dialogues.PlayStartingTutorialDialogue04(a_Finish);
                break;
            case StartTutorial_Part5_LevelUpFlimboAndUnlockTomeOWorkshop:
                dialogues.PlayStartingTutorialDialogue05(a_Finish);
                break;
            // A school sets its pupils' grades.
            case StartTutorial_Part6_AskForUserGrade when IsBusinessUser:
                a_Finish();
                break;
            case StartTutorial_Part6_AskForUserGrade:
                dialogues.PlayStartingTutorialDialogue07(a_Finish);
                break;
        }
    }

    public static bool IsBusinessUser =>
        "b2b".Equals(ScolaServerManager.GetCurrentUser()?.profile?.userCategory, StringComparison.OrdinalIgnoreCase);
}
