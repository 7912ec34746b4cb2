namespace Pobbles.Game;

// The page for choosing an avatar.
public sealed partial class UIPopup_AccountManagement
{
    /// <summary>Each era's first avatars are for children, who unlock one per level.</summary>
    const int AVATARS_UNLOCKED_BY_LEVEL = 10;

    SceneObject m_SelectAvatar_Root;
    Grid m_SelectAvatar_Tiles;
    Text m_SelectAvatar_MessageText;

    /// <summary>
    /// Each user's avatars so far. Whoever tries another, which is saved at once, can go back, even to one that needs a level.
    /// </summary>
    readonly HashSet<(string? User, string Avatar)> m_UsedAvatars = [];

    void SelectAvatar_ShowWindow()
    {
        m_UsedAvatars.Add((DisplayedScolaUser?.id, Profile.avatar));
        ShowPage(m_SelectAvatar_Root, "Select Avatar", OnProfileUpdatedE);
        m_SelectAvatar_Tiles.Clear();
        m_SelectAvatar_MessageText.Value = "Loading avatars...";
        ScolaServerManager.ScolaServerRequest_GetAvatarsList(
            SelectAvatar_PopulateAvatarOptions,
            a_Error =>
            {
                Log.Warning($"Error getting AvatarsList {a_Error}");
                SelectAvatar_PopulateAvatarOptions([]);
            }
        );
    }

    void SelectAvatar_PopulateAvatarOptions(ScolaAvatarData[] a_Avatars)
    {
        if (!this.IsAlive())
            return;
        m_SelectAvatar_Tiles.Clear();
        foreach ((Era era, int level) in PlayerProgressManager.LocalPlayerInstance?.GetLevelInAllUnlockedAges() ?? [])
        {
            if (level > 0)
                AddAvatarTiles(ScolaAvatarData.OfEra(a_Avatars, era), level);
        }
        m_SelectAvatar_MessageText.Value = m_SelectAvatar_Tiles.Owner.Children.Count == 0 ? "No avatars available" : "";
    }

    void AddAvatarTiles(IEnumerable<ScolaAvatarData> a_AvatarsOfEra, int a_PlayerLevel)
    {
        // The level is the signed-in user's, and a parent has none. Which pictures their child has unlocked is not known here.
        bool isParent = ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.parent;
        foreach ((int index, ScolaAvatarData avatar) in a_AvatarsOfEra.Index())
        {
            bool needsLevel = index < AVATARS_UNLOCKED_BY_LEVEL;
            bool wasUsed = m_UsedAvatars.Contains((DisplayedScolaUser?.id, avatar.Url));
            if (needsLevel && isParent && !wasUsed)
                continue;
            bool isLocked = needsLevel && index >= a_PlayerLevel && !wasUsed;
            UIAvatarSelectionItem tile = Templates
                .Make(nameof(UIAvatarSelectionItem), m_SelectAvatar_Tiles.Owner)
                .Get<UIAvatarSelectionItem>()!;
            tile.Initialise(avatar.Age, avatar.Url, isLocked, index + 1, SelectAvatar_ConfirmAndSubmitNewProfileData);
            tile.Chosen = avatar.Url == Profile.avatar;
        }
    }

    void SelectAvatar_ConfirmAndSubmitNewProfileData(string a_AvatarID)
    {
        if (a_AvatarID == Profile.avatar)
        {
            OnProfileUpdatedE();
            return;
        }
        ScolaUserProfile edited = Profile.Copy();
        edited.avatar = a_AvatarID;
        SaveProfile(edited);
    }
}
