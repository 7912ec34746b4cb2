namespace Pobbles.Game;

/// <summary>Switches the island between day and night. The tween starts in its "In" state, which is day.</summary>
public sealed class SceneLightingHelper : BehaviourSingleton<SceneLightingHelper>
{
    Tween m_LightTween;

    public void BeginTransitionToDay(Action? a_OnTransitionCompleteE)
    {
        if (m_LightTween.TargetState == Tween.State.In)
            a_OnTransitionCompleteE?.Invoke();
        else
            m_LightTween.TweenIn(null, a_OnTransitionCompleteE);
    }

    public void BeginTransitionToNight(Action? a_OnTransitionCompleteE)
    {
        if (m_LightTween.TargetState == Tween.State.Out)
            a_OnTransitionCompleteE?.Invoke();
        else
            m_LightTween.TweenOut(null, a_OnTransitionCompleteE);
    }
}

/// <summary>Tweens the sunlight's colour from night (0) to day (1).</summary>
public sealed class WTween_Sunlight : TweenComponent
{
    [Authored]
    Colour m_Day = Colour.White,
        m_Night = new(92, 108, 178);

    protected override void DoUpdateState(float a_Value)
    {
        if (Sunlight.Current is { } sun)
            sun.Colour = Colour.Mix(m_Night, m_Day, a_Value);
    }
}
