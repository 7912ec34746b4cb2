/*
 * Fills one row of a friend list; the local save's record of recently used friends decides its
 * detail text, lock and button colour, and a click passes the friend to Init's callback.
 */
namespace Pobbles.Game;

/// <summary>A friend who can be asked for a tower.</summary>
public sealed class UIInvasionFriendListItem : PlayerRow
{
    Button m_Ask;
    SceneObject m_Locked;

    /// <summary>The hint target id of a friend's button.</summary>
    public static string HintIDOf(string? a_UserName) => $"UIElement.InvasionTowerInfo.Friend.{a_UserName}";

    /// <summary>
    /// Needs the local player's save to exist; a null user name is looked up as an empty string.
    /// </summary>
    public static bool HasHelpedRecently(SingleFriendData a_Friend) =>
        ServerSaveDataManager.LocalPlayerInstance!.InvasionData.HasUsedFriendRecently(a_Friend.KQ_UserName ?? "");

    public void Init(SingleFriendData a_Friend, Action<SingleFriendData> a_Callback)
    {
        bool hasHelped = HasHelpedRecently(a_Friend);
        Owner.Name = $"Friend_{a_Friend.KQ_UserName}";
        ShowPlayer(a_Friend.KQ_UserName);
        if (hasHelped)
            ShowDetail("Has helped you recently");
        else
            ShowLevel(a_Friend.PlayerLevel);
        m_Locked.SetActive(hasHelped);
        m_Ask.Colour = hasHelped ? "Paper" : "Green";
        // Added whether or not the friend has helped, and again on each Init call.
        m_Ask.Clicked.Add(() => a_Callback(a_Friend));
        m_Ask.Get<HintTarget>()!.SetHintTargetID(HintIDOf(a_Friend.KQ_UserName));
    }
}
