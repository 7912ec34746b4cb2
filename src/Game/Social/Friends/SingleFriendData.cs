using System.Globalization;
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>One friend: the game-server profile, and the item and bytes of the friend's save.</summary>
public sealed class SingleFriendData(string a_UserID)
{
    public enum SortMethod : byte
    {
        UserName,
        TotalLikesCount,
        Default = UserName,
    }

    /// <summary>The masked user id.</summary>
    public string UserID { get; } = a_UserID;
    public UserProfile? UserProfile { get; set; }
    public GameContentItem? GameContentItem { get; set; }

    /// <summary>Empty if the download failed.</summary>
    public byte[]? GameContentBytes { get; set; }

    public bool IsDefaultFriend => UserID == Constants.FRIENDS_LIST_DEFAULT_FRIEND_ID;
    public string? KQ_FullName => UserProfile?.GetSplitScreenName(0);

    /// <summary>The learning-platform user name, or the full name between "!!" if the profile has none.</summary>
    public string? KQ_UserName
    {
        get
        {
            string? name = UserProfile?.GetSplitScreenName(1);
            return name == "" ? $"!!{KQ_FullName}!!" : name;
        }
    }

    public string? GameContentID => GameContentItem?.gameContentId ?? Extension(Constants.SERVER_USER_EXTENSION_GAME_SAVE);

    public int PlayerLevel
    {
        get
        {
            if (
                int.TryParse(Extension(Constants.SERVER_USER_EXTENSION_PLAYER_LEVEL), CultureInfo.InvariantCulture, out int level)
            )
            {
                return level;
            }
            return GameContentBytes == null ? 0 : 1;
        }
    }

    public int TotalLikesCount => (int)(GameContentItem?.votes ?? 0);

    string? Extension(string a_Name) =>
        GameManager.GetUserProfileExtension(UserProfile, Constants.SERVER_USER_EXTENSION_TYPE, a_Name)?.metadata;

    /// <summary>Returns a sorted copy: the most liked first, or the default friend first and the others by name.</summary>
    public static List<SingleFriendData> Sort(IEnumerable<SingleFriendData> a_Friends, SortMethod a_Method)
    {
        if (a_Method == SortMethod.TotalLikesCount)
            return [.. a_Friends.OrderByDescending(a_Friend => a_Friend.TotalLikesCount)];
        return
        [
            .. a_Friends
                .OrderByDescending(a_Friend => a_Friend.IsDefaultFriend)
                .ThenBy(a_Friend => a_Friend.KQ_UserName, StringComparer.CurrentCultureIgnoreCase),
        ];
    }
}
