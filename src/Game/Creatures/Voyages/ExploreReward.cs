namespace Pobbles.Game;

/// <summary>Something that a creature may bring back from a voyage.</summary>
public abstract class ExploreReward : Component
{
    [Authored]
    protected int m_Weighting = 1;

    public virtual int Weighting => m_Weighting;

    public abstract void ApplyReward();
}

/// <summary>A new creature, as long as not every individual of its type lives on the island.</summary>
public sealed class ExploreReward_Flimbo : ExploreReward
{
    [Authored]
    string m_FlimboTypeID = "";

    public string FlimboTypeID => m_FlimboTypeID;
    public override int Weighting => IsTypeComplete ? 0 : m_Weighting;

    /// <summary>The creature that the last <see cref="ApplyReward"/> added, if any.</summary>
    public GameEntity_Flimbo? Rescued { get; private set; }

    bool IsTypeComplete =>
        FlimboManager.Instance!.GetFlimboCountForID(m_FlimboTypeID, true)
        >= FlimboInfoDatabase.Instance!.GetTotalFlimboCountWithMatchingID(m_FlimboTypeID, true);

    public override void ApplyReward()
    {
        FlimboManager roster = FlimboManager.Instance!;
        Rescued = IsTypeComplete ? null : roster.SpawnFlimbo(m_FlimboTypeID, "ExploreRewardFlimbo", true);
        if (Rescued == null)
            return;
        roster.SaveData();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_EXPLORE_REWARD_FLIMBO_FOUND, true);
    }
}
