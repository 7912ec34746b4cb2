namespace Pobbles.Game;

// The holes, and the pools of models that wait for a turn in one.
public sealed partial class MiniGameManager_WhackAFlimbo
{
    const string TAPPABLE_TYPE = "StoneAge.Flimbo.Vodorav",
        FALLBACK_MODEL = "Zippy";

    /// <summary>One model name for each do-not-tap creature that may be out at the same time.</summary>
    [Authored]
    string[] m_DoNotTapFlimboPrefabs = [];

    [Authored]
    float m_DoNotTapSpawnChance = .1f;

    [Authored]
    int m_MaxSimultaneousDoNotTapInstances = 2;

    /// <summary>The inactive parent of the waiting models.</summary>
    SceneObject m_UnusedFlimboNode;
    readonly List<GameEntity_FlimboWhackHole> m_Holes = [];
    readonly List<Animator_Flimbo> m_AvailableTappableFlimboInstances = [],
        m_AvailableDoNotTapFlimboInstances = [];

    void SpawnWhackHoles()
    {
        foreach (SceneObject mark in Ground.Current!.Marks("Hole"))
        {
            GameEntity_FlimboWhackHole hole = Templates.Make<GameEntity_FlimboWhackHole>(Owner);
            hole.Owner.Position = mark.Position;
            hole.m_OnFlimboWhackedE += OnFlimboWhackedEvent;
            hole.m_OnSequenceCompletedE += EmptyHole;
            m_Holes.Add(hole);
        }
    }

    /// <summary>Repeats the player's creatures until every hole can be filled, so that owning few does not limit the score.</summary>
    void PopulateTappableFlimboInstances()
    {
        FlimbosData saved = ServerSaveDataManager.LocalPlayerInstance!.FlimboData;
        List<FlimboModel> models =
        [
            .. (saved.m_FlimboDataDict.GetValueOrDefault(Era.StoneAge) ?? [])
                .Where(a_Record => a_Record.FlimboTypeID == TAPPABLE_TYPE)
                .Select(a_Record => FlimboModel.Of(a_Record.FlimboUniqueID, a_Record.CurrentLevel))
                .OfType<FlimboModel>(),
        ];
        if (models.Count == 0)
            models.Add(new(FALLBACK_MODEL));
        for (int i = 0; i < Math.Max(models.Count, m_Holes.Count); i++)
            m_AvailableTappableFlimboInstances.Add(CreateWaitingModel(models[i % models.Count]));
    }

    void PopulateDoNotTapFlimboInstances() =>
        m_AvailableDoNotTapFlimboInstances.AddRange(m_DoNotTapFlimboPrefabs.Select(a_Name => CreateWaitingModel(new(a_Name))));

    /// <summary>Creates the model while it is active, so that its mesh is built before the game begins.</summary>
    Animator_Flimbo CreateWaitingModel(FlimboModel a_Model)
    {
        Animator_Flimbo model = a_Model.Instantiate(Owner);
        model.Owner.SetParent(m_UnusedFlimboNode, false);
        return model;
    }

    /// <summary>Fills every free hole at once. Only during a game.</summary>
    public void PopAllFlimbos()
    {
        for (int i = 0; i < m_Holes.Count; i++)
            PopSingleFlimbo();
    }

    void PopSingleFlimbo()
    {
        List<GameEntity_FlimboWhackHole> free = m_Holes.FindAll(a_Hole => a_Hole.FlimboAnimator == null);
        if (free.Count == 0)
            return;
        bool doNotTap =
            m_Holes.Count(a_Hole => a_Hole.IsTypeDoNotTap) < m_MaxSimultaneousDoNotTapInstances
            && m_AvailableDoNotTapFlimboInstances.Count > 0
            && Chance.Share() < m_DoNotTapSpawnChance;
        Animator_Flimbo model = Chance.Of(PoolOf(doNotTap));
        PoolOf(doNotTap).Remove(model);
        Chance.Of(free).BeginSlideOutSequence(model, DurationMultiplier, 2 * DurationMultiplier, doNotTap);
        m_WhackAFlimboGameData!.m_FlimbosSpawned++;
    }

    void EmptyHole(GameEntity_FlimboWhackHole a_Hole)
    {
        if (a_Hole.FlimboAnimator is { } model)
        {
            model.Owner.SetParent(m_UnusedFlimboNode, false);
            PoolOf(a_Hole.IsTypeDoNotTap).Add(model);
        }
        a_Hole.ResetInstance();
    }

    List<Animator_Flimbo> PoolOf(bool a_DoNotTap) =>
        a_DoNotTap ? m_AvailableDoNotTapFlimboInstances : m_AvailableTappableFlimboInstances;
}
