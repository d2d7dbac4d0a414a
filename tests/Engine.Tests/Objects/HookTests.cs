/*
 * Checks when the engine calls the hooks of components, and in which order, as objects are
 * created, switched on and off, destroyed or carried over to another scene. Reporter writes a line
 * such as "child enable" into the static list s_calls for each hook it hears, and Expect compares
 * that record with the awaited one and empties it. So an Expect covers what happened since the one
 * before it, and the order of steps between two of them matters. Testator and the Creating handler
 * of Reporter let a test act in the middle of a hook.
 */
namespace Quorrin.Engine.Tests;

public class HookTests
{
    private static readonly List<string> s_calls = [];

    /// <summary>
    /// xUnit makes a new instance for each test, so the static record starts out empty every time.
    /// </summary>
    public HookTests() => s_calls.Clear();

    private sealed class Testator : Script
    {
        public Action LastWill = () => { };

        protected override void OnDestroy() => LastWill();
    }

    private class Reporter : Component
    {
        public Action<Reporter>? Creating;

        protected override void OnCreate()
        {
            Tell("create");
            // The handler runs after "create" has been recorded, so that entry stands even if the
            // handler throws or switches the object off.
            if (Creating != null) Creating(this);
        }

        protected override void OnEnable() => Tell("enable");
        protected override void OnFirstFrame() => Tell("first");
        protected override void OnFrame() => Tell("frame");
        protected override void OnDisable() => Tell("disable");
        protected override void OnDestroy() => Tell("destroy");
        private void Tell(string what) => s_calls.Add($"{Name} {what}");
    }

    [HookOrder(-10)]
    private sealed class EarlyReporter : Reporter;

    private sealed class SiblingList : Scene
    {
        protected override void Build()
        {
            var parent = Add("parent");
            // The child gets its reporter before the parent does, so "parent create" coming first
            // cannot be owed to the order of adding.
            Add<Reporter>("child", parent);
            parent.Add<Reporter>();
            Add<EarlyReporter>("early");
        }
    }

    private sealed class Empty : Scene
    {
        protected override void Build() { }
    }

    private static void Expect(params string[] calls)
    {
        Assert.Equal(calls, s_calls);
        s_calls.Clear();
    }

    [Fact]
    public void A_scene_creates_parents_first_and_everything_before_the_first_frame()
    {
        using var world = new TestWorld();
        Scenes.Add<SiblingList>("family");
        Scenes.Add<Empty>("empty");
        Scenes.Load("family");
        // Load by itself builds nothing; the scene comes with the next frame, even one of 0
        // seconds.
        Assert.Empty(s_calls);

        world.Frame(0);
        // Creation goes from parent to child and takes no heed of HookOrder, so "early" comes
        // last. In the frame hooks -10 puts it in front, and the child precedes the parent, as
        // their reporters were added. The "first" calls are through before a "frame" call is made.
        Expect(
            "parent create", "parent enable", "child create", "child enable", "early create", "early enable",
            "early first", "child first", "parent first", "early frame", "child frame", "parent frame");

        Scenes.Load("empty");
        world.Frame(0);
        Expect("parent disable", "child disable", "parent destroy", "child destroy", "early disable", "early destroy");
    }

    private sealed class Chatterbox : Reporter
    {
        /// <summary>
        /// This shares its name with the frame hook but takes a number. The engine must still find
        /// the hook without parameters in Reporter; this one is reached through OnLateFrame, which
        /// gives the "2".
        /// </summary>
        private static void OnFrame(int times) => s_calls.Add($"{times}");
        protected override void OnLateFrame() => OnFrame(2);
    }

    [Fact]
    public void Hooks_are_found_in_base_classes_and_beside_methods_with_the_same_name()
    {
        using var world = new TestWorld();
        world.Add<Chatterbox>(name: "parrot");
        world.Frame();
        Expect("parrot create", "parrot enable", "parrot first", "parrot frame", "2");
    }

    [Fact]
    public void Whoever_is_inactive_is_created_when_it_is_first_activated()
    {
        using var world = new TestWorld();
        var parent = new SceneObject("parent");
        parent.SetActive(false);
        var child = new SceneObject("child", parent).Add<Reporter>();
        world.Frame();
        Expect();

        parent.SetActive(true);
        Expect("child create", "child enable");
        // Switched off before a frame has run, the reporter hears no "first" yet. That call waits
        // for a frame in which it is enabled.
        child.Enabled = false;
        world.Frame();
        Expect("child disable");
        child.Enabled = true;
        world.Frame();
        Expect("child enable", "child first", "child frame");

        parent.SetActive(false);
        world.Frame();
        Expect("child disable");
    }

    [Fact]
    public void Destroyed_things_work_until_the_frame_ends_and_then_equal_null()
    {
        using var world = new TestWorld();
        var reporter = world.Add<Reporter>(name: "leaver");
        world.Frame();
        s_calls.Clear();

        // Destroy takes effect at the end of the next frame, so until then the hooks and Name
        // still work. Afterwards the overloaded == says null although the variable still holds the
        // reference, and reading Name throws.
        reporter.Object.Destroy();
        Assert.True(reporter != null);
        Assert.Equal("leaver", reporter!.Name);
        world.Frame();
        Expect("leaver frame", "leaver disable", "leaver destroy");

        Assert.True(reporter == null);
        Assert.False(reporter);
        Assert.Throws<DestroyedException>(() => reporter!.Name);
        Assert.Null(Find.First<Reporter>(inactiveToo: true));
        Assert.Null(Find.Object("leaver"));
    }

    [Fact]
    public void A_hook_that_fails_is_logged_and_the_others_go_on()
    {
        using var world = new TestWorld();
        world.ExpectError("thorn in the paw");
        // Compose holds creation back until its body has run. Creating is set after Add returns,
        // so without this OnCreate would be over before the handler is there.
        SceneObject.Compose(() =>
        {
            new SceneObject("lion").Add<Reporter>().Creating = _ => throw new InvalidOperationException("thorn in the paw");
            new SceneObject("mouse").Add<Reporter>();
        });
        world.Frame();
        Assert.Contains("mouse frame", s_calls);
        // Failing in OnCreate does not shut the lion out: it still gets its frame hook.
        Assert.Contains("lion frame", s_calls);
    }

    private sealed class Martyr : Script
    {
        protected override void OnFrame()
        {
            // The component leaves the frame before it throws, and the log entry must name it as
            // the source even so.
            Enabled = false;
            throw new InvalidOperationException("farewell");
        }
    }

    [Fact]
    public void Whoever_leaves_and_fails_in_one_hook_is_named_all_the_same()
    {
        using var world = new TestWorld();
        world.ExpectError("farewell");
        SceneThing? named = null;
        Action<LogEntry> note = entry => named = entry.Source;
        Log.Written += note;
        var martyr = world.Add<Martyr>();
        world.Add<Reporter>(name: "witness");
        world.Frame();
        // The event is static and outlives the test, so the handler is taken off before an
        // assertion can throw.
        Log.Written -= note;
        Assert.Same(martyr, named);
        Assert.Contains("witness frame", s_calls);
    }

    [Fact]
    public void A_component_that_switches_its_object_off_while_it_is_created_waits()
    {
        using var world = new TestWorld();
        SceneObject? sleeper = null;
        SceneObject.Compose(() =>
        {
            sleeper = new SceneObject("sleeper");
            sleeper.Add<Reporter>().Creating = reporter => reporter.Object.SetActive(false);
            sleeper.Add<Reporter>();
        });
        world.Frame();
        Expect("sleeper create");

        sleeper!.SetActive(true);
        world.Frame();
        // The one "create" is that of the second reporter, which had to wait when the first
        // switched the object off. The first is not created again, and only now are both enabled.
        Expect("sleeper create", "sleeper enable", "sleeper enable", "sleeper first", "sleeper first", "sleeper frame", "sleeper frame");
    }

    [Fact]
    public void Copies_of_a_template_stand_alone_and_its_prototype_stands_nowhere()
    {
        using var world = new TestWorld();
        var template = new Template("nest", nest =>
        {
            nest.Add<Reporter>();
            new SceneObject("egg", nest).Add<Reporter>();
        });

        // The components of the prototype can be reached through the template, but their hooks
        // stay silent and Find does not see them.
        Assert.NotNull(template.Prototype.GetBelow<Reporter>());
        world.Frame();
        Expect();
        Assert.Null(Find.First<Reporter>(inactiveToo: true));

        var copy = template.Make(new(1, 2, 3));
        Expect("nest create", "nest enable", "egg create", "egg enable");
        Assert.Equal("nest", copy.Name);
        // The egg has no offset from the nest, so it must stand exactly where the copy was put.
        Assert.Equal(new(1, 2, 3), copy.GetChild(0).Position);
        Assert.NotSame(template.Prototype.Get<Reporter>(), copy.Get<Reporter>());
    }

    [Fact]
    public void What_a_destroy_hook_makes_in_its_dying_tree_ends_too()
    {
        using var world = new TestWorld();
        var island = new SceneObject("island");
        var cell = new SceneObject("cell", island);
        // The wall is born into a tree that is already being destroyed. It must still be ended
        // properly, from "create" to "destroy" without a frame between, and not be left behind.
        new SceneObject("bridge", island).Add<Testator>().LastWill = () => new SceneObject("wall", cell).Add<Reporter>();

        island.DestroyNow();
        world.Frame();
        Expect("wall create", "wall enable", "wall disable", "wall destroy");
    }

    [Fact]
    public void What_a_destroy_hook_switches_on_in_its_dying_tree_stays_off()
    {
        using var world = new TestWorld();
        var weapon = new SceneObject("weapon");
        var aim = weapon.Add<Reporter>();
        new SceneObject("skill", weapon).Add<Testator>().LastWill = () => aim.Enabled = true;
        world.Frame();
        aim.Enabled = false;
        s_calls.Clear();

        weapon.DestroyNow();
        world.Frame();
        // The reporter was off before the tree died, so there is no "disable", and the attempt to
        // enable it must not bring an "enable".
        Expect("weapon destroy");
    }

    [Fact]
    public void Only_the_whole_tree_of_what_is_kept_outlives_the_scene()
    {
        using var world = new TestWorld();
        Scenes.Add<Empty>("empty");
        var root = new SceneObject("root");
        var kept = new SceneObject("branch", root).Add<Reporter>();
        var lost = world.Add<Reporter>(name: "lost");
        // Keep is given the branch alone, yet the root above it must survive as well.
        Scenes.Keep(kept.Object);
        Scenes.Load("empty");
        world.Frame();
        Assert.True(kept != null && root != null);
        Assert.True(lost == null);
    }
}
