using System.Net;

namespace Pobbles.Game;

// Notices that end the session, such as a lost connection. Whatever closes one, it opens again until it has been answered.
public sealed partial class GameManager
{
    const int MAX_NUM_SERVER_ERRORS = 3;

    const float DISK_NOTICE_INTERVAL_SECONDS = 120;
    const string KEEP_OPEN = "If the game stays open, it saves your island as soon as it can.";

    int m_ServerErrorCount;
    double m_NextDiskNotice;

    /// <summary>
    /// Shows again the notice that must be answered: a fatal one, the play limit or a question of study mode. Null if there is none.
    /// </summary>
    Action? m_Notice;

    /// <summary>The notice of the fault that ends the session. Later ones are not shown: replacing it could lose the answer.</summary>
    Action? m_FatalNotice;

    void OnServerSuccess(ServerResponse a_Response) => m_ServerErrorCount = 0;

    void OnServerError(ServerResponse a_Response)
    {
        switch (a_Response.ErrorCode)
        {
            case ServerManager.SERVER_ERROR_CODE_TIMEOUT
            or ServerManager.SERVER_ERROR_CODE_RECEIVE_EXCEPTION
            or ServerManager.SERVER_ERROR_CODE_SOCKET_EXCEPTION
            or ServerManager.SERVER_ERROR_CODE_TCPCLIENT_CONNECTION_REFUSED
            or ServerManager.SERVER_ERROR_CODE_SSLSTREAM_CONNECTION_ERROR
            or ServerManager.SERVER_ERROR_CODE_OBJECT_DISPOSED
            or ServerManager.SERVER_ERROR_CODE_UNKNOWN:
                Log.Error(
                    $"Server error count = {++m_ServerErrorCount} error:{a_Response.ErrorCode} - {a_Response.ErrorMessage}"
                );
                if (m_ServerErrorCount <= MAX_NUM_SERVER_ERRORS)
                    break;
                Log.Error("Too many server errors. Show internet lost notification");
                ShowInternetConnectionLostNotification();
                break;
            case ServerManager.SERVER_ERROR_CODE_NO_ACTIVE_SESSION:
                ShowInvalidSessionNotification();
                break;
            case ServerManager.SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE:
                ShowUserLoggedInOnOtherDeviceNotification();
                break;
            case ServerManager.SERVER_ERROR_CODE_CANNOT_SAVE:
                Log.Error($"The saved games cannot be changed: {a_Response.ErrorMessage}");
                ShowDiskNotice(a_Response.ErrorMessage);
                break;
            case ServerManager.SERVER_ERROR_CODE_USER_NOT_FOUND when IsLoggingIn:
                // Expected on a user's first login, which then creates the account.
                break;
            default:
                Log.Error($"ServerManager error [ Code: {a_Response.ErrorCode} | Message: {a_Response.ErrorMessage} ]");
                break;
        }
    }

    public void ShowInternetConnectionLostNotification()
    {
        UIPopup_LoadingScreen.Instance?.Close();
        ShowNotice("Internet connection lost", "Connection Lost", "Internet Connection Lost.", true);
    }

    public void ShowInvalidSessionNotification() =>
        ShowNotice("Invalid session", "Invalid Session", "Your game session is no longer valid.");

    public void ShowUserLoggedInOnOtherDeviceNotification() =>
        ShowNotice(
            "User is logged in on another device",
            "Invalid Session",
            "This account has been logged in on another device."
        );

    public void ShowGameVersionOutOfDateNotification() =>
        ShowNotice("Invalid game version", "Invalid Game Version", "Please update your game. A new version is available!");

    /// <summary>The child can go on playing, because the save is uploaded again and again until the disk takes it.</summary>
    void ShowDiskNotice(string? a_Reason)
    {
        // The loading screen tells the reason while the game waits to leave.
        if (m_IsLeaving || Clock.Real < m_NextDiskNotice || UIPopup_GenericPopup.Instance is not { Active: false } popup)
            return;
        // During a login there is nothing to save yet.
        string title = IsLoggingIn ? "Login Failed" : "Your island is not saved",
            advice = IsLoggingIn ? "" : $"\n\nPlease show this to a grown-up. {KEEP_OPEN}";
        popup.Show1ButtonPopup(title, a_Reason + advice, "Okay", PostponeNext, PostponeNext);

        void PostponeNext() => m_NextDiskNotice = Clock.Real + DISK_NOTICE_INTERVAL_SECONDS;
    }

    void ShowNotice(string a_Reason, string a_Title, string a_Text, bool a_CanReport = false)
    {
        Log.Error(a_Reason);
        if (m_Notice != null && m_Notice == m_FatalNotice)
            return;
        KeepShowing(a_Popup =>
        {
            Clock.Scale = 0;
            if (a_CanReport)
            {
                a_Popup.Show2ButtonPopup(
                    a_Title,
                    a_Text,
                    "Okay",
                    "Report Problem",
                    GameResetter.RestartGame,
                    OpenProblemMail,
                    GameResetter.RestartGame
                );
            }
            else
            {
                a_Popup.Show1ButtonPopup(a_Title, a_Text, "Okay", GameResetter.RestartGame, GameResetter.RestartGame);
            }
        });
        m_FatalNotice = m_Notice;
    }

    /// <summary>Shows a notice that only leaving the game ends. It replaces the message that is open.</summary>
    void KeepShowing(Action<UIPopup_GenericPopup> a_Show)
    {
        m_Notice = Show;
        Show();

        void Show()
        {
            // The splash screens would cover the notice, and would not end while the game is paused.
            if (m_IsLeaving || !SplashScreenManager_TovrinPobbles.AreFinished)
                return;
            if (UIPopup_GenericPopup.Instance is not { } popup)
                return;
            // A popup that is already open would keep its old text and callbacks.
            popup.ForceClosed();
            a_Show(popup);
        }
    }

    /// <summary>Reopens the notice if something closed it: a scene load, the report button or another message.</summary>
    void ReopenNotice()
    {
        if (UIPopup_GenericPopup.Instance is { Active: false })
            m_Notice?.Invoke();
    }

    /// <summary>The notice survives the loading of the island, because a corrupt section is only detected during that.</summary>
    public void ShowSaveNoticeAndLogOut(string a_Title, string a_Text) =>
        KeepShowing(a_Popup =>
        {
            UIPopup_LoadingScreen.Instance?.Close();
            a_Popup.Show1ButtonPopup(a_Title, a_Text, "Okay", LogoutButton.LogOut, LogoutButton.LogOut);
        });

    static void OpenProblemMail()
    {
        string who = ScolaServerManager.GetCurrentUser() is { } user ? $"User:{user.userName}\n\n" : "";
        string body =
            $"{who}Diagnostics Info:-platform{Device.Platform}\n-systemLanguage{Device.Language}\n-deviceModel{Device.Model}"
            + $"\n-resolution{Interface.Width}x{Interface.Height}\n-version{HelperFunctions.GameVersion}\n-onWifi{Device.Reachability}"
            + "\n\nAdditional Info: (that you may want to include)";
        WebPage.Open($"mailto:{Deployment.SupportMail}?subject={Escape("Internet Connection Lost")}&body={Escape(body)}");

        static string Escape(string a_Text) => WebUtility.UrlEncode(a_Text).Replace("+", "%20");
    }
}
