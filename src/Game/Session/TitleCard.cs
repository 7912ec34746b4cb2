namespace Pobbles.Game;

/// <summary>
/// The first picture, shown while the main menu loads. Destroys itself once the menu's own title card is visible.
/// </summary>
public sealed class TitleCard : Component
{
    const float OVERLAP_SECONDS = .5f;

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
            bool hasSplashScreens = SplashScreenManager_TovrinPobbles.Instance != null && !GameManager.isSwitchingUser;
            Delay.Seconds(hasSplashScreens ? OVERLAP_SECONDS : 0, Owner.Destroy, this);
        }
    }
}
