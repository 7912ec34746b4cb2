namespace Pobbles.Game;

/// <summary>Opens web and mail addresses outside the game.</summary>
public static class WebPage
{
    /// <summary>If the computer has no program for it, the player is told the address instead.</summary>
    public static void Open(string a_Address)
    {
        if (Application.OpenAddress(a_Address) || !Uri.TryCreate(a_Address, UriKind.Absolute, out Uri? address))
            return;
        // A link in a message may name a file. The game refuses that for safety, so the player must not be asked to open it.
        if (address.Scheme is not ("http" or "https" or "mailto"))
            return;
        bool isMail = address.Scheme == Uri.UriSchemeMailto;
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
            isMail ? "No mail program" : "No web browser",
            isMail
                ? $"Pobbles could not open a mail program. You can write to:\n\n{address.UserInfo}@{address.Host}"
                : $"Pobbles could not open a web browser. Please open one on this computer and type:\n\n{address.AbsoluteUri}",
            "Okay"
        );
    }
}
