namespace Pobbles.Game;

/// <summary>Somebody who has played on this computer: a row of a list, or a card. It is filled once.</summary>
public sealed class UserSelectionButton : Component
{
    ScolaAvatarHelper m_AvatarHelper;
    Text m_PlayerNameText;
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

    /// <summary>What the child is called.</summary>
    public string DisplayName => PlayerScreenName == "" ? userName : PlayerScreenName;

    protected override void OnCreated()
    {
        if (!m_Initialised)
            GreyBackgroundEnabled(true);
    }

    /// <summary>False, with nothing changed, when it shows somebody already.</summary>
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
        if (m_Initialised)
            return false;
        (PlayerScreenName, userName, userId, FacebookUserID, AvatarID, LoginMethod) = (
            a_PlayerName,
            a_UserName,
            a_UserID,
            a_FacebookUserID,
            a_AvatarID,
            a_LoginMethod
        );
        (m_OnItemClickedE, m_OnDeleteClickedE) = (a_OnItemClickedE, a_OnDeleteClickedE);
        Owner.SetActive(true);
        m_PlayerNameText.Value = DisplayName;
        if (m_UserNameText != null)
            m_UserNameText.Value = userName;
        m_AvatarHelper.LoadAvatar(AvatarID == "" ? Constants.DEFAULT_PLAYER_AVATAR_ID : AvatarID);
        GreyBackgroundEnabled(a_UseGreyBackground);
        m_DeleteButtonNode?.SetActive(a_OnDeleteClickedE != null);
        m_LoginMethodLogoImage?.Owner.SetActive(LoginMethod == ScolaUserLoginMethod.Facebook);
        return m_Initialised = true;
    }

    /// <summary>Somebody whom the device remembers.</summary>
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

    void OnItemClicked() => m_OnItemClickedE.Raise(this);

    void OnDeleteClicked() => m_OnDeleteClickedE.Raise(this);
}
