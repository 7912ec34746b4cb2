/*
 * Replaces the scene list, the scene reader and the shipped folder for the length of a test, and
 * gives tests a ready island with timers. Scenes come from the SceneComponents table, which is
 * looked up at load time, so entries may be added until then.
 */
namespace Pobbles.Game.Tests;

/// <summary>Base class for tests that supply their own scenes and asset files.</summary>
public abstract class GameTest : EngineTest
{
    /// <summary>
    /// Field initialisers run before the base constructor, so these three hold the values from
    /// before any test setup.
    /// </summary>
    readonly Func<string, IReadOnlyList<SceneObject>?> m_Reader = Scenes.Reader;
    readonly Func<IReadOnlyList<string>> m_List = Scenes.List;
    readonly string m_Shipped = Folders.Shipped;

    protected Dictionary<string, Type[]> SceneComponents { get; } = [];

    protected GameTest()
    {
        Scenes.List = () => [.. SceneComponents.Keys];
        // A null answer means that the scene does not exist; an empty array is a scene without
        // objects.
        Scenes.Reader = a_Name =>
            SceneComponents.TryGetValue(a_Name, out Type[]? components) ? [.. components.Select(Build)] : null;
        Folders.Shipped = Directory.CreateDirectory(Folders.UserData + "/assets").FullName;
    }

    protected void Load(string a_Name)
    {
        Scenes.Load(a_Name);
        // The step gives the requested load a frame to take effect before the caller goes on.
        FrameLoop.Step();
    }

    public override void Dispose()
    {
        Scenes.Reader = m_Reader;
        Scenes.List = m_List;
        Folders.Shipped = m_Shipped;
        base.Dispose();
    }

    static SceneObject Build(Type a_Component)
    {
        // The object is created dormant so that its component is attached before it wakes.
        SceneObject root = SceneObject.CreateDormant(a_Component.Name);
        root.Add(a_Component);
        return root;
    }
}

/// <summary>Sets up a new player's island without a server.</summary>
internal static class NewIsland
{
    public static WaitTimeManager Timers()
    {
        SceneObject save = new("Save");
        WaitTimeManager timers = save.Add<WaitTimeManager>();
        // Null content stands for a player without a save. The timer manager is already on the
        // object when the content is loaded.
        save.Add<ServerSaveDataManager>().LoadFromGameContent(null);
        return timers;
    }
}
