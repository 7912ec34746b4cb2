/*
 * Measures how fast game-server messages are written and read, how long a save takes to encode and
 * upload, and how quickly the local servers start and answer. The message figures work on static
 * samples made once, and the same bytes go through Google.Protobuf for comparison. The server
 * figures run inside WithServers, which starts servers on an empty folder, creates a user and an
 * item, and hands the item's ID to the measurement. Answers turns the callback requests into a
 * blocking call that Timing can measure.
 */
using Google.Protobuf;
using Pobbles.Desktop;
using Pobbles.Game;
using Pobbles.GameNet;
using Pobbles.Servers;

namespace Pobbles.Benchmarks;

/// <summary>Measures game-server messages against an independent implementation, and the upload of a save.</summary>
static class GameNetFigures
{
    const int FRIENDS = 50;
    const int ROUNDS = 500;
    const int REQUESTS = 500;
    const int BUILDINGS = 2000;

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            (
                "Messages: profiles of 50 friends written, a second",
                () => $"{PerSecond(() => s_Serializer.Serialize(s_Friends)), 8:0}"
            ),
            ("Messages: the same, Google.Protobuf", () => $"{PerSecond(() => s_TheirFriends.ToByteArray()), 8:0}"),
            (
                "Messages: profiles of 50 friends read, a second",
                () => $"{PerSecond(() => s_Serializer.Deserialize<ResponseHeader>(s_Bytes)), 8:0}"
            ),
            (
                "Messages: the same, Google.Protobuf",
                () => $"{PerSecond(() => Gamenet.Network.Proto.ResponseHeader.Parser.ParseFrom(s_Bytes)), 8:0}"
            ),
            (
                $"Save: put together, {s_Island.Encode().Length / 1024} KB",
                () => $"{Timing.Fastest(20, () => s_Island.Encode()), 8:0.0} ms"
            ),
            ("Save: uploaded and on the disk", () => WithServers(a_Item => $"{Upload(a_Item), 8:0.0} ms")),
            ("Servers: first start on this device", () => $"{Start(1), 8:0} ms"),
            ("Servers: later starts", () => $"{Start(5), 8:0} ms"),
            ("Game server: requests, a second", () => WithServers(a_Item => $"{REQUESTS * 1000 / Request(a_Item), 8:0}")),
        ];

    /// <summary>
    /// These fields are initialised from top to bottom and depend on one another: s_Bytes needs the
    /// serializer and s_Friends, and s_TheirFriends needs s_Bytes. In another order they would read
    /// null.
    /// </summary>
    static readonly ProtoBufSerializer s_Serializer = new();
    static readonly ResponseHeader s_Friends = MakeFriends();
    static readonly byte[] s_Bytes = s_Serializer.Serialize(s_Friends);
    /// <summary>
    /// Parsed from our own bytes, so both implementations write the same content. Bytes that
    /// Google.Protobuf cannot parse would throw here, before anything is measured.
    /// </summary>
    static readonly Gamenet.Network.Proto.ResponseHeader s_TheirFriends = Gamenet.Network.Proto.ResponseHeader.Parser.ParseFrom(
        s_Bytes
    );
    static readonly CloudSave s_Island = MakeIsland();

    static ResponseHeader MakeFriends()
    {
        ResponseHeader answer = new()
        {
            status = ResponseHeader.Status.SUCCESS,
            currentTime = 1_800_000_000_000,
            payloadUserProfileResp = new(),
        };
        for (int friend = 0; friend < FRIENDS; friend++)
        {
            // The x48 and x32 formats pad the number with zeros, so these texts are 48 and 32
            // characters long for each friend.
            answer.payloadUserProfileResp.userName.Add(
                new()
                {
                    userName = $"{friend:x48}",
                    screenName = $"Friend Number {friend}_friend{friend}",
                    lastLogin = "2026-01-01-12:00:00.000",
                    createdDate = "2026-01-01-12:00:00.000",
                    extensions =
                    {
                        new()
                        {
                            type = "USER",
                            name = "GameSave",
                            metadata = $"{friend:x32}",
                        },
                        new()
                        {
                            type = "USER",
                            name = "PlayerLevel",
                            metadata = "7",
                        },
                    },
                }
            );
        }
        return answer;
    }

    /// <summary>Far more buildings than an island has room for.</summary>
    static CloudSave MakeIsland()
    {
        // The fixed seed gives the save the same content, and so the same size, in each run of the
        // program.
        Random random = new(1);
        EngineSerializer buildings = new();
        for (int building = 0; building < BUILDINGS; building++)
        {
            buildings.Serialize($"Building.StoneAge.StrawHut:{building}");
            for (int value = 0; value < 8; value++)
                buildings.Serialize(random.Next());
        }
        return new CloudSave { OwnerStamp = "owner", Sections = { [(int)SaveDataType.Buildings] = buildings.ByteArray } };
    }

    /// <summary>
    /// Takes the fastest of 10 batches of ROUNDS calls. A batch of 25 ms gives 500 * 1000 / 25 =
    /// 20000 calls a second.
    /// </summary>
    static double PerSecond(Action a_Run) =>
        ROUNDS
        * 1000
        / Timing.Fastest(
            10,
            () =>
            {
                for (int round = 0; round < ROUNDS; round++)
                    a_Run();
            }
        );

    /// <summary>Starts several times in the same folder and measures the last start.</summary>
    static double Start(int a_Times)
    {
        // A new, empty folder makes the first start a true first start. With 5 starts, the last
        // one finds what the four before it left there.
        Folders.UserData = Directory.CreateTempSubdirectory("pobbles").FullName;
        // ToList makes every start happen; asking the lazy sequence for its last item alone could
        // skip the earlier ones. The time includes stopping the servers again.
        return Enumerable.Range(0, a_Times).Select(_ => Timing.Fastest(1, () => LocalPlay.Start().Dispose())).ToList()[^1];
    }

    static string WithServers(Func<string, string> a_Measure)
    {
        Folders.UserData = Directory.CreateTempSubdirectory("pobbles").FullName;
        using LocalServers servers = LocalPlay.Start();
        // The user must exist before the item is created in that name, and both must be answered
        // before the measurement begins.
        ServerManager.m_CurrentUserID = "ann";
        ServerManager.m_CurrentPassword = ServerManager.DEFAULT_PASSWORD;
        Answers(1, a_Then => ServerManager.UserCreate("ann", "", a_Then));
        string item = Answers(
            1,
            a_Then => ServerManager.GameContentCreate("Title", "", "", "", Visibility.PUBLIC, 0, a_Then)
        ).m_Response.payloadContentUpdateResp!.gameContentId;
        // The servers are disposed when this returns, so a_Measure must finish its requests and
        // return finished text.
        return a_Measure(item);
    }

    static double Upload(string a_Item)
    {
        // Encoded once outside the clock, since that cost has a figure of its own.
        byte[] island = s_Island.Encode();
        return Timing.Fastest(20, () => Answers(1, a_Then => ServerManager.GameContentUpload(a_Item, island, a_Then)));
    }

    /// <summary>
    /// The time for all REQUESTS together. They are sent without waiting for one another, so the
    /// figure shows throughput and not the delay of a single request.
    /// </summary>
    static double Request(string a_Item) =>
        Timing.Fastest(5, () => Answers(REQUESTS, a_Then => ServerManager.GameContentGet(a_Item, a_Then)));

    /// <summary>
    /// Sends a_Count requests and runs frames until each has called back. One refused answer makes
    /// the whole call throw, so that a quick refusal cannot pass for a good time. The count must be
    /// at least 1, because the first answer is returned.
    /// </summary>
    static ServerResponse Answers(int a_Count, Func<Action<bool, ServerResponse>, ServerStateObject> a_Request)
    {
        List<ServerResponse> answers = [];
        for (int request = 0; request < a_Count; request++)
            a_Request((_, a_Answer) => answers.Add(a_Answer));
        FrameLoop.RunUntil(() => answers.Count == a_Count, 60);
        return answers.Find(a_Answer => !a_Answer.Succeeded) is { } refused
            ? throw new InvalidOperationException(refused.ToString())
            : answers[0];
    }
}
