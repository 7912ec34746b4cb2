namespace Pobbles.Game;

/// <summary>A scrolling list whose rows come from a server, with a loading indicator and a notice below the rows.</summary>
public sealed class SocialList : Component
{
    public const float RETRY_SECONDS = 8;

    Scroll m_Scroll;
    Column m_Rows;
    SceneObject m_LoadingSpinner,
        m_Notice;
    Text m_NoticeText;
    Action? m_Retry;
    double m_RetryAt;

    public bool IsLoading => m_LoadingSpinner.ActiveSelf;

    public IEnumerable<T> Rows<T>()
        where T : Component => m_Rows.Rows<T>();

    public T Add<T>()
        where T : Component => Templates.Make(typeof(T).Name, m_Rows.Owner).Get<T>()!;

    /// <summary>Removes the rows and the notice, and scrolls to the top.</summary>
    public void Clear()
    {
        m_Rows.Clear();
        m_Scroll.VerticalPosition = 1;
        ShowNotice(null);
    }

    public void ShowLoading()
    {
        Clear();
        m_LoadingSpinner.SetActive(true);
    }

    /// <summary>Hides the loading indicator and shows the text below the rows. Null shows no notice.</summary>
    public void ShowNotice(string? a_Text)
    {
        m_Retry = null;
        m_LoadingSpinner.SetActive(false);
        m_Notice.SetActive(a_Text != null);
        m_NoticeText.Value = a_Text ?? "";
    }

    /// <summary>Says that loading failed, and retries after a pause. A list that is hidden by then retries when it is shown.</summary>
    public void ShowFailure(Action a_Retry)
    {
        ShowNotice("Oops, that didn't load.\nWe'll try again in a moment!");
        m_Retry = a_Retry;
        m_RetryAt = Clock.Real + RETRY_SECONDS;
    }

    protected override void OnFrame()
    {
        if (m_Retry is not { } retry || Clock.Real < m_RetryAt)
            return;
        m_Retry = null;
        retry();
    }
}
