namespace Pobbles.Game;

/// <summary>Lets the child scribble over a question and on a sheet beside it.</summary>
public sealed class QuizUIPaintboardScreen : QuizUIScreenBase
{
    ScolaDrawingAndColoringGameManager m_ColoringManager;

    public void ClearScreenNoConfirmation() => m_ColoringManager.CleanScreen();

    void FinishPainting() => Player.TogglePaintingMode();
}

/// <summary>Turns each drag that starts on the paintboard into a stroke.</summary>
public sealed class ScolaDrawingAndColoringGameManager : PaintingManager
{
    Button m_UndoButton;
    Button m_ClearButton;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_DrawArea.DragBegan += a_Contact => StartDrawingNewLine(a_Contact.Start);
        m_DrawArea.Moved += a_Contact => ContinueDrawingCurrentLine(a_Contact.Position);
        m_DrawArea.DragEnded += _ => EndDrawingCurrentLine();
    }

    protected override void OnFrame()
    {
        m_UndoButton.Interactable = Marks.Count > 0;
        m_ClearButton.Interactable = Marks.Count > 0;
    }

    public override void ClearScreen()
    {
        base.ClearScreen();
        AnalyticsManager.ClearPaintboard();
    }
}
