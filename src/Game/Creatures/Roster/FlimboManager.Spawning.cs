using System.Numerics;

namespace Pobbles.Game;

public sealed partial class FlimboManager
{
    const int SPAWN_TRIES = 100;
    const float SPAWN_SNAP_DISTANCE = 2;

    /// <summary>How many creatures may show their mood when the island appears.</summary>
    const int MOODS_AT_ARRIVAL = 3;

    /// <summary>The distance that a new creature keeps from the others, as long as there is room.</summary>
    const float SPAWN_SPACING = 2.5f;

    /// <summary>Around the island's Start mark.</summary>
    [Authored]
    float m_SpawnRadius = 8;

    public event Action<GameEntity_Flimbo>? Event_OnFlimboSpawned;

    /// <summary>The type of the creatures that voyages find.</summary>
    public static string CommonTypeOf(Era a_Era) => $"{a_Era}.Flimbo.Vodorav";

    /// <summary>Does not save. Returns null if the tables do not know the type.</summary>
    /// <param name="a_Name">Used if the table has no name for the individual.</param>
    /// <param name="a_AssignID">Whether the creature takes the next number of its type.</param>
    /// <param name="a_ModelOverride">A model to show in place of the creature's own.</param>
    public GameEntity_Flimbo? SpawnFlimbo(
        string a_TypeID,
        string a_Name,
        bool a_AssignID,
        FlimboModel? a_ModelOverride = null,
        SingleFlimboData? a_Record = null
    )
    {
        Log.Info($"SpawnFlimbo({a_TypeID},{a_Name},{a_AssignID},{a_ModelOverride},{a_Record?.FlimboUniqueID})");
        if (CreateEntity(a_TypeID) is not { } flimbo)
            return null;
        flimbo.Owner.Name += $"_{ActiveFlimbos.Count + 1}";
        flimbo.Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Chance.Between(0, MathF.Tau));
        flimbo.NavMeshAgent.Warp(GetRandomSpawnPosition());
        flimbo.SetModelAnimatorPrefabOverride(a_ModelOverride);

        FlimboUpgradable state = flimbo.FlimboUpgradable;
        state.FlimboTypeID = a_TypeID;
        state.UniqueID = a_AssignID ? IDManager.Instance!.AcquireID(a_TypeID) : a_Record?.UniqueID ?? -1;
        state.SetName(a_Name);
        m_ActiveFlimbos.Add(flimbo);
        flimbo.UpdateHintTargetID();
        if (a_Record != null)
        {
            m_Unspawned.Remove(a_Record);
            flimbo.InitializeFromSerializedFlimboData(a_Record);
        }
        else
        {
            flimbo.ShowModel(false);
        }
        Event_OnFlimboSpawned.Raise(flimbo);
        return flimbo;
    }

    /// <summary>The creature stays hidden during an invasion. A record from before creatures had numbers gets one.</summary>
    public GameEntity_Flimbo? SpawnFlimboFromSerializedData(SingleFlimboData a_Record)
    {
        GameEntity_Flimbo? flimbo = SpawnFlimbo(
            a_Record.FlimboTypeID,
            a_Record.FlimboName,
            a_Record.UniqueID < 0,
            null,
            a_Record
        );
        if (flimbo == null)
            return null;
        flimbo.Owner.SetActive(!InvasionManager.IsDoingInvasion);
        return flimbo;
    }

    /// <summary>Spawns the saved creatures that are not on the island yet.</summary>
    public void SpawnFlimbosFromSerialisedData()
    {
        bool lacksNumbers = m_Unspawned.Exists(a_Record => a_Record.UniqueID < 0);
        // A handler of the spawn event may call this method again and spawn the rest.
        List<GameEntity_Flimbo?> spawned =
        [
            .. m_Unspawned.ToArray().Where(m_Unspawned.Contains).Select(SpawnFlimboFromSerializedData),
        ];
        IEnumerable<GameEntity_Flimbo> saddestFirst = spawned
            .OfType<GameEntity_Flimbo>()
            .OrderBy(a_Flimbo => a_Flimbo.FlimboUpgradable.overallHappinessValue);
        foreach (GameEntity_Flimbo flimbo in saddestFirst.Skip(MOODS_AT_ARRIVAL))
            flimbo.HideMood();
        if (lacksNumbers)
            SaveData();
    }

    /// <summary>Spawns that many creatures of the era's common type, unless there are at least as many already.</summary>
    public void SpawnStartingFlimbos(int a_Count)
    {
        Log.Info("New game detected. Going to spawn in some starting flimbos.");
        // The saved creatures must be counted, even if the island has only just loaded.
        SpawnFlimbosFromSerialisedData();
        string type = CommonTypeOf(m_Era);
        int present = GetFlimboCountForID(type, true);
        if (present >= a_Count)
        {
            Log.Info($"Already have {present} flimbos so going to skip spawning any more!");
            return;
        }
        for (int number = 1; number <= a_Count; number++)
            SpawnFlimbo(type, $"StartingFlimbo{number}", true);
        SaveData();
    }

    /// <summary>Spawns and saves a story character, unless one of that type lives on the island already.</summary>
    public void SpawnIfMissing(string a_TypeID)
    {
        SpawnFlimbosFromSerialisedData();
        if (GetFlimboCountForID(a_TypeID, true) > 0)
            return;
        if (SpawnFlimbo(a_TypeID, "", true) == null)
            Log.Error($"Unable to spawn flimbo of type [{a_TypeID}]!");
        else
            SaveData();
    }

    /// <summary>Spawns and saves the next creature of the era's common type.</summary>
    public GameEntity_Flimbo? SpawnNewFlimbo(Era a_Era, FlimboModel? a_ModelOverride = null)
    {
        GameEntity_Flimbo? flimbo = SpawnFlimbo(CommonTypeOf(a_Era), "NewFlimbo", true, a_ModelOverride);
        SaveData();
        return flimbo;
    }

    public Vector3 GetRandomSpawnPosition()
    {
        Vector3 centre = Ground.Current?.Mark("Start").Position ?? Owner.Position;
        Vector3? crowded = null;
        for (int attempt = 0; attempt < SPAWN_TRIES; attempt++)
        {
            // The area grows in the later tries, up to twice the radius, for a village that has filled it.
            float radius = m_SpawnRadius * MathF.Max(1, 2f * attempt / SPAWN_TRIES);
            Vector3 offset = Steering.RandomDirection() * MathF.Sqrt(Chance.Share()) * radius;
            if (Navigation.Nearest(centre + offset, SPAWN_SNAP_DISTANCE, WalkAreas.Walkable) is not { } place)
                continue;
            if (NavigationAgent.All.All(a_Other => a_Other.Owner.Position.FlatDistanceTo(place) > SPAWN_SPACING))
                return place;
            crowded = place;
        }
        if (crowded == null)
            Log.Error("Cannot find a valid spawn position");
        return crowded ?? centre;
    }

    /// <summary>A type with behaviour of its own has a template named after its model, such as GameEntity_GuanYu.</summary>
    static GameEntity_Flimbo? CreateEntity(string a_TypeID)
    {
        if (FlimbosDatabase.Instance?.GetData(a_TypeID) is not { } type)
        {
            Log.Error($"Cannot find flimbo in database for ID: {a_TypeID}");
            return null;
        }
        if (type.m_Prefab == "")
        {
            Log.Error($"Prefab find prefab in database for flimbo ID: {a_TypeID}");
            return null;
        }
        string own = "GameEntity_" + type.m_Prefab;
        return Templates.Make(Templates.Has(own) ? own : nameof(GameEntity_Flimbo)).Get<GameEntity_Flimbo>();
    }
}
