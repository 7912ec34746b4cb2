namespace Pobbles.Gallery;

/// <summary>A new child's island in the running game.</summary>
sealed class OwnIsland : GameExhibit
{
    protected override void Run() { }
}
