/*
 * Introduces the current content and lets the player start it. Open chooses title, bubble text and
 * icon by the runtime type of the content, then fills in the topic lines. Content of another type,
 * or none at all, leads to an error popup whose callbacks leave the session. The start button
 * hands control to the content manager.
 */
namespace Pobbles.Game;

/// <summary>Names the item that is ready and starts it.</summary>
public sealed class ScolaContentUIStartScreen : ScolaContentUIScreenBase
{
    Text m_TitleText;
    Text m_BubbleText;
    Text m_TopicText;
    Text m_SubtopicText;
    Image m_KindIcon;
    Button m_StartButton;

    public override void Open()
    {
        base.Open();
        // Undoes what an earlier use may have left behind: a click disables the button, and
        // unknown content hides it.
        m_StartButton.Owner.SetActive(true);
        m_StartButton.Interactable = true;
        QuizOrInterventionContent? content = ContentManager.CurrentContent;
        switch (content)
        {
            case InterventionVideoContent:
                ShowKind("Video", "Watch the video to earn XP and Wisdom Vials!", "Icons/film");
                break;
            case QuizContent:
                ShowKind("Quiz", "Earn XP and Wisdom Vials by answering questions!", "Icons/quiz");
                break;
            case GuidedLearningContent:
                ShowKind("Guided Learning", "Earn XP and Wisdom Vials by following the Guided Learning content!", "Icons/tomes");
                break;
            // Also reached when the content is null, so it must return before the descriptions
            // below are read.
            default:
                RefuseUnknownContent(content);
                return;
        }
        // An empty topic gets a general invitation instead, while an empty subtopic hides its
        // line.
        m_TopicText.Value = content.topicDesc == "" ? "Show what you know!" : content.topicDesc;
        m_SubtopicText.Value = content.subtopicDesc;
        m_SubtopicText.Owner.SetActive(content.subtopicDesc != "");
    }

    public void OnStartButtonClicked()
    {
        Log.Info("!!!!!!!!!!!OnStartButtonClicked");
        // Disabled before the content starts, so that a second click cannot start it again.
        m_StartButton.Interactable = false;
        ContentManager.StartContent();
    }

    /// <param name="a_TrainingBubble">Promises rewards, which only training pays.</param>
    void ShowKind(string a_Title, string a_TrainingBubble, string a_Icon)
    {
        m_TitleText.Value = a_Title;
        m_KindIcon.Sprite = a_Icon;
        // A watching parent takes precedence: the bubble then promises no rewards, even in
        // training.
        if (ScolaContentManager.IsParentLooking)
            m_BubbleText.Value = "Go through it together with your child.";
        else
            m_BubbleText.Value = ContentManager.IsTraining ? a_TrainingBubble : "Are you ready?\nLet's begin!";
    }

    void RefuseUnknownContent(QuizOrInterventionContent? a_Content)
    {
        Log.Error("Cannot show quiz start screen - Unknown quiz or intervention content type: " + a_Content?.GetType().Name);
        // The delegate is bound to the manager now, so the popup's callbacks need not look it up
        // again through this screen.
        Action leave = ContentManager.BeginTransitionOut;
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Error", "Unknown content", "Okay", leave, leave);
        // Keeps the player from starting content that has no known type; the next Open shows the
        // button again.
        m_StartButton.Owner.SetActive(false);
    }
}
