using System.Numerics;

namespace Pobbles.Game;

public static class StoryBubble
{
    /// <summary>The yellow exclamation mark of a character who wants to talk. A tap on it counts as a tap on the entity.</summary>
    public static UIBubble? SpawnStoryBubble(this GameEntity a_Entity, Vector3 a_Offset) =>
        UIIconManager.Instance!.SpawnBubble(
            UIIconType.eExclamationMark_Yellow,
            a_Entity.Owner,
            a_Offset,
            -1,
            () => a_Entity.OnEvent_Click(null)
        );
}
