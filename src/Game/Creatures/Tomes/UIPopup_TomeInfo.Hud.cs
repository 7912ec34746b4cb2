namespace Pobbles.Game;

// What the popup shows while it is closed: the markers on the HUD's tome button, and tomes flying to that button.
public sealed partial class UIPopup_TomeInfo
{
    readonly List<UIFlyingTome> m_ActiveFlyingTomes = [];
    Canvas m_FlyingTomeCanvas;
    GameEventManager? m_GameEventManager;
    CurrencyManager? m_CurrencyManager;

    /// <summary>The marker that the HUD's tome button shows.</summary>
    public TomeAlert Alert { get; private set; }

    protected override void OnFirstFrame()
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        // Finding a tome and levelling up a creature are game events too.
        m_GameEventManager = GameEventManager.LocalPlayerInstance;
        m_GameEventManager?.m_OnAnyGameEventOccured += OnGameEvent;
        m_CurrencyManager = CurrencyManager.LocalPlayerInstance;
        m_CurrencyManager?.OnAnyCurrencyChangedE += OnCurrencyChanged;
        // The creatures that a tome requires are spawned during this frame.
        Delay.Frames(1, () => UpdateAlertIconStates(), this);
    }

    protected override void OnDestroyed()
    {
        m_GameEventManager?.m_OnAnyGameEventOccured -= OnGameEvent;
        m_CurrencyManager?.OnAnyCurrencyChangedE -= OnCurrencyChanged;
    }

    /// <summary>Returns whether a marker is shown.</summary>
    public bool UpdateAlertIconStates()
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return false;
        if (Tomes.AnyTomeContainsActiveAlert())
            Alert = TomeAlert.New;
        else
            Alert = Tomes.CanAffordDecipherCostForAnyUndecipheredTome() ? TomeAlert.CanAfford : TomeAlert.None;
        return Alert != TomeAlert.None;
    }

    public void DisableAlertIcons() => Alert = TomeAlert.None;

    public void PlayCollectTomeEffect(GameEntity_CollectibleTome a_Tome, Action? a_OnComplete)
    {
        Rect button = Scenes.Find<TomeButtonMarkers>(true)!.Owner.Rect!;
        m_FlyingTomeCanvas.Owner.SetActive(true);
        UIFlyingTome flight = Templates.Make<UIFlyingTome>(m_FlyingTomeCanvas.Owner);
        m_ActiveFlyingTomes.Add(flight);
        flight.PlayEffect(a_Tome, button, a_OnComplete);
    }

    public void UnregisterFlyingTome(UIFlyingTome a_Flight)
    {
        m_ActiveFlyingTomes.Remove(a_Flight);
        m_FlyingTomeCanvas.Owner.SetActive(m_ActiveFlyingTomes.Count > 0);
    }

    void OnGameEvent(string a_EventID) => UpdateAlertIconStates();

    void OnCurrencyChanged(string a_Currency, int a_Before, int a_After) => UpdateAlertIconStates();
}
