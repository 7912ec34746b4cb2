namespace Pobbles.Game;

/// <summary>Brings one more artist to the island for each level that the great artist has gained.</summary>
public sealed class RenaissanceGreatArtistSpawnHelper : Component
{
    const int FIRST_LEVEL = 2;

    /// <summary>The models of the artists who come at level 2, 3 and so on.</summary>
    [Authored]
    string[] m_Artists = [];

    int m_SpawnedCount;

    protected override void OnFirstFrame()
    {
        if (InvasionManager.IsDoingInvasion)
            return;
        FlimboManager.Instance!.Event_OnFlimboSpawned += _ => CheckForGreatArtistPobble();
        CheckForGreatArtistPobble();
    }

    public void CheckForGreatArtistPobble()
    {
        if (GameEntity_GreatArtistDummy.GreatArtist is not { } artist)
            return;
        artist.m_OnFlimboFinishedLevelUpE -= CheckForGreatArtistPobble;
        artist.m_OnFlimboFinishedLevelUpE += CheckForGreatArtistPobble;
        while (m_SpawnedCount < m_Artists.Length && FIRST_LEVEL + m_SpawnedCount <= artist.FlimboUpgradable.CurrentLevel)
        {
            GameEntity_GreatArtistDummy figure = Templates.Make<GameEntity_GreatArtistDummy>();
            figure.ModelAnimator = new FlimboModel(m_Artists[m_SpawnedCount]).Instantiate(figure.Owner);
            figure.NavMeshAgent.Warp(FlimboManager.Instance!.GetRandomSpawnPosition());
            Log.Info($"Spawned in dummy great artist level {FIRST_LEVEL + m_SpawnedCount}!");
            m_SpawnedCount++;
        }
    }
}
