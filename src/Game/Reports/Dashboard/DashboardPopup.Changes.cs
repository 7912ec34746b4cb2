/*
 * Sends a parent's changes to topics and subtopics to the server and shows the outcome. The four
 * public methods only choose the subject, the request and the analytics event; Change then runs
 * the path that they share. It puts up the wait screen, sends the request, drops the reply if
 * another child is shown by now, writes the new states into the loaded tree and asks for the tree
 * afresh. The child lock has a request of its own and touches only the child's settings.
 */
namespace Pobbles.Game;

// The changes that a parent makes to the journey. Each one loads the whole tree again, because the server may reorder it.
public sealed partial class DashboardPopup
{
    const string RETRY = "retry";

    /// <summary>
    /// While no tree is loaded, the lookup gives null instead of failing, and Change reports the
    /// missing subject.
    /// </summary>
    public void ToggleTopic(ScolaTopic a_Topic, bool a_On) =>
        Change(
            m_SubjectTopicSubtopicData?.GetSubjectForTopic(a_Topic.id),
            "topic",
            (a_Child, a_Subject, a_Reply) =>
                ScolaServerManager.ToggleTopicStatus(a_Child, a_Subject.gradeId, a_Subject.id, a_Topic.id, a_On, a_Reply),
            () => AnalyticsManager.Dashboard_TopicAction(a_Topic.id, a_On ? "on" : "off")
        );

    public void ReAssessTopic(ScolaTopic a_Topic, bool a_Value) =>
        Change(
            m_SubjectTopicSubtopicData?.GetSubjectForTopic(a_Topic.id),
            "topic",
            (a_Child, a_Subject, a_Reply) =>
                ScolaServerManager.ReAssessTopic(a_Child, a_Subject.gradeId, a_Subject.id, a_Topic.id, a_Value, a_Reply),
            () => AnalyticsManager.Dashboard_TopicAction(a_Topic.id, RETRY)
        );

    public void ToggleSubtopic(ScolaSubtopic a_Subtopic, bool a_On) =>
        Change(
            m_SubjectTopicSubtopicData?.GetSubjectForSubtopic(a_Subtopic.id),
            "subtopic",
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

    /// <summary>
    /// The topic's id comes from the subtopic itself, so this works without relying on
    /// m_SelectedTopic.
    /// </summary>
    public void ReAssessSubtopic(ScolaSubtopic a_Subtopic, bool a_Value) =>
        Change(
            m_SubjectTopicSubtopicData?.GetSubjectForSubtopic(a_Subtopic.id),
            "subtopic",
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
    void Change(ScolaSubject? a_Subject, string a_Kind, Action<string, ScolaSubject, ScolaServerCallback> a_Send, Action a_Record)
    {
        // Without a selected child there is nobody to change, so the call ends without a message.
        if (SelectedChild is not { } child)
            return;
        if (a_Subject == null)
        {
            ParentMessages.Error($"Cannot find the subject data for the selected {a_Kind}.");
            return;
        }
        UIPopup_LoadingScreen.Wait("Changing setting...");
        a_Send(
            child.id,
            a_Subject,
            (_, a_Response) =>
            {
                // EndRequest comes first because it also takes down the wait screen, which must go
                // even when the reply is then ignored.
                if (!EndRequest(child))
                    return;
                // Success is judged by the reply's type: whatever is not a list of learning
                // objectives is shown as an error, and the loaded tree stays as it was.
                if (a_Response is not ScolaServerResponse_LearningObjectives changed)
                {
                    ParentMessages.Error(a_Response.Error);
                    return;
                }
                // Recorded only here, so a change that failed does not count in the analytics.
                a_Record();
                UpdateLearningObjectivesStatus(changed.learningObjectives);
                // EndRequest has ended the first wait, so the reload needs its own. If the reload
                // fails, the states just written stay on show, because the tree is not null.
                UIPopup_LoadingScreen.Wait("Loading...");
                GetSubjectTopicsAndSubtopicsRequest(child);
            }
        );
    }

    /// <summary>Shows the new states at once. The rows stay, so the list keeps its scroll position and the keyboard its place.</summary>
    void UpdateLearningObjectivesStatus(ScolaLearningObjective[] a_Objectives)
    {
        // The reply holds only states, which are copied by id into the objects of the loaded tree.
        // An id that the tree lacks is logged and skipped, and the others are still updated.
        foreach (ScolaLearningObjective changed in a_Objectives)
        {
            if (m_SubjectTopicSubtopicData!.GetLearningObjective(changed.id) is { } known)
            {
                known.UpdateStatusAndSequence(
                    changed.sequence,
                    changed.current,
                    changed.complete,
                    changed.active,
                    changed.reassess
                );
            }
            else
            {
                Log.Warning(
                    $"Trying to update status of learning objective [ {changed.id} ] but it doesn't exist in the existing data!"
                );
            }
        }
        Fill<ScolaTopic, DashboardTopicInfo>(m_TopicRows, m_SelectedSubject!.topics);
        ShowTopicsWindow();
    }

    /// <summary>Locks or unlocks the child's own view of the dashboard. Its control is hidden at present.</summary>
    void OnChildLockButtonClicked()
    {
        // The pattern needs both a child and its settings; if either is null, nothing is sent.
        if (SelectedChild is not { settings: { } settings } child)
            return;
        // The new value is worked out once, sent, and stored only when the server accepts it. If
        // the dashboard is unlocked, true is sent; after a failure the local setting is still
        // false.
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
