using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The third day's reward, before and after it is claimed.</summary>
sealed class DailyReward : GameExhibit
{
    protected override Era StartEra => Era.BronzeAge;

    protected override void Run()
    {
        Give(100);
        DailyRewardPopup.Instance!.Open(2);
        Wait();
        Picture("open");
        Click("Claim");
        Wait(2);
        Picture("claimed");
    }
}
