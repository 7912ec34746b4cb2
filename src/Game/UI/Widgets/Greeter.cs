namespace Pobbles.Game;

/// <summary>A Pobble next to a form, with a speech bubble for instructions.</summary>
public sealed class Greeter : Component
{
    Text m_Speech;
    ModelView m_View;

    public void Say(string a_Text, string a_Motion = "Wave")
    {
        m_Speech.Value = a_Text;
        m_View.Say(ESFX.Flimbo_Idle, a_Motion);
    }
}
