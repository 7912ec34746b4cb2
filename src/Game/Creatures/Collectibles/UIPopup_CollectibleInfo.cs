/*
 * Shows a found collectible in a popup and hands out its reward when the button is pressed. Open
 * stores the collectible in m_Activator, which Refresh reads to fill in the popup and
 * OnEvent_Click reads to collect it. Closing clears the field again.
 */
namespace Pobbles.Game;

/// <summary>Tells the child what a collectible holds. Its button collects it; closing leaves it on the island.</summary>
public sealed class UIPopup_CollectibleInfo : UIPopup<UIPopup_CollectibleInfo>
{
    Text m_Title,
        m_InfoContent,
        m_Amount;
    Image m_CollectibleIcon;
    SceneObject m_Pouch;
    Button m_InteractButton;
    UIParticleController m_Sparkles;
    GameEntity_Collectible? m_Activator;

    /// <summary>There is nothing to show without a collectible.</summary>
    public override void Open() { }

    public void Open(GameEntity_Collectible a_Collectible)
    {
        m_Activator = a_Collectible;
        m_UIGroup.Open();
        Refresh();
        m_Sparkles.Play();
    }

    public override void Close()
    {
        // The collectible is kept while the group returns false, so Refresh and the button still
        // have one to work on.
        if (m_UIGroup.Close())
            m_Activator = null;
    }

    public void Refresh()
    {
        if (m_Activator == null)
            return;
        m_CollectibleIcon.Sprite = m_Activator.Sprite;
        m_Pouch.SetActive(m_Activator is GameEntity_CollectibleLoot);
        // The runtime type picks the texts: a pouch worth 50 shows "+50", a tome shows "+1". A
        // further type needs its own case, or the texts already there remain.
        switch (m_Activator)
        {
            case GameEntity_CollectibleTome tome:
                m_Title.Value = tome.DBData.m_TomeName;
                m_InfoContent.Value = "You have found an ancient tome filled with forgotten knowledge!";
                m_Amount.Value = "+1";
                m_InteractButton.Text = "Ooh!";
                break;
            case GameEntity_CollectibleLoot pouch:
                m_Title.Value = "Ancient pouch";
                m_InfoContent.Value =
                    $"You have found an ancient pouch containing {CurrencyTypeDataManager.Describe(pouch.CurrencyValue, pouch.CurrencyType)}!";
                m_Amount.Value = $"+{pouch.CurrencyValue}";
                m_InteractButton.Text = "Yay!";
                break;
        }
    }

    public void OnEvent_Click()
    {
        // Collecting comes first because Close can clear m_Activator.
        m_Activator.OrNone()?.CollectReward();
        Close();
    }
}
