using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>Extension methods for game-server records.</summary>
public static class PLXExtensionsServerCode
{
    const int DRAFTS_PER_VERSION = 1000;

    /// <summary>Combines the published and draft versions into one number that can be compared.</summary>
    public static int CompleteBinaryVersion(this GameContentItem a_Item) =>
        a_Item.binaryVersion * DRAFTS_PER_VERSION + a_Item.draftBinaryVersion;

    public static long GetUpvotes(this GameContentItem a_Item) => (long)(a_Item.rating * a_Item.votes);

    // Screen names hold several values: the full name, then the learning-platform user name.
    public static string GetSplitScreenName(this UserProfile a_Profile, int a_Index) =>
        HelperFunctions.GetSplitValue(a_Profile.screenName, a_Index);

    public static string GetSplitScreenName(this GameContentItem a_Item, int a_Index) =>
        HelperFunctions.GetSplitValue(a_Item.creatorScreenName, a_Index);

    public static void SetSplitScreenName(this UserProfile a_Profile, string a_Value, int a_Index) =>
        a_Profile.screenName = WithSplitValue(a_Profile.screenName, a_Value, a_Index);

    public static void SetSplitScreenName(this GameContentItem a_Item, string a_Value, int a_Index) =>
        a_Item.creatorScreenName = WithSplitValue(a_Item.creatorScreenName, a_Value, a_Index);

    static string WithSplitValue(string a_Name, string a_Value, int a_Index) =>
        HelperFunctions.SetSplitValue(ref a_Name, a_Value, a_Index);
}
