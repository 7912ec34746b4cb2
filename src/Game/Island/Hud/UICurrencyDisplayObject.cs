using System.Numerics;

namespace Pobbles.Game;

/// <summary>One counter of the HUD. It counts up or down to a new balance, and its plus button opens the exchange.</summary>
public sealed class UICurrencyDisplayObject : Component
{
    const int FRAMES_BETWEEN_POPS = 5;
    const double SECONDS_BETWEEN_POPS = .1;

    [Authored]
    string m_CurrencyType = "";

    /// <summary>Whether to show the current era's currency instead of <see cref="m_CurrencyType"/>.</summary>
    [Authored]
    bool m_UseDefaultCurrencyForAge;

    /// <summary>Whether a bar under the number shows how much of the cap is used.</summary>
    [Authored]
    bool m_ShowCurrencyCap = true;

    /// <summary>The fraction of the remaining difference that the displayed number covers in each frame.</summary>
    [Authored]
    float m_ApproachFactor = .2f;

    Counter m_Counter;
    Image m_Icon;
    Tween m_CurrencyAcquiredTween;
    SceneObject? m_CurrencyPlusButton;
    double m_RunningValue,
        m_LastPopTime;
    int m_TargetValue,
        m_FramesCounted;

    public string CurrencyType => m_UseDefaultCurrencyForAge ? CurrencyTypeDataManager.GetCurrencyTypeForAge() : m_CurrencyType;
    public int CurrentlyDisplayedValue => (int)Math.Round(m_RunningValue);
    public int CurrentlyDisplayedCap { get; private set; }

    /// <summary>Shows the balance at once, without counting.</summary>
    public void Initialise(CurrencyManager a_Currencies)
    {
        m_Icon.Sprite = CurrencyTypeDataManager.GetCurrencyIcon(CurrencyType);
        m_TargetValue = a_Currencies.GetCurrency(CurrencyType);
        m_RunningValue = m_TargetValue;
        CurrentlyDisplayedCap = m_ShowCurrencyCap ? a_Currencies.GetCurrencyCap(CurrencyType) : 0;
        Display();
    }

    public void UpdateCurrencyValue(int a_Value)
    {
        m_TargetValue = a_Value;
        m_FramesCounted = 0;
        Display();
    }

    public void UpdateCurrencyCapValue(int a_Cap)
    {
        CurrentlyDisplayedCap = a_Cap;
        Display();
        Pop();
    }

    protected override void OnFrame()
    {
        if (CurrentlyDisplayedValue == m_TargetValue)
            return;
        m_RunningValue += (m_TargetValue - m_RunningValue) * m_ApproachFactor;
        Display();
        if (m_FramesCounted++ % FRAMES_BETWEEN_POPS == 0)
            Pop();
    }

    void Display()
    {
        m_Counter.Show(CurrentlyDisplayedValue, m_ShowCurrencyCap ? CurrentlyDisplayedCap : 0);
        // A visitor, or a parent who looks on, cannot buy anything.
        bool canBuy = ServerSaveDataManager.IsInLocalPlayerInstance && m_TargetValue != CurrentlyDisplayedCap;
        m_CurrencyPlusButton?.SetActive(canBuy);
    }

    void Pop()
    {
        if (Clock.Real - m_LastPopTime <= SECONDS_BETWEEN_POPS)
            return;
        m_LastPopTime = Clock.Real;
        m_CurrencyAcquiredTween.SetState(Tween.State.Out, true);
        m_CurrencyAcquiredTween.TweenIn();
    }

    /// <summary>The pop tween's handler: the icon starts large and shrinks back.</summary>
    void ShowPop(float a_Progress) => m_Icon.Owner.LocalScale = new Vector3(float.Lerp(1.3f, 1, a_Progress));

    void ShowHint() => UIPlayerProgressHUD.ShowCurrencyHint(CurrencyType);

    void AddCurrency() => UIPopup_KQCreditsShop.Instance!.openAtBuyCurrency();

    void AddEnergy() => UIPopup_KQCreditsShop.Instance!.openAtBuyEnergy();
}
