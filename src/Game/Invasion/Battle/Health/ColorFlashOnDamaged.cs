using System.Collections;

namespace Pobbles.Game;

/// <summary>Flashes the object's models when its hit points take damage.</summary>
[Requires(typeof(Hitpoints))]
public sealed class ColorFlashOnDamaged : Component
{
    /// <summary>How much white is blended in. A crowd hits many times a second, and full white would strobe.</summary>
    const float STRENGTH = .3f;

    /// <summary>Seconds.</summary>
    [Authored]
    float m_Duration = .1f;
    Routine? m_FlashRoutine;

    protected override void OnEnabled() => Get<Hitpoints>()!.Event_OnHealthChanged += OnHealthChanged;

    protected override void OnDisabled() => Get<Hitpoints>()?.Event_OnHealthChanged -= OnHealthChanged;

    public void DoFlash()
    {
        m_FlashRoutine?.Stop();
        m_FlashRoutine = StartRoutine(Flash());
    }

    IEnumerator Flash()
    {
        Tint(STRENGTH);
        yield return Wait.Seconds(m_Duration);
        Tint(0);
    }

    void Tint(float a_Amount)
    {
        foreach (Model model in Owner.AllBelow<Model>())
            model.Tint(Colour.White, a_Amount);
    }

    void OnHealthChanged(int a_Health, int a_Change)
    {
        if (a_Change < 0)
            DoFlash();
    }
}
