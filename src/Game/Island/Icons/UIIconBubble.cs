using System.Numerics;

namespace Pobbles.Game;

/// <summary>A bouncing bubble with a picture above an entity. <see cref="UIIconManager"/> spawns it.</summary>
public sealed class UIIconBubble : UIWorldIcon
{
    /// <summary>Seconds between the burst and the click action.</summary>
    const float BURST_SECONDS = .15f;
    const float APPEAR_SECONDS = .25f;

    /// <summary>Farther away a bubble shrinks with the view, but not below a size that can be tapped.</summary>
    const float FULL_SIZE_FROM_INVERSE_ZOOM = 1.6f,
        LEAST_SIZE = .55f;

    /// <summary>As soon as this share of a bubble is in the window, it is clear of the HUD.</summary>
    const float CLEAR_FROM_SHARE = .3f;

    /// <summary>In canvas units.</summary>
    [Authored]
    float m_BounceHeight = 1;

    /// <summary>Seconds per bounce.</summary>
    [Authored]
    float m_BounceFrequency = 1;

    Image m_IconImage,
        m_BubbleImage;
    Button m_Button;
    string? m_ParticleSprite;
    float m_Timer,
        m_Scale = 1;

    /// <summary>How far it is moved out from under the HUD, in canvas units, y up.</summary>
    Vector2 m_Evasion;
    bool m_DestroyOnClick,
        m_IsSpent;

    public event Action? m_OnClickEvent;

    public Button Button => m_Button;
    public UIIconType IconType { get; private set; }

    /// <summary>The height of its tip, which is the centre of its rectangle.</summary>
    public override float LowestY => CentreY + m_Evasion.Y;

    /// <summary>The height of its upper edge at rest.</summary>
    public override float HighestY => LowestY + RectTransform.Area.Height / 2 * Scale;

    float Scale
    {
        get
        {
            float inverseZoom = SceneInputManager.Instance?.CameraController?.InverseZoom ?? FULL_SIZE_FROM_INVERSE_ZOOM;
            return m_Scale * Math.Clamp(inverseZoom / FULL_SIZE_FROM_INVERSE_ZOOM, LEAST_SIZE, 1);
        }
    }

    internal void SetPicture(UIIconType a_IconType, string a_Sprite, string a_Colour, float a_Scale)
    {
        IconType = a_IconType;
        m_IconImage.Sprite = a_Sprite;
        m_BubbleImage.Colour = a_Colour;
        m_Scale = a_Scale;
    }

    internal void SetClickAction(Action? a_OnClick, bool a_DestroyOnClick, string? a_ParticleSprite)
    {
        m_OnClickEvent = a_OnClick;
        m_DestroyOnClick = a_DestroyOnClick;
        m_ParticleSprite = a_ParticleSprite;
        m_Button.Owner.SetActive(a_OnClick != null);
    }

    /// <summary>The bubbles' canvas is no UI group, so the switch does not reach it by itself.</summary>
    bool IsLocked =>
        m_Button.Owner.ActiveSelf && (UIManager.Instance is { DisableInput: true } || !Interface.IsAllowed(m_Button));

    public void OnEvent_Click()
    {
        if (m_IsSpent || IsLocked)
            return;
        // A hint pointer over the bubble hides it. Then the tap is for what the pointer shows.
        Vector2 tap = Input.Pointer;
        if (PickManager.Instance is { } picker && picker.FindShownEntity(tap) is { } shown && shown.Owner != Origin)
        {
            picker.SelectAtPosition(new(tap, 0));
            return;
        }
        if (m_ParticleSprite != null)
        {
            Burst(m_ParticleSprite);
            return;
        }
        m_IsSpent = m_DestroyOnClick;
        m_OnClickEvent.Raise();
        if (m_DestroyOnClick)
            Owner.Destroy();
    }

    void Burst(string a_Sprite)
    {
        // The particles are not children of the bubble, because the click action usually destroys it.
        UIParticleController particles = Templates.Make("BubbleBurst", Owner.Parent).Get<UIParticleController>()!;
        particles.SpriteNames = [a_Sprite];
        particles.RectTransform.CentreOnPixel(m_IconImage.Owner.Rect!.ScreenCentre);
        SetSpent(true);
        Delay.Seconds(BURST_SECONDS, FinishBurst, this);
    }

    void FinishBurst()
    {
        // Another tap may have opened a screen during the burst, or a story step may have begun.
        if (UIManager.Instance is not ({ DisableInput: true } or { StackOccupied: true }))
            m_OnClickEvent.Raise();
        // If the action did not replace the bubble, as when the player declines a payout, it can be tapped again.
        Delay.Frames(1, () => SetSpent(false), this);
    }

    void SetSpent(bool a_Spent)
    {
        m_IsSpent = a_Spent;
        m_BubbleImage.Owner.SetActive(!a_Spent);
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        // A bubble asks to be tapped, so it hides while the story or a wait would refuse that.
        Visible = UIIconManager.Instance!.Visible && !IsLocked;
        m_Timer += Clock.Delta;
        float bounce = MathF.Sin(m_Timer / m_BounceFrequency * MathF.Tau) * .5f + .5f;
        m_Evasion = EvadeHud();
        Root.LocalPosition = new(m_Evasion.X, m_Evasion.Y + bounce * m_BounceHeight, 0);
        Root.LocalScale = new(Scale * AppearScale());
    }

    /// <summary>Under the HUD it could be neither seen nor tapped. It still leaves the window together with its entity.</summary>
    Vector2 EvadeHud()
    {
        if (HudLayout.Instance is not { } hud)
            return default;
        Vector2 size = RectTransform.Size * new Vector2(1, .5f) * Scale + new Vector2(0, m_BounceHeight);
        Vector2 centre = RectTransform.Offset + new Vector2(0, size.Y / 2);
        Vector2 inWindow = Vector2.Min(centre, Interface.Size - centre) / size + new Vector2(.5f);
        float share = MathF.Min(inWindow.X, inWindow.Y) / CLEAR_FROM_SHARE;
        return (hud.KeepClear(centre, size) - centre) * Math.Clamp(share, 0, 1);
    }

    /// <summary>Grows from half size to slightly more than full size, then settles.</summary>
    float AppearScale()
    {
        float left = MathF.Max(0, 1 - m_Timer / APPEAR_SECONDS);
        return 1 + left * left * (1.2f - 1.7f * left);
    }
}
