/*
 * Poses the controls found below its owner and gives them sample values, with the object's name
 * deciding which variant is shown.
 */
namespace Pobbles.Gallery;

/// <summary>All controls except buttons. A control named after a state is shown in that state.</summary>
sealed class ControlsPage : Component
{
    protected override void OnCreated()
    {
        foreach (Control control in Owner.AllBelow<Control>())
        {
            // Names that do not parse as a state leave the control as it is.
            if (Enum.TryParse(control.Owner.Name, out ControlState state))
                control.Posed = state;
        }

        foreach (Stat stat in Owner.AllBelow<Stat>())
            stat.Value = .6f;
        foreach (Counter counter in Owner.AllBelow<Counter>())
            counter.Show(1240, counter.Owner.Name == "Capped" ? 2000 : 0);
        // The same price of 12 is shown against 3 for the one named TooDear and against 20
        // otherwise.
        foreach (Price price in Owner.AllBelow<Price>())
            price.Show(12, price.Owner.Name == "TooDear" ? 3 : 20);
        foreach (FormField field in Owner.AllBelow<FormField>())
            field.Wrong = "A few more letters, please";
    }
}
