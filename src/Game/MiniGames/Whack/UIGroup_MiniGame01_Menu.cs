/*
 * Adds the number of whacked creatures to the base menu's end score, and needs results of type
 * WhackAFlimboGameData.
 */
namespace Pobbles.Game;

/// <summary>The menu of whack-a-creature.</summary>
public sealed class UIGroup_MiniGame01_Menu : UIPopup_MiniGameMenuBase
{
    Text m_EndGameScore_FlimbosWhackedValue;

    protected override void ViewEndGameScore(MiniGameData a_Results)
    {
        base.ViewEndGameScore(a_Results);
        m_EndGameScore_FlimbosWhackedValue.Value = $"{((WhackAFlimboGameData)a_Results).m_FlimbosWhacked}";
    }
}
