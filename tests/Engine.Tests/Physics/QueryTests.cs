/*
 * Asks the physics world about rays, swept boxes and overlaps, and compares the answers with
 * values worked out by hand. Most scenes are queried without a single frame having run, so the
 * queries must see colliders as scripts have just left them. HeightAt turns a ray from high above
 * into one number, and AssertNear allows vectors a small error.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;

namespace Quorrin.Engine.Tests;

public class QueryTests
{
    private static readonly Vector3 s_down = -Vector3.UnitY;

    /// <summary>
    /// The sphere has radius 0.5, so 0.3 beside its axis the surface is √(0.25 - 0.09) = 0.4 above
    /// the centre, at 1.4. The capsule's upper cap is centred at 1.5, which gives 1.9. The turned
    /// box has its edge at 1 + 0.7071, and 0.1 to the side the slope is 0.1 lower, at 1.607.
    /// </summary>
    public static TheoryData<string, Vector3, Vector3, float> Solids => new()
    {
        // what stands at (0, 1, 0), where a ray down comes from, the normal, the height of the hit
        { "box", new(0.4f, 50, 0), Vector3.UnitY, 1.5f },
        { "turned box", new(0, 50, 0.1f), new(0, 0.7071f, 0.7071f), 1.607f },
        { "sphere", new(0.3f, 50, 0), new(0.6f, 0.8f, 0), 1.4f },
        { "capsule", new(0, 50, 0), Vector3.UnitY, 2f },
        { "capsule", new(0.3f, 50, 0), new(0.6f, 0.8f, 0), 1.9f },
        { "mesh", new(0.2f, 50, 0.1f), Vector3.UnitY, 1.5f },
        { "convex mesh", new(0.2f, 50, 0.1f), Vector3.UnitY, 1.5f },
    };

    [Theory]
    [MemberData(nameof(Solids))]
    public void A_ray_tells_where_it_hits_and_how_the_surface_lies(string solid, Vector3 start, Vector3 normal, float height)
    {
        using var world = new TestWorld();
        var collider = world.AddSolid(solid, at: new Vector3(0, 1, 0));

        // The direction is seven times too long on purpose: the distance must come out in metres,
        // whatever the length of the vector.
        Assert.True(Physics.Ray(start, s_down * 7, out var hit));
        AssertNear(start with { Y = height }, hit.Point);
        AssertNear(normal, hit.Normal);
        Assert.Equal(50 - height, hit.Distance, 0.001f);
        Assert.Equal(collider, hit.Collider);

        // The highest solid ends at 2, which is 48 m below the start, so 47.9 falls just short of
        // all of them.
        Assert.False(Physics.Ray(start, s_down, out hit, distance: 47.9f));
        Assert.Equal(default, hit);
        Assert.False(Physics.Ray(new Vector3(0, 1, 0), s_down, out _), "A ray from inside passes through.");
    }

    [Fact]
    public void A_ray_finds_what_scripts_did_a_moment_ago()
    {
        using var world = new TestWorld();
        var crate = world.AddBox(at: new Vector3(0, 1, 0));
        // This frame lets the physics take in the crate at its first place, so the move below has
        // something old to replace.
        world.Frame();

        crate.Position = new Vector3(10, 1, 0);
        Assert.False(Physics.Ray(new Vector3(0, 9, 0), s_down, out _));
        Assert.True(Physics.Ray(new Vector3(10, 9, 0), s_down, out _));

        var lid = world.AddBlock(at: new Vector3(10, 5, 0));
        // The lid's middle is at 5. Its top is at 5 + 0.5, then with a height of 3 at 5 + 1.5, and
        // scaled flat it is at 5 itself.
        Assert.Equal(5.5f, HeightAt(10));
        lid.Size = new Vector3(1, 3, 1);
        Assert.Equal(6.5f, HeightAt(10));
        lid.Transform.LocalScale = new Vector3(1, 0, 1);
        Assert.Equal(5f, HeightAt(10), 0.01f);
        lid.Object.SetActive(false);
        // With the lid gone the crate shows again, its top at 1.5. It has not fallen, because no
        // frame has run since it was moved.
        Assert.Equal(1.5f, HeightAt(10), 0.001f);
    }

    [Fact]
    public void A_ray_hits_the_wanted_layers_and_passes_triggers_unless_asked()
    {
        using var world = new TestWorld();
        for (var height = 1; height <= 4; height++)
        {
            var shelf = world.AddBlock(at: new Vector3(0, height, 0), size: new Vector3(1, 0.2f, 1), name: $"{height}");
            // Layer, name and height are the same number, so the joined names tell both which
            // layers were hit and in which order, from the nearest down.
            shelf.Object.Layer = height;
            shelf.IsTrigger = height == 4;
        }

        var hits = new List<Hit>();
        string Names(int mask, bool triggersToo)
        {
            Physics.RayAll(new Vector3(0, 9, 0), s_down, hits, mask: mask, triggersToo: triggersToo);
            return string.Concat(hits.Select(h => h.Object.Name));
        }

        Assert.Equal("321", Names(Layers.AllMask, false));
        Assert.Equal("4321", Names(Layers.AllMask, true));
        // A mask has one bit for each layer, so this one lets through layers 4 and 2.
        Assert.Equal("42", Names(1 << 4 | 1 << 2, true));
        // The list still holds two hits from the call before, so an empty result shows that RayAll
        // clears it first.
        Assert.Equal("", Names(1 << 9, true));
        Assert.False(Physics.Ray(new Vector3(0, 9, 0), Vector3.Zero, out _));
    }

    [Fact]
    public void No_ray_slips_between_tiles()
    {
        using var world = new TestWorld();
        for (var x = 0; x < 20; x++) world.AddBlock(at: new Vector3(x * 0.7f, 0, 0.1f), size: new Vector3(0.7f, 0.2f, 1));

        // Tile x ends at x * 0.7 + 0.35, where the next begins. Rounding could leave a hair's
        // breadth between them, and the rays aim at exactly these seams.
        for (var x = 0; x < 19; x++)
            Assert.True(Physics.Ray(new Vector3(x * 0.7f + 0.35f, 100, 0), s_down, out _), $"Between tile {x} and the next");
    }

    [Fact]
    public void A_model_tells_where_on_its_texture_it_was_hit_unless_something_stands_before_it()
    {
        using var world = new TestWorld();
        var model = world.AddSolid("mesh", at: Vector3.Zero);
        // The negative scale mirrors the model and with it the winding of its triangles, yet the
        // normal must still point up.
        model.Transform.LocalScale = new Vector3(2, 2, -2);

        Assert.True(Physics.Ray(new Vector3(0.5f, 5, 0.5f), s_down, out var hit));
        // The hit at (0.5, 0.5) is (0.25, -0.25) in the model's own space, and adding 0.5 to each
        // gives the coordinate.
        Assert.Equal(new Vector2(0.75f, 0.25f), hit.TextureCoordinate);
        AssertNear(Vector3.UnitY, hit.Normal);

        world.AddBlock(at: new Vector3(0.5f, 2, 0.5f));
        Assert.True(Physics.Ray(new Vector3(0.5f, 5, 0.5f), s_down, out hit));
        Assert.Null(hit.TextureCoordinate);
    }

    [Fact]
    public void A_model_is_hit_where_its_changed_mesh_is()
    {
        using var world = new TestWorld();
        var clay = new Mesh { Points = [new(-1, 0, -1), new(-1, 0, 1), new(1, 0, 0)], Indices = [0, 1, 2] };
        var model = world.Add<MeshCollider>();
        model.Mesh = CollisionMesh.Of(clay);
        // As long as the shape is unchanged, the same mesh yields the same collision mesh, so it
        // is not built twice.
        Assert.Same(model.Mesh, CollisionMesh.Of(clay));
        Assert.Equal(0f, HeightAt(0));

        for (var i = 0; i < 3; i++) clay.Points[i].Y = 2;
        // Points are changed in place, so ApplyShape has to announce it before Of is asked again,
        // and the collider must then be given the new result.
        clay.ApplyShape();
        model.Mesh = CollisionMesh.Of(clay);
        Assert.Equal(2f, HeightAt(0));
    }

    [Theory]
    [InlineData("box", 1.5f)]
    [InlineData("sphere", 1.5f)]
    [InlineData("capsule", 2f)]
    [InlineData("mesh", 1.5f)]
    public void A_falling_box_meets_the_first_thing_below_it(string solid, float top)
    {
        using var world = new TestWorld();
        world.AddFloor();
        world.AddSolid(solid, at: new Vector3(0, 1, 0));
        // The size is given as half extents, so the box is 0.8 m wide and its underside begins 0.4
        // below the start. Hence the distance of 29.6 - top.
        bool Fall(Vector3 start, out Hit hit) => Physics.SweepBox(start, new Vector3(0.4f), Quaternion.Identity, s_down * 0.1f, out hit);

        Assert.True(Fall(new Vector3(0, 30, 0), out var hit));
        Assert.Equal(29.6f - top, hit.Distance, 0.002f);
        Assert.Equal(top, hit.Point.Y, 0.002f);
        AssertNear(Vector3.UnitY, hit.Normal);

        // This box starts out overlapping the solid. A sweep passes what it is already in and goes
        // on to the floor.
        Assert.True(Fall(new Vector3(0.1f, 1.4f, 0), out hit));
        Assert.Equal("floor", hit.Object.Name);
        Assert.False(Physics.SweepBox(new Vector3(0, 30, 0), Vector3.One, Quaternion.Identity, Vector3.Zero, out _));
    }

    [Fact]
    public void A_box_holds_what_is_in_it_but_not_what_touches_it()
    {
        using var world = new TestWorld();
        world.AddBlock(at: new Vector3(-1, 0, 0), name: "left");
        world.AddSolid("mesh", at: new Vector3(0.9f, 0, 0)).Object.Layer = Layers.Item;
        world.AddBlock(at: new Vector3(0, 0, 0.6f), name: "zone").IsTrigger = true;
        var found = new List<Collider>();

        // The box reaches to 0.5 on each side. "left" ends exactly at -0.5 and only touches, the
        // mesh begins at 0.4 and the zone at 0.1. Triggers count here without being asked for.
        Assert.True(Physics.OverlapBox(Vector3.Zero, new Vector3(0.5f), Quaternion.Identity, found));
        Assert.Equal(["MeshCollider", "zone"], found.Select(c => c.Name).Order());
        Assert.False(Physics.OverlapsBox(Vector3.Zero, new Vector3(0.5f), Quaternion.Identity, 1 << Layers.Floor));
        Assert.True(Physics.OverlapsBox(Vector3.Zero, new Vector3(0.5f), Quaternion.CreateFromYawPitchRoll(0.7f, 0, 0)));
        // The mesh's near side is 0.4 away, between the two radii.
        Assert.True(Physics.OverlapSphere(Vector3.Zero, 0.45f, found, 1 << Layers.Item));
        Assert.False(Physics.OverlapsSphere(Vector3.Zero, 0.35f, 1 << Layers.Item));
    }

    /// <summary>
    /// A miss gives NaN, which equals no expected height, so the calling test fails instead of
    /// mistaking it for a hit at 0.
    /// </summary>
    private static float HeightAt(float x) => Physics.Ray(new Vector3(x, 99, 0), s_down, out var hit) ? hit.Point.Y : float.NaN;

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.002f, $"Expected {expected}, but it is {actual}.");
}
