/*
 * Carries one player's leaderboard values and displays them in a row, with the rank worked out by
 * the caller because it depends on the other entries.
 */
namespace Pobbles.Game;

public sealed record LikesEntry(string UserName, int Level, int Likes, bool IsLocalPlayer);

/// <summary>A row of the likes leaderboard.</summary>
public sealed class UILikeLeaderboardTab : PlayerRow
{
    Text m_RankText,
        m_LikesCountText;

    public void Initialise(LikesEntry a_Entry, int a_Rank)
    {
        ShowPlayer(a_Entry.UserName);
        ShowLevel(a_Entry.Level);
        m_RankText.Value = $"{a_Rank}";
        m_LikesCountText.Value = $"{a_Entry.Likes}";
        // Sets the player's own row apart from those of friends.
        if (a_Entry.IsLocalPlayer)
            Get<Image>()!.Colour = "Zippy";
    }
}
