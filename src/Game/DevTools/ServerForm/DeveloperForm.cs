using System.Globalization;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Builds a form in code, row by row. Each control reports its changes to a callback.</summary>
sealed class DeveloperForm(SceneObject a_Column)
{
    SceneObject? m_Row;

    /// <summary>Starts a row, which wraps if it is too wide.</summary>
    public void Row() => m_Row = Templates.Make("DeveloperRow", a_Column);

    public void Label(string a_Text) => Add("DeveloperLabel", a_Text);

    public void Button(string a_Label, Action a_Click) => Add("DeveloperAction", a_Label).Get<Button>()!.Clicked.Add(a_Click);

    public void Field(string a_Label, string a_Value, Action<string> a_Set, bool a_Password = false)
    {
        TextField field = Add("DeveloperField", a_Label).Below<TextField>(true)!;
        field.Mask = a_Password;
        field.SetSilently(a_Value);
        field.Changed.Add(a_Set);
    }

    /// <summary>Text that is no whole number is ignored, so the last accepted number stays.</summary>
    public void Number<T>(string a_Label, T a_Value, Action<T> a_Set)
        where T : struct, IBinaryInteger<T> =>
        Field(
            a_Label,
            $"{a_Value}",
            a_Text =>
            {
                if (T.TryParse(a_Text, CultureInfo.InvariantCulture, out T number))
                    a_Set(number);
            }
        );

    public Toggle Toggle(string a_Label, bool a_On, Action<bool> a_Set)
    {
        Toggle toggle = Add("DeveloperToggle", a_Label).Below<Toggle>(true)!;
        toggle.SetSilently(a_On);
        toggle.Changed.Add(a_Set);
        return toggle;
    }

    /// <summary>One toggle for each option, of which exactly one is on.</summary>
    public void Choice<T>(T a_Value, Action<T> a_Set, params (string Label, T Value)[] a_Options)
        where T : struct, Enum
    {
        Dictionary<T, Toggle> toggles = [];
        foreach ((string label, T value) in a_Options)
            toggles[value] = Toggle(label, value.Equals(a_Value), _ => Choose(value));

        void Choose(T a_Chosen)
        {
            a_Set(a_Chosen);
            foreach ((T value, Toggle toggle) in toggles)
                toggle.SetSilently(value.Equals(a_Chosen));
        }
    }

    /// <summary>A slider from 0 to 1, whose label follows its value.</summary>
    public void Slider(Func<string> a_Label, float a_Value, Action<float> a_Set)
    {
        SceneObject item = Add("DeveloperSlider", a_Label());
        Slider slider = item.Below<Slider>(true)!;
        slider.SetSilently(a_Value);
        slider.Changed.Add(a_Moved =>
        {
            a_Set(a_Moved);
            item.Find<Text>("Label")!.Value = a_Label();
        });
    }

    SceneObject Add(string a_Template, string a_Label)
    {
        SceneObject item = Templates.Make(a_Template, m_Row ?? a_Column);
        item.Name = a_Label;
        item.Find<Text>("Label")!.Value = a_Label;
        return item;
    }
}
