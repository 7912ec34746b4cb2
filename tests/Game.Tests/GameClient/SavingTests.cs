/*
 * Plays a game client against local servers and checks which island the server holds after saves,
 * failures and restarts. Each test moves in, changes the avatar id as a visible mark, and lets the
 * frame loop, a direct save, a pause or the closing of the game upload it. Faults set on the
 * upload operation delay, refuse or cut the requests. The result is read back from the server's
 * copy, never from the client's memory, often after both game and servers were restarted.
 */
using System.Net.Sockets;
using Pobbles.Desktop;
using Pobbles.GameNet;
using Pobbles.Servers;
using static Pobbles.Game.Tests.Islander;

namespace Pobbles.Game.Tests;

public sealed class SavingTests : GameClientTest
{
    const string UPLOAD = "GAME_CONTENT_UPLOAD";

    /// <summary>The save as the server would return it after a restart.</summary>
    string SavedAvatar()
    {
        // Section 0 holds the account data. If the save has none, the account is made from no
        // stream, and the tests then expect an empty avatar id.
        CloudSave save = CloudSave.Decode(Download(Session.MyGameSaveGCID!));
        return new AccountData(
            save.Sections[0] is { } bytes ? new EngineSerializer(bytes) : null,
            save.Versions[0]
        ).SelectedAvatarID;
    }

    /// <summary>
    /// Changes only the client's memory. The upload comes later, from the frame loop,
    /// SaveImmediately, a pause or the end of the game.
    /// </summary>
    static void Wear(string a_Avatar) => ServerSaveDataManager.LocalPlayerInstance!.AccountData.SelectedAvatarID = a_Avatar;

    /// <summary>Restarts the game, so that only the server's data remains.</summary>
    ServerSaveDataManager StartAgain()
    {
        RestartGame();
        RestartServers();
        return MoveIn(Session);
    }

    [Fact]
    public void AnIslandIsUploadedAMomentAfterEachChangeAndIsThereTheNextTime()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        new SceneObject("Ids").Add<IDManager>();
        Assert.Equal(
            (1, 2, 1, -1),
            (
                IDManager.Instance!.AcquireID("Hut"),
                IDManager.Instance.AcquireID("Hut"),
                IDManager.Instance.AcquireID("Mill"),
                IDManager.Instance.AcquireID("")
            )
        );
        Wear("Avatar.Child.4");
        // After 4.5 seconds nothing may have been sent yet; the upload has to begin within the
        // next 2 seconds.
        FrameLoop.Run(4.5f);
        Assert.Equal("", SavedAvatar());
        Assert.True(FrameLoop.RunUntil(() => manager.IsSaving, 2) && FrameLoop.RunUntil(() => !manager.IsSaving, 10));

        manager = StartAgain();
        Assert.Equal("Avatar.Child.4", manager.AccountData.SelectedAvatarID);
        Assert.Equal(["Hut", "Mill"], manager.EntityIDsData.m_IDsDict.Keys);
        bool uploaded = false;
        manager.OnDataSaved += _ => uploaded = true;
        // Twelve seconds are longer than the wait before an upload above, so a needless save would
        // be noticed.
        FrameLoop.Run(12);
        Assert.False(uploaded, "nothing had changed");
    }

    [Fact]
    public void WhatChangesDuringAnUploadIsSavedTooEvenWhenTheGameEndsThen()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        Wear("first");
        // The delay holds the first upload open while the second change is made. Close therefore
        // has to send another save after the one under way, or "first" would remain on the server.
        Servers.Game.Faults.Set(UPLOAD, new Fault { Delay = TimeSpan.FromMilliseconds(300), Times = 1 });
        manager.SaveImmediately(false);
        Assert.True(manager.IsSaving);
        Wear("second");
        Application.Close();
        StartAgain();
        Assert.Equal("second", SavedAvatar());
    }

    [Fact]
    public void ASessionThatExpiredDoesNotCostTheLastChange()
    {
        MoveIn(Session);
        Wear("late");
        // The upload that Close makes meets an expired session, so the login has to be renewed
        // before the game ends.
        Servers.Game.ExpireSessions();
        Application.Close();
        StartAgain();
        Assert.Equal("late", SavedAvatar());
    }

    [Fact]
    public void ARefusedUploadIsTriedUntilTheServerTakesIt()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        List<bool> outcomes = [];
        manager.OnDataSaved += outcomes.Add;
        Servers.Game.Faults.Set(UPLOAD, new Fault { ErrorCode = 30 });
        Wear("stubborn");
        manager.SaveImmediately(true);
        // With true, SaveImmediately returns only when the outcome is known, so the refusal is
        // already in the list without a frame being run.
        Assert.Equal([false], outcomes);
        Assert.True(FrameLoop.RunUntil(() => outcomes.Count > 1, 20));
        // Replaces the refusal by three cut connections, after which uploads get through. The
        // client has to go on trying by itself, and to stop once an upload has succeeded.
        Servers.Game.Faults.Set(UPLOAD, new Fault { CutConnection = true, Times = 3 });
        Assert.True(FrameLoop.RunUntil(() => outcomes[^1], 60));
        Assert.Equal("stubborn", SavedAvatar());
        int tries = outcomes.Count;
        FrameLoop.Run(12);
        Assert.Equal(tries, outcomes.Count);
    }

    [Fact]
    public void AChangeIsTakenBackAlsoWhenTheServerKeptItWithoutSayingSo()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        Wear("as it was");
        manager.SaveImmediately(true);
        // The cut leaves the client without an answer, though the server may have stored "a
        // mistake". If the client compared the next island only with the last confirmed one, "as
        // it was" would look unchanged, would not be sent, and the mistake would stay.
        Servers.Game.Faults.Set(UPLOAD, new Fault { CutConnection = true, Times = 1 });
        Wear("a mistake");
        manager.SaveImmediately(true);
        Wear("as it was");
        manager.SaveImmediately(true);
        Assert.Equal("as it was", SavedAvatar());
    }

    [Fact]
    public void AnUploadThatHangsDoesNotHoldUpTheNewestIsland()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        // Only the first upload hangs, for five minutes. The pause has to send "second" without
        // waiting for it.
        Servers.Game.Faults.Set(UPLOAD, new Fault { Delay = TimeSpan.FromMinutes(5), Times = 1 });
        Wear("first");
        manager.SaveImmediately(false);
        Wear("second");
        Application.SetPaused(true);
        StartAgain();
        Assert.Equal("second", SavedAvatar());
    }

    [Fact]
    public void AnUploadThatWasOvertakenDoesNotBringTheOlderIslandBack()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        Wear("older");
        FileUploadReq older = new() { gameContentId = Session.MyGameSaveGCID, content = manager.CreateFullRawBytes() };
        // Keeps the exact bytes of a real upload so that they can be sent again by hand. There is
        // no callback, so the next line asks the server until the island has arrived.
        byte[] frame = ServerManager.GameContentUpload(older, null).m_BytesToSend;
        Assert.True(FrameLoop.RunUntil(() => SavedAvatar() == "older"));

        using TcpClient slow = new("127.0.0.1", Servers.Game.Port);
        // Without its last byte the request is incomplete, so the server can't act on it before
        // "newer" is stored. The last byte then makes the older island arrive second, and it still
        // must not win.
        slow.GetStream().Write(frame.AsSpan(..^1));
        Wear("newer");
        manager.SaveImmediately(true);
        slow.GetStream().Write(frame.AsSpan(^1..));
        // Waits for the answer, so that the server has dealt with the late request before the
        // island is checked. A result of -1 would mean that it closed the connection without one.
        Assert.NotEqual(-1, slow.GetStream().ReadByte());
        Assert.Equal("newer", SavedAvatar());
    }

    [Fact]
    public void AGameThatWasLeftOpenDoesNotReplaceTheIslandOfOneThatWasStartedLater()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        Wear("kept");
        manager.SaveImmediately(true);
        // The same player logs in through a second set of servers, which is closed again before
        // the client is directed back to the first one. The game that stayed open now belongs to
        // an older login.
        using (LocalPlay.Start())
            LogIn("ann-1");
        Deployment.UseLocalServers(
            Servers.Http.Address,
            Servers.Http.Key,
            Servers.Game.Port,
            Servers.Game.PublicKey,
            Servers.Game.Password
        );
        Wear("stale");
        manager.SaveImmediately(false);
        Assert.True(FrameLoop.RunUntil(() => !manager.IsSaving, 10));
        Assert.Equal(["other device"], Session.Told);
        Assert.Equal("kept", SavedAvatar());
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void AnIslandThatGoesOnElsewhereIsNotReplaced(bool a_UnderWay, bool a_Paused)
    {
        ServerSaveDataManager manager = MoveIn(Session);
        // Only one upload is refused. Any later one would be stored, so the empty avatar at the
        // end proves that the client itself stopped sending, also when the game was closed.
        Servers.Game.Faults.Set(
            UPLOAD,
            new Fault { ErrorCode = ServerManager.SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE, Times = 1 }
        );
        Wear("old");
        if (a_UnderWay)
            manager.SaveImmediately(false);
        // Where no upload is under way, the pause is what starts the one that gets refused.
        Application.SetPaused(a_Paused);
        Assert.True(FrameLoop.RunUntil(() => Session.Told.Count > 0, 10));
        FrameLoop.Run(12);
        Application.Close();
        StartAgain();
        Assert.Equal(["other device"], Session.Told);
        Assert.Equal("", SavedAvatar());
    }

    [Fact]
    public void ChangesMadeWhileSavingIsOffAreKeptAndTravelWhenItIsOnAgain()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        manager.DisableSavingTemporarily();
        Wear("quiet");
        // Eight seconds are more than a change normally waits, so the server's empty avatar shows
        // that saving is really off while the change stays in memory.
        FrameLoop.Run(8);
        Assert.Equal(("quiet", ""), (manager.AccountData.SelectedAvatarID, SavedAvatar()));
        manager.EnableSavingAndSaveImmediately();
        Assert.True(FrameLoop.RunUntil(() => !manager.IsSaving, 10));
        Assert.Equal("quiet", SavedAvatar());
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(0, true)]
    [InlineData(7, false)]
    [InlineData(1, true)]
    public void WhatWasToBeSavedBeforeSavingWentOffArrivesAndNothingLater(int a_Refusals, bool a_GameEnds)
    {
        ServerSaveDataManager manager = MoveIn(Session);
        Servers.Game.Faults.Set(UPLOAD, new Fault { ErrorCode = 30, Times = a_Refusals });
        foreach (string chapter in new[] { "first chapter", "second chapter" })
        {
            Wear(chapter);
            // Saving goes off again right after it was asked for, with no frame between. The
            // island of that moment still has to arrive, through refusals and the end of the game,
            // but "half of the third", written afterwards, must not.
            manager.EnableSavingAndSaveImmediately();
            manager.DisableSavingTemporarily();
        }
        Wear("half of the third");
        if (a_GameEnds)
            Application.Close();
        else
            FrameLoop.Run(30);
        StartAgain();
        Assert.Equal("second chapter", SavedAvatar());
    }

    [Fact]
    public void AFullDiskKeepsTheIslandThatWasThere()
    {
        ServerSaveDataManager manager = MoveIn(Session);
        Wear("small");
        manager.SaveImmediately(true);
        // SQLite doesn't go below the present size of the database, so a limit of 1 page means
        // that it can't grow any more.
        Servers.Game.Database.Run(() => Servers.Game.Database.Execute("pragma max_page_count = 1"));
        Random random = new(1);
        // Random characters compress badly, so the island needs new pages and can't be stored.
        Wear(string.Concat(Enumerable.Range(0, 200_000).Select(_ => (char)random.Next(256))));
        List<int> errors = [];
        ServerManager.OnServerResponseError += a_Response => errors.Add(a_Response.ErrorCode);
        manager.SaveImmediately(false);
        Assert.True(FrameLoop.RunUntil(() => errors.Count > 0, 10));
        Assert.Equal(ServerManager.SERVER_ERROR_CODE_CANNOT_SAVE, errors[0]);
        Assert.Equal("small", SavedAvatar());

        // With room again, Close has to send the large island that was refused before.
        Servers.Game.Database.Run(() => Servers.Game.Database.Execute("pragma max_page_count = 100000"));
        string large = manager.AccountData.SelectedAvatarID;
        Application.Close();
        StartAgain();
        Assert.Equal(large, SavedAvatar());
    }

    [Fact]
    public void AFriendsBadIslandNeverTouchesTheOwnOne()
    {
        ServerSaveDataManager own = MoveIn(Session);
        byte[] good = new CloudSave { OwnerStamp = SimpleAES.Encrypt("bob") }.Encode();
        byte[] newer = [1, .. HelperFunctions.Compress([CloudSave.SERVER_SAVE_DATA_VERSION + 1, 0, 0, 0, 0, 0, 0, 0])];
        // A version 31 save has no owner stamp, so there is nothing to compare with "bob" and it
        // is accepted. The good island with its stamp is refused for "eve".
        byte[] withoutOwner = [1, .. HelperFunctions.Compress([31, 0, 0, 0, .. new byte[4 + 22 * 4]])];
        foreach (
            (byte[] island, string owner, bool accepted) in new[]
            {
                (good, "bob", true),
                (withoutOwner, "bob", true),
                (good, "eve", false),
                (good[..^3], "bob", false),
                (newer, "bob", false),
                ([], "bob", false),
            }
        )
        {
            ServerSaveDataManager remote = ServerSaveDataManager.SetupSaveDataForRemotePlayer(own.Owner);
            Assert.Equal(accepted, remote.LoadRemotePlayersData(island, owner));
            Assert.Same(remote, ServerSaveDataManager.CurrentPlayerInstance);
            Assert.False(ServerSaveDataManager.IsInLocalPlayerInstance);
            ServerSaveDataManager.ClearRemotePlayerInstance();
            Assert.Same(own, ServerSaveDataManager.CurrentPlayerInstance);
        }
        // Bad islands of friends neither show a message nor turn off the player's own saving.
        Assert.Empty(Session.Told);
        Assert.False(own.IsSavingDisabled);
        Wear("still here");
        own.SaveImmediately(true);
        Assert.Equal("still here", SavedAvatar());

        // The same damage in the own island is told to the player and turns saving off. That is
        // why "after damage" never reaches the server and the last good island stays.
        Assert.False(own.LoadFromGameContent(good[..^3]));
        Assert.False(own.LoadFromGameContent(newer));
        Assert.False(own.LoadFromGameContent([]));
        Assert.Equal(["Data Corruption Detected", "Game Data Loading Failed", "Data Corruption Detected"], Session.Told);
        Wear("after damage");
        own.SaveImmediately(true);
        Assert.Equal("still here", SavedAvatar());
    }
}
