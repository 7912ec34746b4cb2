/*
 * Runs one game from start to result. OnStartMinigame clears the last game and starts the
 * DropStatues routine, which keeps creating statues while IsPlaying is true. The statues report
 * back through CaughtStatue and MissedStatue, which change Score and Health, and those setters
 * notify listeners such as the UI. Losing the last heart clears IsPlaying at once and ends the
 * game after a short delay.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A statue's template and its weight in the random choice.</summary>
public readonly record struct FallingStatuesContainer(string statue, int spawnChance);

/// <summary>Falling statues: catch the statues, avoid the bombs. Every catch shortens the pause between drops.</summary>
public sealed class MiniGameManager_FallingStatues : MiniGameManager
{
    const float END_DELAY_SECONDS = .5f;

    /// <summary>The bounds of the pause between two drops in seconds, and what each step of reduction takes off both.</summary>
    [Authored]
    float m_DefaultMinDropInterval = .5f,
        m_DefaultMaxDropInterval = 1,
        m_DropIntervalReductionTimePerInterval = .01f;

    /// <summary>Catches per step of reduction; 0 means no reduction.</summary>
    [Authored]
    int m_DropSpeedReductionInterval = 1;

    /// <summary>The heart must come last, with weight 1: the last entry is left out at full health.</summary>
    [Authored]
    FallingStatuesContainer[] m_Statues = [];

    /// <summary>Statues drop from the top edge of this area; its bottom edge is the ground.</summary>
    [Authored]
    Vector3 m_PlayAreaMin,
        m_PlayAreaMax;
    FallingStatuesPlayer m_Player;
    string[] m_CachedStatuesList = [];
    MiniGameData m_GameResults = new();
    int m_NumStatuesCaught;

    public event Action<int>? Event_ScoreChanged,
        Event_HealthChanged;

    public override string LeaderboardName => "FallingStatues";
    public FallingStatuesPlayer Player => m_Player;
    public Vector3 PlayAreaMin => m_PlayAreaMin;
    public Vector3 PlayAreaMax => m_PlayAreaMax;

    /// <summary>True from the start of a game until the last heart is lost.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>
    /// The event is raised on every assignment, even of an equal value, so a reset also refreshes
    /// the display.
    /// </summary>
    public int Score
    {
        get;
        private set
        {
            field = value;
            Event_ScoreChanged?.Invoke(field);
        }
    }

    /// <summary>
    /// Clamped before the event, so a heart caught at full health changes nothing and listeners
    /// never see a value out of range.
    /// </summary>
    public int Health
    {
        get;
        private set
        {
            field = Math.Clamp(value, 0, MiniGameHearts.MAX_HEALTH);
            Event_HealthChanged?.Invoke(field);
        }
    }

    public override int GetScore() => Score;

    protected override void SetCurrencyReward(int a_Value) => m_GameResults.m_CurrencyReward = a_Value;

    protected override void OnFirstFrame()
    {
        // Repeats each template by its weight, so that an even pick is a weighted one: weights 3,
        // 2 and 1 give six entries, and the first template has three of them.
        m_CachedStatuesList = [.. m_Statues.SelectMany(a_Entry => Enumerable.Repeat(a_Entry.statue, a_Entry.spawnChance))];
        OnResetMiniGame();
        base.OnFirstFrame();
    }

    protected override void OnFrame()
    {
        if (IsPlaying)
            m_GameResults.m_TimeElapsed += Clock.Delta;
    }

    protected override void OnResetMiniGame()
    {
        StopRoutines();
        Score = 0;
        Health = MiniGameHearts.MAX_HEALTH;
        m_NumStatuesCaught = 0;
        // A new object, so that the results already handed to the menu are not changed by the next
        // game.
        m_GameResults = new();
        m_Player.Owner.Position = m_Player.Owner.Position with { X = 0 };
    }

    protected override void OnStartMinigame()
    {
        OnResetMiniGame();
        // Leftover statues must go before IsPlaying becomes true, or they would count in the new
        // game. The array is a snapshot, so destroying statues cannot disturb the search.
        foreach (FallingStatue statue in Scenes.FindAll<FallingStatue>().ToArray())
            statue.Owner.DestroyNow();
        IsPlaying = true;
        MiniGameCallout.ShowLarge("Catch!");
        MiniGameSounds.Play("Go");
        StartRoutine(DropStatues());
    }

    protected override void OnEndMinigame()
    {
        StopRoutines();
        m_GameResults.m_Score = Score;
        CompareWithHighScoreAndUpdateLeaderboardIfRequired(Score);
        UIPopup_MiniGameMenuBase.Instance!.Open(m_GameResults);
    }

    public void CaughtStatue(FallingStatue a_Statue)
    {
        if (!IsPlaying)
            return;
        // Bombs and hearts count too, so they also shorten the pause between drops.
        m_NumStatuesCaught++;
        switch (a_Statue.StatueType)
        {
            case EStatueType.Bomb:
                m_Player.CaughtBomb();
                LoseHeart();
                break;
            case EStatueType.Health:
                m_Player.CaughtStatue();
                Health++;
                break;
            default:
                m_Player.CaughtStatue();
                Score += a_Statue.Points;
                MiniGameCallout.Show($"+{a_Statue.Points}", a_Statue.Owner.Position + Vector3.UnitY * 2);
                break;
        }
    }

    /// <summary>
    /// Only a missed normal statue costs a heart; bombs and hearts may fall freely.
    /// </summary>
    public void MissedStatue(FallingStatue a_Statue)
    {
        if (IsPlaying && a_Statue.StatueType == EStatueType.Normal)
            LoseHeart();
    }

    void LoseHeart()
    {
        Health--;
        CameraShake.Instance!.Shake();
        if (Health > 0)
            return;
        // Cleared before the delay, so that statues still in the air no longer count and the end
        // is scheduled only once.
        IsPlaying = false;
        Delay.Seconds(END_DELAY_SECONDS, EndMinigame, this);
    }

    IEnumerator DropStatues()
    {
        while (IsPlaying)
        {
            // Whole steps only: with 3 catches per step, 7 catches give 2 steps. With the default
            // values, 20 catches take .2 off both bounds, for a pause of .3 to .8 seconds; from 50
            // catches the lower bound stays at 0, and from 100 the upper one too.
            int steps = m_DropSpeedReductionInterval == 0 ? 0 : m_NumStatuesCaught / m_DropSpeedReductionInterval;
            float reduction = m_DropIntervalReductionTimePerInterval * steps;
            float shortest = MathF.Max(0, m_DefaultMinDropInterval - reduction);
            float longest = MathF.Max(0, m_DefaultMaxDropInterval - reduction);
            yield return Wait.Seconds(Chance.Between(shortest, longest));
            SpawnRandomStatue();
        }
    }

    void SpawnRandomStatue()
    {
        // The game may have ended during the wait before this call.
        if (!IsPlaying)
            return;
        // At full health the last entry, the heart, is out of the draw, so the list needs at least
        // one other entry.
        int choices = m_CachedStatuesList.Length - (Health == MiniGameHearts.MAX_HEALTH ? 1 : 0);
        // Created beneath this object, because the statue looks for its manager among its
        // ancestors.
        SceneObject statue = Templates.Make(m_CachedStatuesList[Chance.Below(choices)], Owner);
        statue.Position = new(Chance.Between(PlayAreaMin.X, PlayAreaMax.X), PlayAreaMax.Y, PlayAreaMax.Z);
    }
}
