namespace Pobbles.Game;

/// <summary>
/// The pictures of users. An avatar's id is its address; the game brings most of them along. Others are fetched once, and only
/// when the learning server lists them: a stranger's profile must not make the game call any address it likes.
/// </summary>
public sealed class AvatarManager : BehaviourSingletonPersistent<AvatarManager>
{
    const int GET_AVATARS_LIST_MAX_RETRY_COUNT = 3;
    const int LARGEST_PICTURE = 256;

    readonly Dictionary<string, Avatar> m_Avatars = [];
    Action? m_OnInitialisationComplete;
    int m_Requests;
    bool m_IsInitialised;

    sealed class Avatar(int a_Version)
    {
        public int Version => a_Version;
        public Texture? Texture;
        public Action<Texture>? WhoWaits;
    }

    /// <summary>The local player has chosen an avatar; empty for none.</summary>
    public static event Action<string>? OnLocalPlayerAvatarIDSetE;

    /// <summary>Its picture is there.</summary>
    public static event Action<Texture>? OnLocalPlayerAvatarTextureUpdatedE;

    public static void OnLocalPlayerAvatarIDSet(string a_Avatar)
    {
        OnLocalPlayerAvatarIDSetE.Raise(a_Avatar);
        GetAvatarTexture(a_Avatar, a_Texture => OnLocalPlayerAvatarTextureUpdatedE.Raise(a_Texture));
    }

    /// <summary>Hands over the picture, now or later; the default one when there is no other.</summary>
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
            bool isDownloading = avatar.WhoWaits != null;
            avatar.WhoWaits += a_Callback;
            if (!isDownloading)
            {
                ServerCaching.WWWDownloadOrCache(
                    a_Url,
                    avatar.Version,
                    (a_Request, _) => TakePicture(a_Url, avatar, a_Request),
                    null
                );
            }
        }
    }

    static void TakePicture(string a_Url, Avatar a_Avatar, WebRequest a_Request)
    {
        a_Avatar.Texture = a_Request.Error == null ? Texture.Decode(a_Request.Bytes, LARGEST_PICTURE) : null;
        if (a_Avatar.Texture == null)
        {
            Log.Error($"The avatar [{a_Url}] cannot be loaded: {a_Request.Error ?? "it is no picture"}.");
        }
        Action<Texture>? waiting = a_Avatar.WhoWaits;
        a_Avatar.WhoWaits = null;
        waiting.Raise(a_Avatar.Texture ?? AvatarPictures.Default);
    }
}
