namespace Pobbles.Game;

/// <summary>Downloads the video of a worked solution, or takes it from the cache, and plays it from a temporary file.</summary>
public static class VideoSolution
{
    /// <param name="a_Owner">Nothing is played if it is gone by the end of the download.</param>
    /// <param name="a_OnWatched">Not called if there is no video at the URL.</param>
    public static void Play(string a_Url, Component a_Owner, Action a_OnWatched)
    {
        if (!ServerCaching.WWWHasCachedURL(a_Url))
            UIPopup_LoadingScreen.Wait("Loading video solution");
        ServerCaching.WWWDownloadOrCache(a_Url, 0, OnFetched, a_Url);

        void OnFetched(WebRequest a_Request, object? a_Context)
        {
            if (!a_Owner.IsAlive())
                return;
            UIPopup_LoadingScreen.EndWait();
            if (a_Request.Error == null && a_Request.Bytes.Length > 0)
            {
                PlayBytes(a_Request.Bytes, a_Url, a_Owner.Owner.Name, a_OnWatched);
                return;
            }
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
                "No Video Found",
                "Server response did not contain a valid video file. Please contact the vendor.",
                "Okay"
            );
        }
    }

    /// <summary>The extension of the URL's file name with its dot, or empty unless it is only letters and digits.</summary>
    public static string ExtensionOf(string a_Url)
    {
        string extension = Uri.TryCreate(a_Url, UriKind.Absolute, out Uri? uri) ? Path.GetExtension(uri.AbsolutePath) : "";
        return extension.Skip(1).All(char.IsAsciiLetterOrDigit) ? extension : "";
    }

    static void PlayBytes(byte[] a_Video, string a_Url, string a_Name, Action a_OnWatched)
    {
        string path = $"{Folders.Temporary}/VideoSolution{ExtensionOf(a_Url)}";
        Log.Info($"[{a_Name}] Save ({a_Video.Length}) bytes at file location [{path}]");
        if (!TryFileOperation(() => File.WriteAllBytes(path, a_Video)))
            Log.Error($"[{a_Name}] No cached video solution exists at path: [{path}]");
        string address = new Uri(path).AbsoluteUri;
        Log.Info($"[{a_Name}] Attempting to play video solution at url: [{a_Url}], temp cached content path [{address}]");
        MoviePlayer.Instance!.PlayMovie(
            address,
            true,
            false,
            MovieInteruptType.CancelNoDialog,
            _ =>
            {
                TryFileOperation(() => File.Delete(path));
                a_OnWatched();
            }
        );
    }

    static bool TryFileOperation(Action a_Operation)
    {
        try
        {
            Directory.CreateDirectory(Folders.Temporary);
            a_Operation();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning(error.Message);
            return false;
        }
    }
}
