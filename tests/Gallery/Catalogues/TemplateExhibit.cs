/*
 * Shows a single template on an otherwise bare screen. Open reuses an object of that name beside
 * the UIManager or makes one, settles where it sits, then calls Open on its components. It relies
 * on UIManager.Instance, which Exhibits.Open provides through ScreenBasics.
 */
using System.Reflection;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Any screen, popup or control. One without its own canvas is centred on a new one; a popup is opened.</summary>
sealed class TemplateExhibit : Exhibit
{
    public override IEnumerable<string> Names => Templates.Names.Order(StringComparer.Ordinal);
    public override int Order => 1;

    public override void Open(string a_Name)
    {
        SceneObject canvas = new("Screen");
        canvas.Add<Canvas>();
        SceneObject made = UIManager.Instance!.Owner.Parent!.Find(a_Name) ?? Templates.Make(a_Name, canvas);
        if (made.Below<Canvas>(true) != null)
            made.SetParent(null);
        else if (made.Rect is { Place: { AnchorMin: var min, AnchorMax: var max } } rect && min == max)
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(.5f);
        // The empty parameter list selects the overload of Open without parameters, so others
        // cause no ambiguity; a component that has none is skipped by the null check.
        foreach (Component component in made.Components)
        {
            Guard.Run(
                () =>
                    component
                        .GetType()
                        .GetMethod("Open", BindingFlags.Instance | BindingFlags.Public, [])
                        ?.Invoke(component, null),
                component
            );
        }
    }
}
