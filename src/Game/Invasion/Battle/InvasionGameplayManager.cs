using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// Runs a battle on the copy of the island that the scene shows: prepares the targets, spawns the enemies, counts the clock
/// down, and writes the outcome to the player's own save.
/// </summary>
public sealed partial class InvasionGameplayManager : BehaviourSingleton<InvasionGameplayManager>
{
    public enum Phase
    {
        None,
        Prepare,
        Attack,
    }

    /// <summary>The length of the pauses and fades between the stages of a battle.</summary>
    const float PAUSE_SECONDS = 1;

    /// <summary>A crowd would otherwise play one sound many times at once.</summary>
    const float SOUND_GAP_SECONDS = .3f;

    readonly List<InvasionTarget> m_InvasionTargets = [];
    readonly List<InvasionEnemy> m_Enemies = [];

    /// <summary>The unique ids of the player's fallen buildings. Friends' towers are not listed.</summary>
    readonly List<string> m_DestroyedBuildings = [];
    readonly Dictionary<string, double> m_SoundTimes = [];
    BattleCamera m_BattleCamera;
    ScheduledInvasionData m_InvasionData = null!;
    Action? m_Callback;
    int m_IslandInvasionPoints;
    int m_NumFriendTowers;

    /// <summary>Stays <see cref="Phase.Attack"/> after the battle has ended.</summary>
    public Phase AttackPhase { get; private set; }

    /// <summary>Null until the battle has ended.</summary>
    public InvasionResults? Results { get; private set; }

    /// <summary>Seconds; never below 0.</summary>
    public float TimeLeft
    {
        get;
        set => field = MathF.Max(0, value);
    }

    public float TimeElapsed => Rules.attackDuration - TimeLeft;
    public int NumEnemiesKilled { get; private set; }
    public int NumEnemiesRemaining => m_Enemies.Count - NumEnemiesKilled;
    public int NumBuildingsDestroyed { get; private set; }
    public int NumBuildingsRemaining => m_InvasionTargets.Count - NumBuildingsDestroyed;

    /// <summary>From 0 to 1, like <see cref="PercentageBuildingsDestroyed"/>.</summary>
    public float PercentageEnemiesDestroyed => (float)NumEnemiesKilled / Math.Max(1, m_Enemies.Count);
    public float PercentageBuildingsDestroyed => (float)NumBuildingsDestroyed / Math.Max(1, m_InvasionTargets.Count);
    public IReadOnlyList<InvasionTarget> GetAllInvasionTargets => m_InvasionTargets;

    /// <summary>In spawn order, including the fallen ones.</summary>
    public IReadOnlyList<InvasionEnemy> Enemies => m_Enemies;

    /// <summary>The percentage of the targets that still stand; 0 if there were none.</summary>
    int Score => (int)MathF.Round(100f * NumBuildingsRemaining / Math.Max(1, m_InvasionTargets.Count));
    bool IsTutorial => m_InvasionData.id == Constants.Invasion.INVASION_TUTORIAL_ID;
    static DBData_InvasionConstants Rules => InvasionDatabase.Instance!.GetInvasionContants()!;

    /// <param name="a_Callback">Runs when the player closes the results.</param>
    public void BeginInvasion(ScheduledInvasionData a_InvasionData, Action a_Callback)
    {
        m_InvasionData = a_InvasionData;
        m_Callback = a_Callback;
        TimeLeft = Rules.attackDuration;
        AudioManager.Instance!.PlayInvasionMusic();
        StartRoutine(RunBattle());
    }

    public void FinishInvasion() => m_Callback.Raise();

    /// <summary>Plays a sound unless it has only just been played.</summary>
    public void PlaySound(string a_Name)
    {
        if (m_SoundTimes.TryGetValue(a_Name, out double last) && Clock.Now - last < SOUND_GAP_SECONDS)
            return;
        m_SoundTimes[a_Name] = Clock.Now;
        AudioManager.Instance!.PlaySound(AudioClip.Find(a_Name));
    }

    IEnumerator RunBattle()
    {
        DBData_InvasionEnemy[] candidates = PrepareCandidates();
        yield return Wait.Seconds(PAUSE_SECONDS);
        AttackPhase = Phase.Prepare;
        PrepareBuildingsForInvasion();
        HideUnneededEntities();
        // An aborted dialogue drops its callback, so the battle watches the manager instead.
        DialogueManager dialogues = DialogueManager.Instance!;
        dialogues.PlayDialogue_Invasion_InvasionStarted(null);
        yield return Wait.Until(() => !dialogues.IsAnyDialogueActive);

        SceneObject landing = ChooseLanding();
        m_BattleCamera.Follow(landing.Position);
        yield return Wait.Seconds(PAUSE_SECONDS);
        SpawnEnemies(candidates, landing);
        InvasionModeUI screen = InvasionModeUI.Instance!;
        screen.Open();
        screen.FadeInHUD(PAUSE_SECONDS);
        yield return Wait.Seconds(PAUSE_SECONDS);

        StartFight();
        InvasionResults.ResultType? result;
        while ((result = StepClock()) == null)
            yield return null;
        Results = BuildResults(result.Value);
        StopFight();
        SaveAttackResults(Results);

        screen.FadeOutHUD(PAUSE_SECONDS);
        yield return Wait.Seconds(PAUSE_SECONDS);
        HealthbarManager.Instance!.HideHealthbars();
        screen.ShowResults(Results, FinishInvasion);
    }

    /// <summary>Returns how the battle ends in this frame, or null if it goes on. Victory is tested first.</summary>
    InvasionResults.ResultType? StepClock()
    {
        TimeLeft -= Clock.Delta;
        if (NumEnemiesRemaining <= 0)
            return InvasionResults.ResultType.Victory;
        if (TimeLeft <= 0)
            return InvasionResults.ResultType.Failure_TimeExpired;
        if (NumBuildingsRemaining > 0 && Score >= Rules.winScore1Star)
            return null;
        return InvasionResults.ResultType.Failure_BuildingsDestroyed;
    }

    void StartFight()
    {
        AttackPhase = Phase.Attack;
        foreach (InvasionEnemy enemy in m_Enemies)
            enemy.Enabled = true;
        foreach (InvasionTarget target in m_InvasionTargets)
            target.Tower?.Enabled = true;
    }

    void StopFight()
    {
        foreach (InvasionEnemy enemy in m_Enemies)
            enemy.StopFighting();
        foreach (InvasionTarget target in m_InvasionTargets)
            target.Tower.OrNone()?.Enabled = false;
        foreach (Projectile projectile in Scenes.FindAll<Projectile>().ToList())
            projectile.DestroySelf();
    }

    void OnBuildingDestroyed(InvasionTarget a_Target)
    {
        NumBuildingsDestroyed++;
        Particles.Once("BuildingDestroyed", a_Target.Owner.Position);
        PlaySound("Invasion_BuildingDestroyed");
        if (a_Target.Get<GameEntity_Building>() is { } building)
            m_DestroyedBuildings.Add(building.EntityUniqueID);
    }
}
