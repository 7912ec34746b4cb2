/*
 * Shows how the selected creature feels and lets the player touch it. A touch is judged as slap or
 * stroke, changes the affection value and ends in Refresh, which redraws the meters and hides the
 * emote. UpdateEmote works from m_EmoteClock, which hideEmotes and setTimeToShowEmote set in order
 * to put off or time the next wish bubble.
 */
using System.Numerics;

namespace Pobbles.Game;

// The care meters, the emote bubble and stroking.
public sealed partial class UIPopup_FlimboInfo
{
    /// <summary>An emote shows during the first seconds of every period.</summary>
    const float EMOTE_SECONDS = 3,
        EMOTE_PERIOD = 12;

    /// <summary>Above this happiness the creature has no wish to show.</summary>
    const float CONTENT = .9f;

    /// <summary>A touch that is no longer and moves no farther than this is a slap.</summary>
    const float SLAP_SECONDS = .3f,
        SLAP_PIXELS = 5;
    /// <summary>
    /// Whole percent, divided by 100 before use: a slap takes .02 from the affection value and a
    /// stroke adds .05.
    /// </summary>
    const int SLAP_PERCENT = -2,
        STROKE_PERCENT = 5;

    static readonly EAnimTrigger[] s_SlapAnimations = [EAnimTrigger.Fall, EAnimTrigger.AnswerIncorrect];
    static readonly EAnimTrigger[] s_StrokeAnimations = [EAnimTrigger.Cheer, EAnimTrigger.Ticklish, EAnimTrigger.Loved];

    Gauge m_HappinessGaugeSlider;
    Stat m_SkillGauge,
        m_HungerGauge,
        m_AffectionGauge;
    Image m_MoodIcon,
        m_EmoteIcon,
        m_StatusUpIcon;
    SceneObject m_EmoteBubble;
    Tween m_StatusUpBubble;
    Text m_StatusUpText;
    /// <summary>
    /// Only the remainder by EMOTE_PERIOD counts. Starting at 3, the end of the visible stretch,
    /// leaves 9 seconds until the first emote.
    /// </summary>
    float m_EmoteClock = EMOTE_SECONDS;

    public void hideEmotes() => m_EmoteClock = EMOTE_SECONDS;

    /// <summary>
    /// Places the clock so that a new period begins after the given time: 2 seconds give 12 - 2 =
    /// 10, and the emote is due when the clock reaches 12.
    /// </summary>
    public void setTimeToShowEmote(float a_Seconds) => m_EmoteClock = EMOTE_PERIOD - MathF.Min(a_Seconds, EMOTE_PERIOD);

    public void showAffectionUp(int a_Percent) => ShowStatusUp("Icons/love", a_Percent);

    public void showHungerUp(int a_Percent) => ShowStatusUp("Icons/food", a_Percent);

    /// <summary>
    /// Both limits must hold for a slap. A quick swipe of .2 seconds over 30 pixels is a stroke.
    /// </summary>
    void onFlimboPortraitPointerUp(Contact a_Touch) =>
        Touch(a_Touch.Seconds <= SLAP_SECONDS && Vector2.Distance(a_Touch.Start, a_Touch.Position) <= SLAP_PIXELS);

    /// <summary>The heart button, for a child who uses the keyboard or has not found out that a plain click is a slap.</summary>
    void OnStrokeClicked() => Touch(a_IsSlap: false);

    void Touch(bool a_IsSlap)
    {
        if (Activator is not { } flimbo)
            return;
        int percent = a_IsSlap ? SLAP_PERCENT : STROKE_PERCENT;
        flimbo.FlimboUpgradable.affectionvalue += percent / 100f;
        showAffectionUp(percent);
        // Has to follow the change of affection, so that the meters show the new value and a gift
        // that it makes due is paid at once.
        Refresh(Chance.Of(a_IsSlap ? s_SlapAnimations : s_StrokeAnimations));
        SceneObject? portrait = m_FlimboOverlayHelper.Entity;
        PlayInPortrait(
            a_IsSlap
                ? ParticleFactory.SpawnParticles_FlimboSlapped(portrait)
                : ParticleFactory.SpawnParticles_FlimboLoved(portrait)
        );
    }

    static void PlayInPortrait(ParticleController a_Effect)
    {
        // The effects are sized for the island, and would leave the portrait at once.
        a_Effect.Get<Particles>()!.Size = .55f;
        a_Effect.Owner.LocalPosition = new(0, -1, 1.6f);
        a_Effect.Play();
    }

    void ShowStatusUp(string a_Icon, int a_Percent)
    {
        m_StatusUpIcon.Sprite = a_Icon;
        m_StatusUpText.Value = a_Percent > 0 ? $"+{a_Percent}%" : $"{a_Percent}%";
        m_StatusUpBubble.Owner.SetActive(true);
        // Put back to Out first, so that a second change plays the whole movement again even if
        // the bubble is still showing.
        m_StatusUpBubble.SetState(Tween.State.Out, true);
        m_StatusUpBubble.TweenIn(null, () => m_StatusUpBubble.Owner.SetActive(false));
    }

    void ShowMeters(FlimboUpgradable a_State)
    {
        float happiness = a_State.overallHappinessValue;
        // The arms are tried in order, so .5 is calm and exactly .8 is already happy.
        m_MoodIcon.Sprite = happiness switch
        {
            < .33f => "Icons/sad",
            < .8f => "Icons/calm",
            _ => "Icons/happy",
        };
        m_HappinessGaugeSlider.Value = happiness;
        m_HappinessGaugeSlider.Text = $"Happiness {(int)MathF.Round(happiness * 100)}%";
        m_SkillGauge.Value = a_State.skillValue;
        m_HungerGauge.Value = a_State.hungerValue;
        m_AffectionGauge.Value = a_State.affectionvalue;
    }

    void UpdateEmote(FlimboUpgradable a_State)
    {
        // Read before the clock advances, so a clock that was just set to a full period gives age
        // 0 and the bubble starts from its first moment.
        float age = m_EmoteClock % EMOTE_PERIOD;
        m_EmoteClock += Clock.Delta;
        if (age >= EMOTE_SECONDS || !m_MainPobblePanel.ActiveSelf || a_State.overallHappinessValue > CONTENT)
        {
            m_EmoteBubble.SetActive(false);
            return;
        }
        // The wish is chosen once, as the bubble appears; later frames only scale it, and the
        // animation is not triggered again.
        if (!m_EmoteBubble.ActiveSelf)
        {
            (string icon, EAnimTrigger animation) = WishOf(a_State);
            m_EmoteIcon.Sprite = icon;
            m_EmoteBubble.SetActive(true);
            UIEntityAnimator?.PlayAnimationTrigger(animation);
        }
        // The cosine swings and the growing divisor damps it. At age 0 the wobble is 1 and the
        // scale 0; after 1 second the wobble is at most 1/101, so the bubble springs open and
        // settles.
        float wobble = (MathF.Cos(30 * age) + 1) / (2 * (100 * age * age * age + 1));
        m_EmoteBubble.LocalScale = new(1 - wobble);
    }

    /// <summary>The lowest meter decides; ties go to skill, then hunger.</summary>
    static (string Icon, EAnimTrigger Animation) WishOf(FlimboUpgradable a_State)
    {
        if (a_State.skillValue <= MathF.Min(a_State.hungerValue, a_State.affectionvalue))
            return ("Icons/train", EAnimTrigger.AnswerIncorrect);
        return a_State.hungerValue <= a_State.affectionvalue
            ? ("Icons/food", EAnimTrigger.Food)
            : ("Icons/love", EAnimTrigger.Wave);
    }
}
