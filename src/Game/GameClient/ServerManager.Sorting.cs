/*
 * Turns sort choices into the text codes used in content queries and into comparisons for sorting
 * content lists on the client. GetSortFunction picks a comparison between two real items and wraps
 * it in one that deals with nulls, so the inner comparisons can rely on both items being present.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// Orders that GetSortFunction can build. LevelName has no case of its own there: it takes the
/// default branch, as would an undefined value.
/// </summary>
public enum GameContentSortOptions
{
    LevelName,
    PublicPrivate,
    Version,
    CreatedDate,
    UpdatedDate,
}

public sealed partial class ServerManager
{
    /// <summary>
    /// Added to the version of a public item so that it ranks above private ones: public version 3
    /// gives 1003 and private version 7 gives 7. This relies on versions of at most 1000. An item
    /// with version 0 gets no bonus even if public.
    /// </summary>
    const int PUBLISHED = 1000;

    /// <summary>The one-letter code of a sort field, for servers that take it as text.</summary>
    public static string GetSortOrderWorkAroundString(ContentListReq.SortField a_Field) =>
        a_Field switch
        {
            ContentListReq.SortField.RATING => "R",
            ContentListReq.SortField.VOTES => "V",
            ContentListReq.SortField.DOWNLOADS => "D",
            ContentListReq.SortField.PLAY_COUNT => "P",
            ContentListReq.SortField.CREATED_DATE => "C",
            _ => "U",
        };

    /// <summary>
    /// Anything but ASCENDING gives "D". The same letter means DOWNLOADS as a sort field, so the
    /// two codes must not be swapped.
    /// </summary>
    public static string GetSortSequenceWorkAroundString(ContentListReq.SortSequence a_Sequence) =>
        a_Sequence == ContentListReq.SortSequence.ASCENDING ? "A" : "D";

    /// <summary>Sorts names ascending and everything else highest or newest first. Null items come first.</summary>
    public static Comparison<GameContentItem?> GetSortFunction(GameContentSortOptions a_Order)
    {
        Comparison<GameContentItem> compare = a_Order switch
        {
            GameContentSortOptions.PublicPrivate => Descending(a_Item =>
                a_Item.binaryVersion + (a_Item is { binaryVersion: > 0, visibility: Visibility.PUBLIC } ? PUBLISHED : 0)
            ),
            GameContentSortOptions.Version => Descending(a_Item => a_Item.CompleteBinaryVersion()),
            GameContentSortOptions.CreatedDate => Descending(a_Item =>
                HelperFunctions.GetProperDateTimeFromServerString(a_Item.createdDate)
            ),
            GameContentSortOptions.UpdatedDate => Descending(a_Item =>
                HelperFunctions.GetProperDateTimeFromServerString(a_Item.lastUpdate)
            ),
            _ => (a_Left, a_Right) => string.Compare(a_Left.title, a_Right.title, StringComparison.InvariantCulture),
        };
        // With a null on either side the result is the difference of two flags: null against an
        // item gives 0 - 1 = -1, the reverse gives 1, and two nulls give 0.
        return (a_Left, a_Right) =>
            a_Left != null && a_Right != null ? compare(a_Left, a_Right) : (a_Left == null ? 0 : 1) - (a_Right == null ? 0 : 1);

        // Reverses the order by comparing the right key with the left one: keys 5 and 2 give
        // 2.CompareTo(5), which is negative, so 5 comes first. Keys are computed anew at each
        // comparison.
        static Comparison<GameContentItem> Descending<T>(Func<GameContentItem, T> a_Key)
            where T : IComparable<T> => (a_Left, a_Right) => a_Key(a_Right).CompareTo(a_Key(a_Left));
    }
}
