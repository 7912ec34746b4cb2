/*
 * Shows one remembered user and passes clicks on it to the callbacks given at initialisation.
 * Initialise copies the user's data into the properties first and then fills the texts, picture
 * and shade from them. The login popup uses it both for the rows of its list, with a delete
 * callback, and for the card of the selected user, without one.
 */
namespace Pobbles.Game;

/// <summary>A list row or card for a user remembered on this device. It can be initialised only once.</summary>
public sealed class UserSelectionButton : Component
{
    ScolaAvatarHelper m_AvatarHelper;
    Text m_PlayerNameText;
    /// <summary>
    /// The nullable parts may be missing from a template, and each use of them allows for that.
    /// </summary>
    Text? m_UserNameText;
    Image? m_LoginMethodLogoImage,
        m_GreyBackground;
    SceneObject? m_DeleteButtonNode;
    bool m_Initialised;
    event Action<UserSelectionButton>? m_OnItemClickedE,
        m_OnDeleteClickedE;

    public string userName { get; set; } = "";
    public string userId { get; set; } = "";
    public string FacebookUserID { get; set; } = "";
    public string PlayerScreenName { get; set; } = "";
    public string AvatarID { get; set; } = "";
    public ScolaUserLoginMethod LoginMethod { get; set; }

    /// <summary>
    /// Falls back to the user name: with an empty screen name and the user name "kim7", it gives
    /// "kim7".
    /// </summary>
    public string DisplayName => PlayerScreenName == "" ? userName : PlayerScreenName;

    protected override void OnCreated()
    {
        // Sets the default shade only if Initialise has not run yet. Otherwise it would overwrite
        // the shade chosen there.
        if (!m_Initialised)
            GreyBackgroundEnabled(true);
    }

    /// <summary>Returns false and changes nothing if already initialised.</summary>
    public bool Initialise(
        string a_PlayerName,
        string a_UserName,
        string a_UserID,
        string a_FacebookUserID,
        string a_AvatarID,
        ScolaUserLoginMethod a_LoginMethod,
        bool a_UseGreyBackground,
        Action<UserSelectionButton>? a_OnItemClickedE,
        Action<UserSelectionButton>? a_OnDeleteClickedE
    )
    {
        // A second call must not replace the data or the callbacks of a button already in use.
        if (m_Initialised)
            return false;
        PlayerScreenName = a_PlayerName;
        userName = a_UserName;
        userId = a_UserID;
        FacebookUserID = a_FacebookUserID;
        AvatarID = a_AvatarID;
        LoginMethod = a_LoginMethod;
        m_OnItemClickedE = a_OnItemClickedE;
        m_OnDeleteClickedE = a_OnDeleteClickedE;
        Owner.SetActive(true);
        m_PlayerNameText.Value = DisplayName;
        if (m_UserNameText != null)
            m_UserNameText.Value = userName;
        // A user without a picture gets the default one, while AvatarID itself stays empty.
        m_AvatarHelper.LoadAvatar(AvatarID == "" ? Constants.DEFAULT_PLAYER_AVATAR_ID : AvatarID);
        GreyBackgroundEnabled(a_UseGreyBackground);
        // The delete button is shown only if something handles it.
        m_DeleteButtonNode?.SetActive(a_OnDeleteClickedE != null);
        m_LoginMethodLogoImage?.Owner.SetActive(LoginMethod == ScolaUserLoginMethod.Facebook);
        // Assigns and returns true in one step.
        return m_Initialised = true;
    }

    /// <summary>
    /// Takes the values from a store entry and leaves the work to the other overload. The entry's
    /// avatarURL becomes the AvatarID.
    /// </summary>
    public bool Initialise(
        ScolaUserValueStore a_User,
        bool a_UseGreyBackground,
        Action<UserSelectionButton>? a_OnItemClickedE,
        Action<UserSelectionButton>? a_OnDeleteClickedE
    ) =>
        Initialise(
            a_User.fullName,
            a_User.userName,
            a_User.id,
            a_User.facebookId,
            a_User.avatarURL,
            a_User.LoginMethod,
            a_UseGreyBackground,
            a_OnItemClickedE,
            a_OnDeleteClickedE
        );

    public void GreyBackgroundEnabled(bool a_Value)
    {
        if (m_GreyBackground != null)
            m_GreyBackground.Colour = a_Value ? "Sand" : "White";
    }

    /// <summary>
    /// Passes the button itself, so one handler can serve all rows and still know which was
    /// clicked.
    /// </summary>
    void OnItemClicked() => m_OnItemClickedE.Raise(this);

    void OnDeleteClicked() => m_OnDeleteClickedE.Raise(this);
}
