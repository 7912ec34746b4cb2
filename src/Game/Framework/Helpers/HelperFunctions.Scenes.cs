/*
 * Answers which kind of scene is loaded and which scene belongs to an era or minigame. The checks
 * rely on scene names, while the lookups map enum values to constants and share NoScene for values
 * without an entry.
 */
namespace Pobbles.Game;

public static partial class HelperFunctions
{
    public static string GameVersion => "Version " + plxBuildInfo.BundleVersion;

    /// <summary>
    /// Case-sensitive prefix test: a new age scene counts only if its name starts with scAge.
    /// </summary>
    public static bool IsInAgeScene() => PLXApplication.loadedLevelName.StartsWith("scAge", StringComparison.Ordinal);

    public static bool IsInMiniGameScene() => PLXApplication.loadedLevelName.StartsWith("scMiniGame", StringComparison.Ordinal);

    public static bool IsInMainMenuScene() => PLXApplication.loadedLevelName == Constants.SCENE_MAIN_MENU;

    /// <summary>Empty if the era has no scene. Note that scene numbers do not follow the order of the eras.</summary>
    public static string GetSceneNameForEra(Era a_Era) =>
        a_Era switch
        {
            Era.StoneAge => Constants.SCENE_AGE01_STONE_AGE,
            Era.BronzeAge => Constants.SCENE_AGE02_BRONZE_AGE,
            Era.RenaissanceAge => Constants.SCENE_AGE04_RENAISSANCE_AGE,
            Era.DynastyAge => Constants.SCENE_AGE03_DYNASTY_AGE,
            _ => NoScene("era", a_Era),
        };

    /// <summary>Empty for a value that has no scene.</summary>
    public static string GetSceneNameForMiniGame(MiniGameType a_Type) =>
        a_Type switch
        {
            MiniGameType.MG01_WhackAFlimbo => Constants.SCENE_MINIGAME01_WHACKAFLIMBO,
            MiniGameType.MG02_EndlessRunner => Constants.SCENE_MINIGAME02_ENDLESSRUNNER,
            MiniGameType.MG03_ShootingGallery => Constants.SCENE_MINIGAME03_SHOOTINGGALLERY,
            MiniGameType.MG04_FallingStatues => Constants.SCENE_MINIGAME04_FALLINGSTATUES,
            _ => NoScene("minigame", a_Type),
        };

    /// <summary>
    /// Logs the value and returns an empty string instead of throwing, so callers must check for an
    /// empty name before loading a scene. The Enum parameter lets both lookups use it.
    /// </summary>
    static string NoScene(string a_Kind, Enum a_Value)
    {
        Log.Error($"Cannot get scene name for {a_Kind}: {a_Value}");
        return "";
    }
}
