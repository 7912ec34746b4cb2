namespace Pobbles.Game;

/// <summary>Lets a developer restart into a stored save, on which nothing is saved, or jump into a mini-game.</summary>
public sealed class EntryPointsPopup : UIPopup<EntryPointsPopup>
{
    Text m_VersionNumberText;
    TextField m_SaveName;

    static string MiniGameScene => HelperFunctions.GetSceneNameForMiniGame(MiniGameType.MG01_WhackAFlimbo);

    protected override void OnFirstFrame()
    {
        DeveloperLayer.RemoveUnlessKept(Owner);
        m_VersionNumberText.Value = plxBuildInfo.FullBuildVersion;
    }

    protected override void OnDestroyed() => EntryPointsButton.Instance?.Hide();

    public override void Open() => m_UIGroup.Open();

    public override void Close() => m_UIGroup.Close();

    void LoadNamedSave() => LoadGameFromSaveFile(m_SaveName.Text);

    /// <summary>If there is no such save, the game restarts with the player's own.</summary>
    public void LoadGameFromSaveFile(string a_FileName)
    {
        if (a_FileName == "")
            return;
        LoadGameBytesIntoLocalPlayerSSDM(a_FileName);
        GameResetter.RestartGame();
    }

    /// <param name="a_FileName">A resource in the folder SaveData that holds a save, as text or as the game uploads it.</param>
    public void LoadGameBytesIntoLocalPlayerSSDM(string a_FileName)
    {
        string resource = "SaveData/" + a_FileName;
        if (a_FileName == "" || plxResources.Find(resource) is not { } file)
            return;
        string owner = ScolaServerManager.GetCurrentUser()?.userName ?? "";
        ServerSaveDataManager.m_LocalPlayerOverrideBytes = file.EndsWith(".txt")
            ? DefaultIslands.Load(resource, owner, Constants.DEFAULT_PLAYER_AVATAR_ID)
            : plxResources.Load<byte[]>(resource);
    }

    public void StartMinigame() => TransitionOverlay.Instance!.FadeIn(() => Scenes.Load(MiniGameScene), true);

    public void ReturnToLocalPlayersWorld()
    {
        ServerSaveDataManager.m_LocalPlayerOverrideBytes = null;
        GameResetter.RestartGame();
    }
}
