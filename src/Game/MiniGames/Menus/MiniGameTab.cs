/*
 * Shows either the open or the locked look of a game, as the player's progress decides, and passes
 * taps to the callback given to Init. Progress is read only in Init, so the chooser calls that at
 * each opening.
 */
namespace Pobbles.Game;

/// <summary>A game's tile in the chooser. It is locked until the player has reached the game's era.</summary>
public sealed class MiniGameTab : Component
{
    [Authored]
    MiniGameType m_MiniGameType;

    [Authored]
    Era m_UnlockedInEra;
    SceneObject m_MiniGameAvailable_RootNode,
        m_MiniGameLocked_RootNode;
    Action<MiniGameType>? m_Event_OnClick;

    public MiniGameType MiniGameType => m_MiniGameType;

    public void Init(Action<MiniGameType> a_OnClick)
    {
        m_Event_OnClick = a_OnClick;
        bool isAvailable = PlayerProgressManager.LocalPlayerInstance!.HasAgeBeenUnlocked(m_UnlockedInEra);
        m_MiniGameAvailable_RootNode.SetActive(isAvailable);
        m_MiniGameLocked_RootNode.SetActive(!isAvailable);
    }

    public void OnEvent_Click()
    {
        bool isAvailable = m_MiniGameAvailable_RootNode.ActiveSelf;
        if (!isAvailable)
            m_MiniGameLocked_RootNode.Below<UIPopIn>()!.Play();
        // A tap on a locked tile reports None, which clears the chooser's selection and disables
        // its play button.
        m_Event_OnClick?.Invoke(isAvailable ? m_MiniGameType : MiniGameType.None);
    }
}
