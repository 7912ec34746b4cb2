/*
 * Show activates the card, fills it and tweens it in with a sound; Hide deactivates it again.
 */
namespace Pobbles.Game;

/// <summary>Presents something that the player has just bought or won.</summary>
public sealed class ReceivedCard : Component
{
    Tween m_Card;
    Image m_ReceivedIcon;
    Text m_ReceivedName,
        m_ReceivedAmount;

    public void Show(string a_Name, string a_Amount, string a_Sprite)
    {
        Log.Info($"Received: {a_Name} {a_Amount}");
        Owner.SetActive(true);
        m_ReceivedName.Value = a_Name;
        m_ReceivedAmount.Value = a_Amount;
        m_ReceivedIcon.Sprite = a_Sprite;
        // Starting from the out state lets the entrance play in full even if the card is already
        // showing.
        m_Card.SetState(Tween.State.Out, true);
        m_Card.TweenIn();
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("Item_Received"));
    }

    public void Hide() => Owner.SetActive(false);
}
