namespace Pobbles.Game;

public enum TomeAlert
{
    None,

    /// <summary>The child has not looked at the tome since finding it.</summary>
    New,
    CanAfford,
}

/// <summary>The badge on a button that shows a <see cref="TomeAlert"/>.</summary>
public sealed class TomeMarkers : Component
{
    SceneObject m_NewMarker,
        m_CanAffordMarker;

    public void Show(TomeAlert a_Alert)
    {
        m_NewMarker.SetActive(a_Alert == TomeAlert.New);
        m_CanAffordMarker.SetActive(a_Alert == TomeAlert.CanAfford);
    }
}

/// <summary>The markers on the HUD's tome button. Collected tomes fly to it.</summary>
public sealed class TomeButtonMarkers : Component
{
    protected override void OnFrame() => Get<TomeMarkers>()!.Show(UIPopup_TomeInfo.Instance!.Alert);
}
