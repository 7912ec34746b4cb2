namespace Pobbles.Game;

/// <summary>A named character's button, with a locked and an unlocked look.</summary>
public sealed class UIFlimboButton : Component
{
    [Authored]
    string m_CharacterName = "";

    [Authored]
    bool m_State;
    SceneObject m_Locked,
        m_Unlocked;
    Text m_NameText;

    public string CharacterName => m_CharacterName;

    /// <summary>True if unlocked.</summary>
    public bool State => m_State;

    protected override void OnFirstFrame()
    {
        m_NameText.Value = m_CharacterName;
        SetState(m_State);
    }

    public void SetState(bool a_Unlocked)
    {
        m_State = a_Unlocked;
        m_Locked.SetActive(!a_Unlocked);
        m_Unlocked.SetActive(a_Unlocked);
    }
}
