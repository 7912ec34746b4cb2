/*
 * Builds one village, fights a cheat invasion on it at difficulty 2, and then a second at
 * difficulty 100. The difficulty is static and is set before each load. The second load waits
 * until the first invasion is closed and the transition has gone, as both go through the same
 * managers.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>A practice battle of all ten towers against all kinds of monsters, and then a lost one.</summary>
sealed class Battle : GameExhibit
{
    const int PICTURES = 5;

    protected override void Run()
    {
        Battlefield.BuildVillage(12, 2, Battlefield.Creatures);
        CheatsPopup.m_Difficulty = 2;
        InvasionManager.Instance!.LoadInvasion(InvasionType.Cheat);
        Until(Battlefield.SkipToFight);
        Picture("landing");
        InvasionGameplayManager battle = InvasionGameplayManager.Instance!;
        Wait(4);
        // Stops early once there are results, so a short battle gives fewer than five fight
        // pictures.
        for (int i = 1; i <= PICTURES && battle.Results == null; i++)
        {
            Wait(3.3f);
            Picture($"fight{i}");
        }
        Until(() => battle.Results != null, 200);
        Wait(6);
        Picture("results");
        Click("CloseButton");
        Until(() => !InvasionManager.IsDoingInvasion && TransitionOverlay.Instance is { Active: false });

        CheatsPopup.m_Difficulty = 100;
        InvasionManager.Instance.LoadInvasion(InvasionType.Cheat);
        Until(Battlefield.SkipToFight);
        Until(() => InvasionGameplayManager.Instance!.Results != null, 200);
        Wait(6);
        Picture("defeat");
    }
}
