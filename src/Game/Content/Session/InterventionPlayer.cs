namespace Pobbles.Game;

/// <summary>What the lesson and video players share: they report the time spent and grant a fixed reward.</summary>
public abstract class InterventionPlayer : Component
{
    SceneObject m_Parent;

    /// <summary>In game time, which stops while the game is minimised, so that only time spent learning is reported.</summary>
    double m_StartTime;

    protected ScolaContentManager ContentManager => Owner.Above<ScolaContentManager>()!;
    protected string ResourceID { get; private set; } = "";

    public void Open() => m_Parent.SetActive(true);

    public virtual void Close() => m_Parent.SetActive(false);

    public void FinishedContent()
    {
        if (!m_Parent.ActiveSelf)
            return;
        Close();
        float seconds = (float)(Clock.Now - m_StartTime);
        ScolaServerManager.SendSeenInterventionContent(ResourceID, seconds);
        if (ContentManager.IsTraining)
            ReportClosed(seconds);
        QuizRewards rewards = new(
            0,
            Constants.QUIZ_WISDOM_REWARD_INTERVENTION_VIDEO,
            Constants.QUIZ_XP_REWARD_INTERVENTION_VIDEO
        );
        ContentManager.FinishedContent(rewards, null);
    }

    protected void Begin(QuizOrInterventionContent a_Content)
    {
        ResourceID = a_Content.resourceId;
        m_StartTime = Clock.Now;
        Open();
    }

    /// <summary>Sends the analytics event for finishing the item in training.</summary>
    protected abstract void ReportClosed(float a_Seconds);
}
