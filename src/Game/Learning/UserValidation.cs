/*
 * Checks account details at two moments: the filters while the user types, and the format checks
 * on the finished value. The filters share Filter, which enforces the length limit, and the
 * password checks share IsPassword. The patterns are not anchored, so on a whole password they ask
 * whether it contains such a character, not whether it consists of them.
 */
using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>
/// Validates account details. The ValidateOn... filters get each typed character with its index and return it, or '\0' to
/// reject it. The ConformsToFormat... methods check a whole value.
/// </summary>
public static partial class UserValidation
{
    // These patterns accept "|", and reject "-" because "|-|" is a range. Existing accounts depend on both quirks.
    [GeneratedRegex("[a-z|A-Z|0-9|-|_|.|$]")]
    private static partial Regex UserNameCharacter();

    [GeneratedRegex("[a-z|A-Z]")]
    private static partial Regex Letter();

    /// <summary>
    /// Matches ASCII digits only, unlike \d, which in .NET also takes digits of other scripts.
    /// </summary>
    [GeneratedRegex("[0-9]")]
    private static partial Regex Digit();

    /// <summary>
    /// A dollar sign is accepted only as the first character: at index 0 it is returned, at index 3
    /// it becomes '\0'.
    /// </summary>
    public static char ValidateOnUsernameValueChanged(string a_Text, int a_Place, char a_Character) =>
        Filter(
            a_Place,
            Constants.USER_NAME_MAX_STRING_LENGTH,
            a_Character,
            UserNameCharacter().IsMatch($"{a_Character}") && (a_Character != '$' || a_Place == 0)
        );

    public static char ValidateOnPasswordValueChanged(string a_Text, int a_Place, char a_Character) =>
        Filter(a_Place, Constants.USER_PASSWORD_MAX_STRING_LENGTH, a_Character);

    public static char ValidateOnGivenNameValueChanged(string a_Text, int a_Place, char a_Character) =>
        Filter(a_Place, Constants.USER_GIVEN_NAME_MAX_STRING_LENGTH, a_Character, Letter().IsMatch($"{a_Character}"));

    public static char ValidateOnSurnameNameValueChanged(string a_Text, int a_Place, char a_Character) =>
        Filter(a_Place, Constants.USER_SURNAME_MAX_STRING_LENGTH, a_Character, Letter().IsMatch($"{a_Character}"));

    public static char ValidateOnEmailValueChanged(string a_Text, int a_Place, char a_Character) =>
        Filter(a_Place, Constants.USER_EMAIL_MAX_STRING_LENGTH, a_Character);

    /// <summary>
    /// Checks the length alone, leaving the characters to the typing filter. Null gives false.
    /// </summary>
    public static bool ConformsToFormat_KQEUserName(string? a_Name) =>
        a_Name?.Length is >= Constants.USER_NAME_MIN_STRING_LENGTH and <= Constants.USER_NAME_MAX_STRING_LENGTH;

    public static bool ConformsToFormat_KQEPassword_Parent(string? a_Password) =>
        IsPassword(a_Password, Constants.PARENT_PASSWORD_MIN_STRING_LENGTH);

    public static bool ConformsToFormat_KQEPassword_Child(string? a_Password) =>
        IsPassword(a_Password, Constants.CHILD_PASSWORD_MIN_STRING_LENGTH);

    /// <summary>
    /// The index starts at 0, so with a limit of 10 the last accepted index is 9.
    /// </summary>
    static char Filter(int a_Place, int a_MaxLength, char a_Character, bool a_Fits = true) =>
        a_Fits && a_Place < a_MaxLength ? a_Character : '\0';

    /// <summary>
    /// The length checks must precede the tests of the first and last character, which would throw
    /// on an empty string. This relies on a minimum of at least 1.
    /// </summary>
    static bool IsPassword(string? a_Password, int a_MinLength) =>
        a_Password != null
        && a_Password.Length >= a_MinLength
        && a_Password.Length <= Constants.USER_PASSWORD_MAX_STRING_LENGTH
        && a_Password[0] != ' '
        && a_Password[^1] != ' '
        && Letter().IsMatch(a_Password)
        && Digit().IsMatch(a_Password);
}
