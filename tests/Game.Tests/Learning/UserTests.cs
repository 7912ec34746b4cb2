/*
 * Checks how users are kept between runs, how a parent's children are replaced, and which names
 * and passwords are accepted. Two records in SecureValueStore matter: "currentUser", from which
 * GetCurrentUser can restore the last child, and "users", the list of remembered accounts. The
 * first is read back with its password, while the second must not contain it. The validation tests
 * at the end call plain functions and need no engine.
 */
namespace Pobbles.Game.Tests;

/// <summary>
/// Tests of one collection do not run in parallel with each other, which matters here because the
/// manager, the store and the application are shared static state.
/// </summary>
[Collection("Engine")]
public sealed class UserTests : EngineTest
{
    static ScolaUser Child(string a_Id, string a_Password = "enciphered", ScolaUserType a_Type = ScolaUserType.child) =>
        new(a_Id, $"Name {a_Id}", "a@example.org", "token", a_Password, a_Type, ScolaUserLoginMethod.QuentaConnect);

    /// <summary>
    /// A user is offered only if all three conditions hold: a password, the type child, and being
    /// remembered. Each of the other rows breaks exactly one of them.
    /// </summary>
    [Theory]
    [InlineData("enciphered", ScolaUserType.child, true, true)]
    [InlineData("enciphered", ScolaUserType.child, false, false)]
    [InlineData("", ScolaUserType.child, true, false)]
    [InlineData("enciphered", ScolaUserType.parent, true, false)]
    public void TheChildOfTheLastRunIsOfferedAgain(string a_Password, ScolaUserType a_Type, bool a_IsRemembered, bool a_IsOffered)
    {
        ScolaUser last = Child("7", a_Password, a_Type);
        ScolaServerManager.SetRemembered(last, a_IsRemembered);
        ScolaServerManager.SetCurrentUser(last);
        Application.Close();
        Application.Reopen();
        // Nothing is left in memory after reopening, so whatever GetCurrentUser returns next has
        // to come from the store.
        Assert.Null(ScolaServerManager.currentUser);

        ScolaUser? user = ScolaServerManager.GetCurrentUser();
        Assert.Equal(a_IsOffered, user != null);
        if (user != null)
        {
            Assert.Equal(("7", "Name 7", "enciphered"), (user.id, user.userName, user.password));
            // The type and the token do not survive the restart: a child comes back as unknown,
            // with an empty token.
            Assert.Equal(
                (ScolaUserLoginMethod.QuentaConnect, ScolaUserType.unknown, ""),
                (user.LoginMethod, user.userType, user.token)
            );
        }
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("enciphered"));
    }

    [Fact]
    public void TheUserOfAnotherWindowIsNotTakenOver()
    {
        ScolaServerManager.SaveUserToValueStore(Child("7"));
        ScolaServerManager.SetCurrentUser(Child("7"));
        // The record is copied before the sign-out and written back after it, so the store names a
        // user while this running application has none.
        string stored = SecureValueStore.GetString("currentUser");
        ScolaServerManager.SetCurrentUser(null);
        SecureValueStore.SetString("currentUser", stored);
        Assert.Null(ScolaServerManager.GetCurrentUser());
    }

    [Fact]
    public void RememberedUsersKeepTheirPlaces()
    {
        // The list starts as 1, 2, 3. Saving 2 again changes its avatar but not its place,
        // updating the unknown 4 adds nothing, and removing 1 leaves 2, 3. User 33 then takes the
        // place of 3, because "name 3" matches "Name 3" regardless of case.
        foreach (string id in new[] { "1", "2", "3" })
            ScolaServerManager.SaveUserToValueStore(Child(id));
        ScolaUser known = Child("2");
        known.SetProfile(new(a_Avatar: "Avatar.Child.4"));
        ScolaServerManager.SaveUserToValueStore(known);
        ScolaServerManager.UpdateUserInValueStore(Child("4"));
        ScolaServerManager.RemoveUserFromValueStore("1");
        // The account was lost, and made anew with the same name.
        ScolaServerManager.SaveUserToValueStore(new("33", "name 3", "", "", "", ScolaUserType.child));

        ScolaUserValueStore[] users = ScolaServerManager.GetAllLocalUsersFromValueStore();
        Assert.Equal([("2", "Avatar.Child.4"), ("33", "Avatar.Child.1")], users.Select(a_User => (a_User.id, a_User.avatarURL)));
        Assert.Equal(Clock.LocalTime, users[0].LastAccessDate, TimeSpan.FromMinutes(1));
        Assert.DoesNotContain("enciphered", SecureValueStore.GetString("users"));
    }

    [Fact]
    public void RecordsOfEarlierVersionsAreRead()
    {
        // The older keys user_id and user_name are read as well as id and userName. The bare 7 is
        // skipped, so the record with id 6 becomes users[1]. A null name turns into "", a missing
        // environment into LIVE, and the unreadable date "soon" into DateTime.MinValue.
        SecureValueStore.SetString(
            "users",
            """
            [{"user_id":"5","user_name":"Zoe","full_name":"Zoe A","avatar_url":"u","fb_uid":"f","last_access_date":"soon"}, 7, {"id":"6","userName":null}]
            """
        );
        ScolaUserValueStore[] users = ScolaServerManager.GetAllLocalUsersFromValueStore();
        Assert.Equal(
            ("5", "Zoe", "Zoe A", "u", "f"),
            (users[0].id, users[0].userName, users[0].fullName, users[0].avatarURL, users[0].facebookId)
        );
        Assert.Equal(("6", "", ScolaServerEnvironment.LIVE), (users[1].id, users[1].userName, users[1].serverEnvironment));
        Assert.Equal(DateTime.MinValue, users[0].LastAccessDate);
    }

    [Fact]
    public void OnlyParentsHaveChildren()
    {
        ScolaUser parent = new("9", "Mum", "", "", "", ScolaUserType.parent);
        // No children are set yet, so there is nothing to replace. This call and the later one for
        // child 3 match the two error lines counted at the end.
        parent.UpdateChild(Child("1"));
        parent.SetChildren([Child("1"), Child("2")]);
        ScolaUser changed = Child("2");
        parent.UpdateChild(changed);
        parent.UpdateChild(Child("3"));
        // The list holds the very object that was passed in, at the place of the child it
        // replaced.
        Assert.Same(changed, parent.children![1]);
        Assert.True(parent.ContainsChild("2"));
        Assert.False(parent.ContainsChild("3") || parent.ContainsChild(""));
        Assert.Equal(2, Lines.Count(a_Line => a_Line.StartsWith("Error")));
    }
}

public sealed class UserValidationTests
{
    /// <summary>
    /// The verdict depends on the place: '$' is taken at 0 but not at 1, and 14 is the last place
    /// that takes a letter. The text passed is empty throughout, so a_Place alone sets the limit. A
    /// refused character comes back as '\0'.
    /// </summary>
    [Theory]
    [InlineData(0, '$', true)]
    [InlineData(1, '$', false)]
    [InlineData(3, '-', false)]
    [InlineData(3, '|', true)]
    [InlineData(14, 'a', true)]
    [InlineData(15, 'a', false)]
    [InlineData(2, 'é', false)]
    public void UserNamesTakeThese(int a_Place, char a_Character, bool a_IsTaken) =>
        Assert.Equal(a_IsTaken ? a_Character : '\0', UserValidation.ValidateOnUsernameValueChanged("", a_Place, a_Character));

    /// <summary>
    /// Eight characters pass, while seven and seventeen do not. The bar serves in place of a
    /// letter, a space at either end is refused, and null gives false instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("1234567a", true)]
    [InlineData("1234567|", true)]
    [InlineData("12345678", false)]
    [InlineData("abcdefgh", false)]
    [InlineData("12345a7", false)]
    [InlineData("1234567890123456a", false)]
    [InlineData(" 1234567a", false)]
    [InlineData("1234567a ", false)]
    [InlineData("", false)]
    [InlineData(null, false)]
    public void PasswordsNeedALetterAndADigit(string? a_Password, bool a_IsGood)
    {
        Assert.Equal(a_IsGood, UserValidation.ConformsToFormat_KQEPassword_Child(a_Password));
        Assert.Equal(a_IsGood, UserValidation.ConformsToFormat_KQEPassword_Parent(a_Password));
    }
}
