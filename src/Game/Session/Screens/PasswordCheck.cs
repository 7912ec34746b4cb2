namespace Pobbles.Game;

/// <summary>Says beside a field whether the new password in it will do, and what it still needs.</summary>
sealed class PasswordCheck
{
    readonly FormField m_Field;
    readonly Func<string, bool> m_Conforms;
    readonly Func<IEnumerable<string>> m_Guessable;
    readonly Action m_OnChanged;

    /// <param name="a_Conforms">Whether the form is right.</param>
    /// <param name="a_Guessable">What the password may not be: the user's own name, for example.</param>
    public PasswordCheck(
        FormField a_Field,
        Func<string, bool> a_Conforms,
        Func<IEnumerable<string>> a_Guessable,
        Action a_OnChanged
    )
    {
        (m_Field, m_Conforms, m_Guessable, m_OnChanged) = (a_Field, a_Conforms, a_Guessable, a_OnChanged);
        a_Field.Field.Filters.Add(UserValidation.ValidateOnPasswordValueChanged);
        a_Field.Field.Changed.Add(_ => Check(false));
        a_Field.Field.EditEnded.Add(_ => Check(true));
    }

    public string Password => m_Field.Text;
    public bool IsValid => m_Conforms(Password) && !m_Guessable().Contains(Password);

    public void Check() => Check(m_Field.Verdict == Verdict.Wrong);

    /// <summary>As long as the child types, what is missing is only a hint.</summary>
    void Check(bool a_IsTyped)
    {
        if (Password == "")
            m_Field.Say(Verdict.None);
        else if (IsValid)
            m_Field.Say(Verdict.Right, "A good password! Keep it secret.");
        else
            m_Field.Say(a_IsTyped ? Verdict.Wrong : Verdict.Checking, WhatIsMissing);
        m_OnChanged();
    }

    string WhatIsMissing
    {
        get
        {
            int missing = Constants.CHILD_PASSWORD_MIN_STRING_LENGTH - Password.Length;
            return m_Guessable().Contains(Password) ? "Not your own name, please: others could guess it"
                : missing > 0 ? $"{missing} more {(missing == 1 ? "letter" : "letters")}, please"
                : Password.StartsWith(' ') || Password.EndsWith(' ') ? "No gap at the start or end, please"
                : Password.Any(char.IsAsciiDigit) ? "Add a letter, please"
                : "Add a number, please";
        }
    }
}
