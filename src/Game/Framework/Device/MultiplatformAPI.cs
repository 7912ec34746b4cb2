using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Game;

/// <summary>
/// The bridge to the web page that hosts the game. The page supplies the user; the game asks it to grant medals and scores. While
/// no user is logged in, the best medal and score are saved locally and granted later.
/// </summary>
public sealed class MultiplatformAPI : BehaviourSingleton<MultiplatformAPI>
{
    const int ITEMS_TO_LOAD = 3;
    const int MAX_LOG_LENGTH = 4000;
    const string MEDAL = "medal";
    const string SCORE = "score";
    static readonly string[] s_Medals = ["bronze", "silver", "gold"];

    /// <summary>Opens the debug panel on start.</summary>
    [Authored]
    bool m_ShowDebugInfo;
    int m_LogsLinesCounter;
    int m_LoadedDataCounter;
    GrantCallbacks<string> m_Medal;
    GrantCallbacks<int> m_Score;

    /// <summary>The callbacks of the latest medal or score request.</summary>
    readonly record struct GrantCallbacks<T>(Action<T>? Success, Action<T>? Fail);

    // Supplied by the page.
    public string UserId { get; private set; } = "";
    public string GameId { get; private set; } = "";
    public string ApiUrl { get; private set; } = "";

    // Earned while not logged in.
    public static string SavedMedal => Preferences.Text(MEDAL);
    public static int SavedScore => Preferences.Integer(SCORE);

    /// <summary>The debug log, newest line first.</summary>
    public string Logs { get; private set; } = "";

    public bool PlayingAsLoggedIn() => UserId != "";

    protected override void OnFirstFrame()
    {
        DeviceServices.HostPage.Call("EngineGameBridge.getData");
        if (m_ShowDebugInfo)
            Templates.Make<MultiplatformPanel>().Open();
    }

    /// <summary>
    /// Returns true if the request was sent to the page. Otherwise the medal is saved locally if it is the best so far.
    /// </summary>
    public bool GrantMedal(string a_Medal, Action<string>? a_Success, Action<string>? a_Fail)
    {
        m_Medal = new GrantCallbacks<string>(a_Success, a_Fail);
        PrependLogs($"Granting medal ({a_Medal})");
        if (PlayingAsLoggedIn())
        {
            PrependLogs("User found, granting medal via ExternalCall request");
            DeviceServices.HostPage.Call(
                "EngineGameBridge.grantMedal",
                a_Medal,
                GetHashString(GameId, a_Medal, UserId, Deployment.MedalSalt)
            );
            return true;
        }
        PrependLogs("User not found, saving medal into ValueStore");
        bool isBetter = !Preferences.Has(MEDAL) || NewMedalIsBetter(a_Medal, SavedMedal);
        if (isBetter)
            Preferences.Set(MEDAL, a_Medal);
        PrependLogs(isBetter ? "Saved new medal to ValueStore" : "ValueStore already has a better medal, not saving");
        return false;
    }

    /// <summary>
    /// Returns true if the request was sent to the page. Otherwise the score is saved locally if it is the best so far.
    /// </summary>
    public bool GrantScore(int a_Score, Action<int>? a_Success, Action<int>? a_Fail)
    {
        m_Score = new GrantCallbacks<int>(a_Success, a_Fail);
        PrependLogs($"Granting score ({a_Score})");
        if (PlayingAsLoggedIn())
        {
            PrependLogs("User found, granting score via ExternalCall request");
            DeviceServices.HostPage.Call(
                "EngineGameBridge.grantScore",
                a_Score,
                GetHashString(UserId, GameId, "", a_Score.ToString(), Deployment.ScoreSalt)
            );
            return true;
        }
        PrependLogs("User not found, saving score into ValueStore");
        bool isBetter = !Preferences.Has(SCORE) || a_Score > SavedScore;
        if (isBetter)
            Preferences.Set(SCORE, a_Score);
        PrependLogs(isBetter ? "Saved new score to ValueStore" : "ValueStore already has a better score, not saving");
        return false;
    }

    // ---- Called by the page

    public void SetUserID(string a_UserId)
    {
        UserId = a_UserId;
        LoadedData();
    }

    public void SetGameID(string a_GameId)
    {
        GameId = a_GameId;
        LoadedData();
    }

    public void SetApiUrl(string a_ApiUrl)
    {
        ApiUrl = a_ApiUrl;
        LoadedData();
    }

    public void GrantMedalOnSuccess(string a_Medal) => m_Medal.Success?.Invoke(a_Medal);

    public void GrantMedalOnFail(string a_Medal) => m_Medal.Fail?.Invoke(a_Medal);

    public void GrantScoreOnSuccess(int a_Score) => m_Score.Success?.Invoke(a_Score);

    public void GrantScoreOnFail(int a_Score) => m_Score.Fail?.Invoke(a_Score);

    /// <summary>
    /// Once the page has sent all its values, submits the saved medal and score. Each is deleted only after success.
    /// </summary>
    void LoadedData()
    {
        if (++m_LoadedDataCounter != ITEMS_TO_LOAD || !PlayingAsLoggedIn())
            return;
        if (Preferences.Has(MEDAL))
        {
            PrependLogs("Medal found in ValueStore. Granting.");
            GrantMedal(SavedMedal, Submitted<string>(MEDAL, true), NotSubmitted<string>(MEDAL));
        }
        if (Preferences.Has(SCORE))
        {
            PrependLogs("Score found in ValueStore. Granting.");
            GrantScore(SavedScore, Submitted<int>(SCORE, true), NotSubmitted<int>(SCORE));
        }
    }

    // ---- Used by the debug panel

    public void TryMedal(string a_Medal) => GrantMedal(a_Medal, Submitted<string>(MEDAL, false), NotSubmitted<string>(MEDAL));

    public void TryScore(int a_Score) => GrantScore(a_Score, Submitted<int>(SCORE, false), NotSubmitted<int>(SCORE));

    Action<T> Submitted<T>(string a_Kind, bool a_WasSaved) =>
        a_Value =>
        {
            PrependLogs($"Successfully submitted {a_Kind}: {a_Value}");
            if (a_WasSaved)
                Preferences.Delete(a_Kind);
        };

    Action<T> NotSubmitted<T>(string a_Kind) => a_Value => PrependLogs($"Failed submitting {a_Kind}: {a_Value}");

    void PrependLogs(string a_Line)
    {
        Log.Info(a_Line, this);
        string logs = $"{m_LogsLinesCounter++}:{a_Line}\n{Logs}";
        Logs = logs.Length > MAX_LOG_LENGTH ? logs[..MAX_LOG_LENGTH] : logs;
    }

    static bool NewMedalIsBetter(string a_New, string a_Old)
    {
        int oldRank = Array.IndexOf(s_Medals, a_Old);
        return oldRank < 0 || Array.IndexOf(s_Medals, a_New) > oldRank;
    }

    static string GetHashString(params string[] a_Elements) =>
        Convert.ToHexString(SHA1.HashData(Encoding.UTF8.GetBytes(string.Join('_', a_Elements))));
}
