/*
 * Paints strokes on a surface with the tool, colour and thickness chosen in the toolbar. OnCreated
 * wires each group of buttons through OfferChoice, and the Current properties read the choice back
 * from the buttons' Chosen flags. A stroke runs from StartDrawingNewLine through
 * ContinueDrawingCurrentLine to EndDrawingCurrentLine, and m_CurrentLine is set only in between.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>What the two drawing boards share: the toolbar's choices, and strokes painted with them.</summary>
public abstract class PaintingManager : Component
{
    protected PaintSurface m_Surface;
    protected TouchArea m_DrawArea;
    Tool[] m_Tools;
    ToolContent[] m_Colours;
    ThicknessSize[] m_Thicknesses;
    PaintStroke? m_CurrentLine;

    /// <summary>
    /// Throws if no tool is chosen, so it must not be read before OnCreated has offered the tools.
    /// </summary>
    public Tool CurrentTool => m_Tools.First(a_Tool => a_Tool.Chosen);
    public ToolContent CurrentColour => m_Colours.First(a_Colour => a_Colour.Chosen);
    public ThicknessSize CurrentThickness => m_Thicknesses.First(a_Thickness => a_Thickness.Chosen);
    public IReadOnlyList<PaintMark> Marks => m_Surface.Marks;

    protected override void OnCreated()
    {
        // Tools come first, because SetBrushThickness reads CurrentTool.
        OfferChoice(m_Tools, SetBrushType);
        OfferChoice(m_Colours, SetBrushColor);
        OfferChoice(m_Thicknesses, SetBrushThickness);
    }

    protected override void OnDisabled() => EndDrawingCurrentLine();

    public virtual void SetBrushType(Tool a_Tool) => Choose(m_Tools, a_Tool);

    public void SetBrushColor(ToolContent a_Colour)
    {
        Choose(m_Colours, a_Colour);
        foreach (ThicknessSize thickness in m_Thicknesses)
            thickness.ShowColour(a_Colour.value);
    }

    public void SetBrushThickness(ThicknessSize a_Thickness)
    {
        // While a stamping tool is chosen, a click on a thickness leaves the previous choice in
        // place.
        if (!CurrentTool.Stamps)
            Choose(m_Thicknesses, a_Thickness);
    }

    public void StartDrawingNewLine(Vector2 a_Pixel)
    {
        // An unfinished stroke never settles, and since the surface settles marks in order, it
        // would also hold back those added after it.
        EndDrawingCurrentLine();
        m_CurrentLine = new(CurrentTool, CurrentColour.value, CurrentThickness.value);
        m_Surface.Add(m_CurrentLine);
        ContinueDrawingCurrentLine(a_Pixel);
    }

    public void ContinueDrawingCurrentLine(Vector2 a_Pixel) => m_CurrentLine?.AddPoint(m_Surface.PointAt(a_Pixel));

    public void EndDrawingCurrentLine()
    {
        if (m_CurrentLine != null)
            m_CurrentLine.IsFinished = true;
        m_CurrentLine = null;
    }

    public void Undo()
    {
        // Ending the stroke first keeps later moves from adding points to one that is no longer on
        // the surface.
        EndDrawingCurrentLine();
        m_Surface.RemoveLast();
    }

    public void CleanScreen()
    {
        EndDrawingCurrentLine();
        m_Surface.Clear();
    }

    /// <summary>Asks before clearing the board.</summary>
    public virtual void ClearScreen() =>
        UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
            "Clear Screen?",
            "Are you sure you want to clear the screen?",
            "Yes",
            "No",
            CleanScreen
        );

    /// <summary>Makes a click on one of the buttons choose it, and chooses the first.</summary>
    protected static void OfferChoice<T>(T[] a_Buttons, Action<T> a_Choose)
        where T : Button
    {
        foreach (T button in a_Buttons)
            button.Clicked.Add(() => a_Choose(button));
        // Calls the action directly, so the first button's effects apply without a click. The
        // array must not be empty.
        a_Choose(a_Buttons[0]);
    }

    protected static void Choose(IEnumerable<Button> a_Buttons, Button a_Chosen)
    {
        // Sets the flag on the whole group, which clears the previous choice in the same pass.
        foreach (Button button in a_Buttons)
            button.Chosen = button == a_Chosen;
    }
}
