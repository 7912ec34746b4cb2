/*
 * Reports what players, children and parents do with profiles, dashboards, friends, feedback,
 * reports and parental controls. Each method passes one event to Send, and closing the social view
 * also sets a flag for SendSummary. Many parameters are neighbouring strings, and their order in a
 * method can differ from that in the event, so match them by key and not by position.
 */
namespace Pobbles.Game;

public sealed partial class AnalyticsManager
{
    public static void LinkParentShow() => Send("linkParentShow");

    public static void LinkParentClose() => Send("linkParentClose");

    public static void LinkParentSuccessful() => Send("linkParentSuccessful");

    /// <summary>
    /// Double quotes are taken out first, so a "great" game is sent as a great game.
    /// </summary>
    public static void Leave_Feedback(string a_Feedback) => Send("leaveFeedback", ("feedback", a_Feedback.Replace("\"", "")));

    public static void Profile_Open() => Send("profileShow");

    /// <summary>
    /// Sends the five values together, with nothing to show which of them was edited.
    /// </summary>
    public static void Profile_Edit(string a_FirstName, string a_LastName, string a_Gender, string a_Grade, string a_Country) =>
        Send(
            "profileEdit",
            ("firstName", a_FirstName),
            ("lastName", a_LastName),
            ("gender", a_Gender),
            ("grade", a_Grade),
            ("country", a_Country)
        );

    public static void Profile_Close() => Send("profileClose");

    public static void Dashboard_Open() => Send("dashboardShow");

    public static void Dashboard_Close() => Send("dashboardClose");

    /// <summary>
    /// The action is free text from the caller and is not checked against a list. Subtopics work
    /// the same way under their own key.
    /// </summary>
    public static void Dashboard_TopicAction(string a_TopicID, string a_Action) =>
        Send("dashboardTopicSet", ("topicId", a_TopicID), ("action", a_Action));

    public static void Dashboard_SubtopicAction(string a_SubtopicID, string a_Action) =>
        Send("dashboardSubtopicSet", ("subtopicId", a_SubtopicID), ("action", a_Action));

    public static void Social_ShowFind() => Send("socialShowFind");

    public static void Social_ShowRequests() => Send("socialShowRequests");

    public static void Social_ShowFriends() => Send("socialShowFriends");

    public static void Social_ShowLeaderboards() => Send("socialShowLeaderboards");

    public static void Social_Close()
    {
        // Set on closing, so the summary counts the social view only once it has been left.
        s_DoSocial = true;
        Send("socialClose");
    }

    public static void Social_Like() => Send("socialLike");

    /// <summary>
    /// The friend's ID may be null in these methods and is then sent as an empty string, which
    /// keeps the key in the event.
    /// </summary>
    public static void Social_AddFriend(string? a_FriendID) => Send("socialAddFriend", ("friendId", a_FriendID ?? ""));

    public static void Social_FriendRequest(string? a_FriendID) => Send("socialFriendRequest", ("friendId", a_FriendID ?? ""));

    public static void Social_FriendVisit(string? a_FriendID) => Send("socialFriendVisit", ("friendId", a_FriendID ?? ""));

    public static void Social_RemoveFriend(string? a_FriendID) => Send("socialFriendRemove", ("friendId", a_FriendID ?? ""));

    /// <summary>
    /// The event is named for the visit that ends, and takes the friend's ID like the one sent when
    /// visiting.
    /// </summary>
    public static void Social_ReturnHome(string? a_FriendID) => Send("visitGoHome", ("friendId", a_FriendID ?? ""));

    public static void Child_ReportShow() => Send("childReportShow");

    /// <param name="a_Time">In seconds. It is not sent as "time", because every event already has its send time under that key.</param>
    public static void Child_ReportViewingTime(string a_Time) => Send("childReportViewingTime", ("viewingTime", a_Time));

    public static void ParentsMenu_ShowReportsPanel() => Send("parentReportsShow");

    public static void ParentsMenu_CloseReportsPanel() => Send("parentReportsClose");

    /// <summary>
    /// Uses the same key as the child's event, so the two differ only by event name.
    /// </summary>
    public static void Parent_ReportViewingTime(string a_Time) => Send("parentReportViewingTime", ("viewingTime", a_Time));

    public static void ParentsMenu_ShowHelp() => Send("parentHelpShow");

    public static void ParentsMenu_CloseHelp() => Send("parentHelpClose");

    public static void ParentsMenu_ShowChildren() => Send("parentChildrenShow");

    public static void ParentsMenu_CloseChildren() => Send("parentChildrenClose");

    /// <summary>
    /// The username comes first here but is sent second, as childName.
    /// </summary>
    public static void ParentsMenu_AddNewChild(string a_Username, string a_Email, string a_ChildId) =>
        Send("parentChildAddNew", ("childEmail", a_Email), ("childName", a_Username), ("childId", a_ChildId));

    /// <summary>
    /// Looking up a child and adding one are separate events. Both know the child only by email,
    /// while a new child also has a name and an ID.
    /// </summary>
    public static void ParentsMenu_FindExistingChild(string a_Email) => Send("parentChildFindExisting", ("childEmail", a_Email));

    public static void ParentsMenu_AddExistingChild(string a_Email) => Send("parentChildAddExisting", ("childEmail", a_Email));

    /// <summary>
    /// The page is passed as text, so page 2 goes out as "2".
    /// </summary>
    public static void parentAdsShow(int a_Page, string a_Url) =>
        Send("parentAdsShow", ("page", a_Page.ToString()), ("bannerUrl", a_Url));

    public static void ParentsMenu_ShowControlPanel() => Send("parentControlsShow");

    public static void ParentsMenu_CloseControlPanel() => Send("parentControlsClose");

    /// <summary>
    /// The setting's name becomes the key itself: "Sound" and "Off" add a parameter Sound with the
    /// value Off. A name must therefore not equal childEmail, childName or childId, nor "time",
    /// which every event already carries.
    /// </summary>
    public static void ParentsMenu_ChangeControlPanelSetting(
        string a_Username,
        string a_Email,
        string a_ChildId,
        string a_SettingName,
        string a_SettingValue
    ) =>
        Send(
            "parentControlsSet",
            ("childEmail", a_Email),
            ("childName", a_Username),
            ("childId", a_ChildId),
            (a_SettingName, a_SettingValue)
        );
}
