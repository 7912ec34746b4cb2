/*
 * Displays one activity as a table row and launches it or its review through the content manager.
 * Init stores the activity and derives the score, the icon and the review button from the cached
 * quiz results. Both button actions close the activities popup first, then use the stored
 * activity's code, so Init must have run before either.
 */
namespace Pobbles.Game;

/// <summary>One activity, with its score and a way to review it if it was finished in this scene.</summary>
public sealed class ActivitiesPopupLearningActivitiesUIElement : UITableElement
{
    Text m_DescriptionText;
    Text m_PercentageFieldText;
    Image m_KindIcon;
    SceneObject m_AllAnswersCorrectImage;
    Button m_ReviewButton;
    ScolaVALO? m_Valo;

    static ScolaContentManager Content => ScolaContentManager.Instance!;

    public void Init(ScolaVALO a_Entry)
    {
        m_Valo = a_Entry;
        m_DescriptionText.Value = a_Entry.description;
        m_KindIcon.Sprite = a_Entry is ScolaTopical ? "Icons/puzzle" : "Icons/quiz";
        bool hasResults = Content.DoCachedQuizResultsExistForVALOCode(a_Entry.code);
        int percentage = Content.GetCachedQuizResultsCorrectPercentage(a_Entry.code);
        m_PercentageFieldText.Value = $"{percentage}%";
        // The number and the all-correct image exclude each other: 99 shows "99%", 100 shows only
        // the image, and without cached results both are hidden.
        m_PercentageFieldText.Owner.SetActive(hasResults && percentage < 100);
        m_AllAnswersCorrectImage.SetActive(hasResults && percentage >= 100);
        m_ReviewButton.Owner.SetActive(hasResults);
    }

    public void StartLearningActivity()
    {
        ActivitiesPopup.Instance!.Close();
        if (m_Valo is ScolaTopical)
            Content.StartTopicalActivities(m_Valo.code);
        else
            Content.StartLearningActivities(m_Valo!.code);
    }

    public void ReviewLearningActivity()
    {
        ActivitiesPopup.Instance!.Close();
        Log.Info("Reviewing learning activity button clicked");
        // False means that the review could not be shown. The list is already closed by then, so
        // the popup is what tells the child to try again.
        if (Content.ReviewSolutionForLearningActivity(m_Valo!.code))
            return;
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "Oops!",
            "Something went wrong!\nYour quiz results were lost in transit, please attempt the learning activity again.",
            "Okay"
        );
    }
}
