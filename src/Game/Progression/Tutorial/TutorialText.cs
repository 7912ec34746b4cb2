namespace Pobbles.Game;

/// <summary>The caption at the top of the window that explains a guided step.</summary>
public sealed class TutorialText : Component
{
    SceneObject m_Parent;
    Text m_Text;

    public void ShowText(string a_Text)
    {
        m_Text.Value = a_Text;
        m_Parent.SetActive(true);
    }

    public void Hide() => m_Parent.SetActive(false);
}
