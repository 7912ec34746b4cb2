using System.Collections;

namespace Pobbles.Game;

/// <summary>Clears all session state, so that nothing of the previous player stays in memory.</summary>
public sealed class GameResetter : Component
{
    static bool s_DeleteData;

    /// <summary>Saves the island and restarts the game from its first scene.</summary>
    public static void RestartGame()
    {
        if (GameManager.Instance is { } session)
            session.Leave(null);
        else
            Reset();
    }

    /// <summary>Restarts the game and replaces the player's save with an empty one.</summary>
    public static void RestartGameAndDeleteAllData()
    {
        s_DeleteData = true;
        RestartGame();
    }

    internal static void Reset()
    {
        ServerManager.OnExcessiveTimeDifferenceDetectedE -= RestartGame;
        Clock.Scale = 1;
        PLXApplication.LoadLevel(Constants.SCENE_GAME_RESET);
    }

    protected override void OnFirstFrame()
    {
        bool delete = s_DeleteData;
        s_DeleteData = false;
        if (delete && GameManager.Instance?.MyGameSaveGCID is { Length: > 0 } item)
        {
            Log.Warning("Started deleting save game.");
            ServerSaveDataManager.LocalPlayerInstance?.DisableSavingPermanently();
            ServerManager.GameContentUpload(
                item,
                Constants.EMPTY_SAVE_BYTES,
                (_, _) =>
                {
                    if (this.IsAlive())
                        StartRoutine(ResetGame());
                }
            );
        }
        else
        {
            StartRoutine(ResetGame());
        }
    }

    static IEnumerator ResetGame()
    {
        Log.Info("Started reloading game.");
        foreach (PersistentScript survivor in Scenes.FindAll<PersistentScript>(true).ToArray())
            survivor.Owner.DestroyNow();
        yield return null;
        ServerSaveDataManager.ResetStaticData();
        InvasionManager.ForgetBattle();
        MainMenuManager.Forget();
        ScolaAvatarHelper.ForgetAvatars();
        // A laptop may have travelled to another time zone while it slept.
        TimeZoneInfo.ClearCachedData();
        yield return null;
        // A late reply may have auto-created this one. It would take the place of the first scene's, without its template.
        BehaviourSingleton<TransitionOverlay>.Instance?.Owner.DestroyNow();
        Log.Info("Finished reloading game.");
        PLXApplication.LoadLevel(Constants.SCENE_PRE_MAIN_MENU);
    }

    static GameResetter() => Statics.OnReset(() => s_DeleteData = false);

    /// <summary>Destroys the object of this name at once, if there is one.</summary>
    public static void DestroyObject(string a_Name) => Scenes.Find(a_Name)?.DestroyNow();
}
