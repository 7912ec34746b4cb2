namespace Pobbles.Game;

public sealed partial class ScolaServerManager
{
    public static void GiftsShow(ScolaUser a_User, Action<ScolaGift[]>? a_OnResponse, Action<string>? a_OnError) =>
        Ask(
            $"{aleUrl}/user/gifts/show",
            ["userName", a_User.id],
            a_Reply => a_Reply.Object.NeededArray("gifts").ReadEach(ScolaGift.FromJSONDict).ToArray(),
            a_OnResponse,
            a_OnError
        );

    /// <summary>The gift in the game stays as it is: the caller puts a claimed one in its place.</summary>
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
