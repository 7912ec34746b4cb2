namespace Pobbles.Game;

/// <summary>
/// Shows a user's avatar in an image, given the avatar id, the user id or only the user name. The latest request wins, even
/// if the reply to an earlier one arrives after it.
/// </summary>
public sealed class ScolaAvatarHelper : Component
{
    static readonly string[] s_BuiltInFriends = ["CleoPobble", "CleoFlimbo"];

    /// <summary>Searches by user name, run one at a time. The first in the queue is in progress.</summary>
    static readonly Queue<Action> s_Searches = [];

    /// <summary>Avatar ids by user id.</summary>
    static readonly Dictionary<string, string> s_Avatars = [];

    RawImage m_RawImage;

    /// <summary>Whether to show the avatar of the player whose island is open.</summary>
    [Authored]
    bool m_AutoLoadPlayerAvatar;
    int m_Requests;

    /// <summary>Called when the local player has chosen an avatar, and before somebody else logs in and may do so.</summary>
    internal static void ForgetAvatars() => s_Avatars.Clear();

    protected override void OnFirstFrame()
    {
        if (!m_AutoLoadPlayerAvatar)
            return;
        bool isLocal = ServerSaveDataManager.IsInLocalPlayerInstance;
        if (isLocal)
            AvatarManager.OnLocalPlayerAvatarTextureUpdatedE += SetAvatarTexture;
        ServerSaveDataManager? player = ServerSaveDataManager.CurrentPlayerInstance;
        player?.FireOnDataLoadedOrNow(() =>
        {
            if (!this.IsAlive() || !player.IsAlive())
                return;
            // Prefer the profile's avatar: it is more recent than the one in the save.
            string? chosen = isLocal ? ScolaServerManager.currentUser?.profile?.avatar : null;
            if (string.IsNullOrEmpty(chosen))
                chosen = player.AccountData.SelectedAvatarID;
            LoadAvatar(chosen == "" ? Constants.DEFAULT_PLAYER_AVATAR_ID : chosen);
            // The save of a child who has never changed the avatar has none, but the profile does.
            string visited = RemotePlayerDataManager.Instance?.m_GameContentItem?.GetSplitScreenName(1) ?? "";
            if (chosen == "" && !isLocal && visited != "")
                LoadAvatarFromKQUserName(visited);
        });
    }

    protected override void OnDestroyed() => AvatarManager.OnLocalPlayerAvatarTextureUpdatedE -= SetAvatarTexture;

    public void LoadAvatar(ScolaUser? a_User) => LoadAvatar(a_User?.profile?.avatar);

    public void LoadAvatar(string? a_AvatarID)
    {
        if (string.IsNullOrEmpty(a_AvatarID))
            return;
        Action<Texture> show = IfStillLatest<Texture>(a_Texture => m_RawImage.Texture = a_Texture);
        AvatarManager.GetAvatarTexture(a_AvatarID, show);
    }

    public void SetAvatarTexture(Texture a_Texture)
    {
        m_Requests++;
        m_RawImage.Texture = a_Texture;
    }

    public void LoadAvatarFromKQUserID(string a_UserID)
    {
        if (s_Avatars.TryGetValue(a_UserID, out string? known))
        {
            LoadAvatar(known);
            return;
        }
        Action<string> show = IfStillLatest<string>(LoadAvatar);
        ScolaServerManager.GetUserProfile(
            null,
            a_UserID,
            (_, a_Response) =>
            {
                if (a_Response is ScolaServerResponse_GetUserProfile { profile: { } profile })
                    show(s_Avatars[a_UserID] = profile.avatar);
                else
                    Log.Error($"[{Owner.Name}] Loading avatar failed: {a_Response.Error}");
            }
        );
    }

    public void LoadAvatarFromKQUserName(string? a_UserName)
    {
        if (string.IsNullOrEmpty(a_UserName))
        {
            Log.Error($"[{Owner.Name}] Cannot load the avatar of a user without a name.");
            return;
        }
        if (s_BuiltInFriends.Contains(a_UserName))
        {
            LoadAvatar(Constants.FRIENDS_LIST_DEFAULT_FRIEND_AVATAR_ID);
            return;
        }
        Action<string> show = IfStillLatest<string>(LoadAvatarFromKQUserID);
        s_Searches.Enqueue(() =>
            ScolaServerManager.FindUser(
                a_UserName,
                a_Users =>
                {
                    if (Array.Find(a_Users, a_User => a_User.userName == a_UserName) is { } user)
                        show(user.id);
                    else
                        Log.Error($"There is no user [{a_UserName}] whose avatar could be shown.");
                    SearchNext();
                },
                a_Error =>
                {
                    Log.Error($"Loading avatar using KQ username:{a_UserName} failed: {a_Error}");
                    SearchNext();
                }
            )
        );
        if (s_Searches.Count == 1)
            s_Searches.Peek()();
    }

    static void SearchNext()
    {
        s_Searches.Dequeue();
        if (s_Searches.TryPeek(out Action? next))
            next();
    }

    /// <summary>
    /// Starts a new request. The returned callback does nothing if this component is destroyed or a later request starts.
    /// </summary>
    Action<T> IfStillLatest<T>(Action<T> a_Action)
    {
        int request = ++m_Requests;
        return a_Value =>
        {
            if (this.IsAlive() && request == m_Requests)
                a_Action(a_Value);
        };
    }

    static ScolaAvatarHelper() =>
        Statics.OnReset(() =>
        {
            s_Searches.Clear();
            s_Avatars.Clear();
        });
}
