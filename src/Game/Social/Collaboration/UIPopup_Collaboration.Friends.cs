/*
 * ViewSelectFriends puts the list into its loading state, and the friends manager later calls back
 * to fill it with rows. Each change of a row's toggle updates the send button. Sending turns the
 * selected friends into queued records, except the default friend, who is added as a helper
 * directly. Both routes lead to the request-sent view, from which the popup refreshes or closes.
 * The steps check for an open building or its record first, because the popup may have closed in
 * between.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

// Choosing friends and sending them requests for help.
public sealed partial class UIPopup_Collaboration
{
    SocialList m_FriendsList;
    Button m_SendRequestsButton;
    Text m_RequestSentText;

    /// <summary>
    /// Evaluated from the current rows at each use, so it must be read while the rows that the
    /// player chose from are still in the list.
    /// </summary>
    IEnumerable<SingleFriendData> SelectedFriends =>
        m_FriendsList.Rows<UICollaborationFriendTab>().Where(a_Row => a_Row.IsSelected).Select(a_Row => a_Row.SingleFriendData);

    public void ViewSelectFriends()
    {
        if (Activator is null)
            return;
        ActivateNode(m_SelectFriends_ContentRoot, "Select friends");
        m_FriendsList.ShowLoading();
        UpdateSendButtonState();
        FriendsListManager.Instance!.GetFriendsList(OnResponse_ReceivedFriendsList);
    }

    void OnResponse_ReceivedFriendsList(List<SingleFriendData> a_Friends)
    {
        // The answer can arrive after the popup has closed, and then there is no record to compare
        // the friends with.
        if (CollaborationData is not { } record)
            return;
        m_FriendsList.Clear();
        // A failed load also delivers an empty list, for which TrueForAll is true. The failure
        // must therefore be tested first, or the notice would appear in place of the retry.
        if (FriendsListManager.Instance!.HasLoadFailed)
            m_FriendsList.ShowFailure(ViewSelectFriends);
        else if (a_Friends.TrueForAll(a_Friend => a_Friend.IsDefaultFriend))
            m_FriendsList.ShowNotice("Cleo is always happy to help!");
        foreach (SingleFriendData friend in a_Friends)
        {
            bool hasHelped = record.Collaborators.Contains(friend.UserID);
            m_FriendsList.Add<UICollaborationFriendTab>().Initialise(friend, hasHelped, UpdateSendButtonState);
        }
    }

    void UpdateSendButtonState() => m_SendRequestsButton.Interactable = SelectedFriends.Any();

    public void OnClick_SendCollaborationRequest()
    {
        if (Activator is not { } building)
            return;
        bool defaultFriendHelps = SelectedFriends.Any(a_Friend => a_Friend.IsDefaultFriend);
        // Selecting the default friend is enough to pass without social features. If other friends
        // are selected too, no records are generated for them and only the default friend helps.
        if (!defaultFriendHelps && !SocialAccess.IsAllowed)
        {
            RefuseRequest();
            return;
        }
        Log.Info($"[{Owner.Name}] Sending collaboration request");
        // Friends for whom no record could be generated come back as null, and OfType leaves them
        // out.
        List<GameSubmitData> requests =
        [
            .. SelectedFriends
                .Where(a_Friend => !a_Friend.IsDefaultFriend)
                .Select(a_Friend => Buildings.GenerateGameSubmitDataForCollaborativeBuildRequest(building, a_Friend))
                .OfType<GameSubmitData>(),
        ];
        // The cooldown starts only if a request really goes out, so asking the default friend
        // alone does not start it.
        if (requests.Count > 0)
        {
            Buildings.ResetCollaborationDataCooldownTimer(building);
            requests.ForEach(MessagingManager.Instance!.QueueGameSubmitData);
            MessagingManager.Instance.Async_SendQueuedGameSubmitDatasToServer(null);
        }
        // If both kinds of friend were asked, only the default friend's message is shown. If
        // nobody could be asked, the selection stays on screen.
        if (defaultFriendHelps)
            AskDefaultFriend();
        else if (requests.Count > 0)
            ShowRequestSent("Your request is on its way!\nAnswers arrive in your inbox.");
    }

    /// <summary>Needs no request, so it works without social features and while other friends' answers are awaited.</summary>
    void AskDefaultFriend()
    {
        if (Activator is not { } building)
            return;
        Buildings.AddCollaborationHelper(building.EntityUniqueID, Constants.FRIENDS_LIST_DEFAULT_FRIEND_ID);
        ShowRequestSent("Cleo said yes straight away!\nHer Pobbles are on their way.");
    }

    void ShowRequestSent(string a_Text)
    {
        SocialSounds.PlaySent();
        m_RequestSentText.Value = a_Text;
        ActivateNode(m_RequestSent_ContentRoot, "Request sent!");
    }

    /// <summary>The default friend helps at once, so the building may be ready already.</summary>
    void OnClick_AcknowledgeRequestSent()
    {
        // With enough helpers, Refresh switches to the view that starts the build. Otherwise there
        // is nothing more to do here until answers arrive.
        if (Activator is { } building && Buildings.CanCompleteCollaborativeBuildEvent(building))
            Refresh();
        else
            Close();
    }

    void RefuseRequest()
    {
        Log.Info($"[{Owner.Name}] Skipping the collaboration request as this user has social controls disabled.");
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "Feature Disabled",
            "Please ask your parent to enable social features to access this feature.",
            "Okay"
        );
    }
}
