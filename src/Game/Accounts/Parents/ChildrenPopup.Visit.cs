/*
 * Takes a parent to a child's island as an observer. After a confirmation, goVisitChildIslandNow
 * signs in to the game server with the shared account, searches for the child by platform id,
 * reads the profile, checks that the island's content exists and hands it to the visit button.
 * Each request starts from the answer to the one before, by way of Step. A failed request ends in
 * a message, while a good answer without the wanted data leads to the default island.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

// Looking at a child's island. Parents have no account of their own on the game server, so they all use a shared one.
public sealed partial class ChildrenPopup
{
    SceneObject m_Panel,
        m_BlockerAndSpinnerOverlay;
    RemotePlayerVisitButton m_VisitButtonHack;

    void VisitChildsIsland()
    {
        // Needs a selected child. It is held in a local because the selection may change or be
        // cleared while the question is open.
        ScolaUser child = SelectedChild!;
        UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
            "Visit Child's Island",
            "You are visiting as an observer, and will not be able to play in this mode.\nLog in using your child's account to play.",
            "Okay",
            "Cancel",
            () => goVisitChildIslandNow(child)
        );
    }

    /// <summary>The overlay stops only the pointer, so the panel is locked against the keyboard as well.</summary>
    void ShowSpinner(bool a_Shown)
    {
        m_BlockerAndSpinnerOverlay.SetActive(a_Shown);
        m_Panel.GetOrAdd<CanvasGroup>().Interactable = !a_Shown;
    }

    void goVisitChildIslandNow(ScolaUser a_Child)
    {
        ShowSpinner(true);
        // UserLogin takes no name or password as arguments, so both must be set before the call.
        ServerManager.m_CurrentUserID = Constants.SHARED_PARENT_USER_ID;
        ServerManager.m_CurrentPassword = ServerManager.DEFAULT_PASSWORD;
        ServerManager.UserLogin(
            false,
            false,
            false,
            false,
            false,
            UserLoginType.Realtime,
            "",
            Step("Login Parent", _ => Search())
        );

        // The learning platform's ids do not come in one consistent case.
        void Search() =>
            ServerManager.FriendSearch(
                [a_Child.id.ToLowerInvariant(), a_Child.id.ToUpperInvariant()],
                Constants.SERVER_PLATFORM_KQ_LMS,
                FriendSearchType.PLATFORM,
                Step("User Lookup", OnFound)
            );

        void OnFound(ServerResponse a_Answer)
        {
            // The search is by id in two spellings, so the results are matched again here. No
            // payload and no matching user both count as a child who has not played.
            if (a_Answer.m_Response.payloadFriendSearchResp?.user.FirstOrDefault(IsChild) is { } found)
                ServerManager.UserGetProfile(found.userName ?? "", true, Step("Get Profiles", OnProfile));
            else
                Fail("Find User Profile", a_Answer);
        }

        // Compares just the id registered for the learning platform. A profile without such an
        // entry gives null, which equals no id.
        bool IsChild(UserProfile a_Profile)
        {
            string? id = a_Profile
                .platforms.FirstOrDefault(a_Entry => a_Entry.platform == Constants.SERVER_PLATFORM_KQ_LMS)
                ?.nativePlatformId;
            return a_Child.id.Equals(id, StringComparison.OrdinalIgnoreCase);
        }

        void OnProfile(ServerResponse a_Answer)
        {
            // Wraps the profile to read its GameContentID. A missing profile or an empty id means
            // that there is no island to fetch.
            SingleFriendData island = new("")
            {
                UserProfile = a_Answer.m_Response.payloadUserProfileResp?.userName.FirstOrDefault(),
            };
            if (island.GameContentID is { Length: > 0 } item)
                ServerManager.GameContentGet(item, Step("Get Content", a_Content => OnContent(a_Content, item)));
            else
                Fail("Get Profiles", a_Answer);
        }

        // The visit button downloads the island itself.
        void OnContent(ServerResponse a_Answer, string a_Item)
        {
            // Comparing with true also catches a missing payload, where Any is not called and the
            // result is null.
            if (a_Answer.m_Response.payloadContentGetResp?.gameContent.Any(a_Found => a_Found.gameContentId == a_Item) != true)
            {
                Fail("Get Content", a_Answer);
                return;
            }
            // The button must know the content and the name before it is clicked from code.
            m_VisitButtonHack.SetRemotePlayerGCIDHack(a_Item, a_Child.userName);
            m_VisitButtonHack.OnEvent_Click();
        }

        // Wraps the handler of each request. A failed lookup shows an error, because the child may
        // well have an island; a lookup that succeeds but finds nobody goes through Fail to the
        // default island.
        Action<bool, ServerResponse> Step(string a_Name, Action<ServerResponse> a_Next) =>
            (a_Success, a_Answer) =>
            {
                // Answers can arrive after this popup has been destroyed, and are then ignored.
                if (!this.IsAlive())
                    return;
                if (a_Success)
                {
                    a_Next(a_Answer);
                    return;
                }
                // An empty island would look as if the child's own had been lost.
                Log.Warning($"{a_Name} threw an error [{a_Answer.ErrorCode} - {a_Answer.ErrorMessage}].");
                UnableToLoadChildsIsland(a_Child);
            };

        void Fail(string a_Name, ServerResponse a_Answer)
        {
            Log.Warning($"{a_Name} threw an error [{a_Answer.ErrorCode} - {a_Answer.ErrorMessage}].");
            VisitDefaultIsland(a_Child);
        }
    }

    /// <summary>For a child who has never played.</summary>
    void VisitDefaultIsland(ScolaUser a_Child)
    {
        // The HUD would show the name from an earlier visit otherwise.
        RemotePlayerDataManager.Instance?.ClearData();
        // True only if the manager exists and the default data was loaded; otherwise there is
        // nothing to show and the visit ends with the error message.
        if (RemotePlayerDataManager.Instance?.LoadDefaultGameBytesIntoRemotePlayerSSDM() != true)
        {
            UnableToLoadChildsIsland(a_Child);
            return;
        }
        ShowSpinner(false);
        Log.Warning(
            $"[{Owner.Name}] Child's island for username [{a_Child.userName}] has not been initialised with PLX server. Loading default Island instead."
        );
        // The name is set in the callback of the scene change, so that it is applied to the HUD of
        // the visit and the child's name is shown there.
        GameManager.Instance!.LoadIntoEraScene(
            Era.None,
            PlayerProgressManager.CurrentPlayerInstance,
            true,
            () => UIPlayerProgressHUD.Instance?.OverrideDisplayedUserName(a_Child.userName, false)
        );
    }

    public void UnableToLoadChildsIsland(ScolaUser a_Child)
    {
        // Without this the panel would stay locked behind the overlay and the parent could not
        // choose again.
        ShowSpinner(false);
        Log.Error($"[{Owner.Name}] Unable to load child's island for username [{a_Child.userName}]");
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "Unknown user",
            "Unable to load your child's island.\nReturning to Your Children.",
            "Close"
        );
    }
}
