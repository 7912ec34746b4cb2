/*
 * Ties one friend to a row of the selection list. Initialise decides whether the friend can be
 * picked: one who has already helped gets an icon in place of the toggle. A tap flips the toggle,
 * whose change runs the caller's callback, and the caller then reads IsSelected.
 */
namespace Pobbles.Game;

/// <summary>A friend who can be selected to be asked for help. A tap anywhere on the row flips its toggle.</summary>
public sealed class UICollaborationFriendTab : PlayerRow
{
    Toggle m_SelectionToggle;
    Control m_OverlayButton;
    SceneObject m_HelpAlreadyProvidedIcon;

    public SingleFriendData SingleFriendData { get; private set; } = null!;
    public bool IsSelected => m_SelectionToggle.On;

    public void Initialise(SingleFriendData a_Friend, bool a_HelpReceived, Action a_OnInteracted)
    {
        SingleFriendData = a_Friend;
        ShowPlayer(a_Friend.KQ_UserName);
        ShowLevel(a_Friend.PlayerLevel);
        m_SelectionToggle.Owner.SetActive(!a_HelpReceived);
        m_HelpAlreadyProvidedIcon.SetActive(a_HelpReceived);
        m_SelectionToggle.Changed.Add(_ => a_OnInteracted());
        if (!a_Friend.IsDefaultFriend)
            return;
        const string HINT_ID = Constants.COLLABORATIVE_BUILDING_DEFAULT_FREIND1_HINT_TARGET_ID;
        // Only the default friend's row becomes a hint target. The suffix gives its toggle an id
        // of its own, so a hint can point at either.
        m_OverlayButton.Owner.GetOrAdd<HintTarget>().SetHintTargetID(HINT_ID);
        m_SelectionToggle.Owner.GetOrAdd<HintTarget>().SetHintTargetID(HINT_ID + ".Toggle");
    }

    public void OnClickOverlayButton()
    {
        // A hidden toggle means that this friend has helped, so the tap is ignored and the friend
        // cannot be selected again.
        if (m_SelectionToggle.Owner.ActiveSelf)
            m_SelectionToggle.On = !m_SelectionToggle.On;
    }
}
