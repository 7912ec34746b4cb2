/*
 * Puts the reward items back in place on entry and, on collecting, flies them into the box one
 * after another; four items would take about .4 + 4 * .5 = 2.4 seconds.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The lock box, and the reward items that hover above it until it swallows them.</summary>
public sealed class QuizLockbox : Component
{
    const float FLIGHT_SECONDS = .5f;

    /// <summary>In canvas units.</summary>
    const float ARC_HEIGHT = 70;

    ModelView m_Box;
    SceneObject[] m_Items;

    public void PlayEnterAnimation()
    {
        foreach (SceneObject item in m_Items)
        {
            item.LocalPosition = Vector3.Zero;
            item.SetActive(true);
        }
        m_Box.Play("Enter");
    }

    public void PlayIdleAnimation() => m_Box.Play("Idle");

    public void PlayCollectAnimation()
    {
        m_Box.Play("Collect");
        StartRoutine(CollectItems());
    }

    IEnumerator CollectItems()
    {
        yield return Wait.Seconds(.4f);
        foreach (SceneObject item in m_Items)
        {
            Vector2 way = m_Box.Owner.Rect!.Area.Centre - item.Rect!.Area.Centre;
            for (float t = 0; t < 1; t += Clock.Delta / FLIGHT_SECONDS)
            {
                // The arc term peaks halfway, and the vertical way grows with t squared. For a way
                // of (100, 80), t = .5 gives x = 50 and y = 70 - 20 = 50.
                item.LocalPosition = new(way.X * t, ARC_HEIGHT * 4 * t * (1 - t) - way.Y * t * t, 0);
                item.LocalScale = new(1 - .6f * t);
                yield return null;
            }
            // The loop ends before t = 1 is drawn, so the item vanishes just short of the box.
            item.SetActive(false);
            AudioManager.Instance?.PlayUISound(ESFX.GameEvent_AddCoins);
        }
    }
}
