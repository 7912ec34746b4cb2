using System.Numerics;

namespace Pobbles.Game;

/// <summary>An arrow that flies straight up the screen, to the target chosen at the shot or past the top edge.</summary>
public sealed class ShootingGallery_Arrow : Component
{
    /// <summary>Viewport heights.</summary>
    const float START_Y = .12f,
        MISSED_Y = 1.2f;

    /// <summary>Viewport heights per second.</summary>
    [Authored]
    float m_Speed = 1;
    ShootingGallery_Target? m_Target;
    Vector2 m_VPPos;

    public void Spawn(float a_ViewportX, ShootingGallery_Target? a_Target)
    {
        m_Target = a_Target;
        m_VPPos = new(a_ViewportX, START_Y);
        Owner.SetActive(true);
        UpdatePosition();
    }

    protected override void OnFrame()
    {
        m_VPPos.Y += m_Speed * Clock.Delta;
        UpdatePosition();
        float endY = m_Target == null ? MISSED_Y : Camera.Main!.WorldToView(m_Target.Centre).Y;
        if (m_VPPos.Y < endY)
            return;

        Owner.SetActive(false);
        MiniGameManager_ShootingGallery game = (MiniGameManager_ShootingGallery)MiniGameManager.Instance!;
        if (m_Target == null)
            game.ArrowMissed();
        else
            game.ArrowHit(m_Target);
    }

    void UpdatePosition() => Owner.Rect!.CentreOnPixel(Camera.Main!.ViewToScreen(m_VPPos));
}
