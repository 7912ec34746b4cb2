namespace Pobbles.Engine;

/// <summary>Every key, tile and card. Touched or focused it has a ring and grows; pressed, the face covers the lip; switched off, it is pale and flat.</summary>
public class Button : Control
{
    const float DEPTH = 6,
        GROWTH = .03f,
        GROW_SECONDS = .1f,
        SHADED = .92f;

    /// <summary>Canvas units that a wide key grows at most, so that rows stay within their list.</summary>
    const float MAX_GROWTH = 10;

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

    /// <summary>Its colour family.</summary>
    public string Colour
    {
        get => m_Colour;
        set => m_Colour = value;
    }

    /// <summary>The sprite on it: "Icons/star".</summary>
    public string Icon
    {
        get => m_Icon?.Sprite ?? "";
        set
        {
            if (m_Icon != null)
                m_Icon.Sprite = value;
        }
    }

    /// <summary>One of several that is chosen has a sunny frame.</summary>
    public bool Chosen
    {
        get => m_Chosen?.Owner.ActiveSelf ?? false;
        set => m_Chosen?.Owner.SetActive(value);
    }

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
            Owner.Rect!.Zoom =
                1 + (Interface.Motion ? MathF.Min(GROWTH, MAX_GROWTH / MathF.Max(1, Owner.Rect.Area.Width)) * m_Highlight : 0);
            m_Ring?.Owner.SetActive(m_Highlight > 0);
        }
        if (m_Face?.Owner.Rect is { } face)
            (face.Nudge.Y, face.Shade) = state == ControlState.Pressed ? (DEPTH, SHADED) : (0, 1);
        (string m_Colour, bool) dress = (m_Colour, state != ControlState.Disabled);
        if (m_AppliedStyle == dress)
            return;
        m_AppliedStyle = dress;
        UpdateLook(dress.Item2 ? m_Colour : "Disabled", dress.Item2);
    }

    void UpdateLook(string a_Family, bool a_Interactable)
    {
        if (m_Lip != null)
            m_Lip.Colour = a_Family;
        if (m_Face != null)
            m_Face.Colour = a_Family;
        if (m_Label != null)
            m_Label.Colour = a_Family + ".text";
        if (m_Icon != null)
            m_Icon.Shade = a_Interactable ? Shade.Normal : Shade.Grey;
    }
}
