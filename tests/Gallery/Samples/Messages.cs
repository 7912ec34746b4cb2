/*
 * Shows the generic popup in its different forms, along with overlays, a banner, a video and a web
 * panel. The keys of s_Forms are the exhibit names, and Open passes the existing popup instance to
 * the chosen action. Actions that show something else ignore that argument and use their own
 * screen. Picture draws a sample image wherever a form needs one.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The generic popup in all its forms, and the full-screen overlays.</summary>
sealed class Messages : Exhibit
{
    /// <summary>
    /// Four paragraphs and, in the form that uses it, two long button texts, to show how the popup
    /// copes with more content than usual.
    /// </summary>
    const string LONG =
        "Your island is kept on this computer and, when you are online, on the game's server as well. If both have changed, you choose which one goes on.\n\nThe island of this computer has 14 buildings, 9 Pobbles and 1,240 pebbles. It was saved today at five past four.\n\nThe island of the server has 11 buildings, 8 Pobbles and 2,015 pebbles. It was saved yesterday evening, on another computer.\n\nWhat you do not choose is lost, so ask a grown-up if you are not sure which one is right.";

    static readonly Dictionary<string, Action<UIPopup_GenericPopup>> s_Forms = new()
    {
        ["Message.OneButton"] = p => p.Show1ButtonPopup("Clearing Obstacles", "Your Pobbles can now clear obstacles!", "Okay"),
        ["Message.TwoButtons"] = p =>
            p.Show2ButtonPopup(
                "Visit",
                "Sail to the island of <b>Kofi</b>?",
                "Sail",
                "Stay",
                () => p.Show1ButtonPopup("Ahoy", "Here we go!", "Yay!")
            ),
        ["Message.Image"] = p =>
            p.OpenPopup("New Tome", "The Sphinx has given you a Tome of Pyramid!", Picture(), "It is in your book of tomes."),
        ["Message.Input"] = p =>
        {
            // Opens the popup first and then adds the button and the input field to it.
            p.OpenPopup("Friend code", "Type the code of your friend.", null, () => { });
            // The text is read when "Send" is clicked, not when the button is made, so the second
            // popup repeats what was typed.
            p.AddButton("Send", () => p.Show1ButtonPopup("Sent", p.getInputText(), "Okay"), ButtonColor.Green);
            p.showInputText();
        },
        ["Message.Long"] = p =>
            p.Show2ButtonPopup("Which island is the right one?", LONG, "The island of this computer", "The island of the server"),
        ["Message.Fullscreen"] = p =>
        {
            p.OpenFullscreenImage(Picture(), null, () => { });
            // Moves the button 290 below its default position, towards the lower edge of the
            // picture.
            p.AddButton("Collect", null, ButtonColor.Green, new(0, -290));
        },
        ["Message.Overlay"] = _ =>
            UIPopup_FullScreenContentOverlay.Instance!.Open(
                "Zippy wants to show you something first. Watch closely!",
                null,
                5,
                true
            ),
        ["Message.Transition"] = _ => Templates.Make<TransitionOverlay>().FadeIn(false),
        ["Message.Banner"] = _ =>
        {
            // Both settings are filled in before the banner is made, as it takes its picture and
            // page from them.
            Deployment.BannerPicture = "https://pobbles.example/news.png";
            Deployment.BannerPage = "https://pobbles.example/news";
            // Stores the sample under the same address that the banner is given, so the picture
            // can come from the cache instead of the network. The two must match.
            ServerCaching.WWWCacheRawBytes(Picture().Encode(), Deployment.BannerPicture, 0);
            Templates.Make<UIPopup_Banner>().Open();
        },
        // Without a file Videos/Sample among the assets, the player shows its error notice.
        ["Message.Video"] = _ =>
            Templates.Make<MoviePlayer>().PlayMovie("Sample", true, true, MovieInteruptType.CancelWithConfirmationDialog, null),
        ["Message.WebPage"] = _ =>
        {
            // The bridge has to exist, with a medal and a score reported to it, before the panel
            // opens.
            MultiplatformAPI bridge = new SceneObject("Bridge").Add<MultiplatformAPI>();
            bridge.TryMedal("silver");
            bridge.TryScore(120);
            Templates.Make<MultiplatformPanel>().Open();
        },
    };

    public override IEnumerable<string> Names => s_Forms.Keys;

    /// <summary>
    /// The popup instance is needed even for forms that ignore it, and an unknown name throws.
    /// </summary>
    public override void Open(string a_Name) => s_Forms[a_Name](UIPopup_GenericPopup.Instance!);

    /// <summary>A sample of what the server sends.</summary>
    static Texture Picture()
    {
        // Makes a new texture on each call, so forms don't share one. The meadow below is scaled
        // to these measurements, 640 by 360.
        Texture picture = Texture.Blank(640, 360);
        picture.Draw(Sprites.Get("Pictures/Meadow").Whole("", picture.Width, picture.Height, 0, true).Draw);
        return picture;
    }
}
