namespace Pobbles.Game;

/// <summary>Style settings shared by the tabs under this object.</summary>
public sealed class UIPopupTabGroup : Component
{
    [Authored]
    float m_MinWidth = 84,
        m_MinHeight = 44;

    /// <summary>The colour families of the selected tab and of the other tabs.</summary>
    [Authored]
    string m_ActiveTabColour = "White",
        m_InactiveTabColour = "Flat";

    [Authored]
    TextStyle m_TabFont = Look.Style("SmallButton");

    public float MinWidth => m_MinWidth;
    public float MinHeight => m_MinHeight;
    public string ActiveTabColour => m_ActiveTabColour;
    public string InactiveTabColour => m_InactiveTabColour;
    public TextStyle TabFont => m_TabFont;
}
