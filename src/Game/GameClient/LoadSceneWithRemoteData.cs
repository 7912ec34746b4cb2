using System.Collections;

namespace Pobbles.Game;

/// <summary>Loads a scene. If a player name is set, the default island is loaded as a visited island.</summary>
public sealed class LoadSceneWithRemoteData : Component
{
    [Authored]
    internal string m_TargetPlayerName = "",
        m_TargetScene = "";

    public void OnEvent_Click()
    {
        if (!PLXApplication.CanStreamedLevelBeLoaded(m_TargetScene))
            return;
        // Copy the fields, because the scene load destroys this object.
        string player = m_TargetPlayerName;
        string scene = m_TargetScene;
        if (TransitionOverlay.Instance is { } overlay)
            overlay.FadeIn(() => overlay.StartRoutine(LoadGameScene(overlay, player, scene)), false);
    }

    static IEnumerator LoadGameScene(TransitionOverlay a_Overlay, string a_Player, string a_Scene)
    {
        if (a_Player != "")
            RemotePlayerDataManager.Instance?.LoadDefaultGameBytesIntoRemotePlayerSSDM();
        yield return PLXApplication.LoadLevel(a_Scene);
        // Unparent the visited player's data so that it is destroyed with the scene.
        a_Overlay.FadeOut(() => ServerSaveDataManager.RemotePlayerInstance?.Owner.SetParent(null));
    }
}
