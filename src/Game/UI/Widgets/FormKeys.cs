using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// How a form is filled in by keyboard: the first empty field is chosen when the form comes, and the Enter key goes on to the
/// next that is empty or wrong, or else presses the key that sends the form. Nothing of it is to be seen.
/// </summary>
public sealed class FormKeys : Control
{
    Button? m_Submit;
    bool m_JustShown;

    public override bool Focusable => false;

    protected override bool Has(Vector2 a_Point) => false;

    protected override void OnEnabled()
    {
        Key = Key.Enter;
        m_JustShown = true;
    }

    protected override void OnFrame()
    {
        if (m_JustShown && OpenFields.FirstOrDefault() is { } field)
            Interface.Focus = field;
        m_JustShown = false;
    }

    public override void Click()
    {
        if (
            m_Submit is not { Interactable: true }
            && OpenFields.FirstOrDefault(a_Field => a_Field != Interface.Focus) is { } field
        )
        {
            Interface.Focus = field;
        }
        else
        {
            m_Submit?.Click();
        }
    }

    /// <summary>Those beside or around this that still wait to be filled in.</summary>
    IEnumerable<TextField> OpenFields
    {
        get
        {
            SceneObject? form = Owner.Parent;
            while (form != null && form.Below<TextField>() == null)
                form = form.Parent;
            return form?.AllBelow<TextField>().Where(a_Field => a_Field.Interactable && (a_Field.Text == "" || a_Field.Wrong))
                ?? [];
        }
    }
}
