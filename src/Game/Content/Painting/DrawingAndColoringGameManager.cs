/*
 * Turns presses on the drawing area into lines or stamps and draws a cursor in place of the
 * pointer. A press either adds one stamp or starts a line; movement extends the line, and OnFrame
 * ends it once the area is no longer held or dragged. Choosing a tool swaps the colour grid for
 * the stamp grid or back.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A free drawing board with stamps and a cursor that shows the current tool.</summary>
public sealed class DrawingAndColoringGameManager : PaintingManager
{
    const float PRESSED_CURSOR_SCALE = 1 / 1.2f;
    const int MAX_STAMP_TILT = 15;

    Image m_Cursor;
    ToolContent[] m_StampChoices;
    SceneObject m_ColourGrid;
    SceneObject m_StampGrid;

    /// <summary>
    /// First throws if no stamp is chosen, so one must be chosen whenever a stamping tool is in
    /// use.
    /// </summary>
    string CurrentStamp => m_StampChoices.First(a_Stamp => a_Stamp.Chosen).Icon;

    protected override void OnCreated()
    {
        base.OnCreated();
        OfferChoice(m_StampChoices, a_Stamp => Choose(m_StampChoices, a_Stamp));
        m_DrawArea.Pressed.Add(a_Contact => OnPressed(a_Contact.Position));
        // Subscribing makes the area a drag target, which keeps the press while the pointer is outside it.
        m_DrawArea.Moved += a_Contact => ContinueDrawingCurrentLine(a_Contact.Position);
    }

    protected override void OnFrame()
    {
        bool isPressed = Interface.Held == m_DrawArea || Interface.Dragged == m_DrawArea;
        // Runs in every frame without a press, not just at the release, so ending a line must be
        // harmless when none is open.
        if (!isPressed)
            EndDrawingCurrentLine();
        m_Cursor.Owner.SetActive(isPressed || Interface.Hovered == m_DrawArea);
        m_Cursor.Sprite = CurrentTool.Stamps ? CurrentStamp : CurrentTool.Icon;
        // Shrinks the cursor to about 0.83 of its size while pressed.
        m_Cursor.Owner.LocalScale = new(isPressed ? PRESSED_CURSOR_SCALE : 1);
        Rect cursor = m_Cursor.Owner.Rect!;
        // A stamp is centred on the pointer, where it will land, while a tool's icon has its
        // origin corner there.
        cursor.Pivot = CurrentTool.Stamps ? new(.5f) : Vector2.Zero;
        cursor.Offset = m_Surface.Owner.Rect!.FromScreen(Input.Pointer);
    }

    public override void SetBrushType(Tool a_Tool)
    {
        base.SetBrushType(a_Tool);
        m_ColourGrid.SetActive(!a_Tool.Stamps);
        m_StampGrid.SetActive(a_Tool.Stamps);
    }

    void OnPressed(Vector2 a_Pixel)
    {
        if (!CurrentTool.Stamps)
        {
            StartDrawingNewLine(a_Pixel);
            return;
        }
        // A stamp is complete at the press, with a random tilt; dragging on does not add more.
        m_Surface.Add(new PaintStamp(CurrentStamp, m_Surface.PointAt(a_Pixel), Chance.HalfOpen(-MAX_STAMP_TILT, MAX_STAMP_TILT)));
    }
}
