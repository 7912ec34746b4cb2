namespace Pobbles.Game;

/// <summary>
/// Loads users' avatar pictures. An avatar's id is its URL. Most avatars are built in; the others are downloaded once, and
/// only if the learning server lists them, so that a stranger's profile cannot make the game request an arbitrary URL.
/// </summary>
public sealed class AvatarManager : BehaviourSingletonPersistent<AvatarManager>
{
    const int GET_AVATARS_LIST_MAX_RETRY_COUNT = 3;
    const int MAX_PICTURE_SIZE = 256;

    readonly Dictionary<string, Avatar> m_Avatars = [];
    Action? m_OnInitialisationComplete;
    int m_Requests;
    bool m_IsInitialised;

    sealed class Avatar(int a_Version)
    {
        public int Version => a_Version;
        public Texture? Texture;
        public Action<Texture>? PendingCallbacks;
    }

    /// <summary>Raised with the avatar id when the local player chooses an avatar. The id is empty for no avatar.</summary>
    public static event Action<string>? OnLocalPlayerAvatarIDSetE;

    /// <summary>Raised when the texture of the local player's new avatar has loaded.</summary>
    public static event Action<Texture>? OnLocalPlayerAvatarTextureUpdatedE;

    public static void OnLocalPlayerAvatarIDSet(string a_Avatar)
    {
        ScolaAvatarHelper.ForgetAvatars();
        OnLocalPlayerAvatarIDSetE.Raise(a_Avatar);
        GetAvatarTexture(a_Avatar, a_Texture => OnLocalPlayerAvatarTextureUpdatedE.Raise(a_Texture));
    }

    /// <summary>Calls back with the texture, at once or after a download. Falls back to the default picture.</summary>
    public static void GetAvatarTexture(string? a_Avatar, Action<Texture> a_Callback)
    {
        if (string.IsNullOrEmpty(a_Avatar))
            a_Callback(AvatarPictures.Default);
        else if (AvatarPictures.Find(a_Avatar) is { } picture)
            a_Callback(picture);
        else
            Instance?.WhenInitialised(() => Instance?.LoadTexture(a_Avatar, a_Callback));
    }

    void WhenInitialised(Action a_Action)
    {
        if (m_IsInitialised)
        {
            a_Action();
            return;
        }
        m_OnInitialisationComplete += a_Action;
        if (m_Requests == 0)
            RequestList();
    }

    void RequestList()
    {
        m_Requests++;
        ScolaServerManager.ScolaServerRequest_GetAvatarsList(
            a_List =>
            {
                foreach (ScolaAvatarData avatar in a_List)
                    m_Avatars.TryAdd(avatar.Url, new(avatar.Version));
                Complete();
            },
            a_Error =>
            {
                Log.Error($"Error getting avatar list ! : {a_Error}", this);
                if (m_Requests < GET_AVATARS_LIST_MAX_RETRY_COUNT)
                    RequestList();
                else
                    Complete();
            }
        );
    }

    void Complete()
    {
        m_IsInitialised = true;
        m_OnInitialisationComplete.Raise();
        m_OnInitialisationComplete = null;
    }

    void LoadTexture(string a_Url, Action<Texture> a_Callback)
    {
        if (!m_Avatars.TryGetValue(a_Url, out Avatar? avatar))
        {
            Log.Error($"The learning server lists no avatar [{a_Url}].", this);
            a_Callback(AvatarPictures.Default);
        }
        else if (avatar.Texture != null)
        {
            a_Callback(avatar.Texture);
        }
        else
        {
            bool isDownloading = avatar.PendingCallbacks != null;
            avatar.PendingCallbacks += a_Callback;
            if (!isDownloading)
            {
                ServerCaching.WWWDownloadOrCache(
                    a_Url,
                    avatar.Version,
                    (a_Request, _) => OnPictureDownloaded(a_Url, avatar, a_Request),
                    null
                );
            }
        }
    }

    static void OnPictureDownloaded(string a_Url, Avatar a_Avatar, WebRequest a_Request)
    {
        a_Avatar.Texture = a_Request.Error == null ? Texture.Decode(a_Request.Bytes, MAX_PICTURE_SIZE) : null;
        if (a_Avatar.Texture == null)
        {
            Log.Error($"The avatar [{a_Url}] cannot be loaded: {a_Request.Error ?? "it is not a valid image"}.");
        }
        Action<Texture>? waiting = a_Avatar.PendingCallbacks;
        a_Avatar.PendingCallbacks = null;
        waiting.Raise(a_Avatar.Texture ?? AvatarPictures.Default);
    }

    static AvatarManager() =>
        Statics.OnReset(() =>
        {
            OnLocalPlayerAvatarIDSetE = null;
            OnLocalPlayerAvatarTextureUpdatedE = null;
        });
}
