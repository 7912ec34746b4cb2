using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// A character who wakes up, explains a screen to a grown-up line by line, and goes back to sleep. An arrow points at a bright
/// copy of the control that a line is about.
/// </summary>
public sealed class UIParentsTutorial : Component
{
    const float FALLING_ASLEEP_SECONDS = 1;

    /// <summary>From the control's lower edge to the arrow's centre, in canvas units.</summary>
    const float ARROW_DISTANCE = 52;

    [Authored]
    string[] m_SpeechTexts = [];

    /// <summary>For each line, the name of the object to point at; "-" or no entry for none.</summary>
    [Authored]
    string[] m_ArrowObjects = [];

    SceneObject m_Presenter,
        m_SpeechPanel,
        m_TextEnd,
        m_Copies;
    Rect m_Arrow;
    Typewriter m_Speech;
    ModelView m_Character;
    SceneObject? m_CreatedObj;
    int m_LineIndex;

    public bool IsPresenting => m_Presenter.ActiveSelf;
    bool IsSpeaking => m_LineIndex < m_SpeechTexts.Length;

    public void startFirstIntro()
    {
        StopRoutines();
        m_Presenter.SetActive(true);
        m_Character.Play("Wake");
        ShowLine(0);
    }

    /// <summary>Completes the line, or goes on to the next.</summary>
    public void onClicked()
    {
        if (!IsSpeaking)
            return;
        if (!m_Speech.IsComplete)
        {
            m_Speech.Complete();
            return;
        }
        if (m_LineIndex == 0)
            m_Character.Play("StartThinking");
        ShowLine(m_LineIndex + 1);
    }

    protected override void OnLateFrame() => m_TextEnd.SetActive(m_Speech.IsComplete);

    void ShowLine(int a_Index)
    {
        m_LineIndex = a_Index;
        m_CreatedObj.OrNone()?.Destroy();
        m_Arrow.Owner.SetActive(false);
        m_SpeechPanel.SetActive(IsSpeaking);
        if (!IsSpeaking)
        {
            m_Character.Play("ThinkingToSleep");
            StartRoutine(HideLater());
            return;
        }
        m_Speech.Type(m_SpeechTexts[a_Index]);
        if (a_Index < m_ArrowObjects.Length && Owner.Parent?.Find(m_ArrowObjects[a_Index])?.Rect is { } control)
            PointAtCopy(control);
    }

    IEnumerator HideLater()
    {
        yield return Wait.Seconds(FALLING_ASLEEP_SECONDS);
        m_Presenter.SetActive(false);
    }

    void PointAtCopy(Rect a_Control)
    {
        Vector2 centre = a_Control.ScreenCentre / Interface.Scale;
        m_CreatedObj = a_Control.Owner.Copy(m_Copies);
        Rect copy = m_CreatedObj.Rect!;
        copy.Put("bottom-left 0 0 0 0");
        copy.Pivot = new(.5f);
        copy.Size = new(a_Control.Area.Width, a_Control.Area.Height);
        copy.Offset = centre;

        m_Arrow.Offset = centre - new Vector2(0, copy.Size.Y / 2 + ARROW_DISTANCE);
        // Just above the speech, the bright copy is enough: the arrow would be hidden behind the panel.
        float speechTop = Interface.Size.Y - m_SpeechPanel.Rect!.Area.Y;
        m_Arrow.Owner.SetActive(m_Arrow.Offset.Y > speechTop);
    }
}
