/*
 * Init must run first, as it binds the hitpoints, target and camera that the rest relies on. After
 * that, health events touch only m_MidgroundHealth, either gradually through Slide or at once
 * through ForceUpdate. OnLateFrame reads that value and the live health each frame to size both
 * layers and keep the bar above its target.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A bar above a world object. The front layer shows the health at once; the one behind it slides down after a hit.</summary>
public sealed class AnimatedHealthBar : Component
{
    SceneObject m_Root;
    Image m_MidgroundImage,
        m_ForegroundImage;

    /// <summary>Seconds that the trailing layer takes for each hit.</summary>
    [Authored]
    float m_Duration = .5f;

    [Authored]
    bool m_ShowWhenFull = true;

    SceneObject? m_Target;
    Hitpoints? m_Hitpoints;
    Camera? m_MainCamera;
    float m_MidgroundHealth;

    public void Init(Hitpoints a_Hitpoints, SceneObject a_Target, Camera a_WorldCamera)
    {
        // Init may be called again for another object, whose bar must not react to the previous
        // one's hits.
        Unsubscribe();
        m_Hitpoints = a_Hitpoints;
        m_Hitpoints.Event_OnHealthChanged += OnHealthChanged;
        m_Target = a_Target;
        m_MainCamera = a_WorldCamera;
        m_ForegroundImage.Colour = a_Hitpoints.BarColour;
        ForceUpdate();
    }

    /// <summary>Both layers jump to the current health.</summary>
    public void ForceUpdate()
    {
        StopRoutines();
        m_MidgroundHealth = m_Hitpoints!.CurrentHealth;
    }

    protected override void OnDestroyed() => Unsubscribe();

    protected override void OnLateFrame()
    {
        if (!m_Hitpoints.IsAlive())
            return;
        m_Root.SetActive(m_ShowWhenFull || m_Hitpoints.CurrentHealth < m_Hitpoints.MaxHealth);
        if (!m_Root.ActiveSelf)
            return;
        Fill(m_ForegroundImage, m_Hitpoints.HealthPercentage);
        Fill(m_MidgroundImage, m_MidgroundHealth / m_Hitpoints.MaxHealth);
        Vector3 above = m_Target!.Position + Vector3.UnitY * m_Hitpoints.BarHeight;
        Owner.Rect!.CentreOnPixel(m_MainCamera!.WorldToScreen(above).AsVector2());
    }

    static void Fill(Image a_Layer, float a_Share) => a_Layer.Owner.Rect!.AnchorMax = new(Math.Clamp(a_Share, 0, 1), 1);

    void Unsubscribe() => m_Hitpoints?.Event_OnHealthChanged -= OnHealthChanged;

    void OnHealthChanged(int a_Health, int a_Change)
    {
        // Healing also ends any running slides, since ForceUpdate stops them before it sets the
        // current health.
        if (a_Change < 0 && EnabledAndActive)
            StartRoutine(Slide(-a_Change));
        else
            ForceUpdate();
    }

    /// <summary>
    /// Overlapping hits each run their own slide, and their steps add up. With 20 damage over 0.5
    /// seconds, a frame of 0.1 seconds takes off 4.
    /// </summary>
    IEnumerator Slide(int a_Amount)
    {
        for (float left = m_Duration; left > 0; left -= Clock.Delta)
        {
            // Capping the last step at the time left makes the steps total a_Amount, whatever the
            // frame rate.
            m_MidgroundHealth -= MathF.Min(Clock.Delta, left) * a_Amount / m_Duration;
            yield return null;
        }
    }
}
