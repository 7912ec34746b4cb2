/*
 * Fills one list of activities from either of two server requests, depending on the tab. Both
 * opening methods go through OpenAt, which resets the popup to a loading state and numbers the
 * request. EndLoading then decides whether a reply still matters, and only then are rows or an
 * error shown. Each row is an ActivitiesPopupLearningActivitiesUIElement, which starts or reviews
 * its own activity.
 */
namespace Pobbles.Game;

/// <summary>Lists the assessments and the topical exercises of the child's grade, in two tabs.</summary>
public sealed class ActivitiesPopup : UIPopup<ActivitiesPopup>
{
    Scroll m_LearningActivitiesScrollRect;
    Column m_Rows;
    SceneObject m_LoadingSpinner;
    SceneObject m_EmptyNotice;
    UIPopup_SingleTab m_TabValo;
    UIPopup_SingleTab m_TabTopical;

    /// <summary>Incremented with each list request. Only the reply to the latest one is shown.</summary>
    int m_RequestNumber;

    public override void Open() => OpenAtLearnWindow();

    public void OpenAtLearnWindow()
    {
        OpenAt(m_TabValo, ScolaServerManager.GetLearningActivitiesVALOList);
        AnalyticsManager.Activities_ShowLearn();
    }

    public void OpenAtTopicalWindow()
    {
        OpenAt(m_TabTopical, ScolaServerManager.GetTopicalActivitiesList);
        AnalyticsManager.Activities_ShowTopical();
    }

    public override void Close()
    {
        // Reports the closing only if the group's Close returns true.
        if (m_UIGroup.Close())
            AnalyticsManager.Activities_Close();
    }

    public void CreateLearningActivitiesUI(IReadOnlyList<ScolaVALO> a_Entries)
    {
        m_Rows.Fill<int, ActivitiesPopupLearningActivitiesUIElement>(
            Enumerable.Range(0, a_Entries.Count),
            (a_Row, a_Index) =>
            {
                a_Row.Init(a_Entries[a_Index]);
                // Shades every second row, starting with the second: indices 1, 3, 5 and so on.
                a_Row.GreyBackgroundEnabled = a_Index % 2 == 1;
            }
        );
        m_EmptyNotice.SetActive(a_Entries.Count == 0);
        m_LearningActivitiesScrollRect.VerticalPosition = 1;
    }

    void OpenAt(UIPopup_SingleTab a_Tab, Action<Action<ScolaVALO[]>, Action<string>> a_RequestList)
    {
        m_UIGroup.Open();
        m_TabValo.SetTabActiveState(a_Tab == m_TabValo);
        m_TabTopical.SetTabActiveState(a_Tab == m_TabTopical);
        // Removes the other tab's rows and notice at once, so that they do not stand under the
        // newly selected tab while its list loads.
        m_Rows.Clear();
        m_EmptyNotice.SetActive(false);
        m_LoadingSpinner.SetActive(true);
        // The callbacks capture this number. If the first tab sends request 1 and the child
        // switches tabs, sending request 2, a late reply to 1 fails the check in EndLoading and
        // leaves the spinner on for 2.
        int request = ++m_RequestNumber;
        a_RequestList(
            a_Entries =>
            {
                if (EndLoading(request))
                    CreateLearningActivitiesUI(a_Entries);
            },
            a_Error =>
            {
                if (EndLoading(request))
                    UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Error", a_Error, "Okay");
            }
        );
    }

    /// <summary>Returns false if nobody is waiting for this request any more.</summary>
    bool EndLoading(int a_Request)
    {
        // A closed popup drops errors as well as lists, so no message appears after the child has
        // left. The spinner is untouched here because it may belong to a later request.
        if (!this.IsAlive() || !Active || a_Request != m_RequestNumber)
            return false;
        m_LoadingSpinner.SetActive(false);
        return true;
    }
}
