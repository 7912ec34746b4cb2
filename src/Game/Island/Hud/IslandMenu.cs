/*
 * Forwards each click to the popup or manager that handles it and keeps no state of its own. The
 * handlers dereference the target's Instance without a test, so that object must exist before its
 * button can be clicked.
 */
namespace Pobbles.Game;

/// <summary>The click handlers of the HUD's buttons and of the tiles in <see cref="UIPopup_IslandMenu"/>.</summary>
public sealed class IslandMenu : Component
{
    void OpenMenu() => UIPopup_IslandMenu.Instance!.Open();

    void OpenBuildMenu() => BuildMenuManager.Instance!.DisplayBuildMenu(BuildingCategory.Standard);

    void OpenQuests() => UIPopup_Quests.Instance!.Open();

    void OpenTomes() => UIPopup_TomeInfo.Instance!.Open();

    void OpenFriends() => SocialPopup.Instance!.Open();

    void OpenLike() => UIPopup_Like.Instance!.Open();

    void OpenInbox() => UIPopup_GameNotifications.Instance!.Open();

    void OpenAwards() => UIPopup_Awards.Instance!.Open();

    void OpenActivities() => ActivitiesPopup.Instance!.Open();

    void OpenMiniGames() => UIPopup_MiniGame.Instance!.Open();

    void OpenEras()
    {
        UIPopup_SelectAgePopup.Instance!.OpenAsVisitAge();
    }

    void OpenAccount() => UIPopup_AccountManagement.Instance!.Open();

    /// <summary>
    /// Shares its popup with OpenAccount but enters at the parent's login or link step.
    /// </summary>
    void OpenParents() => UIPopup_AccountManagement.Instance!.LogInOrLinkParent();
}
