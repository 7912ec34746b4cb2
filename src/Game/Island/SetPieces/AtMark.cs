namespace Pobbles.Game;

/// <summary>Moves its object to a named place of the island.</summary>
public sealed class AtMark : Component
{
    [Authored]
    string m_Mark = "";

    protected override void OnFirstFrame()
    {
        SceneObject mark = Ground.Current!.Mark(m_Mark);
        Owner.Position = mark.Position;
        Owner.Rotation = mark.Rotation;
    }
}
