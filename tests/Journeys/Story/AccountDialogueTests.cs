/*
 * Plays the tutorial dialogues that ask for a password, a parent, a grade and a name, and checks
 * both what the account holds afterwards and that the child gets the controls back. Each test
 * starts on the island, plays one dialogue, reads its lines up to the next question and then
 * answers through the form or buttons. Two of them make the server refuse or keep silent first.
 */
namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class AccountDialogueTests : Computer
{
    [Fact]
    public void ARefusedPasswordCanBeSentAgain()
    {
        StartOnIsland();
        DialogueManager.Instance!.PlayStartingTutorialDialogue06(null);
        ReadLines();
        Type("Form_Password", "island42x");
        Press("Done");
        WaitFor(() => Shows("That did not work"));
        Assert.True(IsInDialogue);

        // The first attempt fails because the account's password is not the one named here. With
        // it set, pressing Done again is enough, as the typed password is still in the form. The
        // finally clause sets the static value again even if the wait fails.
        Deployment.InitialPassword = Password;
        try
        {
            Press("Done");
            WaitFor(() => !IsInDialogue);
        }
        finally
        {
            Deployment.InitialPassword = "";
        }
        Assert.Equal(ScolaServerManager.Encrypt("island42x"), ScolaServerManager.GetCurrentUser()!.password);
    }

    [Fact]
    public void TheParentLinkDialogueLeadsToTheParentLogin()
    {
        StartOnIsland();
        DialogueManager.Instance!.PlayStartingTutorialDialogue08(null);
        ReadLines();
        foreach (string button in new[] { "MainMenuButton", "AccountButton", "ParentLoginButton" })
        {
            WaitFor(() => HintTarget.ActiveHintTarget?.HintTargetID == "UIElement." + button);
            FollowPointer();
        }

        // The one-second limit shows that the dialogue ends right after the last pointer, without
        // another line to read.
        WaitFor(() => !IsInDialogue, 1);
        Assert.Null(Interface.ControlFilter);
    }

    [Fact]
    public void TheGradeDialogueCanBeLeftWhenTheServerIsSilent()
    {
        StartOnIsland();
        Servers.Http.Faults.Set("changegrade", new() { Delay = TimeSpan.FromMinutes(10) });
        DialogueManager.Instance!.PlayStartingTutorialDialogue07(null);
        foreach (string answer in new[] { "Grade 3", "Yes" })
        {
            ReadLines();
            Press(answer);
            FrameLoop.Run(.5f);
        }
        // The answer would take ten minutes, so the dialogue has to give up by itself and offer a
        // way on.
        HurryUntil(() => Shows("could not be saved"));
        Press("Not now");
        ReadLines();

        WaitFor(() => !IsInDialogue && InputWorks);
    }

    [Fact]
    public void AGradeThatAParentHasChosenIsOnlyConfirmed()
    {
        StartOnIsland();
        ScolaUser child = ScolaServerManager.GetCurrentUser()!;
        child.SetParentScolaUser(new("parent", "Parent", "", "", "", ScolaUserType.parent));
        // With a parent set, the grade is already decided: the dialogue offers grade 4 for a Yes
        // and no other grade.
        child.SetGradeID("4");
        DialogueManager.Instance!.PlayStartingTutorialDialogue07(null);
        ReadLines();
        Assert.True(Shows("Grade 4") && !Shows("Grade 3"));
        Press("Yes");
        ReadLines();

        WaitFor(() => !IsInDialogue && InputWorks);
        Assert.Equal("4", child.profile!.gradeID);
    }

    [Fact]
    public void TheNameDialogueKeepsTheTypedName()
    {
        StartOnIsland();
        DialogueManager.Instance!.PlayDialogue(nameof(Dialogue_StoneAge_Pregame), null);
        ReadLines();
        Type("Form_UserName", "Maya7");
        Press("Done");
        ReadLines();

        WaitFor(() => IsOnIsland);
        Assert.Equal("Maya7", ScolaServerManager.GetCurrentUser()!.inputUsername);
    }
}
