/*
 * Fills the list of users remembered on this device, keeps one of them selected as a card, and
 * lets the player pick or forget a user. SelectCachedUser_LoadCachedUsers builds the rows and
 * selects the first. A click on a row copies its data to a new card through SetSelectedUser and
 * shows the first page; a click on the card leads on to the password page. ShowPasswordPageFor and
 * ShowFormForAnyName look only at the rows, not at the store, so the rows must be loaded first.
 */
namespace Pobbles.Game;

// The pages for users remembered on this device: the selected user and the full list.
public sealed partial class UIPopup_UserLogin
{
    const string ADD_USER = "Add Existing User";

    Rect m_SelectLoginMethod_Root,
        m_SelectLoginMethod_SelectedUserAnchor,
        m_SelectCachedUser_Root;
    Column m_SelectCachedUser_List;
    UserSelectionButton? m_SelectLoginMethod_SelectedUserSelectionButton;

    UserSelectionButton? SelectedUser => m_SelectLoginMethod_SelectedUserSelectionButton.OrNone();
    IEnumerable<UserSelectionButton> UserButtons => m_SelectCachedUser_List.Rows<UserSelectionButton>();

    /// <summary>The users remembered on this device, most recent first.</summary>
    public static IEnumerable<ScolaUserValueStore> RememberedUsers
    {
        get
        {
            // Users saved for another server environment are left out, and so are Facebook users.
            // Each access builds a new list, so sorting it in place does not reorder the store's
            // own collection.
            List<ScolaUserValueStore> users =
            [
                .. ScolaServerManager
                    .GetAllLocalUsersFromValueStore()
                    .Where(a_User =>
                        a_User.serverEnvironment == ScolaServerManager.ServerEnvironment
                        && a_User.LoginMethod != ScolaUserLoginMethod.Facebook
                    ),
            ];
            // The order matters to SelectCachedUser_LoadCachedUsers, which selects the first row
            // as the latest user.
            users.Sort(ScolaUserValueStore.SortMethod_AccessDateDescending);
            return users;
        }
    }

    void SelectCachedUser_LoadCachedUsers()
    {
        m_SelectCachedUser_List.Clear();
        // The card is not part of the list, so clearing the rows does not remove it.
        SetSelectedUser(null);
        // The shade alternates from row to row: with three users the rows are grey, white, grey.
        bool grey = true;
        foreach (ScolaUserValueStore user in RememberedUsers)
        {
            Templates
                .Make<UserSelectionButton>(m_SelectCachedUser_List.Owner)
                .Initialise(user, grey, SelectCachedUser_SelectUser, SelectCachedUser_DeleteCachedUser);
            grey = !grey;
        }
        Log.Info($"Displaying {UserButtons.Count()} remembered users");
        // Without any rows there is nobody to select, so the popup starts at a login form instead.
        if (UserButtons.FirstOrDefault() is { } latest)
            SelectCachedUser_SelectUser(latest);
        else
            SelectLoginMethod_LoginViaQuentaConnectOrFacebook();
    }

    /// <summary>Opens the password page for a remembered user. Its back button closes this popup.</summary>
    public void ShowPasswordPageFor(string a_UserID)
    {
        // An ID without a row leaves the popup on its present page.
        if (UserButtons.FirstOrDefault(a_Button => a_Button.userId == a_UserID) is not { } button)
            return;
        SetSelectedUser(button);
        // OnBackButtonClicked drops the top entry and runs the one below it. With the close action
        // at the bottom, going back from the password page closes the popup instead of showing the
        // user selection.
        m_PageHistory.Clear();
        m_PageHistory.Push(OnCloseButtonClicked);
        CachedUserLogin_ShowWindow();
    }

    /// <summary>Shows a form with a field for the name. Without remembered users, the first page already is one.</summary>
    public void ShowFormForAnyName()
    {
        if (UserButtons.Any())
            SelectLoginMethod_LoginViaQuentaConnect();
    }

    /// <summary>
    /// Adds the first page to the history as a new entry, even when the player comes from the list.
    /// It does not step back.
    /// </summary>
    void SelectCachedUser_SelectUser(UserSelectionButton a_Button)
    {
        SetSelectedUser(a_Button);
        SelectLoginMethod_ShowWindow();
    }

    /// <summary>Replaces the card that shows the selected user. Null removes it.</summary>
    void SetSelectedUser(UserSelectionButton? a_Button)
    {
        // Only the old card is destroyed. The row it was copied from stays in the list.
        SelectedUser?.Owner.DestroyNow();
        m_SelectLoginMethod_SelectedUserSelectionButton = null;
        if (a_Button == null)
            return;
        UserSelectionButton card = Templates
            .Make("PlayerCard", m_SelectLoginMethod_SelectedUserAnchor.Owner)
            .Get<UserSelectionButton>()!;
        // The card is a copy with its own callbacks: a click logs the user in instead of
        // selecting, and without a delete callback the delete button stays hidden.
        card.Initialise(
            a_Button.PlayerScreenName,
            a_Button.userName,
            a_Button.userId,
            a_Button.FacebookUserID,
            a_Button.AvatarID,
            a_Button.LoginMethod,
            false,
            _ => SelectLoginMethod_LoginSelectedCachedUser(),
            null
        );
        m_SelectLoginMethod_SelectedUserSelectionButton = card;
    }

    void SelectCachedUser_DeleteCachedUser(UserSelectionButton a_Button)
    {
        // A row without a name or ID cannot be forgotten. The store entry is removed by ID.
        if (a_Button.userName == "" || a_Button.userId == "")
            return;
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
            "Forget User?",
            "Are you sure you want to remove this user from the user list?\n\nYou can still log into the account using manual login",
            "No!",
            "Yes",
            null,
            () =>
            {
                // The answer comes later, when the row may already be gone.
                if (!a_Button.IsAlive())
                    return;
                // The card and the row are different objects, so they are matched by user name and
                // not by reference.
                if (SelectedUser?.userName == a_Button.userName)
                    SetSelectedUser(null);
                ScolaServerManager.RemoveUserFromValueStore(a_Button.userId);
                // A forgotten user must not remain the current user either.
                if (ScolaServerManager.GetCurrentUser()?.id == a_Button.userId)
                    ScolaServerManager.SetCurrentUser(null);
                a_Button.Owner.DestroyNow();
            }
        );
    }

    /// <summary>
    /// Passes itself as the action for the history, so going back builds the greeting again for
    /// whoever is selected then.
    /// </summary>
    void SelectLoginMethod_ShowWindow() =>
        ShowPage(
            m_SelectLoginMethod_Root,
            "Select User",
            SelectedUser is { } user ? $"Hello, {user.DisplayName}! Shall we play?" : "Hello! Who are you?",
            SelectLoginMethod_ShowWindow
        );

    void SelectLoginMethod_LoginSelectedCachedUser()
    {
        // Without a selected user, or with one that has no name, the player is sent to the list to
        // choose.
        if (SelectedUser is { userName: not "" })
            CachedUserLogin_ShowWindow();
        else
            SelectLoginMethod_OpenCachedUsersList();
    }

    void SelectLoginMethod_OpenCachedUsersList()
    {
        if (UserButtons.Any())
            SelectCachedUser_ShowWindow();
        else
            SelectLoginMethod_LoginViaQuentaConnect();
    }

    void SelectLoginMethod_LoginViaQuentaConnect() => QuentaConnectLogin_ShowWindow("", ADD_USER);

    public void SelectLoginMethod_LoginViaQuentaConnectOrFacebook() => QCOrFBLogin_ShowWindow("");

    void SelectCachedUser_ShowWindow() =>
        ShowPage(m_SelectCachedUser_Root, "User List", "So many friends! Which one are you?", SelectCachedUser_ShowWindow);

    void SelectCachedUser_CloseCachedUsersList() => SelectLoginMethod_ShowWindow();
}
