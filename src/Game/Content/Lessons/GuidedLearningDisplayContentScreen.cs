/*
 * Draws the current page of a ScolaGL and lays an input field over each of its boxes. DisplayPage
 * rebuilds the fields every time, so typed text is kept in the lesson's ScolaGLInput objects and
 * not in the fields. It also sets the page number and the navigation buttons.
 * GuidedLearningManager calls it after each change of section or switch between question and
 * answers.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Shows a lesson's page image, with text fields over its boxes.</summary>
public sealed class GuidedLearningDisplayContentScreen : ScolaContentUIScreenBase
{
    /// <summary>How far a field reaches beyond its box on every side, in page units.</summary>
    const float FIELD_MARGIN = 3;

    /// <summary>The letters that a lesson can ask for.</summary>
    const string CHOICES = "ABCD";

    RawImage m_RawImage;
    Rect m_InputFieldContentParent;
    Rect m_KeyboardDock;
    Button m_PrevButton;
    Button m_NextButton;
    Button m_FinishButton;
    Toggle m_ShowAnswersCheckbox;
    Text m_PageNumber;

    public override void Open()
    {
        base.Open();
        // Only resets the checkbox; GuidedLearningManager hides the answers itself right after
        // opening the screen.
        m_ShowAnswersCheckbox.SetSilently(false);
    }

    public void DisplayPage(ScolaGL a_Lesson)
    {
        ScolaGLPage page = a_Lesson.currentPage;
        m_RawImage.Texture = a_Lesson.GetImage(page.imgURL);
        DeleteInputFields();
        foreach (ScolaGLInput box in page.inputs)
            CreateInputField(box);
        // Sections count from 0 in the lesson but from 1 on screen. The page number counts
        // sections, so a question and its answer page share one.
        int number = a_Lesson.currentSectionNumber + 1;
        m_PageNumber.Value = $"Page {number} of {a_Lesson.totalSections}";
        m_PrevButton.Interactable = number > 1;
        m_NextButton.Interactable = number < a_Lesson.totalSections;
        bool isParentLooking = ScolaContentManager.IsParentLooking;
        // A child can finish only on the last section, whereas a parent can leave from any.
        m_FinishButton.Owner.SetActive(number == a_Lesson.totalSections || isParentLooking);
        m_FinishButton.Key = isParentLooking ? Key.Escape : Key.None;
    }

    void DeleteInputFields()
    {
        // Copies the children first, because destroying them changes the collection being walked.
        foreach (SceneObject field in m_InputFieldContentParent.Owner.Children.ToArray())
            field.DestroyNow();
    }

    void CreateInputField(ScolaGLInput a_Box)
    {
        SoftKeyboardInputField field = Templates
            .Make("QuizField", m_InputFieldContentParent.Owner)
            .Get<SoftKeyboardInputField>()!;
        field.KeyboardDock = m_KeyboardDock;
        field.inputType = SoftKeyboardInputTypes.NUMERALS;
        field.LetterKeys = CHOICES;
        // Restores what was typed before the fields were last rebuilt. The handler that writes
        // back to the box is added after this.
        field.SetSilently(a_Box.userInputStr);
        field.Changed.Add(a_Text => a_Box.userInputStr = a_Text);
        Rect rect = field.Owner.Rect!;
        rect.Size = Vector2.Zero;
        rect.Offset = Vector2.Zero;
        // With size and offset zero, the anchors alone place the field, so it scales with the
        // page. A box at (83, 143) measuring 314 by 134 gives a minimum of (80/800, 1 - 280/560) =
        // (0.1, 0.5) and a maximum of (400/800, 1 - 140/560) = (0.5, 0.75). The minimum takes the
        // box's lower edge because y is flipped.
        rect.AnchorMin = AnchorAt(a_Box.x - FIELD_MARGIN, a_Box.y + a_Box.h + FIELD_MARGIN);
        rect.AnchorMax = AnchorAt(a_Box.x + a_Box.w + FIELD_MARGIN, a_Box.y - FIELD_MARGIN);
    }

    /// <summary>Converts page units, y down, to anchors, y up.</summary>
    static Vector2 AnchorAt(float a_X, float a_Y) => new(a_X / ScolaGL.PAGE_TEXTURE_WIDTH, 1 - a_Y / ScolaGL.PAGE_TEXTURE_HEIGHT);
}
