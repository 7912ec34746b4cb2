using System.Collections;
using static Pobbles.Game.Constants.Invasion;

namespace Pobbles.Game;

public enum InvasionType
{
    /// <summary>The invasion that the learning server has scheduled.</summary>
    Normal,

    /// <summary>A practice battle for developers. It pays nothing.</summary>
    Cheat,
    Tutorial,
}

// A battle is fought on a copy of the player's save, which is loaded like a visited island.
public sealed partial class InvasionManager
{
    const string TUTORIAL_MONSTER = "Quad1_basic";

    /// <summary>The invasion being fought.</summary>
    static ScheduledInvasionData? s_CurrentInvasion;

    /// <summary>Saves the island, turns saving off and reloads the scene for a battle. Returns false if none can start.</summary>
    public bool LoadInvasion(InvasionType a_Type)
    {
        if (IsDoingInvasion || !IsAtHome || ChooseInvasion(a_Type) is not { } invasion)
            return false;
        ProgressionPointManager.Instance!.StopStartingProgressionPoints();
        if (a_Type == InvasionType.Normal)
            ChangeRecord(a_Record => a_Record.AddPendingInvasion(invasion.code));
        BuildingManager buildings = BuildingManager.Instance!;
        foreach (GameEntity_DefenseTower tower in buildings.GetAllInstantiatedBuildings().OfType<GameEntity_DefenseTower>())
            tower.FinishCompletedWork();
        buildings.SaveData();
        LocalSave.DisableSavingTemporarily();

        IsDoingInvasion = true;
        s_CurrentInvasion = invasion;
        byte[] island = LocalSave.CreateFullRawBytes();
        ServerSaveDataManager copy = ServerSaveDataManager.SetupSaveDataForRemotePlayer(LocalSave.Owner);
        copy.LoadRemotePlayersData(island, ScolaServerManager.GetCurrentUser()!.userName);
        GameManager.Instance!.LoadIntoEraScene(LatestEra);
        return true;
    }

    /// <summary>Also called when the game restarts, so that the next player does not arrive in this battle.</summary>
    internal static void ForgetBattle()
    {
        IsDoingInvasion = false;
        s_CurrentInvasion = null;
    }

    void BeginBattle()
    {
        StartRoutine(BlockPicking());
        InvasionGameplayManager.Instance!.BeginInvasion(s_CurrentInvasion!, OnInvasionFinished);
    }

    /// <summary>Waits a frame, because the end of the scene's load frees all locks.</summary>
    IEnumerator BlockPicking()
    {
        yield return null;
        new InputLock(this).Block(InputAreas.Picking);
    }

    static void OnInvasionFinished()
    {
        ProgressionPointManager.Instance!.StopStartingProgressionPoints();
        if (s_CurrentInvasion?.id == INVASION_TUTORIAL_ID)
            LocalSave.ProgressionPointData.SetProgressionPointAsCompleted(EProgressionPoint.Invasion_TutorialPart1);
        ForgetBattle();
        ServerSaveDataManager.ClearRemotePlayerInstance();
        // After the tutorial battle saving is still off. It must not depend on a story gate starting in the next scene.
        LocalSave.EnableSavingAndSaveImmediately();
        GameManager.Instance!.LoadIntoEraScene(LatestEra);
    }

    static ScheduledInvasionData? ChooseInvasion(InvasionType a_Type)
    {
        switch (a_Type)
        {
            case InvasionType.Normal:
                ScheduledInvasionData? next = InvasionScheduler.GetNextInvasion();
                if (InvasionScheduler.IsInvasionActive(next))
                    return next;
                UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Invasion Expired", "The invasion has expired.", "Okay");
                return null;
            case InvasionType.Cheat:
                return LocalInvasion(
                    INVASION_CHEAT_ID,
                    CheatsPopup.m_Difficulty,
                    null,
                    [Item(REWARD_ID_WISDOM, 5), Item(REWARD_ID_AGECURRENCY, 10)]
                );
            case InvasionType.Tutorial:
                return LocalInvasion(INVASION_TUTORIAL_ID, 0, [TUTORIAL_MONSTER], [Item(REWARD_ID_AGECURRENCY, 10)]);
            default:
                Log.Error($"Cannot load into invasion. Unknown invasion type: {a_Type}");
                return null;
        }
    }

    static InvasionRewardItem Item(string a_ID, int a_Amount) => new("", a_ID, a_Amount, "");

    /// <summary>An invasion that the server does not know. It has the same reward for every outcome.</summary>
    static ScheduledInvasionData LocalInvasion(
        string a_ID,
        float a_Difficulty,
        string[]? a_Monsters,
        InvasionRewardItem[] a_Reward
    )
    {
        Dictionary<string, InvasionRewardItem> items = a_Reward.ToDictionary(a_Item => a_Item.id);
        InvasionRewards[] tiers = [.. Enumerable.Range(0, 4).Select(a_Stars => new InvasionRewards("", 0, a_Stars, items))];
        return new(a_ID, a_ID, false, a_Difficulty, a_Monsters, DateTime.MinValue, DateTime.MaxValue, tiers);
    }
}
