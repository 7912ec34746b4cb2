using System.Collections;

namespace Pobbles.Game;

/// <summary>A full-screen text overlay that closes after a set time or when tapped.</summary>
public sealed class UIPopup_FullScreenContentOverlay : UIPopup<UIPopup_FullScreenContentOverlay>
{
    const string DEFAULT_CONTENT_TEXT = "No content supplied";

    Text m_ContentText;
    SceneObject m_TapHint;
    Routine? m_CloseAfterLifeTimeExpiresCoroutine;
    bool m_AllowUserInputToClose;

    /// <summary>Raised once, on closing. Opening replaces the subscribers.</summary>
    public event Action? m_OnCloseE;

    public override void Open() => Open(null, null, -1, true);

    /// <summary>Does nothing if already open. A lifetime (in seconds) of 0 or less means no time limit.</summary>
    public void Open(string? a_ContentText, Action? a_OnCloseE, float a_OpenLifeTime, bool a_AllowUserInputToClose)
    {
        if (m_UIGroup.IsClosing)
            m_UIGroup.CloseNow();
        if (Active)
            return;
        m_UIGroup.Open();
        m_ContentText.Value = string.IsNullOrEmpty(a_ContentText) ? DEFAULT_CONTENT_TEXT : a_ContentText;
        m_TapHint.SetActive(m_AllowUserInputToClose = a_AllowUserInputToClose);
        m_OnCloseE = a_OnCloseE;
        if (a_OpenLifeTime > 0)
            m_CloseAfterLifeTimeExpiresCoroutine = StartRoutine(CloseAfter(a_OpenLifeTime));
    }

    IEnumerator CloseAfter(float a_Seconds)
    {
        yield return Wait.Seconds(a_Seconds);
        Close();
    }

    public override void Close()
    {
        m_CloseAfterLifeTimeExpiresCoroutine?.Stop();
        m_CloseAfterLifeTimeExpiresCoroutine = null;
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
        Guard.RaiseOnce(ref m_OnCloseE);
    }

    void OnOverlayClicked()
    {
        if (m_AllowUserInputToClose)
            Close();
    }
}
