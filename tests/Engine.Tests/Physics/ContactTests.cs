/*
 * Plays small physics scenes to check what scripts are told when colliders touch, overlap or part.
 * Each test builds a world, hangs a Diary on the object that should listen, lets time pass with
 * Play and compares the written entries with the expected ones in order. Solid meetings arrive as
 * contacts with a relative velocity, meetings with a trigger arrive as the other collider alone.
 * The last test needs no Diary, as it reads the height of a box to see whether two layers still
 * meet.
 */
using System.Numerics;

namespace Quorrin.Engine.Tests;

public class ContactTests
{
    [Fact]
    public void Both_sides_hear_that_a_ball_lands_rests_and_leaves()
    {
        using var world = new TestWorld();
        var floor = world.AddFloor().Object.Add<Diary>();
        var ball = world.AddBox(at: new Vector3(0, 3, 0));
        var diary = ball.Object.Add<Diary>();

        // The box's underside starts at 2.5 m, so it lands after about 0.7 s at √(2 · 9.81 · 2.5)
        // ≈ 7 m/s and rests for the other four seconds.
        world.Play(seconds: 5);
        Assert.Equal(["contact with floor begins"], diary.Entries);
        Assert.Equal(["contact with box begins"], floor.Entries);
        // The relative velocity is the other's minus one's own: 0 - (-7) = 7 for the ball, -7 - 0
        // = -7 for the floor.
        Assert.Equal(7f, diary.Speed.Y, 0.5f);
        Assert.Equal(-7f, floor.Speed.Y, 0.5f);
        Assert.True(diary.Stays > 150, "A resting ball still touches.");

        ball.Velocity = new Vector3(0, 5, 0);
        world.Play(seconds: 0.2f);
        Assert.Equal("contact with floor ends", diary.Entries.Last());
        Assert.Equal(2, floor.Entries.Count);
    }

    [Theory]
    [InlineData("two still things")]
    [InlineData("a kinematic visitor")]
    [InlineData("a dynamic visitor")]
    [InlineData("two triggers")]
    public void A_zone_hears_who_is_inside(string kind)
    {
        using var world = new TestWorld();
        var zone = world.AddBlock(Vector3.Zero, new Vector3(4), "zone");
        zone.IsTrigger = true;
        var diary = zone.Object.Add<Diary>();
        var visitor = world.AddBlock(at: new Vector3(9, 0, 0), name: "visitor");
        visitor.IsTrigger = kind == "two triggers";
        // Both kinds that end in "visitor" get a body, and the other two stay bare colliders, so a
        // zone must also notice things that are moved without any body.
        if (kind.EndsWith("visitor"))
        {
            var body = visitor.Object.Add<Body>();
            body.UsesGravity = false;
            body.IsKinematic = kind.Contains("kinematic");
        }

        world.Play(seconds: 0.1f);
        Assert.Empty(diary.Entries);

        // The zone reaches from -2 to 2 on each axis, so a visitor at 1 is inside and one at 9 is
        // well outside.
        visitor.Position = new Vector3(1, 0, 0);
        world.Play(seconds: 0.1f);
        visitor.Position = new Vector3(9, 0, 0);
        world.Play(seconds: 0.1f);

        Assert.Equal(["visitor enters", "visitor leaves"], diary.Entries);
    }

    /// <summary>
    /// Each row holds a name for the failure message, a way to switch the visitor off and the way
    /// back. The last has null for the way back, since a destroyed object does not return.
    /// </summary>
    public static TheoryData<string, Action<SceneObject>, Action<SceneObject>?> Switches => new()
    {
        { "the collider", visitor => visitor.Get<Collider>()!.Enabled = false, visitor => visitor.Get<Collider>()!.Enabled = true },
        { "the object", visitor => visitor.SetActive(false), visitor => visitor.SetActive(true) },
        { "the chunk", visitor => visitor.Parent!.SetActive(false), visitor => visitor.Parent!.SetActive(true) },
        { "its existence", visitor => visitor.Destroy(), null },
    };

    [Theory]
    [MemberData(nameof(Switches))]
    public void A_zone_hears_that_its_visitor_is_switched_off_and_on(string what, Action<SceneObject> off, Action<SceneObject>? on)
    {
        using var world = new TestWorld();
        var zone = world.AddBlock(Vector3.Zero, new Vector3(4), "zone");
        zone.IsTrigger = true;
        var diary = zone.Object.Add<Diary>();
        // The visitor hangs under a parent, so that the row "the chunk" can switch it off from
        // above without touching the visitor itself.
        var visitor = new SceneObject("visitor", new SceneObject("chunk"));
        visitor.Add<SphereCollider>();
        world.Play(seconds: 0.1f);

        off(visitor);
        world.Play(seconds: 0.1f);
        Assert.True(diary.Entries is ["visitor enters", "visitor leaves"],
            $"After switching off {what}: {string.Join(", ", diary.Entries)}");

        if (on == null) return;
        on(visitor);
        world.Play(seconds: 0.1f);
        Assert.Equal("visitor enters", diary.Entries.Last());
    }

    [Fact]
    public void A_weapon_tells_the_fighter_who_carries_it_but_never_of_himself()
    {
        using var world = new TestWorld();
        var fighter = world.AddWalker(at: Vector3.Zero);
        var diary = fighter.Object.Add<Diary>();
        // The sword has no body of its own, so its trigger reports to the fighter's object, which
        // has one and carries the Diary.
        var sword = new SceneObject("sword", fighter.Object).Add<BoxCollider>();
        sword.IsTrigger = true;
        sword.Center = new Vector3(0, 1, 0.5f);
        // The log begins at z = 0.5, in the middle of the sword but beyond the fighter's own
        // radius of 0.3, so only the sword can reach it.
        world.AddBlock(at: new Vector3(0, 1, 1), name: "log");

        world.Play(seconds: 0.1f);

        Assert.Contains("log enters", diary.Entries);
        Assert.DoesNotContain(diary.Entries, entry => entry.Contains("sword") || entry.Contains("walker"));
    }

    [Fact]
    public void A_blade_with_a_body_of_its_own_goes_along_with_the_fighter_and_strikes_what_he_passes()
    {
        using var world = new TestWorld();
        var fighter = world.AddWalker(at: Vector3.Zero);
        var blade = new SceneObject("blade", fighter.Object);
        blade.Transform.LocalPosition = new Vector3(0, 1, 1);
        blade.Add<BoxCollider>().IsTrigger = true;
        blade.Add<Body>().IsKinematic = true;
        // Here the Diary sits on the blade, because a collider with its own body reports there and
        // not to the parent.
        var diary = blade.Add<Diary>();
        world.AddFloor();
        world.AddBlock(at: new Vector3(3, 1, 1.2f), name: "log");

        fighter.Way = new Vector3(3, 0, 0);
        // At 3 m/s the blade passes the log at x = 3 after about a second and is clear of it by
        // the end. The fighter himself walks by at z = 0, while the log begins at z = 0.7.
        world.Play(seconds: 2);

        Assert.Equal(["log enters", "log leaves"], diary.Entries.Where(entry => entry.StartsWith("log")));
        // The kinematic body must not drag the blade away from its parent, so the local position
        // has to survive the whole walk.
        Assert.Equal(new Vector3(0, 1, 1), blade.Transform.LocalPosition, (a, b) => Vector3.Distance(a, b) < 0.0001f);
    }

    [Fact]
    public void Layers_that_are_kept_apart_do_not_meet_until_the_next_scene()
    {
        using var world = new TestWorld();
        Scenes.Add<Nowhere>("nowhere");
        world.AddFloor().Object.Layer = Layers.Creature;
        var ghost = world.AddBox(at: new Vector3(0, 1, 0));
        ghost.Object.Layer = Layers.Player;
        world.Play(seconds: 4);
        Assert.Equal(0.5f, ghost.Position.Y, 0.05f);

        Physics.SetLayersCollide(Layers.Player, Layers.Creature, false);
        // The box has been lying still by now, so the new rule must reach resting bodies too. One
        // second of free fall takes it nearly 5 m down.
        world.Play(seconds: 1);
        Assert.True(ghost.Position.Y < -1, "It falls through the floor.");

        Scenes.Load("nowhere");
        world.Frame();
        // The layers are named the other way round than in the call above, as a pair counts the
        // same in both orders.
        Assert.True(Physics.DoLayersCollide(Layers.Creature, Layers.Player));
    }

    private class Nowhere : Scene
    {
        protected override void Build() { }
    }

    /// <summary>Writes down whom its object meets.</summary>
    private class Diary : Script
    {
        public readonly List<string> Entries = [];
        /// <summary>
        /// Holds the relative velocity of the latest contact that began; a later one overwrites it.
        /// </summary>
        public Vector3 Speed;
        /// <summary>
        /// Stays are counted apart from Entries, since an entry for each step would spoil the exact
        /// comparisons of the list.
        /// </summary>
        public int Stays;

        protected override void OnContactBegin(Contact contact)
        {
            Entries.Add($"contact with {contact.Other.Name} begins");
            Speed = contact.RelativeVelocity;
        }

        protected override void OnContactStay(Contact contact) => Stays++;
        protected override void OnContactEnd(Contact contact) => Entries.Add($"contact with {contact.Other.Name} ends");
        protected override void OnTriggerBegin(Collider other) => Entries.Add($"{other.Name} enters");
        protected override void OnTriggerEnd(Collider other) => Entries.Add($"{other.Name} leaves");
    }
}
