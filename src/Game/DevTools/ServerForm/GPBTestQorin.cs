/*
 * Drives the form through two states, logging in and logged in. The first frame loads the
 * remembered credentials and calls DoLogin, which shows the short form, hands the credentials to
 * ServerManager and asks GameManager to log in. When GameManager reports success, OnUserLoggedIn
 * rebuilds the form with all the request sections. The values typed live in fields of this class,
 * so they outlast each rebuild. The friend requests have no controls and use authored values
 * instead.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// A form for trying the game-server client by hand. It logs in with the remembered account; each button then sends one request,
/// whose response appears only in the log.
/// </summary>
public sealed partial class GPBTestQorin : Component
{
    /// <summary>
    /// Parent of the form's rows. ShowForm destroys all its children, so nothing that must last may
    /// be placed under it.
    /// </summary>
    SceneObject m_Rows;
    /// <summary>
    /// The user ID and password start as the remembered ones, the other two empty. Typing changes
    /// only these fields until a button is clicked.
    /// </summary>
    string m_UserID = "",
        m_Password = "",
        m_ScreenName = "",
        m_Email = "";
    /// <summary>
    /// These texts are sent as they stand if nobody edits them.
    /// </summary>
    string m_ProfileExtensionType = "Type",
        m_ProfileExtensionName = "Name",
        m_ProfileExtensionMetadata = "Metadata";

    /// <summary>
    /// Set on the component, since the form has no controls for them. The friend buttons read them
    /// on each click, so a change made while running counts from the next click.
    /// </summary>
    [Authored]
    string m_FriendUsername = "",
        m_FriendMessage = "",
        m_FriendUpdatedSince = "",
        m_FriendPlatform = "";

    [Authored]
    bool m_FriendAddGenerateNotification = true,
        m_FriendApproveAddAsFriend = true;

    /// <summary>
    /// Shared by Friend Approve and Friend Update.
    /// </summary>
    [Authored]
    FriendApproveAction m_FriendApproveAction;

    [Authored]
    FriendRequestsReq.FriendRequestAction m_FriendRequestAction;

    [Authored]
    FriendSearchType m_FriendSearchType;

    /// <summary>
    /// Set only by ShowForm, so it tells which of the two forms is displayed. It turns false again
    /// as soon as another login starts.
    /// </summary>
    public bool LoggedIn { get; private set; }

    /// <summary>
    /// With nothing remembered, null becomes an empty string and the login is still attempted.
    /// </summary>
    protected override void OnFirstFrame()
    {
        m_UserID = GameManager.SavedUserID ?? "";
        m_Password = GameManager.SavedPassword ?? "";
        DoLogin();
    }

    /// <summary>
    /// The event is static and would otherwise keep this component reachable and call it after its
    /// destruction, if a login were still pending. Removing a handler that is not subscribed does
    /// nothing.
    /// </summary>
    protected override void OnDestroyed() => GameManager.OnUserLoggedIn -= OnUserLoggedIn;

    /// <summary>
    /// Also the click handler of both login buttons. The handler is subscribed before the login is
    /// requested, so that an answer arriving during the call is not missed. Without a GameManager
    /// instance no login is requested and the short form stays.
    /// </summary>
    public void DoLogin()
    {
        ShowForm(false);
        SetCredentials();
        // Removing first keeps a single subscription when Login is clicked again before an answer
        // has come. Otherwise one success would rebuild the form twice.
        GameManager.OnUserLoggedIn -= OnUserLoggedIn;
        GameManager.OnUserLoggedIn += OnUserLoggedIn;
        GameManager.Instance?.LoginUser(m_UserID, m_Password);
    }

    void OnUserLoggedIn()
    {
        // Listens for one success only, so later logins made elsewhere in the game do not rebuild
        // the form.
        GameManager.OnUserLoggedIn -= OnUserLoggedIn;
        ShowForm(true);
    }

    void SetCredentials()
    {
        ServerManager.m_CurrentUserID = m_UserID;
        ServerManager.m_CurrentPassword = m_Password;
    }

    void CreateUser()
    {
        // UserCreate is passed only the screen name and email, so the typed ID and password have
        // to be in ServerManager beforehand.
        SetCredentials();
        ServerManager.UserCreate(m_ScreenName, m_Email, null);
    }

    void ShowForm(bool a_LoggedIn)
    {
        // Must come before the sections are added, because the choice between them below reads it.
        LoggedIn = a_LoggedIn;
        // Works on a copy of the children, so that destroying rows cannot disturb the enumeration.
        foreach (SceneObject row in m_Rows.Children.ToArray())
            row.Destroy();
        // A new form has no current row, so AddAccount has to start one before adding its fields.
        DeveloperForm form = new(m_Rows);
        AddAccount(form);
        if (LoggedIn)
        {
            AddUserRequests(form);
            AddFriendRequests(form);
            AddContentRequests(form);
            AddListRequest(form);
            AddUpload(form);
        }
        else
        {
            form.Row();
            form.Label("Logging in...");
            form.Button("User Create", CreateUser);
            form.Button("Login", DoLogin);
        }
    }

    /// <summary>
    /// Part of both forms, so that the account can be changed while logging in as well as
    /// afterwards.
    /// </summary>
    void AddAccount(DeveloperForm a_Form)
    {
        a_Form.Row();
        a_Form.Field("User ID:", m_UserID, a_Text => m_UserID = a_Text);
        a_Form.Field("Password:", m_Password, a_Text => m_Password = a_Text, a_Password: true);
        a_Form.Field("Screen Name:", m_ScreenName, a_Text => m_ScreenName = a_Text);
        a_Form.Field("Email:", m_Email, a_Text => m_Email = a_Text);
    }

    void AddUserRequests(DeveloperForm a_Form)
    {
        a_Form.Row();
        // Logs in with whatever ID and password the fields now hold, and falls back to the short
        // form until that succeeds.
        a_Form.Button("Login as new user", DoLogin);
        a_Form.Button("UserGetProfile", () => ServerManager.UserGetProfile(m_UserID, false, null));
        // The time is formatted on each click, not when the form is built.
        a_Form.Button(
            "User Login",
            () => ServerManager.UserLogin(true, true, true, true, true, UserLoginType.Realtime, $"{Clock.LocalTime}", null)
        );
        a_Form.Button("User Create", CreateUser);
        a_Form.Button("User Update", () => ServerManager.UserUpdate(m_ScreenName, m_Email, m_Password, null));
        a_Form.Button(
            "User Get Extensions",
            () => ServerManager.UserGetExtensions(m_ProfileExtensionName, m_ProfileExtensionType, null)
        );
        a_Form.Row();
        a_Form.Field("User Extensions Add | Name:", m_ProfileExtensionName, a_Text => m_ProfileExtensionName = a_Text);
        a_Form.Field("Type:", m_ProfileExtensionType, a_Text => m_ProfileExtensionType = a_Text);
        a_Form.Field("Metadata:", m_ProfileExtensionMetadata, a_Text => m_ProfileExtensionMetadata = a_Text);
        a_Form.Row();
        a_Form.Button("User Add Extension", () => ServerManager.UserSetExtensions(Extension, null));
        a_Form.Button("Register Email", () => ServerManager.UserRegisterEmail(m_Email, m_Password, null));
        a_Form.Button("User Logout", () => ServerManager.UserLogout(null));
    }

    /// <summary>
    /// Builds a new object on each read, so every click of User Add Extension sends the texts as
    /// they are then.
    /// </summary>
    UserProfileExtension Extension =>
        new()
        {
            name = m_ProfileExtensionName,
            type = m_ProfileExtensionType,
            metadata = m_ProfileExtensionMetadata,
        };

    void AddFriendRequests(DeveloperForm a_Form)
    {
        a_Form.Row();
        a_Form.Button(
            "Friend Add",
            () => ServerManager.FriendAdd(m_FriendUsername, m_FriendMessage, m_FriendAddGenerateNotification, null)
        );
        a_Form.Button(
            "Friend Approve",
            () =>
                ServerManager.FriendApprove(
                    m_FriendUsername,
                    m_FriendMessage,
                    m_FriendApproveAddAsFriend,
                    m_FriendApproveAction,
                    null
                )
        );
        a_Form.Button("Friend Requests", () => ServerManager.FriendRequests(m_FriendUpdatedSince, m_FriendRequestAction, null));
        // The request takes a collection of names, and the single authored name is wrapped to fit.
        // It is not split at semicolons.
        a_Form.Button(
            "Friend Search",
            () => ServerManager.FriendSearch([m_FriendUsername], m_FriendPlatform, m_FriendSearchType, null)
        );
        a_Form.Button("Friend Update", () => ServerManager.FriendUpdate(m_FriendUsername, m_FriendApproveAction, null));
    }
}
