using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The quests popup with a reward waiting, and where "Show me!" leads.</summary>
sealed class Quests : GameExhibit
{
    protected override void Run()
    {
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.FlimboLevelUp.StoneAge.2", true);
        Wait();
        Click("Quests");
        Wait();
        Picture("open");
        Click("Claim Reward!");
        Wait();
        Picture("claimed");
        Click("Show me!");
        Wait(2);
        Picture("shown");
    }
}
