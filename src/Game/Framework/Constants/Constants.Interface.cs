/*
 * Holds the look of popups, buttons and text, together with the wording and rating limits for
 * reports. Sizes and limits are consts, which the compiler copies into the code that uses them,
 * while colours and vectors are built once, when the class initialises. Those initialisers run
 * from top to bottom here, so a field that copies another must stand below it. The text colours
 * named by role are properties that look up a palette colour on each read.
 */
using System.Numerics;

namespace Pobbles.Game;

public static partial class Constants
{
    public const float UI_POPUP_HEADING_SIZE = 175;
    public const float UI_POPUP_BODY_INSET = 95;
    public const int UI_POPUP_HEADING_TEXT_SIZE = 84;
    public static readonly Colour UI_POPUP_HEADING_TEXT_COLOR = new(255, 255, 255);
    public static readonly Vector2 UI_POPUP_HEADING_OUTLINE_SIZE = new(1.5f, 1.5f);
    public static readonly Colour UI_POPUP_HEADING_OUTLINE_COLOR = new(0, 0, 0);
    public static readonly Vector2 UI_POPUP_HEADING_SHADOW_SIZE = new(2, -4);
    public static readonly Colour UI_POPUP_HEADING_SHADOW_COLOR = new(0, 0, 0, 160);
    public const int UI_POPUP_CLOSE_BUTTON_SIZE = 92;
    public static readonly Vector2 UI_POPUP_CLOSE_BUTTON_PIVOT = new(1, 0.5f);
    public static readonly Colour UI_POPUP_CLOSE_BUTTON_COLOR = new(255, 255, 255);
    public static readonly Colour UI_POPUP_CLOSE_BUTTON_HIGHLIGHT_COLOR = new(230, 230, 230);
    public static readonly Colour UI_POPUP_CLOSE_BUTTON_PRESSED_COLOR = new(200, 200, 200);
    /// <summary>
    /// The fourth component is 0 where the other states leave it out, so a disabled button keeps
    /// white but becomes fully transparent.
    /// </summary>
    public static readonly Colour UI_POPUP_CLOSE_BUTTON_DISABLED_COLOR = new(255, 255, 255, 0);
    /// <summary>
    /// This and the shadow colour below are copied from the heading during initialisation, so
    /// restyling the heading's shadow restyles the button's too. Placed above the heading's fields,
    /// they would copy default values, here a zero vector.
    /// </summary>
    public static readonly Vector2 UI_POPUP_CLOSE_BUTTON_SHADOW_SIZE = UI_POPUP_HEADING_SHADOW_SIZE;
    public static readonly Colour UI_POPUP_CLOSE_BUTTON_SHADOW_COLOR = UI_POPUP_HEADING_SHADOW_COLOR;
    public static readonly bool UI_POPUP_CLOSE_BUTTON_SHADOW_ENABLED = true;
    public const int UI_BUTTON_TEXT_SIZE = 64;
    public static readonly Colour UI_BUTTON_TEXT_COLOR = new(255, 255, 255);
    public static readonly Vector2 UI_BUTTON_OUTLINE_SIZE = new(1.5f, 1.5f);
    public static readonly Colour UI_BUTTON_OUTLINE_COLOR = new(0, 0, 0);
    public static readonly Vector2 UI_BUTTON_SHADOW_SIZE = new(2, -4);
    public static readonly Colour UI_BUTTON_SHADOW_COLOR = new(0, 0, 0, 160);
    public static readonly Colour UI_SCROLLVIEW_ROW_ALT_COLOR = new(220, 220, 200);

    public static readonly Colour TEXTCOLOR_DEFAULTWHITE = new(255, 255, 255);
    public static readonly Colour TEXTCOLOR_DEFAULTBROWN = new(107, 69, 3);
    public static readonly Colour TEXTCOLOR_DEFAULTGREY = new(230, 230, 230);
    public static readonly Colour TEXTCOLOR_DEFAULTBLUE = new(0, 213, 255);
    public static readonly Colour TEXTCOLOR_DEFAULTRED = new(236, 51, 51);
    public static readonly Colour TEXTCOLOR_DEFAULTGREEN = new(68, 255, 77);
    /// <summary>
    /// Six hex digits without a leading "#", equal to (44, 169, 255). It is text, unlike the
    /// palette above, and differs from TEXTCOLOR_DEFAULTBLUE.
    /// </summary>
    public const string COLOR_HEX_LIGHT_BLUE = "2CA9FF";

    /// <summary>
    /// Roles point at palette colours, so changing a palette entry changes each role that uses it.
    /// To recolour one role alone, point it at another entry.
    /// </summary>
    public static Colour TEXTCOLOR_MENU_TEXT => TEXTCOLOR_DEFAULTBROWN;
    public static Colour TEXTCOLOR_HIGHLIGHT_TEXT => TEXTCOLOR_DEFAULTWHITE;
    public static Colour TEXTCOLOR_QUIZ_HEADER_TEXT => TEXTCOLOR_DEFAULTBLUE;
    public static Colour TEXTCOLOR_QUIZ_BODY_TEXT => TEXTCOLOR_DEFAULTGREY;
    public static Colour TEXTCOLOR_CURRENCY_REQUIRED => TEXTCOLOR_DEFAULTRED;

    public const string UI_REPORT_NO_DATE = "Not Available";
    public const string UI_REPORT_NODATA_HEADER = "Insufficient Data";
    public const string UI_REPORT_NODATA_MESSAGE = "Not enough quiz data. Play and do more quizzes to generate a report.";

    public const int REPORTS_DEFAULT_INTERVAL = 4;
    public const int REPORTS_DEFAULT_DATA_DISPLAY_FORMAT = 1;
    public static readonly bool REPORTS_SHOW_UNATTEMPTED_CONTENT = false;
    /// <summary>
    /// Dividing an int by this int drops the remainder: 150 / 60 gives 2.
    /// </summary>
    public const int REPORTS_DEFAULT_TIMESCALE_DIVISOR = 60;
    public const int REPORTS_MINIMUM_VIEWABLE_TOPIC_MASTERY_RATING = 1;
    public const int REPORTS_MAXIMUM_VIEWABLE_TOPIC_MASTERY_RATING = 5;
    public const int REPORTS_MAXIMUM_VIEWABLE_TOPIC_RECOMMENDATIONS_RATING = 3;
    public const int REPORTS_MINIMUM_VIEWABLE_SUBTOPIC_TITLE_RATING = 1;
    public const int REPORTS_MAXIMUM_VIEWABLE_SUBTOPIC_TITLE_RATING = 3;
    public const int REPORTS_MINIMUM_VIEWABLE_SUBTOPIC_MASTERY_RATING = 1;
    public const int REPORTS_MAXIMUM_VIEWABLE_SUBTOPIC_MASTERY_RATING = 5;
    public const int REPORTS_MAXIMUM_VIEWABLE_SUBTOPIC_RECOMMENDATIONS_RATING = 3;
}
