/*
 * Lets the player pick a game from tiles and loads its scene. Opening refreshes the tiles and
 * clears the selection, a tap on a tile comes back through SelectMiniGameType, and the play button
 * starts the fade to the chosen scene.
 */
namespace Pobbles.Game;

/// <summary>The island's chooser of mini-games.</summary>
public sealed class UIPopup_MiniGame : UIPopup<UIPopup_MiniGame>
{
    Button m_InteractButton;
    MiniGameTab[] m_MiniGameTabList;
    MiniGameType m_SelectedMiniGameType;

    public override void Open()
    {
        Log.Info("opening minigame popup");
        m_UIGroup.Open();
        foreach (MiniGameTab tab in m_MiniGameTabList)
            tab.Init(SelectMiniGameType);
        SelectMiniGameType(MiniGameType.None);
        AnalyticsManager.MiniGames_Open();
    }

    public override void Close()
    {
        // The rest runs only if the group reports that it closed, so a needless call records no
        // closing.
        if (!m_UIGroup.Close())
            return;
        SelectMiniGameType(MiniGameType.None);
        AnalyticsManager.MiniGames_Close();
    }

    public void SelectMiniGameType(MiniGameType a_Type)
    {
        m_SelectedMiniGameType = a_Type;
        m_InteractButton.Interactable = a_Type != MiniGameType.None;
        foreach (MiniGameTab tab in m_MiniGameTabList)
            tab.Get<Button>()!.Chosen = tab.MiniGameType == a_Type;
    }

    /// <summary>The play button.</summary>
    public void OnEvent_Click()
    {
        // The game is started before Close, which resets the selection to None.
        if (m_SelectedMiniGameType != MiniGameType.None)
            StartSelectedMiniGame();
        Close();
    }

    void StartSelectedMiniGame()
    {
        string scene = HelperFunctions.GetSceneNameForMiniGame(m_SelectedMiniGameType);
        if (scene != "")
            TransitionOverlay.Instance!.FadeIn(() => PLXApplication.LoadLevel(scene), true);
    }
}
