namespace Pobbles.Game;

/// <summary>A news banner that opens automatically once per run, unless the player has hidden it for the day.</summary>
public sealed class UIPopup_Banner : UIPopup<UIPopup_Banner>
{
    /// <summary>The name of the saved wait timer that hides the banner until midnight.</summary>
    const string HIDDEN_TIMER = "Banner";

    RawImage m_BannerImage;
    SceneObject m_BannerSpinner;
    SceneObject m_NodeShowAgain;
    Toggle m_DoNotShowAgainToday;
    SceneObject m_ReadMore;
    string m_Page = "";

    /// <summary>Whether the banner has been opened in this run.</summary>
    public static bool hasShown { get; private set; }

    static bool IsHidden => WaitTimeManager.LocalPlayerInstance?.GetWaitTimer(HIDDEN_TIMER) is { HasTimeRemaining: true };

    /// <summary>
    /// Called on arriving at an island. Opens the banner unless it was already shown, is hidden or is not configured.
    /// </summary>
    public void OpenOnArrival()
    {
        if (!hasShown && !IsHidden)
            Open();
    }

    public override void Open()
    {
        if (Active || Deployment.BannerPicture == "")
            return;
        hasShown = true;
        Show(Deployment.BannerPage, Deployment.BannerPicture, !IsHidden);
    }

    /// <summary>Shows a maintenance notice, which cannot be hidden for the day.</summary>
    public void ShowMaintenance(string a_Page, string a_Picture)
    {
        if (!Active)
            Show(a_Page, a_Picture, false);
    }

    public override void Close()
    {
        if (Active && m_DoNotShowAgainToday.On && !IsHidden && WaitTimeManager.LocalPlayerInstance is { } timers)
        {
            if (timers.GetWaitTimer(HIDDEN_TIMER) != null)
                timers.RemoveWaitTimer(HIDDEN_TIMER, true);
            DateTime tomorrow = Clock.LocalTime.Date.AddDays(1);
            timers.AddNewWaitTimer(HIDDEN_TIMER, ServerManager.ConvertDateTimeToServerTime(tomorrow), true);
        }
        m_UIGroup.Close();
    }

    void Show(string a_Page, string a_Picture, bool a_CanBeHidden)
    {
        m_Page = a_Page;
        m_ReadMore.SetActive(a_Page != "");
        m_NodeShowAgain.SetActive(a_CanBeHidden);
        m_DoNotShowAgainToday.SetSilently(false);
        m_BannerImage.Texture = null;
        m_BannerSpinner.SetActive(true);
        m_UIGroup.Open();
        ServerCaching.WWWDownloadOrCache(a_Picture, 0, OnPictureLoaded, null);
    }

    /// <summary>Click handler that opens the page in the system browser.</summary>
    void OpenPage() => WebPage.Open(m_Page);

    void OnPictureLoaded(WebRequest a_Response, object? a_Context)
    {
        if (!this.IsAlive() || !Active)
            return;
        m_BannerSpinner.SetActive(false);
        m_BannerImage.Texture = a_Response.Succeeded ? Texture.Decode(a_Response.Bytes) : null;
        if (m_BannerImage.Texture == null)
        {
            string reason = a_Response.Error ?? "No content was received from the server";
            UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
                "",
                "Unable to load content for the following reason:\n\n" + reason,
                "Okay",
                Close,
                Close
            );
        }
    }

    static UIPopup_Banner() => Statics.OnReset(() => hasShown = false);
}

/// <summary>A button on the island that reopens the news banner. Hidden if there is none.</summary>
public sealed class EventButton : Component
{
    protected override void OnCreated() => Owner.SetActive(Deployment.BannerPicture != "");

    void ShowEvent() => UIPopup_Banner.Instance?.Open();
}
