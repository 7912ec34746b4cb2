/*
 * Photographs the inbox's two lists, empty and full, and then single messages opened from them.
 * Notifications from friends are queued directly on the popup, while messages come as a prepared
 * server reply, which ShowMessages sets before it opens their tab. Run clicks its way in through
 * the menu, so its steps depend on the screen the step before has left.
 */
using System.Text.Json;
using Pobbles.Game;
using Pobbles.GameNet;

namespace Pobbles.Gallery;

/// <summary>Both lists of the inbox: empty, and with fifty rows.</summary>
sealed class Inbox : SocialExhibit
{
    /// <summary>
    /// Mixes paragraphs, bold, italic and coloured text with a link and loose text after it, so one
    /// message exercises all of these.
    /// </summary>
    const string BODY =
        "<p>Come to the <strong>beach party</strong>, and bring <span style=\"color:#CF3540\">all your Pobbles</span>! "
        + "There will be <em>plenty</em> to eat, and games for everyone who comes.</p>"
        + "<a href=\"https://example.org\">Read more about it</a>See you there!";

    static readonly string[] s_Types = ["event", "notice", "promo", "social", "tips"];

    protected override void Run()
    {
        UIPopup_GameNotifications popup = UIPopup_GameNotifications.Instance!;
        Click("Menu");
        PictureWhenLoaded("menu");
        Click("Inbox");
        PictureWhenLoaded("welcome");
        Click("From friends");
        PictureWhenLoaded("no-notifications");
        for (int i = 0; i < 50; i++)
        {
            // Even rows are requests from a stranger and odd rows are answers from the default
            // friend, so both kinds alternate down the list.
            bool isRequest = i % 2 == 0;
            popup.NotificationsList_QueueNotification(
                new GameDetail { gameId = $"{i}" },
                isRequest ? "stranger" : Constants.FRIENDS_LIST_DEFAULT_FRIEND_ID,
                isRequest ? "My Pobbles need your help to build a School!" : "I've sent someone to help you build the School!",
                (_, _) => { },
                isRequest,
                "Your Friend"
            );
            if (i == 0)
                PictureWhenLoaded("one-notification");
        }
        PictureWhenLoaded("notifications");

        ShowMessages(0);
        PictureWhenLoaded("no-messages");
        ShowMessages(50);
        PictureWhenLoaded("messages");
        Click("Header");
        PictureWhenLoaded("message");

        // The picture comes from the viewer's own server. The slash at the end of its address is
        // trimmed because the path brings its own.
        string picture = $"{Viewer.Current.Servers.Http.Address.ToString().TrimEnd('/')}/tornop/app_parentads/page_1.png";
        ShowMessages(1, $"Look at this:<br>a picture!<img src='{picture}' style='width:400px; height:220px'>Nice, isn't it?");
        Click("Header");
        PictureWhenLoaded("picture");
    }

    /// <summary>
    /// Answers the message request with the given number of messages, all with the same body; zero
    /// gives an empty list.
    /// </summary>
    static void ShowMessages(int a_Count, string a_Body = BODY)
    {
        // The property names become the keys of the JSON, so renaming one changes the reply. Types
        // repeat after five, so message 5 is an "event" again, and the flag is a string that
        // alternates.
        IEnumerable<object> messages = Enumerable
            .Range(0, a_Count)
            .Select(i => new
            {
                _id = $"{i}",
                title = $"Message {i}",
                content = a_Body,
                type = s_Types[i % s_Types.Length],
                flag = i % 2 == 0 ? "true" : "false",
                createDate = "2026-05-04T10:00:00.000Z",
            });
        string reply = JsonSerializer.Serialize(new { notification = messages });
        // The reply has to be in place before the click, so that a request made on opening the tab
        // receives it.
        Viewer.Current.Servers.Http.Faults.Set("/user/message/show", new() { Reply = reply });
        Click("News and tips");
    }
}
