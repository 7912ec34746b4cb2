using System.Globalization;
using Pobbles.Desktop;
using Pobbles.Servers;

namespace Pobbles.Game.Tests;

/// <summary>
/// A process that changes and saves its island until it is killed. It prints the change that it
/// found at its start, then each change that the server has confirmed.
/// </summary>
internal static class SavingProcess
{
    public static void Main(string[] a_Arguments)
    {
        Folders.UserData = a_Arguments[0];
        Chance.Seed(int.Parse(a_Arguments[1], CultureInfo.InvariantCulture));
        using LocalServers servers = LocalPlay.Start();
        ServerManager.Session = new TestSession();
        ServerSaveDataManager manager = Islander.MoveIn((TestSession)ServerManager.Session);
        int change = Read(CloudSave.Decode(manager.CreateFullRawBytes()));
        Console.WriteLine(change);
        while (true)
        {
            Write(manager, ++change);
            manager.SaveImmediately(false);
            FrameLoop.RunUntil(() => !manager.IsSaving);
            Console.WriteLine(change);
        }
    }

    /// <summary>The change number stored in all sections of the save; -1 if they differ.</summary>
    public static int Read(CloudSave a_Save)
    {
        EngineSerializer? Section(SaveDataType a_Type) =>
            a_Save.Sections[(int)a_Type] is { } bytes ? new EngineSerializer(bytes) : null;
        OrderedDictionary<string, int> ids = new EntityIDData(Section(SaveDataType.EntityIDs), a_Save.Version).m_IDsDict;
        string avatar = new AccountData(Section(SaveDataType.PlayerAccountData), a_Save.Version).SelectedAvatarID;
        if (ids.Count == 0 && avatar == "")
            return 0;
        int change = ids.Values.First();
        return ids.Values.All(a_Id => a_Id == change) && avatar == $"{change}" ? change : -1;
    }

    static void Write(ServerSaveDataManager a_Manager, int a_Change)
    {
        EntityIDData ids = a_Manager.EntityIDsData;
        ids.m_IDsDict.Clear();
        for (int kind = Chance.Below(3000); kind >= 0; kind--)
            ids.m_IDsDict[$"{Chance.Below(int.MaxValue)}.{kind}"] = a_Change;
        a_Manager.EntityIDsData = ids;
        a_Manager.AccountData.SelectedAvatarID = $"{a_Change}";
    }
}
