/*
 * Tests the registration popup for children and parents, up to the callback that reports the
 * outcome. Open sets the default grades, shows the popup for the given type of user and records
 * each callback in m_Results. An entry is the new user's name if the reply is a registration, and
 * otherwise the error, which may be null.
 */
namespace Pobbles.Game.Tests;

public sealed class RegistrationTests(LearningServer a_Server) : EntranceTest(a_Server)
{
    readonly List<string?> m_Results = [];

    void Open(ScolaUserType a_Type)
    {
        ScolaGradesList.setDefaultGradeList();
        Show<UIPopup_UserRegistration>()
            .Open(
                (a_Reply, _, _, a_Error) =>
                    m_Results.Add((a_Reply as ScolaServerResponse_RegisterUser)?.scolaUser.userName ?? a_Error),
                a_Type
            );
        Settle();
    }

    [Fact]
    public void AChildChoosesItsGrade()
    {
        string name = NewName();
        Open(ScolaUserType.child);
        Type(name);
        Strike(Key.Enter);
        Type("secret99");
        Tap("NewChildForm_GradeDropdown");
        Tap("Grade 4");
        Tap("Make my account");
        Assert.Equal([name], m_Results);
        // The grade is read back from the server: GetUserProfile fills in the profile of the user
        // that is passed to it.
        ScolaUser user = (ScolaUser)Login(name, Password);
        ScolaServerManager.SetCurrentUser(user);
        Response(a_Callback => ScolaServerManager.GetUserProfile(user, user.id, a_Callback));
        Assert.Equal("4", user.profile!.gradeID);
    }

    [Fact]
    public void AParentTakesThreeStepsAndCanGoBackOnEach()
    {
        string name = NewName();
        Open(ScolaUserType.parent);
        Type(name);
        Strike(Key.Tab);
        Assert.False(CanPress("Go on"));
        Tap("RegisterNewParentUser_AcceptTerms");
        Tap("Go on");
        Assert.Equal($"Hi {name}!", Text("RegSelect_GreetingText"));
        // Going back empties the first page, so both the name and the consent must be given again
        // before "Go on" is unlocked.
        Strike(Key.Escape);
        Assert.Equal("", Field("RegisterNewParentUser_UserName").Text);
        Assert.False(CanPress("Go on"));

        Type(name);
        Strike(Key.Tab);
        Tap("RegisterNewParentUser_AcceptTerms");
        Tap("Go on");
        Tap("Create an account");
        Type("mum1@home.net");
        Strike(Key.Enter);
        // The address serves as the password too. It is long enough and has letters and a number,
        // so the one complaint left is that it is easy to guess.
        Type("mum1@home.net");
        Strike(Key.Tab);
        Assert.Equal("Others could guess this one. Think of another!", Field("NewParentForm_Password").Wrong);
        Interface.Focus = Field("NewParentForm_Password").Field;
        Field("NewParentForm_Password").Text = "";
        Type("secret99");
        Strike(Key.Enter);
        Assert.Equal([name], m_Results);
        Assert.Equal(ScolaUserType.parent, ((ScolaUser)Login(name, Password)).userType);
    }

    [Fact]
    public void ClosingTheFirstPageTellsThatThereIsNoAccount()
    {
        Open(ScolaUserType.child);
        Tap("PanelClose");
        // Closing is no error here: the callback comes once, with neither a user nor an error.
        Assert.Equal([null], m_Results);
        Assert.False(UIPopup_UserRegistration.Instance!.Active);
    }
}
