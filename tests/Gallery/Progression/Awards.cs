using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The badges, the boards, and a prize from the claim to the creature on the island.</summary>
sealed class Awards : GameExhibit
{
    protected override void Run()
    {
        BadgesManager badges = BadgesManager.LocalPlayerInstance!;
        badges.AddProgressForBadge(BadgesManager.BADGE_ID_QUIZ_COMPLETE, 42);
        badges.AddProgressForBadge(BadgesManager.BADGE_ID_CONSECUTIVE_DAILY_LOGIN, 3);
        badges.AddProgressForBadge(BadgesManager.BADGE_ID_HELP_FRIENDS, 2);
        OpenAwards();
        Picture("badges");
        Click("Defence");
        Wait(2);
        Picture("defence");
        Click("Glimra");
        Click("Information");
        Picture("information");
        Click("PanelClose");

        GlimraRewardsManager.Instance!.awardGlimraRewardsCheat(GlimraRewardsManager.MONTH);
        OpenAwards();
        Picture("prize");
        Click("Claim prize!");
        Wait(1);
        Picture("choose");
        Click("Ravad");
        Wait(2);

        UIPopup_SelectFurries.Instance!.OpenClaimKQCredits(null);
        Wait(1.5f);
        Picture("credits");
        Click("Thanks");
        Wait(3);
        Picture("island");
        Click(Scenes.FindAll<AIManager_Ravad>().First().Owner.Position + Vector3.UnitY);
        Wait();
        Picture("boost");
    }

    static void OpenAwards()
    {
        Click("Menu");
        Click("Awards");
        Wait(2);
    }
}
