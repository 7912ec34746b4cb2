/*
 * Hands out bars from a stack of idle ones and makes a new one under a common parent only when the
 * stack is empty. Switching that parent shows or hides the bars together without changing each
 * bar's own active flag.
 */
namespace Pobbles.Game;

/// <summary>The pool of floating health bars.</summary>
public sealed class HealthbarManager : BehaviourSingleton<HealthbarManager>
{
    readonly Stack<AnimatedHealthBar> m_FreeHealthBars = [];
    SceneObject m_HealthBarsParent;

    public AnimatedHealthBar CreateHealthBarInstance(Hitpoints a_Hitpoints, SceneObject a_Target)
    {
        if (!m_FreeHealthBars.TryPop(out AnimatedHealthBar? bar))
            bar = Templates.Make<AnimatedHealthBar>(m_HealthBarsParent);
        // A bar from the stack was switched off when it was returned.
        bar.Owner.SetActive(true);
        bar.Init(a_Hitpoints, a_Target, SceneInputManager.Instance!.CameraController!.MainCamera);
        return bar;
    }

    public void DestroyHealthBarInstance(AnimatedHealthBar a_Healthbar)
    {
        a_Healthbar.Owner.SetActive(false);
        m_FreeHealthBars.Push(a_Healthbar);
    }

    public void ShowHealthbars() => m_HealthBarsParent.SetActive(true);

    public void HideHealthbars() => m_HealthBarsParent.SetActive(false);
}
