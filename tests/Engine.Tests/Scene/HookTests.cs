/*
 * Checks the order in which components receive their hooks, from creation to destruction, and what
 * happens when hooks throw or destroy their own object. It also covers copying objects and
 * changing scenes. Teller components write each hook with the name of their object into the static
 * list s_Calls, which tests compare as text through Taken. Creation and enabling happen directly
 * in Add on an active object, whereas first, frame and late hooks need FrameLoop.Step.
 */
namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class HookTests : EngineTest
{
    static readonly List<string> s_Calls = [];

    class Teller : Component
    {
        /// <summary>
        /// Of the fields here a copy takes over the word and the two friend fields. The readonly
        /// list m_Met starts out empty in the copy.
        /// </summary>
        [Authored]
        public string m_Word = "";
        public Teller? m_Friend;
        public Teller[]? m_Friends;
        public readonly List<Teller> m_Met = [];

        protected internal override void OnCreated() => s_Calls.Add($"{Owner.Name} created");

        protected internal override void OnEnabled() => s_Calls.Add($"{Owner.Name} enabled");

        protected internal override void OnFirstFrame() => s_Calls.Add($"{Owner.Name} first");

        protected internal override void OnFrame() => s_Calls.Add($"{Owner.Name} frame");

        protected internal override void OnLateFrame() => s_Calls.Add($"{Owner.Name} late");

        protected internal override void OnDisabled() => s_Calls.Add($"{Owner.Name} disabled");

        protected internal override void OnDestroyed() => s_Calls.Add($"{Owner.Name} destroyed");
    }

    sealed class Thrower : Component
    {
        protected internal override void OnFrame() => throw new InvalidOperationException("on purpose");
    }

    /// <summary>Destroys itself in its hooks.</summary>
    sealed class Quitter : Component
    {
        /// <summary>
        /// Taken from the static field during construction, because OnCreated already runs inside
        /// Add, before a caller could set anything on the new component. A test therefore has to
        /// set s_When before it adds a Quitter.
        /// </summary>
        public string When { get; init; } = s_When;
        public static string s_When = "";

        void End(string a_Hook)
        {
            // Looks for the hook's name within the text, so one string can name several hooks,
            // such as "frame disabled destroyed".
            if (When.Contains(a_Hook))
                Owner.DestroyNow();
        }

        protected internal override void OnCreated() => End("created");

        protected internal override void OnEnabled() => End("enabled");

        protected internal override void OnFirstFrame() => End("first");

        protected internal override void OnFrame() => End("frame");

        protected internal override void OnDisabled() => End("disabled");

        protected internal override void OnDestroyed() => End("destroyed");
    }

    /// <summary>
    /// The list is static and outlives a test, while xUnit creates a new instance for each one.
    /// Clearing here keeps calls of earlier tests out.
    /// </summary>
    public HookTests() => s_Calls.Clear();

    /// <summary>
    /// Empties the list as it reads it, so each comparison shows only what has happened since the
    /// previous one.
    /// </summary>
    static string Taken()
    {
        string text = string.Join(", ", s_Calls);
        s_Calls.Clear();
        return text;
    }

    [Fact]
    public void HooksRunInOrderThroughALife()
    {
        SceneObject parent = new("p");
        parent.Add<Teller>();
        SceneObject child = new("c", parent);
        child.Add<Teller>();
        Assert.Equal("p created, p enabled, c created, c enabled", Taken());
        FrameLoop.Step();
        // Each kind of hook runs through all objects before the next kind begins, with the parent
        // ahead of the child.
        Assert.Equal("p first, c first, p frame, c frame, p late, c late", Taken());
        parent.SetActive(false);
        FrameLoop.Step();
        Assert.Equal("p disabled, c disabled", Taken());
        parent.SetActive(true);
        child.Get<Teller>()!.Enabled = false;
        FrameLoop.Step();
        // Enabling the parent enables the child as well, before the child is disabled on its own.
        // The first-frame hook does not come a second time.
        Assert.Equal("p enabled, c enabled, c disabled, p frame, p late", Taken());
        // Destroy only takes effect in the course of the next step, so the parent still gets its
        // frame and late hooks. The child is already disabled and is not told so again. Children
        // are destroyed before their parent.
        parent.Destroy();
        Assert.True(child.IsAlive());
        FrameLoop.Step();
        Assert.False(child.IsAlive());
        Assert.Equal("p frame, p late, p disabled, c destroyed, p destroyed", Taken());
    }

    [Fact]
    public void HooksWaitWhileTheObjectIsInactive()
    {
        SceneObject thing = new("t");
        thing.SetActive(false);
        thing.Add<Teller>();
        FrameLoop.Step();
        // Even the created hook waits until the object becomes active for the first time. Then the
        // whole series follows in its usual order.
        Assert.Equal("", Taken());
        thing.SetActive(true);
        FrameLoop.Step();
        Assert.Equal("t created, t enabled, t first, t frame, t late", Taken());
    }

    [Fact]
    public void AnErrorInOneHookLeavesTheOthersRunning()
    {
        ExpectException<InvalidOperationException>("on purpose");
        // The throwing object comes first, so the good one only gets its frame if the loop goes on
        // after the exception. The logged error must name the object at fault.
        new SceneObject("bad").Add<Thrower>();
        new SceneObject("good").Add<Teller>();
        FrameLoop.Step();
        Assert.EndsWith("good frame, good late", Taken());
        Assert.Contains(Lines, l => l.StartsWith("Error") && l.Contains("on purpose") && l.Contains("bad"));
    }

    /// <summary>
    /// The last case calls DestroyNow again from the hooks that the destruction itself sets off,
    /// which must neither repeat without end nor log an error.
    /// </summary>
    [
        Theory,
        InlineData("created"),
        InlineData("enabled"),
        InlineData("first"),
        InlineData("frame"),
        InlineData("frame disabled destroyed")
    ]
    public void AnObjectMayEndInAnyOfItsHooks(string a_When)
    {
        Quitter.s_When = a_When;
        SceneObject thing = new("t");
        thing.Add<Quitter>();
        // A second component on the same object, behind the one that destroys it, so the engine
        // has to cope with an object that vanishes while its components are being handled.
        thing.Add<Teller>();
        new SceneObject("other").Add<Teller>();
        FrameLoop.Step();
        Assert.False(thing.IsAlive());
        Assert.Equal(["other"], Scenes.Roots.Select(r => r.Name));
        Assert.EndsWith("other frame, other late", Taken());
        Assert.Empty(Lines);
    }

    [Fact]
    public void ACopyHasItsOwnValuesAndInnerReferences()
    {
        SceneObject original = new("a");
        original.LocalPosition = new(1, 2, 3);
        Teller inner = new SceneObject("b", original).Add<Teller>();
        Teller outer = original.Add<Teller>();
        Teller stranger = new SceneObject("s").Add<Teller>();
        outer.m_Word = "hello";
        outer.m_Friend = inner;
        inner.m_Friend = stranger;
        outer.m_Friends = [inner, stranger];
        outer.m_Met.Add(inner);

        Teller copy = original.Copy().Get<Teller>()!;

        Assert.Equal(("a(Clone)", "hello", original.LocalPosition), (copy.Owner.Name, copy.m_Word, copy.Owner.LocalPosition));
        // References to objects inside the copied tree lead to their copies, while those to the
        // stranger outside stay as they are. The array holds one of each kind, so its entries must
        // be treated one by one.
        Assert.Same(copy.Owner.Children[0].Get<Teller>(), copy.m_Friend);
        Assert.Same(stranger, copy.m_Friend!.m_Friend);
        Assert.Equal([copy.m_Friend, stranger], copy.m_Friends!);
        Assert.Empty(copy.m_Met);
    }

    [Fact]
    public void ASceneReplacesWhatDoesNotSurvive()
    {
        Scenes.List = () => ["one", "two"];
        Scenes.Reader = a_Name =>
        {
            if (a_Name is not ("one" or "two"))
                return null;
            // Built dormant, so that no hook runs while the scene is being read. Null above tells
            // the engine that there is no such scene.
            SceneObject root = SceneObject.CreateDormant(a_Name);
            root.AddDormant(typeof(Teller));
            return [root];
        };
        SceneObject keeper = new("keeper") { KeepAcrossScenes = true };
        string notice = "";
        // Also records whether the new scene's first frame has already run. The expected False
        // shows that Loaded is raised before it.
        void Hear(string a_Name, int a_Number, bool a_Added) =>
            notice += $"{a_Name} {a_Number} {a_Added}, first run: {s_Calls.Contains("two first")}; ";
        Scenes.Loaded += Hear;
        Scenes.Load("one");
        // Load only registers the wish; the scene appears during the next step.
        Assert.Null(Scenes.Find("one"));
        FrameLoop.Step();
        Assert.Contains("one first", s_Calls);
        Scenes.Load("two");
        // A request for an unknown scene follows in the same frame. It must be logged and must not
        // displace the valid request for "two".
        Scenes.Load("nowhere");
        FrameLoop.Step();
        FrameLoop.Step();
        // The event is static and would otherwise go on calling this handler in later tests.
        Scenes.Loaded -= Hear;

        Assert.Equal("one 0 False, first run: False; two 1 False, first run: False; ", notice);
        Assert.Equal(["keeper", "two"], Scenes.Roots.Select(r => r.Name));
        Assert.True(keeper.IsAlive());
        // The old scene must be gone entirely before the objects of the new one are created.
        Assert.True(s_Calls.IndexOf("one destroyed") < s_Calls.IndexOf("two created"));
        Assert.Contains(Lines, l => l.Contains("no scene 'nowhere'"));
    }
}
