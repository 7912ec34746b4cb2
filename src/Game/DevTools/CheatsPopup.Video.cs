/*
 * Plays a test video from the typed URL, or from a sample in the selected format if none is typed.
 * VideoTesting_PlaySelectedVideoFile requests the bytes, and the download callback hands them to
 * Play, which saves them to a temporary file and starts the player. CleanUp then deletes the file
 * and closes the popup.
 */
namespace Pobbles.Game;

// Downloads a video and plays it from a temporary file, to find out which formats work.
public sealed partial class CheatsPopup
{
    static readonly string[] s_VideoFormatExtensions = [".mp4", ".flv", ".mkv", ".3gp"];

    TextField m_VideoTesting_VideoFileUrlInputField;
    Text m_VideoTesting_VideoFormatText;

    public int VideoTesting_VideoFormatExtensionSelectedIndex
    {
        get;
        set
        {
            // Lets the ++ in VideoTesting_ChangeVideoFormat cycle: with four extensions, index 3
            // becomes 4, which is out of range and returns to 0.
            field = value < s_VideoFormatExtensions.Length ? value : 0;
            m_VideoTesting_VideoFormatText.Value = $"({VideoTesting_VideoFormatExtension})";
        }
    }

    public string VideoTesting_VideoFormatExtension => s_VideoFormatExtensions[VideoTesting_VideoFormatExtensionSelectedIndex];

    public void VideoTesting_ChangeVideoFormat() => VideoTesting_VideoFormatExtensionSelectedIndex++;

    public void VideoTesting_PlaySelectedVideoFile()
    {
        string url = m_VideoTesting_VideoFileUrlInputField.Text;
        // The selected extension matters only for the sample; a typed URL is used unchanged.
        if (url == "")
            url = Deployment.SampleVideo + VideoTesting_VideoFormatExtension;
        if (!ServerCaching.WWWHasCachedURL(url))
            UIPopup_LoadingScreen.Wait("Loading video solution");
        // The URL is passed along as state and comes back as a_Url, where Play needs it for the
        // file's extension.
        ServerCaching.WWWDownloadOrCache(url, 0, VideoTesting_OnVideoSolutionContentDownloaded, url);
    }

    void VideoTesting_OnVideoSolutionContentDownloaded(WebRequest a_Download, object? a_Url)
    {
        UIPopup_LoadingScreen.EndWait();
        // A successful reply with no bytes counts as a failure too.
        if (a_Download is { Succeeded: true, Bytes.Length: > 0 })
        {
            Play(a_Download.Bytes, (string)a_Url!);
        }
        else if (UIPopup_GenericPopup.Instance is { } message)
        {
            message.Show1ButtonPopup(
                "No Video Found",
                "Server response did not contain a valid video file. Please contact the vendor.",
                "Okay"
            );
        }
    }

    void Play(byte[] a_Video, string a_Url)
    {
        string path = TestVideoPath(a_Url);
        Log.Info($"[{Owner.Name}] Save ({a_Video.Length}) bytes at file location [{path}]");
        Guard.Run(() => LocalStorage.SaveBytes(path, a_Video), this);
        if (!LocalStorage.HasFileAtPath(path))
            Log.Error($"[{Owner.Name}] No cached video solution exists at path: [{path}]");
        string fileUrl = "file:///" + path.TrimStart('/');
        Log.Info($"[{Owner.Name}] Attempting to play video solution at url: [{a_Url}], temp cached content path [{fileUrl}]");
        // After playback the clean-up waits one frame, so it does not run inside the player's own
        // callback. Without a player it runs at once.
        if (MoviePlayer.Instance is { } player)
            player.PlayMovie(fileUrl, true, false, MovieInteruptType.CancelNoDialog, _ => Delay.Frames(1, CleanUp, this));
        else
            CleanUp();

        void CleanUp()
        {
            LocalStorage.DeleteFileAtPath(path);
            Close();
        }
    }

    /// <summary>Takes only letters and digits from the URL, so that the path cannot leave the temporary folder.</summary>
    internal static string TestVideoPath(string a_Url)
    {
        // Reads from the last dot up to the first other character, so clip.mp4?x=1 gives .mp4.
        // Without a dot the file has no extension. URLs with the same extension share one path.
        int dot = a_Url.LastIndexOf('.');
        string extension = dot < 0 ? "" : "." + string.Concat(a_Url[(dot + 1)..].TakeWhile(char.IsAsciiLetterOrDigit));
        return $"{Folders.Temporary}/Debug/TestVideo{extension}";
    }
}
