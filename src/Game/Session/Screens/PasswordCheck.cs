namespace Pobbles.Game;

/// <summary>Validates a new password and shows next to its field what is still missing.</summary>
sealed class PasswordCheck
{
    readonly FormField m_Field;
    readonly Func<string, bool> m_Conforms;
    readonly Func<IEnumerable<string>> m_Guessable;
    readonly Action m_OnChanged;

    /// <param name="a_Conforms">Checks the password's format.</param>
    /// <param name="a_Guessable">Returns forbidden passwords, such as the user's own name.</param>
    public PasswordCheck(
        FormField a_Field,
        Func<string, bool> a_Conforms,
        Func<IEnumerable<string>> a_Guessable,
        Action a_OnChanged
    )
    {
        m_Field = a_Field;
        m_Conforms = a_Conforms;
        m_Guessable = a_Guessable;
        m_OnChanged = a_OnChanged;
        a_Field.Field.Filters.Add(UserValidation.ValidateOnPasswordValueChanged);
        a_Field.Field.Changed.Add(_ => Check(false));
        a_Field.Field.EditEnded.Add(_ => Check(true));
    }

    public string Password => m_Field.Text;
    public bool IsValid => m_Conforms(Password) && !m_Guessable().Contains(Password);

    public void Check() => Check(m_Field.Verdict == Verdict.Wrong);

    /// <summary>An invalid password is shown as a hint while typing, and as an error once editing has ended.</summary>
    void Check(bool a_EditEnded)
    {
        if (Password == "")
            m_Field.Say(Verdict.None);
        else if (IsValid)
            m_Field.Say(Verdict.Right, "A good password! Keep it secret.");
        else
            m_Field.Say(a_EditEnded ? Verdict.Wrong : Verdict.Checking, WhatIsMissing);
        m_OnChanged();
    }

    string WhatIsMissing
    {
        get
        {
            if (m_Guessable().Contains(Password))
                return "Others could guess this one. Think of another!";
            int missing = Constants.CHILD_PASSWORD_MIN_STRING_LENGTH - Password.Length;
            if (missing > 0)
                return $"{missing} more {(missing == 1 ? "letter" : "letters")}, please";
            if (Password.StartsWith(' ') || Password.EndsWith(' '))
                return "No space at the start or end, please";
            return Password.Any(char.IsAsciiDigit) ? "Add a letter, please" : "Add a number, please";
        }
    }
}
