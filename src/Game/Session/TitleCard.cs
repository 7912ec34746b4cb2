namespace Pobbles.Game;

/// <summary>The very first picture, while the main menu is still being built. It goes when the title card of the menu is in its place.</summary>
public sealed class TitleCard : Component
{
    const float UNTIL_THE_OTHER_IS_THERE = .5f;

    protected override void OnCreated()
    {
        Owner.KeepAcrossScenes = true;
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added)
    {
        if (a_Name != Constants.SCENE_PRE_MAIN_MENU)
        {
            Delay.Seconds(
                SplashScreenManager_TovrinPobbles.Instance == null || GameManager.isSwitchingUser ? 0 : UNTIL_THE_OTHER_IS_THERE,
                Owner.Destroy,
                this
            );
        }
    }
}
