using System.Collections;

namespace Pobbles.Game;

/// <summary>Opens a scene. When a player is named, the scene shows the default island as that player's.</summary>
public sealed class LoadSceneWithRemoteData : Component
{
    [Authored]
    internal string m_TargetPlayerName = "",
        m_TargetScene = "";

    public void OnEvent_Click()
    {
        if (!PLXApplication.CanStreamedLevelBeLoaded(m_TargetScene))
            return;
        // This object goes with its scene.
        (string player, string scene) = (m_TargetPlayerName, m_TargetScene);
        if (TransitionOverlay.Instance is { } overlay)
            overlay.FadeIn(() => overlay.StartRoutine(LoadGameScene(overlay, player, scene)), false);
    }

    static IEnumerator LoadGameScene(TransitionOverlay a_Overlay, string a_Player, string a_Scene)
    {
        if (a_Player != "")
            RemotePlayerDataManager.Instance?.LoadDefaultGameBytesIntoRemotePlayerSSDM();
        yield return PLXApplication.LoadLevel(a_Scene);
        // From then on the visited player's state ends with the scene.
        a_Overlay.FadeOut(() => ServerSaveDataManager.RemotePlayerInstance?.Owner.SetParent(null));
    }
}
