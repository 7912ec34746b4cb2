/*
 * Checks how asset bundles are fetched, cached, verified and used when a scene loads. A local HTTP
 * server plays the content host and serves a folder below the user data. Put writes a bundle to
 * the host, the cache or the shipped folder, Run starts the game afresh and loads a scene's
 * bundles, and m_Notices collects the errors reported. The content host's address is process-wide,
 * so it is saved at construction and restored in Dispose.
 */
using System.IO.Compression;
using System.Text;
using Pobbles.Servers;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class AssetBundleTests : GameTest
{
    /// <summary>
    /// Field initializers run before the constructor's body, so this keeps the address from before
    /// it is replaced.
    /// </summary>
    readonly string m_ContentHost = Deployment.ContentHost;
    readonly HttpServer m_Host;
    readonly List<string> m_Notices = [];

    public AssetBundleTests()
    {
        m_Host = new HttpServer(Folders.UserData + "/server");
        Deployment.ContentHost = m_Host.Address;
        SceneComponents[Constants.SCENE_BLANK] = [typeof(BlankSceneScript)];
        // These scenes need no components; scSea is left out on purpose of the last scene test,
        // which tries to load it.
        SceneComponents["scHarbour"] = SceneComponents["scHome"] = [];
        File.WriteAllText(
            Folders.Shipped + "/plxAssetBundleInfo.json",
            """
            {
                "manifest": "/vaskel/bundles/AssetBundleManifest.json",
                "bundles": [
                    { "id": 1, "name": "harbour", "path": "/vaskel/bundles/", "scenes": ["scHarbour"] },
                    { "id": 2, "name": "boats", "path": "/vaskel/bundles/", "scenes": ["scHarbour", "scSea"] }
                ]
            }
            """
        );
        Listen();
    }

    /// <summary>
    /// Called again after each reopening, because that clears the handlers along with the rest of
    /// the memory.
    /// </summary>
    void Listen()
    {
        plxAssetBundleManager.OnAssetBundleManifestError += OnManifestError;
        plxAssetBundleManager.OnAssetBundleDownloadError += OnDownloadError;
    }

    public override void Dispose()
    {
        Deployment.ContentHost = m_ContentHost;
        m_Host.Dispose();
        base.Dispose();
    }

    void OnManifestError() => m_Notices.Add("no manifest");

    void OnDownloadError(plxAssetBundleData a_Entry) => m_Notices.Add("no " + a_Entry.BundleName);

    /// <summary>
    /// File.Create replaces a bundle of the same name, which is how a test alters one that is
    /// already in place.
    /// </summary>
    static void Put(string a_Folder, string a_Name, params (string Name, string Text)[] a_Files)
    {
        Directory.CreateDirectory(a_Folder + "/AssetBundles");
        using ZipArchive archive = new(File.Create($"{a_Folder}/AssetBundles/{a_Name}"), ZipArchiveMode.Create);
        foreach ((string name, string text) in a_Files)
        {
            using Stream file = archive.CreateEntry(name).Open();
            file.Write(Encoding.UTF8.GetBytes(text));
        }
    }

    void PutOnHost(string a_Name, params (string, string)[] a_Files) => Put(Folders.UserData + "/server", a_Name, a_Files);

    /// <summary>Simulates a new run of the game: memory is cleared and cached files remain.</summary>
    void Run(string a_Scene)
    {
        Application.Reopen();
        Listen();
        m_Notices.Clear();
        bool? answered = null;
        plxAssetBundleManager.Instance!.LoadAssetBundlesForScene(a_Scene, a_Success => answered = a_Success);
        // Success is awaited even where bundles fail: loading reports failures through the notices
        // and still lets the scene go on.
        Assert.True(FrameLoop.RunUntil(() => answered == true, 20));
    }

    [Fact]
    public void ABundleIsFetchedOnceAndKnownByItsDigest()
    {
        PutOnHost("boats", ("Databases/Tides.csv", "high"), ("Pictures/Ship.txt", "a ship"));
        Directory.CreateDirectory(Folders.Shipped + "/Databases");
        File.WriteAllText(Folders.Shipped + "/Databases/Tides.csv", "low");
        // Before the bundle is loaded the shipped table is found; afterwards the bundle's table of
        // the same name takes precedence.
        Assert.Equal("low", plxResources.Load<string>("Databases/Tides"));
        Run("scSea");
        Assert.Empty(m_Notices);
        Assert.Equal("high", plxResources.Load<string>("Databases/Tides"));
        Assert.True(plxResources.GetAssetBundle("boats")!.Contains("Ship"));

        // The host now fails for this bundle, so an empty list of notices proves that it was not
        // requested again.
        m_Host.Faults.Set("/vaskel/bundles/boats", new Fault { HttpStatus = 500 });
        Run("scSea");
        Assert.Empty(m_Notices);

        // Without the host the cached bundle is used, unless it has been modified.
        Deployment.ContentHost = "http://127.0.0.1:1";
        Run("scSea");
        Assert.Equal(["no manifest"], m_Notices);
        Assert.Equal("a ship", plxResources.Load<string>("Ship"));
        // Overwrites the cached copy with other content. Its digest no longer matches, so it is
        // refused, and the host cannot supply a new one.
        Put(Folders.UserData, "boats", ("Pictures/Ship.txt", "a pirate"));
        Run("scSea");
        Assert.Equal(["no manifest", "no boats"], m_Notices);
        // A bundle shipped with the game is the last resort when neither cache nor host can
        // provide one.
        Put(Folders.Shipped, "boats", ("Pictures/Ship.txt", "a raft"));
        Run("scSea");
        Assert.Equal("a raft", plxResources.Load<string>("Ship"));
    }

    [Fact]
    public void ABundleCannotWriteOutsideItsFolder()
    {
        // An entry whose name climbs out of the folder makes the whole bundle fail. The exception
        // is expected in the log, and the player's side sees an ordinary download error.
        ExpectException<InvalidDataException>("escaped.txt");
        PutOnHost("boats", ("../../../escaped.txt", "!"));
        Run("scSea");
        Assert.Equal(["no boats"], m_Notices);
        Assert.Empty(Directory.EnumerateFiles(Folders.UserData, "escaped.txt", SearchOption.AllDirectories));
    }

    [Fact]
    public void TheBlankSceneWaitsForTheBundlesOfTheNextOneAndFailuresDoNotHoldItUp()
    {
        // Only one of the two bundles that scHarbour lists is on the host, so the other one must
        // fail.
        PutOnHost("harbour", ("Quay.txt", "stone"));
        Load("scHome");
        string found = "";
        // The callback reads a text from the bundle, which shows that the bundle was ready before
        // the callback ran.
        PLXApplication.LoadLevelThroughBlank("scHarbour", () => found = plxResources.Load<string>("Quay") ?? "");
        Assert.True(FrameLoop.RunUntil(() => !PLXApplication.isInBlankScene, 20));
        Assert.Equal(("stone", "scHarbour"), (found, PLXApplication.loadedLevelName));
        Assert.Equal(["no boats"], m_Notices);

        Load("scHome");
        PLXApplication.LoadLevelThroughBlank("scSea");
        Assert.True(FrameLoop.RunUntil(() => !PLXApplication.isInBlankScene, 20));
        // A scene that cannot be loaded leads back to the one the player came from.
        Assert.Equal("scHome", PLXApplication.loadedLevelName);
    }

    /// <summary>
    /// $v, $fv, $p and $r stand for the version, full version, platform and revision; a placeholder
    /// that occurs twice is replaced twice.
    /// </summary>
    [Theory]
    [InlineData("$v/$p/$v", "v1.2/Desk/v1.2")]
    [InlineData("$fv-$r", "1.2+abc-abc")]
    public void TextsNameTheBuild(string a_Template, string a_Text) =>
        Assert.Equal(a_Text, plxBuildHelper.ReplaceStringWithVersionAndPlatform(a_Template, "v1.2", "1.2+abc", "Desk", "abc"));
}
