namespace Pobbles.Game;

/// <summary>The values of one round of the shooting gallery. Times are in seconds.</summary>
public readonly record struct RoundVals(
    int numTargetsToHit,
    int maxAmmo,
    float minPopupTime,
    float maxPopupTime,
    float minActiveTime,
    float maxActiveTime,
    int maxTargetsActive
);

public sealed class ShootingGalleryResults : MiniGameData
{
    public int round = 1,
        totalTargetsHit,
        totalShotsFired;

    /// <summary>From 0 to 1.</summary>
    public float accuracy => totalShotsFired == 0 ? 0 : Math.Clamp((float)totalTargetsHit / totalShotsFired, 0, 1);
}
