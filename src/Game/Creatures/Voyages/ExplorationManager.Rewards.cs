namespace Pobbles.Game;

// The returned explorer and its reward.
public sealed partial class ExplorationManager
{
    /// <summary>In the order of the draw. The first can win even with a weighting of 0, so it should be a currency.</summary>
    ExploreReward[] m_ExploreRewards;
    bool m_IsCollecting;

    /// <summary>Whether the explorer stands on the beach, its reward not yet paid.</summary>
    public bool IsExplorerWaiting { get; private set; }

    /// <summary>Whether a tap on the explorer collects its reward.</summary>
    public bool CanCollect => IsExplorerWaiting && !m_IsCollecting && ServerSaveDataManager.IsInLocalPlayerInstance;

    public void CompleteExploreEvent(GameEntity_Flimbo a_Flimbo)
    {
        if (!CanCollect || !FlimboInExploration(a_Flimbo.FlimboUpgradable.EntityUniqueID))
            return;
        m_IsCollecting = true;
        a_Flimbo.ModelAnimator?.PlayAnimationTrigger(EAnimTrigger.Cheer);
        ExploreReward? reward = SelectExploreReward();
        // The voyage stays in the save until the server has answered, so that leaving meanwhile loses nothing.
        if (reward is ExploreReward_Currency currency)
            currency.CheckForKQCreditsReward(() => OpenRewardScreen(a_Flimbo, reward));
        else
            OpenRewardScreen(a_Flimbo, reward);
    }

    /// <summary>A player's first voyage finds a creature; later ones are drawn by weight. Null if there are no rewards.</summary>
    public ExploreReward? SelectExploreReward()
    {
        if (!HasCompletedAnyVoyage && m_ExploreRewards.OfType<ExploreReward_Flimbo>().FirstOrDefault() is { } creature)
            return creature;
        int[] weights = [.. m_ExploreRewards.Select(a_Reward => a_Reward.Weighting)];
        int choice = Chance.Closed(0, weights.Sum());
        Log.Info($"SelectExploreReward  weight:{string.Join(',', weights)},  choice:{choice}");
        for (int i = 0; i < weights.Length; i++)
        {
            choice -= weights[i];
            if (choice <= 0)
                return m_ExploreRewards[i];
        }
        return null;
    }

    void ShowFlimboReturnedAlert()
    {
        if (FindExplorer() is not { } explorer)
            return;
        IsExplorerWaiting = true;
        explorer.AIManager.ActionStack_Clear();
        explorer.InterruptAI(null);
        explorer.AIManager.Enabled = false;
        explorer.AtttachToNavmesh(GetFlimboArrivalNodeWorldPosition(0));
        // Whoever stands on that spot gives way.
        explorer.NavMeshAgent.AvoidancePriority = 0;
        explorer.AIManager.RotateToViewer(float.MaxValue);
        explorer.CheckForDisplayBubbleIcons();
    }

    void OpenRewardScreen(GameEntity_Flimbo a_Explorer, ExploreReward? a_Reward)
    {
        m_IsCollecting = false;
        if (!a_Explorer.IsAlive())
            return;
        AIManager_MovingAgent agent = a_Explorer.AIManager;
        agent.Enabled = true;
        a_Explorer.ResumeAI();
        a_Explorer.ModelAnimator?.Animation_ResetFields();
        agent.ActionStack_PushFront(new AgentAction_Wait(agent, .5f));
        agent.ActionStack_PushFront(new AgentAction_Wander(agent, 3, 1));

        ExploreData.m_LastExplorerName = a_Explorer.FlimboUpgradable.FlimboName;
        DeleteVoyage();
        a_Explorer.CheckForDisplayBubbleIcons();
        UIPopup_Explore.Instance!.ShowReward(a_Explorer, a_Reward, InvasionManager.TryUnlockInvasion);
    }
}
