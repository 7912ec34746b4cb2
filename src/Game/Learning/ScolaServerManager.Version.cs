namespace Pobbles.Game;

public sealed partial class ScolaServerManager
{
    /// <summary>
    /// Goes on into the game once the server has told which versions there are. A copy on a desktop is never too old for it:
    /// the versions are those of the stores for phones.
    /// </summary>
    public static void checkVersionUpToDate(Action a_OnUpToDate) =>
        Ask(
            $"{aleUrl}/system/version/show", ["userName", currentUser?.id],
            a_Reply => a_Reply.Object.GetValueOrDefault("version") as ReplyObject ?? throw new UnreadableReply("Response is missing field [version]!"),
            _ => a_OnUpToDate(), null);
}
