/*
 * Plays the tutorial as a loop that lasts until its second part is saved as completed. Each round
 * waits for speech, a pointer or the battle's results, takes a numbered picture, and then answers:
 * it closes the results or follows the pointer, and clicks through any lines.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The invasion tutorial and its battle, with a picture of each pointer and of the first of each run of lines.</summary>
sealed class InvasionTutorial : GameExhibit
{
    static ProgressionPointData SavedPoints => ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData;

    protected override bool PlaysStory => true;
    static bool IsSpeaking => DialogueManager.Instance is { SayBox.IsShowing: true };
    static bool IsBattleOver => InvasionManager.IsDoingInvasion && InvasionGameplayManager.Instance?.Results != null;

    protected override void PrepareSave()
    {
        base.PrepareSave();
        foreach (EProgressionPoint point in Enum.GetValues<EProgressionPoint>())
        {
            // Completes each point without Invasion in its name, so that no other part of the
            // story starts in between.
            if (!$"{point}".Contains("Invasion"))
                SavedPoints.SetProgressionPointAsCompleted(point);
        }
    }

    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(3);
        ExplorationManager.Instance!.ExploreData.m_LastExplorerName = "Braver";
        InvasionManager.UnlockInvasionForCurrentAge();
        for (int count = 1; !SavedPoints.IsProgressionPointCompleted(EProgressionPoint.Invasion_TutorialPart2); count++)
        {
            Until(() => IsSpeaking || HintTarget.ActiveHintTarget != null || IsBattleOver, 200);
            Wait(IsBattleOver ? 6 : 2.5f);
            Picture($"{count:00}");
            if (IsBattleOver)
                Click("CloseButton");
            else if (!IsSpeaking)
                FollowPointer();
            // Clicks away the whole run of lines, which is why only its first line gets a picture.
            while (IsSpeaking)
                Click("Advance");
        }
        Wait(2);
        Picture("end");
    }

    static void FollowPointer()
    {
        HintTarget target = HintTarget.ActiveHintTarget!;
        Press(target.HintPointer!.TargetPixel);
        // A pointer at a building tab asks for a drag, so the press moves onto the island before
        // it is released; other targets are simply tapped.
        if (target.Owner.Above<UIBuildingTab>() != null)
            MoveTo(Camera.Screen * new Vector2(.5f, .6f));
        Release();
    }
}
