/*
 * Damage and healing change the health and report it through Event_OnHealthChanged; the blow that
 * brings it to 0 also raises Event_OnDeath. Neither affects the dead: only ResetHealth and
 * SetCurrentHealth, which do not test IsDead, can lift the health from 0. The bar is borrowed from
 * HealthbarManager on the first frame, is switched on and off with this component, and goes back
 * to the pool when damage kills.
 */
namespace Pobbles.Game;

/// <summary>The health of an enemy or a target. It shows a floating bar until it reaches 0.</summary>
public sealed class Hitpoints : Component
{
    [Authored]
    bool m_UseHealthbar = true;
    AnimatedHealthBar? m_Healthbar;

    /// <summary>Raised with the health and the signed change.</summary>
    public event Action<int, int>? Event_OnHealthChanged;

    /// <summary>Raised once, when damage brings the health to 0.</summary>
    public event Action? Event_OnDeath;

    public int MaxHealth { get; private set; } = 100;
    public int CurrentHealth { get; private set; } = 100;
    public float HealthPercentage => MaxHealth > 0 ? (float)CurrentHealth / MaxHealth : 0;
    public bool IsDead => CurrentHealth <= 0;

    /// <summary>The height of the bar above the object.</summary>
    public float BarHeight { get; set; } = 3;

    /// <summary>The name of the bar's colour.</summary>
    public string BarColour { get; set; } = "Experience";

    protected override void OnFirstFrame()
    {
        // Without a manager, or with the health already at 0, no bar is made, and the rest works
        // without one.
        if (m_UseHealthbar && !IsDead && HealthbarManager.Instance is { } bars)
            m_Healthbar = bars.CreateHealthBarInstance(this, Owner);
    }

    protected override void OnEnabled() => m_Healthbar.OrNone()?.Owner.SetActive(true);

    protected override void OnDisabled() => m_Healthbar.OrNone()?.Owner.SetActive(false);

    public void SetMaxHealth(int a_MaxHealth, bool a_ResetCurrentHealth)
    {
        MaxHealth = a_MaxHealth;
        if (a_ResetCurrentHealth)
            ResetHealth();
    }

    /// <summary>
    /// The event reports the whole maximum as the change, whatever the health was before. It is
    /// positive for a positive maximum, so ColorFlashOnDamaged does not flash.
    /// </summary>
    public void ResetHealth()
    {
        SetCurrentHealth(MaxHealth);
        Event_OnHealthChanged.Raise(MaxHealth, MaxHealth);
    }

    /// <summary>Raises no event.</summary>
    public void SetCurrentHealth(int a_Health)
    {
        // With a maximum of 100, 130 becomes 100 and -5 becomes 0.
        CurrentHealth = Math.Max(0, Math.Min(a_Health, MaxHealth));
        m_Healthbar?.ForceUpdate();
    }

    public void TakeDamage(int a_Damage)
    {
        if (a_Damage == 0 || IsDead)
            return;
        if (a_Damage < 0)
        {
            Log.Error("HitPoints:TakeDamage() : Trying to apply negative damage! Use the Heal method instead");
            return;
        }
        // The health stops at 0, but the event carries the full blow: 25 damage at health 10 gives
        // 0 and -25.
        CurrentHealth = Math.Max(0, CurrentHealth - a_Damage);
        Event_OnHealthChanged.Raise(CurrentHealth, -a_Damage);
        if (!IsDead)
            return;
        // IsDead is already true here, so a handler that deals more damage returns early and death
        // is not raised again.
        Event_OnDeath.Raise();
        if (m_Healthbar != null)
            HealthbarManager.Instance!.DestroyHealthBarInstance(m_Healthbar);
        // The pool may give this bar to another object, so OnEnabled and OnDisabled must no longer
        // reach it.
        m_Healthbar = null;
    }

    public void Heal(int a_Health)
    {
        if (a_Health == 0 || IsDead)
            return;
        if (a_Health < 0)
        {
            Log.Error("HitPoints:Heal() : Trying to heal for negative value! Use the TakeDamage method instead");
            return;
        }
        // Only the missing health is added, while the event carries the amount asked for: healing
        // 30 at 90 of 100 gives 100 and 30.
        CurrentHealth += Math.Min(a_Health, MaxHealth - CurrentHealth);
        Event_OnHealthChanged.Raise(CurrentHealth, a_Health);
    }
}
