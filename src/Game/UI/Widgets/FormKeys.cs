using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// An invisible control that adds keyboard navigation to a form. It focuses the first incomplete field when shown. Enter clicks
/// the submit button or, while that is disabled, moves to another incomplete field.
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
        if (m_JustShown && IncompleteFields.FirstOrDefault() is { } field)
            Interface.Focus = field;
        m_JustShown = false;
    }

    public override void Click()
    {
        bool canSubmit = m_Submit is { Interactable: true };
        TextField? next = canSubmit ? null : IncompleteFields.FirstOrDefault(a_Field => a_Field != Interface.Focus);
        if (next != null)
            Interface.Focus = next;
        else
            m_Submit?.Click();
    }

    /// <summary>The empty or invalid fields under the nearest ancestor that contains text fields.</summary>
    IEnumerable<TextField> IncompleteFields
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
