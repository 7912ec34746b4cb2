/*
 * Shows one avatar as a button with a picture, a spinner and a lock. Initialise stores the
 * avatar's details, puts the item into its loading state and requests the texture. OnTextureLoaded
 * sets the visuals for both states: null means still loading, a texture means ready. A press then
 * either passes the avatar id to the callback or, while the avatar is locked, explains which level
 * is needed.
 */
namespace Pobbles.Game;

/// <summary>One avatar in the selection list. Some are locked until the child reaches a certain level.</summary>
public sealed class UIAvatarSelectionItem : Component
{
    RawImage m_AvatarRawImage;
    SceneObject m_LoadingSpinnerNode,
        m_Lock;
    string m_AvatarID = "";
    Action<string>? m_OnButtonPressed;
    bool m_IsLocked = true;
    int m_UnlockLevel;

    Button Button => Get<Button>()!;
    public Era Age { get; private set; }
    public string AvatarID => m_AvatarID;

    /// <summary>Returns false and changes nothing if the avatar id or the callback is missing.</summary>
    public bool Initialise(Era a_Age, string? a_AvatarID, bool a_IsLocked, int a_UnlockedLevel, Action<string>? a_OnButtonPressed)
    {
        if (a_OnButtonPressed == null || string.IsNullOrEmpty(a_AvatarID))
            return false;
        Age = a_Age;
        m_AvatarID = a_AvatarID;
        m_IsLocked = a_IsLocked;
        m_UnlockLevel = a_UnlockedLevel;
        m_OnButtonPressed = a_OnButtonPressed;
        // Goes before the request, so that a texture delivered at once is not overwritten by the
        // loading state.
        OnTextureLoaded(null);
        AvatarManager.GetAvatarTexture(
            a_AvatarID,
            a_Texture =>
            {
                // The item may have been destroyed or initialised with another avatar while the
                // texture loaded, and a late picture must not replace the newer one.
                if (this.IsAlive() && m_AvatarID == a_AvatarID)
                    OnTextureLoaded(a_Texture);
            }
        );
        return true;
    }

    public bool Chosen
    {
        get => Button.Chosen;
        set => Button.Chosen = value;
    }

    void OnTextureLoaded(Texture? a_Texture)
    {
        m_AvatarRawImage.Texture = a_Texture;
        m_AvatarRawImage.Shade = m_IsLocked ? Shade.Grey : Shade.Normal;
        // Depends only on the texture, not on the lock: a locked avatar stays pressable so that
        // OnButtonPressed can tell the child how to unlock it.
        Button.Interactable = a_Texture != null;
        m_LoadingSpinnerNode.SetActive(a_Texture == null);
        m_Lock.SetActive(m_IsLocked);
    }

    static string NameOf(Era a_Era) =>
        a_Era switch
        {
            Era.StoneAge => "the Stone Age",
            Era.BronzeAge => "the Bronze Age",
            Era.DynastyAge => "the Dynasty Age",
            _ => "the Renaissance",
        };

    void OnButtonPressed()
    {
        if (m_IsLocked)
        {
            UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
                "Tips",
                $"Avatar locked!\n\nUnlock this avatar by completing quests to level up your account to {m_UnlockLevel} in {NameOf(Age)}.",
                "Okay"
            );
        }
        else
        {
            m_OnButtonPressed?.Invoke(m_AvatarID);
        }
    }
}
