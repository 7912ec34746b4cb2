using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Talks to the web page that the game is part of: the page says who plays, the game asks it to grant medals and scores.
/// While nobody is logged in there, the best of each are kept and granted later.
/// </summary>
public sealed class MultiplatformAPI : BehaviourSingleton<MultiplatformAPI>
{
    const int ITEMS_TO_LOAD = 3;
    const string MEDAL = "medal";
    const string SCORE = "score";
    static readonly string[] s_Medals = ["bronze", "silver", "gold"];

    string m_UserId = "";
    string m_GameId = "";
    int m_LoadedDataCounter;
    Grant<string> m_Medal;
    Grant<int> m_Score;

    /// <summary>Who hears how the last request of a kind went.</summary>
    readonly record struct Grant<T>(Action<T>? Success, Action<T>? Fail);

    public bool PlayingAsLoggedIn() => m_UserId != "";

    protected override void OnFirstFrame() => DeviceServices.HostPage.Call("EngineGameBridge.getData");

    /// <summary>True when the request went to the page, false when the medal was kept here or a better one is.</summary>
    public bool GrantMedal(string a_Medal, Action<string>? a_Success, Action<string>? a_Fail)
    {
        m_Medal = new Grant<string>(a_Success, a_Fail);
        if (PlayingAsLoggedIn())
        {
            DeviceServices.HostPage.Call("EngineGameBridge.grantMedal", a_Medal, GetHashString(m_GameId, a_Medal, m_UserId, Deployment.MedalSalt));
            return true;
        }
        if (!Preferences.Has(MEDAL) || NewMedalIsBetter(a_Medal, Preferences.Text(MEDAL)))
        {
            Preferences.Set(MEDAL, a_Medal);
        }
        return false;
    }

    /// <summary>True when the request went to the page, false when the score was kept here or a better one is.</summary>
    public bool GrantScore(int a_Score, Action<int>? a_Success, Action<int>? a_Fail)
    {
        m_Score = new Grant<int>(a_Success, a_Fail);
        if (PlayingAsLoggedIn())
        {
            DeviceServices.HostPage.Call("EngineGameBridge.grantScore", a_Score, GetHashString(m_UserId, m_GameId, "", a_Score.ToString(), Deployment.ScoreSalt));
            return true;
        }
        if (!Preferences.Has(SCORE) || a_Score > Preferences.Whole(SCORE))
        {
            Preferences.Set(SCORE, a_Score);
        }
        return false;
    }

    // ---- messages of the page

    public void SetUserID(string a_UserId)
    {
        m_UserId = a_UserId;
        LoadedData();
    }

    public void SetGameID(string a_GameId)
    {
        m_GameId = a_GameId;
        LoadedData();
    }

    public void SetApiUrl(string a_ApiUrl) => LoadedData();

    public void GrantMedalOnSuccess(string a_Medal) => m_Medal.Success?.Invoke(a_Medal);
    public void GrantMedalOnFail(string a_Medal) => m_Medal.Fail?.Invoke(a_Medal);
    public void GrantScoreOnSuccess(int a_Score) => m_Score.Success?.Invoke(a_Score);
    public void GrantScoreOnFail(int a_Score) => m_Score.Fail?.Invoke(a_Score);

    /// <summary>Once the page has said everything, it gets what was earned before. That is forgotten only when the page has it.</summary>
    void LoadedData()
    {
        if (++m_LoadedDataCounter != ITEMS_TO_LOAD || !PlayingAsLoggedIn())
        {
            return;
        }
        if (Preferences.Has(MEDAL))
        {
            GrantMedal(Preferences.Text(MEDAL), _ => Preferences.Delete(MEDAL), a_Medal => Log.Warning($"Failed submitting medal: {a_Medal}"));
        }
        if (Preferences.Has(SCORE))
        {
            GrantScore(Preferences.Whole(SCORE), _ => Preferences.Delete(SCORE), a_Score => Log.Warning($"Failed submitting score: {a_Score}"));
        }
    }

    static bool NewMedalIsBetter(string a_New, string a_Old) => Array.IndexOf(s_Medals, a_Old) is var old && (old < 0 || Array.IndexOf(s_Medals, a_New) > old);

    static string GetHashString(params string[] a_Elements) => Convert.ToHexString(SHA1.HashData(Encoding.UTF8.GetBytes(string.Join('_', a_Elements))));
}
