namespace Pobbles.Game;

/// <summary>One detail of an account on the profile page, with a button to change it.</summary>
public sealed class AccountRow : Component
{
    Text m_Value;
    SceneObject m_Edit;

    public void Show(string a_Value, bool a_MayEdit)
    {
        m_Value.Value = a_Value == "" ? "None yet" : a_Value;
        m_Value.Colour = a_Value == "" ? "SoftInk" : "Ink";
        m_Edit.SetActive(a_MayEdit);
    }
}
