using System.Globalization;

namespace Pobbles.Game;

/// <summary>News from the makers: a picture that is shown once a run, and not again on a day on which somebody said so.</summary>
public sealed class UIPopup_Banner : UIPopup<UIPopup_Banner>
{
    const string HIDDEN_ON = "Banner.HiddenOn";

    RawImage m_BannerImage;
    SceneObject m_BannerSpinner;
    Toggle m_DoNotShowAgainToday;

    /// <summary>Whether it was open in this run.</summary>
    public static bool hasShown { get; private set; }

    static string Today => Clock.LocalTime.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>For the arrival on an island: opens it unless it was seen already, or there is nothing to show.</summary>
    public void OpenOnArrival()
    {
        if (!hasShown && Preferences.Text(HIDDEN_ON) != Today)
        {
            Open();
        }
    }

    public override void Open()
    {
        if (Active || Deployment.BannerPicture == "")
        {
            return;
        }
        hasShown = true;
        m_DoNotShowAgainToday.SetSilently(Preferences.Text(HIDDEN_ON) == Today);
        m_BannerImage.Texture = null;
        m_BannerSpinner.SetActive(true);
        m_UIGroup.Open();
        ServerCaching.WWWDownloadOrCache(Deployment.BannerPicture, 0, OnPictureLoaded, null);
    }

    public override void Close()
    {
        if (Active)
        {
            Preferences.Set(HIDDEN_ON, m_DoNotShowAgainToday.On ? Today : "");
        }
        m_UIGroup.Close();
    }

    void OnPictureLoaded(WebRequest a_Response, object? a_Context)
    {
        if (!this.IsAlive() || !Active)
        {
            return;
        }
        m_BannerSpinner.SetActive(false);
        m_BannerImage.Texture = a_Response.Succeeded ? Texture.Decode(a_Response.Bytes) : null;
        if (m_BannerImage.Texture == null)
        {
            string reason = a_Response.Error ?? "No content was received from the server";
            UIPopup_GenericPopup.Instance?.Show1ButtonPopup("", "Unable to load content for the following reason:\n\n" + reason, "Okay", Close, Close);
        }
    }
}

/// <summary>A key of the island that shows the news again.</summary>
public sealed class EventButton : Component
{
    void ShowEvent() => UIPopup_Banner.Instance?.Open();
}
