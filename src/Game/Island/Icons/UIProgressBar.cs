namespace Pobbles.Game;

/// <summary>Shows the progress and remaining time of a wait timer above an entity, while the camera is close enough.</summary>
public sealed class UIProgressBar : UIWorldIcon
{
    const float VISIBLE_FROM_INVERSE_ZOOM = 1.2f;

    /// <summary>The bar grows up to this zoom. Closer still, it would cover half the window.</summary>
    const float LARGEST_AT_INVERSE_ZOOM = 2;

    Gauge m_Slider;
    Text m_TimeRemainingText;
    Tween m_Tween;
    long m_ShownSeconds = -1;

    public WaitTimer? WaitTimer { get; set; }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (WaitTimer is not { HasTimeRemaining: true } timer)
        {
            Owner.Destroy();
            return;
        }
        m_Slider.Value = timer.PercentComplete;
        ShowSeconds((long)Math.Ceiling(timer.TimeRemaining.TotalSeconds));
        FollowZoom(SceneInputManager.Instance?.CameraController?.InverseZoom ?? 1);
    }

    void ShowSeconds(long a_Seconds)
    {
        if (m_ShownSeconds == a_Seconds)
            return;
        m_ShownSeconds = a_Seconds;
        m_TimeRemainingText.Value = TimeSpan.FromSeconds(a_Seconds).ToStringFormat(false, false, false);
    }

    void FollowZoom(float a_InverseZoom)
    {
        Root.LocalScale = new(Math.Clamp(a_InverseZoom, 1, LARGEST_AT_INVERSE_ZOOM) * .5f);
        if (m_Tween.CurrentState != m_Tween.TargetState)
            return;
        if (a_InverseZoom < VISIBLE_FROM_INVERSE_ZOOM)
            m_Tween.TweenOut();
        else if (a_InverseZoom > VISIBLE_FROM_INVERSE_ZOOM)
            m_Tween.TweenIn();
    }
}
