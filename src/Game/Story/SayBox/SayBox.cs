using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Shows a dialogue's lines, choices and skip button. It lies above all other UI, so it works while that is locked or hidden.
/// The first tap completes a line and the next dismisses it.
/// </summary>
public sealed class SayBox : Component
{
    const float FADE_SECONDS = .16f;

    /// <summary>A tap this soon after the box appears was meant for the island, so it does not dismiss the line.</summary>
    const float GRACE_SECONDS = 1;
    const float MUSIC_VOLUME_UNDER_SPEECH = 1 / 3f;
    const float MUSIC_FADE_SECONDS = .4f;
    const float BABBLE_SECONDS = .55f;
    const string SPEAKER_LINE_PLACE = "fill 190 30 70 18";
    const string NARRATOR_LINE_PLACE = "fill 70 18 70 24";

    /// <summary>In canvas units: how far the box rises as it fades in, and the size of the choice buttons.</summary>
    const float RISE = 28,
        CHOICE_HEIGHT = 72,
        CHOICE_PADDING = 72,
        CHOICE_MIN_WIDTH = 230;

    SceneObject m_Root,
        m_More,
        m_Choices;
    CanvasGroup m_Box;
    DialogueBackgroundFader m_BackgroundFader;
    SpeakerPortrait m_Portrait;
    Typewriter m_Line;
    Button m_SkipButton;
    double m_NextBabble,
        m_AppearedAt;
    bool m_IsMusicDucked;

    public SpeakerPortrait Portrait => m_Portrait;
    public bool IsShowing { get; private set; }
    public string Line => IsShowing ? m_Line.Line : "";
    public bool IsLineComplete => m_Line.IsComplete;
    public bool IsLineDismissed { get; private set; }

    /// <summary>The buttons of the menu; empty while there is none.</summary>
    public IEnumerable<Button> Choices => m_Choices.AllBelow<Button>();

    /// <summary>The index of the choice that was taken in the last menu. Null until then.</summary>
    public int? Answer { get; private set; }

    public void Say(string a_Text, string a_Motion)
    {
        Show();
        IsLineDismissed = false;
        PlaceLine();
        m_Line.Type(a_Text);
        m_Portrait.Play(a_Motion);
        m_NextBabble = Clock.Real;
    }

    /// <summary>Offers choices above the last line.</summary>
    public void Ask(IReadOnlyList<string> a_Choices)
    {
        Show();
        Answer = null;
        foreach ((int index, string text) in a_Choices.Index())
        {
            Button button = Templates.Make("ChoiceButton", m_Choices).Get<Button>()!;
            button.Text = text;
            float width = button.Owner.Below<Text>()!.Measure().X + CHOICE_PADDING;
            button.Owner.Rect!.Size = new(MathF.Max(width, CHOICE_MIN_WIDTH), CHOICE_HEIGHT);
            button.Clicked.Add(() => Answer ??= index);
        }
    }

    public void Hide()
    {
        IsShowing = false;
        ClearChoices();
    }

    /// <summary>Shows the skip button with this action. Null hides it.</summary>
    public void SetSkip(Action? a_Skip)
    {
        m_SkipButton.Clicked.Replace(a_Skip);
        m_SkipButton.Owner.SetActive(a_Skip != null);
    }

    void Show()
    {
        ClearChoices();
        // A step between two lines may hide it for less time than it takes to fade out.
        if (!m_Box.Owner.ActiveSelf)
            m_AppearedAt = Clock.Real;
        IsShowing = true;
        m_Box.Owner.SetActive(true);
        Interface.Focus = null;
    }

    /// <summary>The narrator has no portrait to make room for, so those lines are centred.</summary>
    void PlaceLine()
    {
        bool isNarrator = m_Portrait.Character == null;
        Text text = m_Line.Get<Text>()!;
        text.Owner.Rect!.Put(isNarrator ? NARRATOR_LINE_PLACE : SPEAKER_LINE_PLACE);
        text.Align = text.Align with { X = isNarrator ? .5f : 0 };
    }

    void ClearChoices()
    {
        foreach (SceneObject choice in m_Choices.Children)
        {
            choice.SetActive(false);
            choice.Destroy();
        }
    }

    void Advance()
    {
        if (!IsShowing)
            return;
        if (!m_Line.IsComplete)
        {
            m_Line.Complete();
        }
        else if (!IsLineDismissed && !Choices.Any() && Clock.Real - m_AppearedAt > GRACE_SECONDS)
        {
            IsLineDismissed = true;
            AudioManager.Instance?.PlayUIButtonUpSound();
        }
    }

    /// <summary>At a menu the key only focuses the first choice, so that hurrying through the lines does not answer it.</summary>
    void AdvanceByKey()
    {
        Advance();
        if (Choices.FirstOrDefault() is not { } first)
            return;
        Interface.UsingKeyboard = true;
        Interface.Focus = first;
    }

    protected override void OnLateFrame()
    {
        // A notice, such as a lost connection, must be readable and answerable.
        m_Root.SetActive(UIPopup_GenericPopup.Instance is not { Active: true });

        m_Box.Alpha += (IsShowing ? 1 : -1) * Clock.UnscaledDelta / FADE_SECONDS;
        m_Box.Owner.SetActive(IsShowing || m_Box.Alpha > 0);
        m_Box.Owner.LocalPosition = -Vector3.UnitY * RISE * (1 - m_Box.Alpha);
        m_BackgroundFader.Opacity = m_Box.Alpha;
        m_More.SetActive(IsShowing && m_Line.IsComplete && !Choices.Any());
        DuckMusic(m_Box.Alpha > 0);

        if (!IsShowing || m_Line.IsComplete || Clock.Real < m_NextBabble)
            return;
        m_Portrait.Babble();
        // The guides' sounds are long, so they play once per line.
        bool repeats = m_Portrait.Character?.Sound == ESFX.Flimbo_Idle;
        m_NextBabble = repeats ? Clock.Real + MathF.Max(BABBLE_SECONDS, m_Portrait.BabbleSeconds) : double.MaxValue;
    }

    protected override void OnDestroyed() => DuckMusic(false);

    /// <summary>Does not bring the music back if something else has faded it since, such as a scene change.</summary>
    void DuckMusic(bool a_Ducks)
    {
        if (a_Ducks == m_IsMusicDucked || BehaviourSingleton<AudioManager>.Instance is not { } audio)
            return;
        m_IsMusicDucked = a_Ducks;
        if (a_Ducks || audio.m_GlobalBGMVolumeMultiplier == MUSIC_VOLUME_UNDER_SPEECH)
            audio.FadeMusicVolume(a_Ducks ? MUSIC_VOLUME_UNDER_SPEECH : 1, MUSIC_FADE_SECONDS);
    }
}
