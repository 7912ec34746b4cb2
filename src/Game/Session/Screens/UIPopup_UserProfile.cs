/*
 * Passes opening and closing straight to its UI group and adds nothing else.
 */
namespace Pobbles.Game;

/// <summary>An empty layer.</summary>
public sealed class UIPopup_UserProfile : UIPopup<UIPopup_UserProfile>
{
    public override void Open() => m_UIGroup.Open();

    public override void Close() => m_UIGroup.Close();
}
