namespace Pobbles.Game;

/// <summary>One tome in the collection. It shows the tome's state when it is enabled and when the tome has been deciphered.</summary>
public sealed class UITomeTab : Component
{
    TomeCover m_Cover;
    TomeMarkers m_Markers;
    Text m_TomeNameText;
    SceneObject m_Clock;
    DBData_Tome? m_DBData;

    public DBData_Tome DBData => m_DBData!;
    public Button Button => Get<Button>()!;

    public void Initialise(DBData_Tome a_Tome)
    {
        m_DBData = a_Tome;
        m_TomeNameText.Value = a_Tome.m_TomeName;
        Get<HintTarget>()!.SetHintTargetID("UIElement." + a_Tome.m_ID);
    }

    protected override void OnEnabled()
    {
        if (m_DBData != null)
            ShowState();
    }

    protected override void OnFrame()
    {
        if (m_Clock.Active && !TomesManager.Instance!.IsDecipherInProgress(DBData.m_ID))
            ShowState();
    }

    public void CheckForAlerts()
    {
        TomesManager tomes = TomesManager.Instance!;
        if (tomes.TomesData.GetValueOrDefault(DBData.m_ID) is { AlertUser: true })
            m_Markers.Show(TomeAlert.New);
        else
            m_Markers.Show(tomes.IsReadyToDecipher(DBData.m_ID) ? TomeAlert.CanAfford : TomeAlert.None);
    }

    public void OnEvent_Click() => UIPopup_TomeInfo.Instance!.Refresh(DBData.m_ID);

    void ShowState()
    {
        CheckForAlerts();
        m_Cover.Show(DBData, TomesManager.Instance!.CoverShade(DBData.m_ID));
        m_Clock.SetActive(TomesManager.Instance!.IsDecipherInProgress(DBData.m_ID));
    }
}

/// <summary>Passes an era to the handlers that the template names, when a button calls it.</summary>
public sealed class UITomeTabActivator : Component
{
    [Authored]
    Era m_SelectedEra;

    [Authored]
    EngineEvent<Era> m_ActivatorEvent = new();

    public void OnEvent_Click() => m_ActivatorEvent.Raise(m_SelectedEra);
}
