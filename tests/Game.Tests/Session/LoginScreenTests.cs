/*
 * Drives the login popup with taps and keys against the local learning server and checks what its
 * callback receives in the end. Open shows the popup and records each callback in m_Results as a
 * user name and an error, so a test sees both the outcome and that it was reported once. The page
 * that is showing is told by its header. KnownChild puts an account into the device's store
 * beforehand, because the popup starts on a different page when nobody is remembered.
 */
namespace Pobbles.Game.Tests;

public sealed class LoginScreenTests(LearningServer a_Server) : EntranceTest(a_Server)
{
    readonly List<(string? User, string? Error)> m_Results = [];

    UIPopup_UserLogin Open()
    {
        UIPopup_UserLogin screen = Show<UIPopup_UserLogin>();
        screen.Open((a_User, _, _, a_Error) => m_Results.Add((a_User?.userName, a_Error)));
        Settle();
        return screen;
    }

    static string Page => Text("Header_HeaderText");

    [Fact]
    public void AKnownChildIsGreetedAndNeedsOnlyThePassword()
    {
        KnownChild();
        // Sets the two accounts apart in time, so that the second is clearly the later one, which
        // the greeting must name.
        FrameLoop.Run(1);
        string latest = KnownChild();
        Open();
        Assert.Equal(("Select User", latest), (Page, Text("PlayerNameText")));
        Tap("Play");
        Type("secret98");
        Strike(Key.Enter);
        Assert.Equal("The user name or password is incorrect.", Field("Password").Wrong);
        Assert.Equal("", Field("Password").Text);
        // One wrong attempt has been made above. The hint must be absent after the first and the
        // second, and present once this loop has made the third. Each attempt empties the field,
        // so the next password can be typed without deleting.
        for (int i = 0; i < 2; i++)
        {
            Assert.DoesNotContain("forgot", Text("Speech"));
            Type("secret98");
            Strike(Key.Enter);
        }
        Assert.Contains("forgot", Text("Speech"));
        Assert.Empty(m_Results);
        Type("secret99");
        // Typing alone takes the complaint away, before anything is submitted.
        Assert.Null(Field("Password").Wrong);
        Strike(Key.Enter);
        Assert.Equal([(latest, null)], m_Results);
    }

    [Fact]
    public void AServerThatFailsIsNotTakenForAWrongPassword()
    {
        string name = KnownChild();
        Open();
        Tap("Play");
        Type("secret99");
        // The fault strikes once. The password stays in the field, so the second attempt succeeds
        // without typing it again.
        Server.Faults.Set("login", new() { HttpStatus = 500, Times = 1 });
        Strike(Key.Enter);
        Assert.Equal("Login Failed", Message);
        Tap("Okay");
        Assert.Null(Field("Password").Wrong);
        Tap("Log in");
        Assert.Equal([(name, null)], m_Results);
    }

    [Fact]
    public void WhoeverIsNewOnThisComputerSignsInByKeysAlone()
    {
        string name = KnownChild();
        // Only the device forgets the user; the account stays on the server, so signing in by name
        // still works.
        ScolaServerManager.RemoveUserFromValueStore(ScolaServerManager.GetAllLocalUsersFromValueStore()[0].id);
        Open();
        Assert.Equal("Login", Page);
        // Nothing is tapped here, so the page must focus the name field itself, and Enter must
        // lead on to the password.
        Type(name);
        Strike(Key.Enter);
        Type("secret99");
        Strike(Key.Enter);
        Assert.Equal([(name, null)], m_Results);
    }

    [Fact]
    public void EscapeGoesBackThroughThePagesAndThenCloses()
    {
        KnownChild();
        Open();
        Tap("Play");
        Type("half a pa");
        Tap("I forgot my password");
        Assert.Equal("Forgot Password", Page);
        Strike(Key.Escape);
        // Going back to the login page also drops the half-typed password.
        Assert.Equal(("Login", ""), (Page, Field("Password").Text));
        Strike(Key.Escape);
        Assert.Equal("Select User", Page);
        Strike(Key.Escape);
        Assert.Equal([(null, "User closed the login window")], m_Results);
    }

    [Theory]
    [InlineData("No!", 2)]
    [InlineData("Yes", 1)]
    public void AUserIsForgottenOnlyAfterAQuestion(string a_Answer, int a_Left)
    {
        KnownChild();
        KnownChild();
        Open();
        Tap("I am somebody else");
        Scenes
            .FindAll<UserSelectionButton>()
            .First(b => b.Owner.Name == "UserSelectionButton")
            .Owner.Find<Button>("DeleteButtonNode")!
            .Click();
        Settle();
        Assert.Equal("Forget User?", Message);
        Tap(a_Answer);
        Assert.Equal("User List", Page);
        Assert.Equal(a_Left, ScolaServerManager.GetAllLocalUsersFromValueStore().Length);
        Tap("Back");
        // The first page has a button for one user fewer than are remembered: one of two after
        // "No!", none of one after "Yes".
        Assert.Equal(a_Left - 1, Scenes.FindAll<UserSelectionButton>().Count());
    }

    [Fact]
    public void ASecondOpenerChangesNothingButThePasswordSyncTakesOver()
    {
        KnownChild();
        UIPopup_UserLogin screen = Open();
        // While the popup is open, a second Open is ignored along with its callback. The password
        // sync replaces the page and the callback, so neither of the earlier callbacks is heard at
        // the end.
        screen.Open((_, _, _, _) => m_Results.Add(("second", null)));
        screen.OpenAtSyncQuentaConnectPasswordScreen("Somebody", (_, _, _, a_Error) => m_Results.Add(("sync", a_Error)));
        Settle();
        Assert.Equal("Sync Password", Page);
        Tap("Header_BackButton");
        Assert.Equal("Select User", Page);
        Tap("PanelClose");
        Assert.Equal([("sync", "User closed the login window")], m_Results);
    }

    [Theory]
    [InlineData(ScolaUserType.child)]
    [InlineData(ScolaUserType.parent)]
    public void OnTheirOwnComputerAGrownUpChoosesANewPassword(ScolaUserType a_Type)
    {
        string name = a_Type == ScolaUserType.child ? KnownChild() : NewName();
        // KnownChild makes only children, so a parent is registered and remembered by hand.
        if (a_Type == ScolaUserType.parent)
        {
            Answer<object>(a =>
                ScolaServerManager.RegisterParentUserViaQuentaConnect(name, Password, "mum@home.org", false, true, a, a)
            );
            ScolaServerManager.SaveUserToValueStore((ScolaUser)Login(name, Password));
        }
        Open();
        Tap("Play");
        Tap("I forgot my password");
        Tap("Help me");
        Assert.Equal("New Password", Page);
        if (a_Type == ScolaUserType.parent)
        {
            // A parent proves who they are by the email address. A wrong one is refused after
            // submission and leads back a page, so help must be asked for anew.
            Field("NewPassword_Answer").Text = "dad@home.org";
            Field("NewPassword_Password").Text = "better77";
            Tap("Use this one");
            Assert.Equal("Request Failure", Message);
            Tap("Okay");
            Assert.Equal("Forgot Password", Page);
            Tap("Help me");
        }
        Field("NewPassword_Password").Text = "better77";
        Assert.False(CanPress("Use this one"));
        Type("1");
        Strike(Key.Tab);
        // A child's answer is judged as soon as Tab is struck, whereas a parent's address draws no
        // complaint before it is submitted.
        Assert.Equal(a_Type == ScolaUserType.child, Field("NewPassword_Answer").Wrong != null);
        // A question that ends in, say, "6 x 7?" splits into "6", "x", "7" and an empty piece, so
        // the factors are fourth and second from the end and the answer is 42. The parent's
        // address differs from the registered one in its capital, which must not matter.
        string[] question = Text("NewPassword_Question").Split(' ', '?');
        Field("NewPassword_Answer").Text =
            a_Type == ScolaUserType.parent ? "Mum@home.org" : $"{int.Parse(question[^4]) * int.Parse(question[^2])}";
        Tap("Use this one");
        Assert.Equal("New Password", Message);
        Tap("Okay");
        Assert.Equal(name, Field("UserName").Text);
        Field("Password").Text = "better77";
        Strike(Key.Enter);
        Assert.Equal([(name, null)], m_Results);
        // The old password must no longer sign anybody in.
        Assert.IsNotType<ScolaUser>(Login(name, Password));
    }

    [Fact]
    public void AChildCannotChooseAGrownUpsPassword()
    {
        string name = NewName();
        Answer<object>(a =>
            ScolaServerManager.RegisterParentUserViaQuentaConnect(name, Password, "mum@home.org", false, true, a, a)
        );
        NewPasswordPermit? permit = ScolaServerManager.NewPasswordPermitIn(
            Answer<string>(a => ScolaServerManager.ForgotPassword(name, a, a))
        );
        Assert.True(permit!.NeedsEmail);
        // The last guess is the registered address, but it follows two wrong ones on the same
        // permit, and the old password must still work after it.
        foreach (string guess in new[] { "", "mum@home.com", "mum@home.org" })
        {
            Answer<object>(a =>
                ScolaServerManager.ChangePassword(
                    null,
                    name,
                    "",
                    ScolaServerManager.Encrypt("better77"),
                    permit.Token + guess,
                    (_, a_Response) => a(a_Response)
                )
            );
            Assert.IsType<ScolaUser>(Login(name, Password));
        }
    }

    [Fact]
    public void AReminderIsAskedForAgainOnlyWhileThereIsNoAnswer()
    {
        KnownChild();
        Open();
        Tap("Play");
        Tap("I forgot my password");
        Server.Faults.Set("forgetpassword", new() { Reply = "sent", Times = 1 });
        Tap("Help me");
        Assert.Equal("Forgot Password", Message);
        Tap("Thank you!");
        Assert.False(UIPopup_UserLogin.Instance!.Active);
        // More than two minutes without a message show that a request once answered is not
        // repeated.
        FrameLoop.Run(130);
        Assert.Equal("", Message);
    }
}
