/*
 * Starts account dialogues directly, fills in their forms and checks what the current user then
 * holds.
 */
namespace Pobbles.Playthrough;

/// <summary>
/// xUnit runs the classes of one collection one after another, which matters here because
/// Deployment.InitialPassword is shared by the whole process.
/// </summary>
[Collection("Engine")]
public sealed class AccountDialogueTests : Computer
{
    [Fact]
    public void A_refused_password_can_be_sent_again()
    {
        StartOnIsland();
        DialogueManager.Instance!.PlayStartingTutorialDialogue06(null);
        ReadLines();
        Type("Form_Password", "island42x");
        Press("Done");
        WaitFor(() => Shows("That did not work"));
        Assert.True(IsInDialogue);

        Deployment.InitialPassword = Password;
        try
        {
            // Nothing is typed again, so the form must have kept the password through the refusal.
            Press("Done");
            WaitFor(() => !IsInDialogue);
        }
        finally
        {
            // Reset even when the wait fails, or the value would reach later tests.
            Deployment.InitialPassword = "";
        }
        Assert.Equal(ScolaServerManager.Encrypt("island42x"), ScolaServerManager.GetCurrentUser()!.password);
    }

    [Fact]
    public void The_name_dialogue_keeps_the_typed_name()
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
