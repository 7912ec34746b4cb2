namespace Pobbles.Engine;

/// <summary>
/// A button, tile or card. It grows and shows a ring when highlighted, sinks when pressed and is pale when disabled.
/// </summary>
public class Button : Control
{
    const float DEPTH = 6,
        GROWTH = .03f,
        GROW_SECONDS = .1f,
        SHADED = .92f;

    /// <summary>In canvas units. Limits the growth of wide buttons so that rows stay inside their list.</summary>
    const float MAX_GROWTH = 10;

    /// <summary>The colour of a button that is invisible, for example because it lies over a picture.</summary>
    const string CLEAR = "Clear";

    protected Image? m_Lip,
        m_Face,
        m_Ring,
        m_Chosen,
        m_Icon;
    protected Text? m_Label;

    [Authored]
    string m_Colour = "Blue";
    float m_Highlight;
    (string Colour, bool Interactable)? m_AppliedStyle;

    public string Text
    {
        get => m_Label?.Value ?? "";
        set
        {
            if (m_Label != null)
                m_Label.Value = value;
        }
    }

    /// <summary>The name of a colour family in Look.xml.</summary>
    public string Colour
    {
        get => m_Colour;
        set => m_Colour = value;
    }

    /// <summary>The icon's sprite name, such as "Icons/star".</summary>
    public string Icon
    {
        get => m_Icon?.Sprite ?? "";
        set
        {
            if (m_Icon != null)
                m_Icon.Sprite = value;
        }
    }

    /// <summary>Whether it shows the frame that marks the selected button of a group.</summary>
    public bool Chosen
    {
        get => m_Chosen?.Owner.ActiveSelf ?? false;
        set => m_Chosen?.Owner.SetActive(value);
    }

    protected internal override object Meaning => (Text, Icon, Chosen);

    protected internal override void OnEnabled() => UpdateLook();

    protected internal override void OnFrame()
    {
        base.OnFrame();
        UpdateLook();
    }

    void UpdateLook()
    {
        ControlState state = State;
        float highlight = state is ControlState.Highlighted or ControlState.Pressed ? 1 : 0;
        if (m_Highlight != highlight)
        {
            float step = Posed != null ? 1 : Clock.UnscaledDelta / GROW_SECONDS;
            m_Highlight = highlight > m_Highlight ? MathF.Min(1, m_Highlight + step) : MathF.Max(0, m_Highlight - step);
            Rect rect = Owner.Rect!;
            float growth = MathF.Min(GROWTH, MAX_GROWTH / MathF.Max(1, rect.Area.Width));
            rect.Zoom = 1 + growth * m_Highlight;
            m_Ring?.Owner.SetActive(m_Highlight > 0);
        }
        if (m_Face?.Owner.Rect is { } face)
        {
            bool pressed = state == ControlState.Pressed;
            face.Nudge.Y = pressed ? DEPTH : 0;
            face.Shade = pressed ? SHADED : 1;
        }
        bool interactable = state != ControlState.Disabled;
        if (m_AppliedStyle == (m_Colour, interactable))
            return;
        m_AppliedStyle = (m_Colour, interactable);
        UpdateLook(interactable ? m_Colour : "Disabled", interactable);
    }

    void UpdateLook(string a_Family, bool a_Interactable)
    {
        string face = m_Colour == CLEAR ? CLEAR : a_Family;
        if (m_Lip != null)
            m_Lip.Colour = face;
        if (m_Face != null)
            m_Face.Colour = face;
        if (m_Label != null)
            m_Label.Colour = a_Family + ".text";
        if (m_Icon != null)
            m_Icon.Shade = a_Interactable ? Shade.Normal : Shade.Grey;
    }
}
