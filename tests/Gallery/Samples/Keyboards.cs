/*
 * Opens the on-screen keyboard for a text field in one corner of the window, to show where the
 * keyboard goes. All four fields are created each time, with different input types, and the
 * exhibit's name decides which one receives the focus. A delayed step then makes sure that the
 * keypad is visible.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The on-screen keyboard beside fields in the corners of the window.</summary>
sealed class Keyboards : Exhibit
{
    public override IEnumerable<string> Names =>
        ["Keyboard.TopLeft", "Keyboard.TopRight", "Keyboard.BottomLeft", "Keyboard.BottomRight"];

    public override void Open(string a_Name)
    {
        Templates.Define(
            "KeyboardSample",
            """
            <Object place="fill">
              <Image place="fill" sprite="Pictures/Beach" fit="extend"/>
              <SoftKeyboardInputField name="TopLeft" place="top-left 60 60 400 60" hint="Your name" inputType="Alphabets_Upper"/>
              <SoftKeyboardInputField name="TopRight" place="top-right 60 60 400 60" hint="Your answer" inputType="Numerals"/>
              <SoftKeyboardInputField name="BottomLeft" place="bottom-left 60 60 400 60" hint="Your password" mask="true"/>
              <SoftKeyboardInputField name="BottomRight" place="bottom-right 60 60 400 60" hint="Signs" inputType="Symbols"/>
            </Object>
            """
        );
        SceneObject canvas = new("Screen");
        canvas.Add<Canvas>();
        // The part after the dot is the field's name in the markup: "Keyboard.TopLeft" focuses
        // "TopLeft". Names and markup must therefore stay in step.
        Interface.Focus = Templates.Make("KeyboardSample", canvas).Find(a_Name.Split('.')[1])!.Get<TextField>();
        Delay.Frames(
            2,
            () =>
            {
                // The button is a toggle, so it is clicked only if the keypad isn't there yet;
                // otherwise the click could hide it again.
                if (Scenes.Find("KeypadPanel") == null)
                    Scenes.Find("ToggleKeyboardBtn")!.Get<Button>()!.Click();
            }
        );
    }
}
