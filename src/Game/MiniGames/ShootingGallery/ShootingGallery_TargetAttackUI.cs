using System.Numerics;

namespace Pobbles.Game;

/// <summary>The ring over an enemy, which closes and turns red as its attack comes nearer.</summary>
public sealed class ShootingGallery_TargetAttackUI : Component
{
    [Authored]
    Colour m_StartColor = Colour.White,
        m_EndColor = new(255, 0, 0);

    [Authored]
    float m_RingStartScale = 1,
        m_RingEndScale = .1f;
    Image m_RingImage;

    /// <param name="a_Progress">0 when the enemy appears, 1 when it attacks.</param>
    public void Show(Vector3 a_WorldPosition, float a_Progress)
    {
        Owner.SetActive(true);
        Owner.Rect!.CentreOnPixel(Camera.Main!.WorldToScreen(a_WorldPosition).AsVector2());
        Owner.LocalScale = new(float.Lerp(m_RingStartScale, m_RingEndScale, a_Progress));
        m_RingImage.Tint = Colour.Mix(m_StartColor, m_EndColor, a_Progress);
    }
}
