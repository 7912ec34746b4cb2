namespace Pobbles.Playthrough;

// Eras and the game events of their stories.
public abstract partial class Computer
{
    /// <summary>Unlocks an era and goes to its island.</summary>
    protected void GoToEra(Era a_Era)
    {
        if (SceneEraHelper.CurrentEra == a_Era)
            return;
        PlayerProgressManager.LocalPlayerInstance!.UnlockAge(a_Era);
        Assert.True(GameManager.Instance!.LoadIntoEraScene(a_Era));
        Until(() => SceneEraHelper.CurrentEra == a_Era && IsOnIsland);
    }

    protected static int TimesRecorded(string a_EventID) =>
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(a_EventID, out int count) ? count : 0;
}
