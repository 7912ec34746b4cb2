using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>Screen names hold several values: the full name, then the learning-platform user name.</summary>
public static class PLXExtensionsServerCode
{
    public static string GetSplitScreenName(this UserProfile a_Profile, int a_Index) => HelperFunctions.GetSplitValue(a_Profile.screenName, a_Index);
    public static string GetSplitScreenName(this GameContentItem a_Item, int a_Index) => HelperFunctions.GetSplitValue(a_Item.creatorScreenName, a_Index);
}
