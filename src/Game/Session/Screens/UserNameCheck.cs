namespace Pobbles.Game;

/// <summary>Says beside a field whether the name in it can be had: by its form at once, and by asking the server when it is typed.</summary>
sealed class UserNameCheck
{
    static readonly string[] s_Endings = ["Star", "Moon", "Wave", "Leaf", "Shell", "Cloud"];

    readonly FormField m_Field;
    readonly Action m_OnChanged;

    /// <summary>Told whenever the page may have become complete, or incomplete.</summary>
    public UserNameCheck(FormField a_Field, Action a_OnChanged)
    {
        (m_Field, m_OnChanged) = (a_Field, a_OnChanged);
        a_Field.Field.Filters.Add(UserValidation.ValidateOnUsernameValueChanged);
        a_Field.Field.Changed.Add(_ => Reset());
        a_Field.Field.EditEnded.Add(OnEndEdit);
    }

    public string Name => m_Field.Text;

    /// <summary>The server is asked; until it answers, the field is locked.</summary>
    public bool m_CheckingUserName { get; private set; }
    public bool IsAvailable => !m_CheckingUserName && m_Field.Verdict == Verdict.Right && Name != "";

    /// <summary>A name much like the one that cannot be had; empty when nothing is wrong with it.</summary>
    public string Idea { get; private set; } = "";

    public void Reset()
    {
        Idea = "";
        m_Field.Say(Verdict.None);
        m_OnChanged();
    }

    void OnEndEdit(string a_Name)
    {
        if (a_Name == "" || m_CheckingUserName || m_Field.Verdict == Verdict.Right)
            return;
        if (!UserValidation.ConformsToFormat_KQEUserName(a_Name))
        {
            Idea = Longer(a_Name);
            Answer(
                Verdict.Wrong,
                $"{Constants.USER_NAME_MIN_STRING_LENGTH} to {Constants.USER_NAME_MAX_STRING_LENGTH} letters, please"
            );
            return;
        }
        Idea = "";
        m_CheckingUserName = true;
        m_Field.Field.Interactable = false;
        m_Field.Say(Verdict.Checking, "One moment …");
        m_OnChanged();
        ScolaServerManager.CheckUserNameExists(
            a_Name,
            a_Exists =>
            {
                if (a_Exists)
                    Idea = Longer(a_Name);
                if (a_Exists)
                    Answer(Verdict.Wrong, "Somebody has this name already. Try another one!");
                else
                    Answer(Verdict.Right, "This name is yours!");
            },
            _ => Answer(Verdict.Wrong, "I could not ask whether it is free. Please try again!")
        );
    }

    static string Longer(string a_Name)
    {
        string ending = Chance.Of(s_Endings);
        return a_Name[..Math.Min(a_Name.Length, Constants.USER_NAME_MAX_STRING_LENGTH - ending.Length)] + ending;
    }

    void Answer(Verdict a_Verdict, string a_Word)
    {
        if (!m_Field.IsAlive())
            return;
        m_CheckingUserName = false;
        m_Field.Field.Interactable = true;
        m_Field.Say(a_Verdict, a_Word);
        m_OnChanged();
    }
}
