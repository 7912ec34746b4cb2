namespace Pobbles.Game;

/// <summary>
/// Validates a new user name when editing ends: first its format, then with the server whether it is free. Shows the result
/// next to the field.
/// </summary>
sealed class UserNameCheck
{
    static readonly string[] s_Endings = ["Star", "Moon", "Wave", "Leaf", "Shell", "Cloud"];

    readonly FormField m_Field;
    readonly Button m_Submit;
    readonly Action m_OnChanged;

    /// <summary>Whether a character has been left out since editing began, as the accent in "Élodie".</summary>
    bool m_HasLeftOut;

    /// <summary>
    /// Whether the submit button was clicked during the check. That click itself ends the editing of the name, and so starts the
    /// check.
    /// </summary>
    bool m_SubmitsOnceChecked;

    /// <param name="a_Submit">The form's submit button. A click on it during the check takes effect after the check.</param>
    /// <param name="a_OnChanged">Called whenever <see cref="IsAvailable"/> may have changed.</param>
    public UserNameCheck(FormField a_Field, Button a_Submit, Action a_OnChanged)
    {
        m_Field = a_Field;
        m_Submit = a_Submit;
        m_OnChanged = a_OnChanged;
        a_Field.Field.Filters.Add(Filter);
        a_Field.Field.Changed.Add(_ => Reset());
        a_Field.Field.EditEnded.Add(OnEndEdit);
        a_Submit.Refused += () => m_SubmitsOnceChecked = m_CheckingUserName;
    }

    public string Name => m_Field.Text;

    /// <summary>True while waiting for the server. The field is locked meanwhile.</summary>
    public bool m_CheckingUserName { get; private set; }
    public bool IsAvailable => !m_CheckingUserName && m_Field.Verdict == Verdict.Right && Name != "";

    /// <summary>A similar name to offer if the entered one is taken or has an invalid length. Empty otherwise.</summary>
    public string Suggestion { get; private set; } = "";

    public void Reset()
    {
        Suggestion = "";
        if (m_HasLeftOut)
            m_Field.Say(Verdict.Wrong, "Only A to Z and numbers, please");
        else
            m_Field.Say(Verdict.None);
        m_OnChanged();
    }

    char Filter(string a_Text, int a_Place, char a_Character)
    {
        char allowed = UserValidation.ValidateOnUsernameValueChanged(a_Text, a_Place, a_Character);
        if (allowed == '\0' && a_Text.Length < Constants.USER_NAME_MAX_STRING_LENGTH)
        {
            m_HasLeftOut = true;
            Reset();
        }
        return allowed;
    }

    void OnEndEdit(string a_Name)
    {
        m_HasLeftOut = false;
        if (a_Name == "" || m_CheckingUserName || m_Field.Verdict == Verdict.Right)
            return;
        if (!UserValidation.ConformsToFormat_KQEUserName(a_Name))
        {
            Suggestion = WithRandomEnding(a_Name);
            ShowResult(
                Verdict.Wrong,
                $"{Constants.USER_NAME_MIN_STRING_LENGTH} to {Constants.USER_NAME_MAX_STRING_LENGTH} letters, please"
            );
            return;
        }
        Suggestion = "";
        m_CheckingUserName = true;
        m_Field.Field.Interactable = false;
        m_Field.Say(Verdict.Checking, "One moment …");
        m_OnChanged();
        ScolaServerManager.CheckUserNameExists(
            a_Name,
            a_Exists =>
            {
                if (a_Exists)
                    Suggestion = WithRandomEnding(a_Name);
                if (a_Exists)
                    ShowResult(Verdict.Wrong, "Somebody has this name already. Try another one!");
                else
                    ShowResult(Verdict.Right, "This name is yours!");
            },
            _ => ShowResult(Verdict.Wrong, "I could not ask whether it is free. Please try again!")
        );
    }

    static string WithRandomEnding(string a_Name)
    {
        string ending = Chance.Of(s_Endings);
        return a_Name[..Math.Min(a_Name.Length, Constants.USER_NAME_MAX_STRING_LENGTH - ending.Length)] + ending;
    }

    void ShowResult(Verdict a_Verdict, string a_Message)
    {
        if (!m_Field.IsAlive())
            return;
        m_CheckingUserName = false;
        m_Field.Field.Interactable = true;
        m_Field.Say(a_Verdict, a_Message);
        m_OnChanged();
        bool submits = m_SubmitsOnceChecked && m_Submit is { EnabledAndActive: true, Interactable: true };
        m_SubmitsOnceChecked = false;
        if (submits)
            m_Submit.Click();
    }
}
