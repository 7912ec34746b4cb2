/*
 * Plays as a child who follows the game would. ActSensibly looks for a popup, the registration, a
 * quiz, a dialogue and a hint, in this order, and the first one showing decides alone. Its result
 * tells RunWild whether to act wildly instead. Named buttons are tapped through TapNamed and
 * TapOneOf, which pass over disabled and covered ones. TryToLeave does the opposite and looks for
 * a way out of an open screen.
 */
using System.Numerics;

namespace Pobbles.Journeys;

// Doing what the screen asks for, and leaving it.
sealed partial class WildChild
{
    static readonly string[] s_Onward = ["StartButton", "OkayButton", "ContinueButton", "Claim", "NextButton", "FinishButton"];
    static readonly string[] s_WaysOut = ["PanelClose", "CloseButton", "GoHome", "Island", "Skip", "NextButton"];

    /// <summary>Returns false if the screen asks for nothing.</summary>
    bool ActSensibly()
    {
        if (UIPopup_GenericPopup.Instance is { Active: true } message)
            return TapOneOf(message.Owner.AllBelow<Button>());
        if (UIPopup_NewUser.Instance is { Active: true } && m_PlaysTutorial)
            return FillInRegistration();
        if (ScolaContentManager.Instance is { IsSessionRunning: true })
            return AnswerRightly() || TapNamed(s_Onward);
        if (DialogueManager.Instance is { SayBox.IsShowing: true })
        {
            // Without a choice to tap, a tap at the bottom centre moves the dialogue on, at (640,
            // 719) on 1280 x 720.
            if (!TapOneOf(SayBox.Choices))
                TapAt(new Vector2(Camera.Screen.X / 2, Camera.Screen.Y - 1));
            return true;
        }
        if (HintTarget.ActiveHintTarget is { HintPointer: { } pointer } target)
        {
            // The target stands in the scene, but the interface covers its pixel and no control
            // answers there. A tap would be lost, so the view is moved first.
            bool isBehindLockedButton =
                target.Owner.Rect == null
                && Interface.Covers(pointer.TargetPixel)
                && Interface.ControlAt(pointer.TargetPixel) == null;
            if (isBehindLockedButton || !IsOnScreen(pointer.TargetPixel))
                PanTowards(pointer.TargetPixel);
            else if (target.Owner.Above<UIBuildingTab>() != null)
                DragBetween(pointer.TargetPixel, Anywhere() / 2 + Camera.Screen * new Vector2(.25f, .35f), 0, false);
            else
                TapAt(pointer.TargetPixel);
            return true;
        }
        return false;
    }

    void PanTowards(Vector2 a_Pixel)
    {
        Vector2 from = Anywhere() / 2 + Camera.Screen / 4;
        Vector2 way = a_Pixel - Camera.Screen / 2;
        // The drag goes against the way to the pixel, to bring it nearer the centre, and covers at
        // most a quarter of the screen's height. At a height of 720, a way of 600 is scaled by 180
        // / 600 to 180 pixels, and one of 100 stays whole.
        DragBetween(from, from - way * MathF.Min(1, Camera.Screen.Y / 4 / way.Length()), 0, false);
    }

    void TryToLeave()
    {
        if (Happens(.7) && TapNamed(s_WaysOut))
            return;
        if (Happens(.5))
            Hit(Key.Escape);
        else if (AimAtControl() is { } pixel)
            TapAt(pixel);
    }

    bool TapNamed(params string[] a_Names) =>
        TapOneOf(
            ShownControls()
                .Where(a_Control => a_Names.Contains(a_Control.Owner.Name) || a_Names.Contains((a_Control as Button)?.Text))
        );

    bool TapOneOf(IEnumerable<Control> a_Controls)
    {
        // Collected into an array, so that the choice and the result rest on one and the same
        // test.
        Control[] usable = [.. a_Controls.Where(a_Control => a_Control.Interactable && IsUncovered(a_Control))];
        if (usable.Length > 0)
            TapAt(CentreOf(OneOf(usable)));
        return usable.Length > 0;
    }

    bool FillInRegistration()
    {
        string[] texts = [$"Zoe{m_Random.Next(10, 9999)}", Password];
        // The fields are paired with the texts in their order, and Zip ignores further fields. The
        // array keeps the loop independent of changes that the taps cause.
        foreach ((TextField field, string text) in UIPopup_NewUser.Instance!.Owner.AllBelow<TextField>().ToArray().Zip(texts))
            Overwrite(field, text);
        return TapNamed("Form_SubmitButton");
    }

    void Overwrite(TextField a_Field, string a_Text)
    {
        // The tap gives the field the focus. Without it, the keys below would go to another
        // control.
        if (!a_Field.IsAlive() || !TapOneOf([a_Field]))
            return;
        Input.KeyDown(Key.End, true);
        for (int i = 0; i < a_Field.Text.Length; i++)
            Input.KeyDown(Key.Backspace, true);
        Step();
        Write(a_Text);
    }

    bool AnswerRightly()
    {
        if (Content.Owner.Below<QuizUIQuestionScreen>() is not { IsAnsweringQuestion: true })
            return false;
        ScolaQuestion question = Content.QuizManager.CurrentQuestion!;
        QuizBlank[] blanks = [.. Content.Owner.AllBelow<QuizBlank>()];
        if (question is ScolaQuestionMC choices)
            TapNamed(QuizQuestionUI.MC_BUTTON_NAME_PREFIX + question.ExpectedAnswers[choices.typeId].First());
        foreach (QuizBlank blank in blanks)
        {
            // An expected answer of "3_4" puts 3 into the first field of the blank and 4 into the
            // second.
            string[] parts = question.ExpectedAnswers[blank.ResponseID].First().Split('_');
            foreach ((TextField field, string part) in blank.Fields.Zip(parts))
                Overwrite(field, part);
        }
        return TapNamed("ConfirmAnswerButton");
    }
}
