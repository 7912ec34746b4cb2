/*
 * Shows the remaining time and the shares of destroyed buildings and beaten enemies while a battle
 * runs. Each frame OnFrame reads them from InvasionGameplayManager and writes to the screen only
 * if something visible has changed. Open and Close switch the component as a whole, whereas the
 * two fades affect only the counters.
 */
namespace Pobbles.Game;

/// <summary>The counters shown during a battle, and its results screen.</summary>
public sealed partial class InvasionModeUI : BehaviourSingleton<InvasionModeUI>
{
    SceneObject m_GameplayHUD_Parent;
    Tween m_GameplayHUD_Tween;
    Text m_GameplayHUD_TimerText,
        m_GameplayHUD_DestructionPercentageValue,
        m_GameplayHUD_EnemiesPercentageValue;
    Gauge m_GameplayHUD_DestructionGauge,
        m_GameplayHUD_EnemiesGauge;

    /// <summary>The whole seconds, fallen buildings and beaten enemies that the counters show.</summary>
    (int, int, int) m_Shown = (-1, 0, 0);

    public void Open() => Enabled = true;

    public void Close() => Enabled = false;

    public void FadeInHUD(float a_Duration, Action? a_Callback = null)
    {
        m_GameplayHUD_Parent.SetActive(true);
        m_GameplayHUD_Tween.Duration = a_Duration;
        m_GameplayHUD_Tween.TweenIn(null, a_Callback);
    }

    /// <summary>
    /// The counters are switched off only once the tween has ended, or the fade would not be seen;
    /// the caller's callback follows that.
    /// </summary>
    public void FadeOutHUD(float a_Duration, Action? a_Callback = null)
    {
        m_GameplayHUD_Tween.Duration = a_Duration;
        m_GameplayHUD_Tween.TweenOut(
            null,
            () =>
            {
                m_GameplayHUD_Parent.SetActive(false);
                a_Callback.Raise();
            }
        );
    }

    protected override void OnFirstFrame() => Enabled = InvasionManager.IsDoingInvasion;

    protected override void OnFrame()
    {
        InvasionGameplayManager battle = InvasionGameplayManager.Instance!;
        (int, int, int) counts = ((int)battle.TimeLeft, battle.NumBuildingsDestroyed, battle.NumEnemiesKilled);
        // Compares whole seconds, so going from 74.9 to 74.1 rewrites nothing. The initial -1
        // makes the first comparison fail for any time of zero or more.
        if (battle.AttackPhase == InvasionGameplayManager.Phase.None || counts == m_Shown)
            return;
        m_Shown = counts;
        m_GameplayHUD_TimerText.Value = TimeText(battle.TimeLeft);
        m_GameplayHUD_DestructionPercentageValue.Value = Percent(battle.PercentageBuildingsDestroyed);
        m_GameplayHUD_DestructionGauge.Value = battle.PercentageBuildingsDestroyed;
        m_GameplayHUD_EnemiesPercentageValue.Value = Percent(battle.PercentageEnemiesDestroyed);
        m_GameplayHUD_EnemiesGauge.Value = battle.PercentageEnemiesDestroyed;
    }

    /// <summary>
    /// Halves round to the even number: 1 of 8 is 12.5 and shows as 12, 3 of 8 is 37.5 and shows as
    /// 38.
    /// </summary>
    static string Percent(float a_Share) => ((int)MathF.Round(a_Share * 100)).ToString();

    /// <summary>Empty for less than a second.</summary>
    static string TimeText(float a_Seconds) => TimeSpan.FromSeconds((int)a_Seconds).ToStringFormat(false, false, false);
}
