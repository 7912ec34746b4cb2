/*
 * Gives the developer HUD buttons their shared behaviour, while each subclass names the popup it
 * toggles and the one that must give way. Toggle closes the other popup first, so the two do not
 * overlap, and skips a popup that does not exist.
 */
namespace Pobbles.Game;

/// <summary>A HUD button that toggles a developer popup. It stays usable while the story disables other buttons.</summary>
public abstract class DeveloperButton<T> : BehaviourSingleton<T>
    where T : DeveloperButton<T>
{
    protected Button m_Button;

    protected override void OnFirstFrame() => DeveloperLayer.RemoveUnlessKept(Owner);

    /// <summary>
    /// Repeated late in each frame, so that it overrides a disabling made earlier in the same
    /// frame.
    /// </summary>
    protected override void OnLateFrame() => m_Button.Interactable = true;

    public void Show() => m_Button.Owner.SetActive(true);

    public void Hide() => m_Button.Owner.SetActive(false);

    protected static void Toggle<TPopup, TOther>(UIPopup<TPopup>? a_Popup, UIPopup<TOther>? a_Other)
        where TPopup : UIPopup<TPopup>
        where TOther : UIPopup<TOther>
    {
        a_Other?.Close();
        if (a_Popup is { Active: true })
            a_Popup.Close();
        else
            a_Popup?.Open();
    }
}

public sealed class CheatsButton : DeveloperButton<CheatsButton>
{
    public void OpenCheats() => Toggle(CheatsPopup.Instance, EntryPointsPopup.Instance);
}

public sealed class EntryPointsButton : DeveloperButton<EntryPointsButton>
{
    public void OpenEntryPointsMenu() => Toggle(EntryPointsPopup.Instance, CheatsPopup.Instance);
}
