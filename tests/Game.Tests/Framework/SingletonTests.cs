/*
 * Checks how singletons are found, kept and given up. A scene singleton is searched for at most
 * once per scene and otherwise announces itself on creation; a persistent one is made on first use
 * and outlives scene changes until the application closes. The SceneComponents entries decide
 * which components each loaded scene creates, in their order. The last test covers the hub, which
 * passes engine notices to subscribers and runs routines across scenes.
 */
using System.Collections;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class SingletonTests : GameTest
{
    sealed class Lighthouse : BehaviourSingleton<Lighthouse>;

    /// <summary>Created before the Lighthouse singleton of its scene.</summary>
    sealed class Ship : Component
    {
        public bool SawLight { get; private set; }

        /// <summary>
        /// Asks while Lighthouse, listed after Ship, has not woken yet, so only a search of the
        /// scene can find it.
        /// </summary>
        protected override void OnCreated() => SawLight = Lighthouse.Instance != null;
    }

    sealed class Tide : BehaviourSingletonPersistent<Tide>;

    /// <summary>
    /// Names Lighthouse as its type argument without being one, so the base class must refuse it as
    /// the instance.
    /// </summary>
    sealed class Impostor : BehaviourSingleton<Lighthouse>;

    [Fact]
    public void AComponentOfTheWrongTypeDoesNotBecomeTheInstance()
    {
        new SceneObject("Impostor").Add<Impostor>();
        Assert.Null(Lighthouse.Instance);
    }

    [Fact]
    public void ASceneSingletonIsFoundBeforeItWakesInEveryScene()
    {
        SceneComponents["scCoast"] = [typeof(Ship), typeof(Lighthouse)];
        SceneComponents["scSea"] = [];
        Assert.Null(Lighthouse.Instance);
        // The second round shows that neither the old instance nor the used-up search carries over
        // into a newly loaded scene.
        for (int i = 0; i < 2; i++)
        {
            Load("scCoast");
            Assert.True(Scenes.Find<Ship>()!.SawLight);
            Load("scSea");
            Assert.Null(Lighthouse.Instance);
        }
    }

    [Fact]
    public void TheFirstOfTwoIsTheInstanceUntilItIsGone()
    {
        // Uses up the one search of this scene, which would otherwise find the second later.
        Assert.Null(Lighthouse.Instance);
        Lighthouse first = new SceneObject("First").Add<Lighthouse>();
        Lighthouse second = new SceneObject("Second").Add<Lighthouse>();
        Assert.Same(first, Lighthouse.Instance);
        Assert.Contains(Lines, a_Line => a_Line.Contains("already exists") && a_Line.Contains("[Second]"));
        first.Owner.DestroyNow();
        // The second is still alive but is not promoted, because the one search is spent. The next
        // Lighthouse to be created takes the place instead.
        Assert.Null(Lighthouse.Instance);
        Assert.Same(new SceneObject("Third").Add<Lighthouse>(), Lighthouse.Instance);
        Assert.True(second.IsAlive());
    }

    [Fact]
    public void APersistentSingletonIsMadeOnceAndSurvivesScenesButNotTheEnd()
    {
        SceneComponents["scSea"] = [];
        Tide? tide = Tide.Instance;
        Load("scSea");
        Assert.NotNull(tide);
        Assert.Same(tide, Tide.Instance);
        // FullName includes the enclosing class, so the expected name follows a rename of either.
        Assert.Equal(typeof(Tide).FullName + "_AutoCreated", tide.Owner.Name);
        Application.Close();
        // After the close the getter must return null and not create a new object.
        Assert.Null(Tide.Instance);
    }

    [Fact]
    public void TheHubPassesNoticesOnAndKeepsRoutinesAcrossScenes()
    {
        SceneComponents["scCoast"] = [];
        SceneComponents["scSea"] = [];
        StaticBehaviourEvents hub = StaticBehaviourEvents.Instance!;
        List<string> notices = [];
        hub.BrixOnLevelWasLoaded += a_Number => notices.Add($"scene {a_Number}");
        hub.BrixOnApplicationPause += a_Paused => notices.Add($"paused {a_Paused}");
        // Tells whether IsQuitting is already set when the notice goes out.
        hub.BrixOnApplicationQuit += () => notices.Add(Application.IsQuitting ? "quit" : "too early");
        hub.StartRoutine(Tell(notices));

        Load("scSea");
        // A scene added to the current one raises no notice, so "scene 1" appears only once.
        Scenes.Add("scCoast");
        FrameLoop.Step();
        FrameLoop.Step();
        Application.SetPaused(true);
        Application.Close();
        Assert.Equal(["scene 1", "routine", "paused True", "quit"], notices);
    }

    static IEnumerator Tell(List<string> a_Notices)
    {
        // The condition holds only after the scene change, so "routine" proves that the coroutine
        // outlived the scene in which it was started.
        yield return Wait.Until(() => Scenes.Current == "scSea");
        a_Notices.Add("routine");
    }
}
