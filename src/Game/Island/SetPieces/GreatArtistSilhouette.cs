namespace Pobbles.Game;

/// <summary>A statue of an artist. It is a silhouette if the great artist is below a level when the scene starts.</summary>
public sealed class GreatArtistSilhouette : Component
{
    const float MARBLE_TINT = .7f;
    static readonly Colour s_Marble = new(240, 232, 218);

    [Authored]
    int m_RequiredLevel = 1;

    Model m_Figure;

    // The roster spawns its creatures during the first frame.
    protected override void OnFirstFrame() => Delay.Frames(1, Unveil, this);

    void Unveil()
    {
        m_Figure.Owner.GetOrAdd<Animator>().Speed = 0;
        if (GameEntity_GreatArtistDummy.GreatArtist?.FlimboUpgradable.CurrentLevel >= m_RequiredLevel)
            m_Figure.Tint(s_Marble, MARBLE_TINT);
        else
            m_Figure.Shade = Shade.Silhouette;
    }
}
