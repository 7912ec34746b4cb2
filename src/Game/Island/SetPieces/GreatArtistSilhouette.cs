using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// A statue of an artist, which tells its name when it is tapped. It is a silhouette if the great artist is below a level when the
/// scene starts.
/// </summary>
public sealed class GreatArtistSilhouette : GameEntity
{
    const float MARBLE_TINT = .7f;
    const float TIP_HEIGHT = 3.5f;
    static readonly Colour s_Marble = new(240, 232, 218);

    [Authored]
    int m_RequiredLevel = 1;

    Model m_Figure;

    public override void OnEvent_Click(Component? a_Source)
    {
        base.OnEvent_Click(a_Source);
        m_Figure.Get<SpringIn>()!.Restart();
        AudioManager.Instance?.PlayWorldSound(ESFX.Flimbo_Idle, true, DialogueHelper.Character(m_Figure.Name).Voice);
        string text = m_Figure.Shade == Shade.Silhouette ? "Who can that be?" : $"{m_Figure.Name}!";
        Interface.ShowTip(text, Camera.Main!.WorldToScreen(Owner.Position + Vector3.UnitY * TIP_HEIGHT).AsVector2());
    }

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
