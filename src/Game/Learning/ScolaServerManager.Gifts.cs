/*
 * Fetches a user's gifts and reports to the server whether a gift has been claimed, both on the
 * REST service.
 */
namespace Pobbles.Game;

public sealed partial class ScolaServerManager
{
    /// <summary>
    /// The reply must be an object with a "gifts" list, whose entries FromJSONDict converts one by
    /// one. The gifts go only to the callback and are not stored on a_User here.
    /// </summary>
    public static void GiftsShow(ScolaUser a_User, Action<ScolaGift[]>? a_OnResponse, Action<string>? a_OnError) =>
        PostAndParse(
            $"{aleUrl}/user/gifts/show",
            ["userName", a_User.id],
            a_Reply => a_Reply.Object.NeededArray("gifts").ReadEach(ScolaGift.FromJSONDict).ToArray(),
            a_OnResponse,
            a_OnError
        );

    /// <summary>Updates the gift on the server only. The caller updates the local copy.</summary>
    public static void GiftsClaim(
        ScolaUser a_User,
        string a_GiftID,
        bool a_IsClaimed,
        Action? a_OnResponse = null,
        Action<string>? a_OnError = null
    ) =>
        postTo(
            $"{aleUrl}/user/gifts/{a_User.id}",
            ["_id", a_GiftID, "status", ScolaUserSettings.TextOf(a_IsClaimed)],
            _ => a_OnResponse?.Invoke(),
            a_OnError
        );
}
