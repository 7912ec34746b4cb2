/*
 * Tests the form on which a child makes an account: what it says about the name and the password,
 * when Play can be pressed, and what happens if the server is slow, fails or refuses. Each test
 * calls Open and then types, relying on the form to focus the name field first and on Tab or Enter
 * to move on. Complaints are read from the fields, and advice from the spoken text. Faults set on
 * the learning server apply once, so a later request is answered normally.
 */
namespace Pobbles.Game.Tests;

public sealed class NewUserTests(LearningServer a_Server) : EntranceTest(a_Server)
{
    static void Open()
    {
        Show<UIPopup_NewUser>().Open();
        Settle();
    }

    /// <summary>
    /// An empty field draws no complaint, so each row shows one fault by itself. In the last row
    /// the name is fine, and the password is refused because it equals the name.
    /// </summary>
    [Theory]
    [InlineData("Zoe", "5 to 15 letters, please", "", null)]
    [InlineData("", null, "secret", "2 more letters, please")]
    [InlineData("", null, "secretsecret", "Add a number, please")]
    [InlineData("", null, "12345678", "Add a letter, please")]
    [InlineData("ZoeZebra1", null, "ZoeZebra1", "Others could guess this one. Think of another!")]
    public void WhatIsWrongStandsBesideTheField(
        string a_Name,
        string? a_NameIsWrong,
        string a_Password,
        string? a_PasswordIsWrong
    )
    {
        Open();
        Type(a_Name);
        Strike(Key.Tab);
        Type(a_Password);
        Strike(Key.Tab);
        Assert.Equal((a_NameIsWrong, a_PasswordIsWrong), (Field("Form_UserName").Wrong, Field("Form_Password").Wrong));
        Assert.False(CanPress("Play"));
    }

    [Fact]
    public void ALetterThatANameCannotHaveIsExplainedUntilTheNameIsDone()
    {
        Open();
        // The first letter is dropped and the other five are kept. The remark outlasts them and
        // goes at Tab, since "lodie" is just long enough for a name.
        Type("Élodie");
        Assert.Equal(("lodie", "Only A to Z and numbers, please"), (Field("Form_UserName").Text, Field("Form_UserName").Wrong));
        Strike(Key.Tab);
        Assert.Null(Field("Form_UserName").Wrong);
    }

    [Fact]
    public void ANewChildGivesANameAndAPasswordAndIsSignedIn()
    {
        string taken = KnownChild(),
            name = NewName();
        Open();
        Type(taken);
        Strike(Key.Enter);
        Assert.Equal("Somebody has this name already. Try another one!", Field("Form_UserName").Wrong);
        Assert.Contains($"How about {taken}", Text("Speech"));
        Interface.Focus = Field("Form_UserName").Field;
        // The offer is the last word of the speech without its question mark: "How about Zoe12?"
        // gives "Zoe12". The field is emptied before typing, because typed letters are added to
        // what it holds.
        string offered = Text("Speech").Split(' ')[^1].TrimEnd('?');
        Field("Form_UserName").Text = "";
        Type(offered);
        Assert.Equal("Yes, like that!", Text("Speech"));
        Field("Form_UserName").Text = "";
        Type(name);
        Strike(Key.Enter);
        Assert.Equal(Verdict.Right, Field("Form_UserName").Verdict);
        Type("secret99");
        Strike(Key.Enter);
        Assert.Equal(("", name), (Message, MainMenuManager.LastUserLoginObjectUserName));
        Assert.False(UIPopup_NewUser.Instance!.Active || MainMenuManager.IsLoginInProgress);
        Assert.IsType<ScolaUser>(Login(name, Password));
    }

    [Fact]
    public void NothingIsAskedForAgainWhenTheNameIsGivenAfterThePassword()
    {
        Open();
        // Leaves the name empty and moves on to the password, so that the fields are filled in
        // reverse order.
        Strike(Key.Tab);
        Type("secret99");
        Interface.Focus = Field("Form_UserName").Field;
        Type(NewName());
        Strike(Key.Tab);
        Assert.Empty(Scenes.FindAll<Tip>());
        Assert.EndsWith("Let's play!", Text("Speech"));
        Assert.True(CanPress("Play"));
    }

    [Theory]
    [InlineData("secret99", true, true)]
    [InlineData("secret99", false, true)]
    [InlineData("secret", true, false)]
    public void PlayNeedsNoSecondClickWhenTheNameIsGivenLast(string a_Password, bool a_WithPointer, bool a_IsSignedIn)
    {
        string name = NewName();
        Open();
        Strike(Key.Tab);
        Type(a_Password);
        Interface.Focus = Field("Form_UserName").Field;
        Type(name);
        // The check of the name takes 200 milliseconds, so Play or Enter comes before its result.
        // The form must keep that wish and carry it out when the reply arrives, unless the
        // password is too short, as "secret" is.
        Server.Faults.Set("pcheckusername", new() { Delay = TimeSpan.FromMilliseconds(200), Times = 1 });
        if (a_WithPointer)
            Tap("Play");
        else
            Strike(Key.Enter);
        Settle();
        Assert.Empty(Scenes.FindAll<Tip>());
        Assert.Equal(a_IsSignedIn, MainMenuManager.LastUserLoginObjectUserName == name);
        Assert.Equal(!a_IsSignedIn, UIPopup_NewUser.Instance!.Active);
    }

    [Fact]
    public void TheFirstEmptyFieldIsChosenEachTimeTheFormComes()
    {
        Open();
        // The form is closed and opened again because the focus must be set each time it comes,
        // not just the first.
        UIPopup_NewUser.Instance!.Close();
        Settle();
        UIPopup_NewUser.Instance.Open();
        Settle();
        Assert.Same(Field("Form_UserName").Field, Interface.Focus);
    }

    [Fact]
    public void AServerThatCannotBeAskedLocksNothing()
    {
        Open();
        Server.Faults.Set("pcheckusername", new() { HttpStatus = 500, Times = 1 });
        Type("ZoeZebra2");
        Strike(Key.Tab);
        Assert.True(Field("Form_UserName").Field.Interactable);
        Assert.NotNull(Field("Form_UserName").Wrong);
        // After the failed check the field can still be used, and Enter asks the server again,
        // which now answers.
        Field("Form_UserName").Field.Click();
        Strike(Key.Enter);
        Assert.Equal(Verdict.Right, Field("Form_UserName").Verdict);
    }

    [Fact]
    public void ARefusedRegistrationLeadsBackToTheFormAsItWas()
    {
        Open();
        Type(NewName());
        Strike(Key.Enter);
        Type("secret99");
        // The server answers, but with an error in its reply. The form must come back with its
        // contents, so that the child can try again at once.
        Reply("registration", """{"error":{"code":"500","description":"The sea is too rough."}}""");
        Strike(Key.Enter);
        Assert.Equal("Authentication Failure", Message);
        Tap("Okay");
        Assert.True(UIPopup_NewUser.Instance!.Active);
        Assert.Equal("secret99", Field("Form_Password").Text);
        Assert.True(CanPress("Play"));
    }
}
