namespace Pobbles.Game;

/// <summary>Owns the creatures of the island being shown, and writes them to the save.</summary>
public sealed partial class FlimboManager : BehaviourSingleton<FlimboManager>
{
    readonly List<GameEntity_Flimbo> m_ActiveFlimbos = [];

    /// <summary>Saved creatures that are not on the island: not yet, or because the tables do not know them. They stay saved.</summary>
    readonly List<SingleFlimboData> m_Unspawned = [];
    FlimbosData? m_FlimbosData;
    Era m_Era;

    /// <summary>The living creatures, in the order in which they were spawned.</summary>
    public IReadOnlyList<GameEntity_Flimbo> ActiveFlimbos
    {
        get
        {
            m_ActiveFlimbos.RemoveAll(a_Flimbo => !a_Flimbo.IsAlive());
            return m_ActiveFlimbos;
        }
    }

    /// <summary>A copy of <see cref="ActiveFlimbos"/>.</summary>
    public List<GameEntity_Flimbo> ActiveFlimbosNew => [.. ActiveFlimbos];

    /// <summary>The saved records of this era. Null until the save has loaded.</summary>
    public List<SingleFlimboData>? SceneFlimboData => m_FlimbosData?.m_FlimboDataDict.OfEra(m_Era);

    /// <summary>The save of the player whose island this is.</summary>
    ServerSaveDataManager? Save { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Era = SceneEraHelper.CurrentEra;
        Save = ServerSaveDataManager.CurrentPlayerInstance;
        if (Save == null)
        {
            Log.Error("Cannot init Flimbo manager. SSDM is null!");
            return;
        }
        ReloadData();
        FlimboUpgradable.OnAnyFlimboUpgradableChangedE += OnAnyFlimboChanged;
    }

    protected override void OnFirstFrame() =>
        Delay.Frames(1, () => Save.OrNone()?.FireOnDataLoadedOrNow(SpawnFlimbosFromSerialisedData), this);

    protected override void OnDestroyed() => FlimboUpgradable.OnAnyFlimboUpgradableChangedE -= OnAnyFlimboChanged;

    void OnAnyFlimboChanged(FlimboUpgradable a_Flimbo) => SaveData();

    /// <summary>Reads the save section, now or as soon as the save has loaded. Living creatures keep their state.</summary>
    public void ReloadData() =>
        Save.OrNone()
            ?.FireOnDataLoadedOrNow(() =>
            {
                m_FlimbosData = Save!.FlimboData;
                m_Unspawned.Clear();
                m_Unspawned.AddRange(SceneFlimboData!.Where(a_Record => GetFlimbo(a_Record.FlimboUniqueID) == null));
            });

    public void SaveData()
    {
        if (SceneFlimboData is not { } records || !Save.IsAlive())
            return;
        Log.Info("Saving flimbo data");
        records.Clear();
        records.AddRange(ActiveFlimbos.Select(a_Flimbo => a_Flimbo.FlimboUpgradable.ToRecord()));
        records.AddRange(m_Unspawned);
        Save.FlimboData = m_FlimbosData!;
    }

    public GameEntity_Flimbo? GetFlimbo(string? a_EntityID) =>
        ActiveFlimbos.FirstOrDefault(a_Flimbo => a_Flimbo.FlimboUpgradable.EntityUniqueID == a_EntityID);

    /// <summary>Ignores case.</summary>
    public GameEntity_Flimbo? GetFlimboByName(string a_Name) =>
        ActiveFlimbos.FirstOrDefault(a_Flimbo =>
            a_Flimbo.FlimboUpgradable.FlimboName.Equals(a_Name, StringComparison.OrdinalIgnoreCase)
        );

    public int GetFlimboCountForID(string a_ID, bool a_MatchPrefix) =>
        ActiveFlimbos.Count(a_Flimbo => Matches(a_Flimbo.FlimboUpgradable.EntityUniqueID, a_ID, a_MatchPrefix));

    /// <summary>Picks among the creatures that are not on a voyage. Null if none fits.</summary>
    /// <param name="a_Excluded">Any component of a creature that must not be picked.</param>
    public GameEntity_Flimbo? GetRandomFlimbo(
        Component? a_Excluded = null,
        string a_TypePrefix = "",
        int a_MinLevel = 0,
        int a_MaxLevel = int.MaxValue
    )
    {
        List<GameEntity_Flimbo> candidates =
        [
            .. GetFlimbosAtHome(a_TypePrefix, a_MinLevel, a_MaxLevel).Where(a_Flimbo => a_Flimbo.Owner != a_Excluded?.Owner),
        ];
        return candidates.Count > 0 ? Chance.Of(candidates) : null;
    }

    /// <summary>The creatures that are not on a voyage, and whose type and level fit.</summary>
    public IEnumerable<GameEntity_Flimbo> GetFlimbosAtHome(string a_TypePrefix, int a_MinLevel, int a_MaxLevel) =>
        from flimbo in ActiveFlimbos
        let state = flimbo.FlimboUpgradable
        where !flimbo.IsExploring && Matches(state.FlimboTypeID, a_TypePrefix, true)
        where state.CurrentLevel >= a_MinLevel && state.CurrentLevel <= a_MaxLevel
        select flimbo;

    public void GrantExpToAllFlimbos(int a_Amount)
    {
        foreach (GameEntity_Flimbo flimbo in ActiveFlimbosNew)
            flimbo.FlimboUpgradable.AddExp(a_Amount);
    }

    /// <summary>Removes the matching creatures from the island and from the save.</summary>
    public void PermanentlyRemoveFlimboData(string a_ID, bool a_MatchPrefix)
    {
        if (string.IsNullOrEmpty(a_ID))
            return;
        m_Unspawned.RemoveAll(a_Record => Matches(a_Record.FlimboUniqueID, a_ID, a_MatchPrefix));
        foreach (GameEntity_Flimbo flimbo in ActiveFlimbosNew)
        {
            if (!Matches(flimbo.FlimboUpgradable.EntityUniqueID, a_ID, a_MatchPrefix))
                continue;
            m_ActiveFlimbos.Remove(flimbo);
            flimbo.Owner.Destroy();
        }
        SaveData();
    }

    static bool Matches(string a_ID, string a_Wanted, bool a_MatchPrefix) =>
        a_MatchPrefix ? a_ID.StartsWith(a_Wanted, StringComparison.Ordinal) : a_ID == a_Wanted;
}
