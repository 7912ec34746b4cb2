namespace Pobbles.Game;

/// <summary>Flashes the object's models when its hit points take damage.</summary>
[Requires(typeof(Hitpoints))]
public sealed class ColorFlashOnDamaged : Component
{
    /// <summary>Seconds.</summary>
    [Authored]
    float m_Duration = .1f;

    protected override void OnEnabled() => Get<Hitpoints>()!.Event_OnHealthChanged += OnHealthChanged;

    protected override void OnDisabled() => Get<Hitpoints>()?.Event_OnHealthChanged -= OnHealthChanged;

    public void DoFlash()
    {
        foreach (Model model in Owner.AllBelow<Model>())
            model.Flash(Colour.White, m_Duration);
    }

    void OnHealthChanged(int a_Health, int a_Change)
    {
        if (a_Change < 0)
            DoFlash();
    }
}
