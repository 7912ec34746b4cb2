using System.Collections;

namespace Pobbles.Game;

/// <summary>Makes the creature of a <see cref="ModelView"/> cheer again and again for as long as it is shown.</summary>
public sealed class MiniGameCheer : Component
{
    const float PERIOD_SECONDS = 2;

    protected override void OnEnabled() => StartRoutine(Cheer());

    IEnumerator Cheer()
    {
        // The view creates its model in the first frame.
        yield return null;
        yield return null;
        while (true)
        {
            Get<ModelView>()!.Play("Cheer", 0);
            yield return Wait.Seconds(PERIOD_SECONDS);
        }
    }
}
