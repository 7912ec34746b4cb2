namespace Pobbles.Gallery;

/// <summary>All other controls. What is named after a state is shown in it.</summary>
sealed class ControlsPage : Component
{
    protected override void OnCreated()
    {
        foreach (var control in Owner.AllBelow<Control>())
            if (Enum.TryParse(control.Owner.Name, out ControlState state))
                control.Posed = state;
        foreach (var stat in Owner.AllBelow<Stat>())
            stat.Value = .6f;
        foreach (var counter in Owner.AllBelow<Counter>())
            counter.Show(1240, counter.Owner.Name == "Capped" ? 2000 : 0);
        foreach (var price in Owner.AllBelow<Price>())
            price.Show(12, price.Owner.Name == "TooDear" ? 3 : 20);
        foreach (var field in Owner.AllBelow<FormField>())
            field.Wrong = "A few more letters, please";
    }
}
