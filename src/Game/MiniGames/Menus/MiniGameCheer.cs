namespace Pobbles.Game;

/// <summary>Makes the creature of a <see cref="ModelView"/> dance for as long as it is shown.</summary>
public sealed class MiniGameCheer : Component
{
    protected override void OnEnabled() => Delay.Frames(2, () => Get<ModelView>()!.Play("Dance", 0), this);
}
