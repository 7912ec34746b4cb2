namespace Pobbles.Game;

// The changes that a parent makes to the journey. Each one loads the whole tree again, because the server may reorder it.
public sealed partial class DashboardPopup
{
    const string RETRY = "retry";

    public void ToggleTopic(ScolaTopic a_Topic, bool a_On) =>
        Change(
            (a_Child, a_Subject, a_Reply) =>
                ScolaServerManager.ToggleTopicStatus(a_Child, a_Subject.gradeId, a_Subject.id, a_Topic.id, a_On, a_Reply),
            () => AnalyticsManager.Dashboard_TopicAction(a_Topic.id, a_On ? "on" : "off")
        );

    public void ReAssessTopic(ScolaTopic a_Topic, bool a_Value) =>
        Change(
            (a_Child, a_Subject, a_Reply) =>
                ScolaServerManager.ReAssessTopic(a_Child, a_Subject.gradeId, a_Subject.id, a_Topic.id, a_Value, a_Reply),
            () => AnalyticsManager.Dashboard_TopicAction(a_Topic.id, RETRY)
        );

    public void ToggleSubtopic(ScolaSubtopic a_Subtopic, bool a_On) =>
        Change(
            (a_Child, a_Subject, a_Reply) =>
                ScolaServerManager.ToggleSubtopicStatus(
                    a_Child,
                    a_Subject.gradeId,
                    a_Subject.id,
                    a_Subtopic.topicId,
                    a_Subtopic.id,
                    a_On,
                    a_Reply
                ),
            () => AnalyticsManager.Dashboard_SubtopicAction(a_Subtopic.id, a_On ? "on" : "off")
        );

    public void ReAssessSubtopic(ScolaSubtopic a_Subtopic, bool a_Value) =>
        Change(
            (a_Child, a_Subject, a_Reply) =>
                ScolaServerManager.ReAssessSubtopic(
                    a_Child,
                    a_Subject.gradeId,
                    a_Subject.id,
                    a_Subtopic.topicId,
                    a_Subtopic.id,
                    a_Value,
                    a_Reply
                ),
            () => AnalyticsManager.Dashboard_SubtopicAction(a_Subtopic.id, RETRY)
        );

    /// <param name="a_Send">Sends the request, given the child's id and the subject.</param>
    void Change(Action<string, ScolaSubject, ScolaServerCallback> a_Send, Action a_Record)
    {
        if (SelectedChild is not { } child || m_SelectedSubject == null)
            return;
        UIPopup_LoadingScreen.Wait("Changing setting...");
        a_Send(
            child.id,
            m_SelectedSubject,
            (_, a_Response) =>
            {
                if (!EndRequest(child))
                    return;
                if (a_Response.Failed)
                {
                    ParentMessages.Error(a_Response.Error);
                    return;
                }
                a_Record();
                ShowChild(child);
            }
        );
    }

    /// <summary>Locks or unlocks the child's own view of the dashboard. Its control is hidden at present.</summary>
    void OnChildLockButtonClicked()
    {
        if (SelectedChild is not { settings: { } settings } child)
            return;
        bool isLocked = !settings.dashboardLocked;
        UIPopup_LoadingScreen.Wait("Changing setting...");
        ScolaServerManager.ChangeAUserSetting(
            child.id,
            Constants.JSON_KEY_SETTINGS_DASHBOARD_LOCK,
            ScolaUserSettings.TextOf(isLocked),
            (_, a_Response) =>
            {
                UIPopup_LoadingScreen.EndWait();
                if (a_Response.Failed)
                    ParentMessages.Error($"Cannot change child lock setting: {a_Response.Error}");
                else
                    settings.dashboardLocked = isLocked;
            }
        );
    }
}
