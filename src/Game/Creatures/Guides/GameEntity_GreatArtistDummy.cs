using System.Numerics;

namespace Pobbles.Game;

/// <summary>A further artist who walks the island. He has no record of his own: a tap is answered for the great artist.</summary>
public sealed class GameEntity_GreatArtistDummy : GameEntity_FlimboBase
{
    public const string GREAT_ARTIST_ID = "RenaissanceAge.Flimbo.GreatArtist:1";
    const float BUBBLE_HEIGHT = 2.6f;

    ProgressionPointManager? m_Gates;

    /// <summary>Null until the great artist has come to the island.</summary>
    public static GameEntity_Flimbo? GreatArtist => FlimboManager.Instance!.GetFlimbo(GREAT_ARTIST_ID);

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        m_Gates = ProgressionPointManager.Instance!;
        m_Gates.OnProgressionPointCompletedE += OnProgressionPointCompletedE;
        CheckForDisplayBubbleIcons();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Gates?.OnProgressionPointCompletedE -= OnProgressionPointCompletedE;
    }

    public override void CheckForDisplayBubbleIcons() =>
        AlertBubble = EraFinale.DueStep(Era.RenaissanceAge) != null ? this.SpawnStoryBubble(Vector3.UnitY * BUBBLE_HEIGHT) : null;

    protected override void OnClicked(Component? a_Source)
    {
        if (EraFinale.DueStep(Era.RenaissanceAge) is { } step)
            step();
        else if (ServerSaveDataManager.IsInLocalPlayerInstance)
            UIPopup_FlimboInfo.Instance!.Open(GreatArtist);
    }

    void OnProgressionPointCompletedE(EProgressionPoint a_Point) => CheckForDisplayBubbleIcons();
}
