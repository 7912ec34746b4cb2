/*
 * Opens one randomly drawn challenge and reports whether it was passed. The challenge's result is
 * kept in m_HasPassed while the popup closes, and the callback gets it only when the closing
 * sequence has ended.
 */
namespace Pobbles.Game;

/// <summary>Keeps small children out of an area for adults, with a challenge that they are unlikely to finish.</summary>
public sealed class UIPopup_UserAccessGateway : UIPopup<UIPopup_UserAccessGateway>
{
    SceneObject m_Header_CloseButtonNode;
    UserAccessGatewayItem[] m_UserGateway_AvailableGatewayItems;
    Action<bool>? m_OnCompleteResultCallback;
    bool m_HasPassed;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_UIGroup.m_OnEndCloseSequenceE += OnCompleteResultE;
    }

    public override void Open() => Log.Error($"[{Owner.Name}] Cannot open this popup without an on-complete callback");

    /// <param name="a_OnResult">Told once, after the popup has closed, whether the challenge was passed.</param>
    public void Open(Action<bool> a_OnResult, bool a_AllowClose)
    {
        // A call while the gate is open is dropped, and its callback is not told anything.
        if (Active)
            return;
        m_OnCompleteResultCallback = a_OnResult;
        // Closing without finishing a challenge therefore counts as not passed.
        m_HasPassed = false;
        m_Header_CloseButtonNode.SetActive(a_AllowClose);
        m_UIGroup.Open();
        UserAccessGatewayItem challenge = Chance.Of(m_UserGateway_AvailableGatewayItems);
        foreach (UserAccessGatewayItem item in m_UserGateway_AvailableGatewayItems)
        {
            item.ResetState();
            item.Owner.SetActive(item == challenge);
        }
        challenge.Activate(UserGateway_OnUserAccessResult);
    }

    public override void Close() => m_UIGroup.Close();

    void UserGateway_OnUserAccessResult(bool a_Passed)
    {
        // The outcome is settled once closing has begun, so a late result cannot change it.
        if (m_UIGroup.IsClosing)
            return;
        m_HasPassed = a_Passed;
        Close();
    }

    void OnCompleteResultE()
    {
        Action<bool>? callback = m_OnCompleteResultCallback;
        // Cleared before the call, so that a callback which opens the gate again keeps its new
        // callback.
        m_OnCompleteResultCallback = null;
        callback?.Invoke(m_HasPassed);
    }
}
