namespace Pobbles.Game;

/// <summary>A user's profile on the learning platform. Unknown strings are empty.</summary>
public sealed class ScolaUserProfile(
    string? a_FirstName = null,
    string? a_LastName = null,
    string? a_Email = null,
    string? a_Gender = null,
    string? a_GradeID = null,
    string? a_CountryCode = null,
    string? a_Avatar = null,
    string? a_SchoolName = null,
    int a_GradeChangesLeft = 0,
    string a_UserCategory = "normal"
)
{
    const string INVALID_EMAIL = "Please enter a valid email address";
    const int SHORT_NAME_LENGTH = 15;

    public string firstName { get; set; } = a_FirstName ?? "";
    public string lastName { get; set; } = a_LastName ?? "";
    public string gender { get; set; } = a_Gender ?? "";
    public string gradeID { get; set; } = a_GradeID ?? "";

    /// <summary>All grades that the child has been in.</summary>
    public List<string> existingGradeID { get; set; } = [];
    public string birthdate { get; set; } = "";
    public string countryCode { get; set; } = a_CountryCode ?? "";

    /// <summary>The avatar's ID, which is also its URL.</summary>
    public string avatar { get; set; } = a_Avatar ?? "";
    public string email { get; set; } = a_Email ?? "";
    public int gradeChangesLeft { get; set; } = a_GradeChangesLeft;

    /// <summary>"b2b" (in any letter case) for a school account.</summary>
    public string userCategory { get; set; } = a_UserCategory;
    public string schoolName { get; set; } = a_SchoolName ?? "";

    public string fullName => string.IsNullOrWhiteSpace(firstName + lastName) ? "" : $"{firstName} {lastName}";

    /// <summary>For example "Zoe M.". A long first name is cut.</summary>
    public string firstNameAndInitial
    {
        get
        {
            string first = firstName[..Math.Min(firstName.Length, SHORT_NAME_LENGTH)];
            if (lastName == "")
                return first;
            string initial = char.ToUpperInvariant(lastName[0]) + ".";
            return first == "" ? initial : $"{first} {initial}";
        }
    }

    /// <summary>A copy to edit, so that this profile stays unchanged until the server has saved the edits.</summary>
    public ScolaUserProfile Copy() => (ScolaUserProfile)MemberwiseClone();

    /// <summary>
    /// Returns false if a required field is missing or invalid, with a prompt for it in <paramref name="a_Error"/>.
    /// </summary>
    public bool IsUserProfileSetupCompleted(ScolaUserType a_UserType, out string a_Error)
    {
        a_Error = a_UserType switch
        {
            ScolaUserType.child when gradeID == "" => "Please select your grade",
            ScolaUserType.parent when email == "" => "Please enter your email address",
            ScolaUserType.parent when email.Split('@').Length != 2 => INVALID_EMAIL,
            _ => "",
        };
        return a_Error == "";
    }

    /// <summary>Like <see cref="IsUserProfileSetupCompleted"/>, but an empty email counts as invalid and success gives null.</summary>
    public bool AreMandatoryFieldsPopulated(ScolaUserType a_UserType, out string? a_Error)
    {
        a_Error = null;
        if (IsUserProfileSetupCompleted(a_UserType, out string error))
            return true;
        a_Error = a_UserType == ScolaUserType.parent ? INVALID_EMAIL : error;
        return false;
    }
}
