/*
 * Measures the avatar's skeleton while it walks, stands on a bed and climbs stairs, to catch feet
 * that slide, sink or hover and a body that bobs. The walking test plays one frame at a time and
 * lets a Foot for each side look at its ankle bone after it; the limits are checked once the whole
 * walk is over. The other tests compare the heights of bones directly.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Avatar;

public class FeetTests
{
    // A rolling foot stands on its ball, whose bone is a little above the ground.
    private const float Sole = 0.025f;

    [Theory]
    [InlineData("barefoot")]
    [InlineData("sneakers")]
    [InlineData("hungry")]
    [InlineData("stairs")]
    public void A_foot_on_the_ground_does_not_slide(string way)
    {
        using var world = new AvatarWorld();
        if (way == "sneakers") world.Player.EquipData.EquipItem(EquipSlot.Feet, "sneakers", 1, "sneakers");
        if (way == "hungry") world.Player.move_speed /= 2;
        if (way == "stairs") AddStairs(world);
        world.Play(1);
        var bones = new TransformCatalog(world.Player.Transform);
        var feet = new[] { "L", "R" }.Select(side => new Foot(bones["Foot." + side])).ToList();

        // A stroll, a run, a turn and two stops.
        (Key Key, float Seconds)[] keys = [(Key.W, 0.2f), (Key.None, 1), (Key.W, 1.2f), (Key.None, 1), (Key.D, 0.5f), (Key.None, 1)];
        // Key.None stands for a pause without a key, in which the feet are still followed, because
        // a stop is where a foot easily slips.
        foreach (var (key, seconds) in keys)
        {
            if (key != Key.None) InputFeed.Press(key);
            // One frame is played for each sixtieth of a second, so 1.2 s are about 72 frames. The
            // time also goes into the label by which a failure tells when it happened.
            for (var time = 0f; time < seconds; time += 1 / 60f)
            {
                world.Frame();
                foreach (var foot in feet) foot.Follow($"{key} {time:0.00}");
            }
            if (key != Key.None) InputFeed.Release(key);
        }

        Assert.All(feet, foot => Assert.True(foot.Furthest < 0.04f, $"{foot.Furthest:0.000} m at {foot.When}"));
        // A foot that never came down would pass the sliding check with a distance of 0, so the
        // number of steps needs a lower limit as well.
        Assert.All(feet, foot => Assert.InRange(foot.Steps, 4, 20));
        Assert.All(feet, foot => Assert.True(foot.Deepest > -0.01f, $"A foot sinks by {foot.Deepest:0.000} m."));
    }

    [Fact]
    public void Shoes_are_seen_on_a_bed()
    {
        using var world = new AvatarWorld();
        GameTemplates.Register();
        world.Play(1);
        var bones = new TransformCatalog(world.Player.Transform);
        string[] parts = ["Foot.L", "Foot.R", "Hips"];
        var before = parts.Select(part => bones[part].Position.Y).ToList();

        var bed = Construction.Create(ConstructionData.Get("soil")!, world.Player.Position);
        world.Play(2);
        // The heights from before are the reference: on the bed feet and hips have to be 0.09
        // higher together, and back at the old height once the bed is gone.
        Assert.All(parts.Zip(before), part => Assert.Equal(part.Second + 0.09f, bones[part.First].Position.Y, 0.02f));

        bed.Kill();
        world.Play(2);
        Assert.All(parts.Zip(before), part => Assert.Equal(part.Second, bones[part.First].Position.Y, 0.02f));
    }

    [Fact]
    public void The_body_does_not_bob_upstairs()
    {
        using var world = new AvatarWorld();
        AddStairs(world);
        world.Play(1);
        var hips = new TransformCatalog(world.Player.Transform)["Hips"];
        // Starting at infinity lets the first measured height replace it, whatever it is.
        var lowest = float.PositiveInfinity;
        var highest = 0f;
        InputFeed.Press(Key.W);
        // The condition measures as well as decides: the height of the hips over the player's own
        // position is taken whenever it is asked, until the player is above 1.3.
        world.PlayUntil(
            () =>
            {
                var height = hips.Position.Y - world.Player.Position.Y;
                lowest = MathF.Min(lowest, height);
                highest = MathF.Max(highest, height);
                return world.Player.Position.Y > 1.3f;
            },
            "the top");
        Assert.InRange(highest - lowest, 0, 0.08f);
    }

    private static void AddStairs(AvatarWorld world)
    {
        GameTemplates.Register();
        var stairs = Catalogues.Get().BridgeIncline.Single(entry => entry.name == "stairs");
        stairs.prefab.Make(new Vector3(0, 0, 3), Angles.FromEuler(0, 180, 0));
        // The terrace is 20 deep around z = 14, so it begins at z = 4, behind the stairs, with its
        // top at 1.5.
        world.AddBlock(new Vector3(0, 0.75f, 14), new Vector3(20, 1.5f, 20), Layers.Cells);
    }

    /// <summary>Measures how far a foot gets while its sole is down.</summary>
    private sealed class Foot(Transform ankle)
    {
        /// <summary>
        /// Where the ball of the foot was when the present step began, or null while the foot is in
        /// the air.
        /// </summary>
        private Vector3? _place;

        public float Furthest { get; private set; }
        public string When { get; private set; } = "";
        public int Steps { get; private set; }
        public float Deepest { get; private set; }

        /// <summary>
        /// Has to be called after each frame, since a step is recognised by the change from lifted
        /// to down.
        /// </summary>
        public void Follow(string when)
        {
            var ball = ankle.ToWorldPoint(new Vector3(0, -0.065f, 0.075f));
            var heel = ankle.ToWorldPoint(new Vector3(0, -0.080f, -0.030f));
            // The lower of ball and heel decides, so a foot that stands on its heel alone counts
            // as down too.
            var height = MathF.Min(ball.Y, heel.Y) - GroundBelow(ball);
            Deepest = MathF.Min(Deepest, height);
            if (height > Sole)
            {
                _place = null;
                return;
            }

            // Counts before the place is set, because null is the sign that the foot has just
            // landed.
            if (_place == null) Steps++;
            _place ??= ball;
            // The distance is taken from the landing place and not from the last frame, so slow
            // creeping adds up: landing at z = 1.00 and standing at 1.03 later gives 0.03.
            var slid = Vectors.FlatDistance(ball, _place.Value);
            if (slid <= Furthest) return;

            Furthest = slid;
            When = when;
        }

        private static float GroundBelow(Vector3 place)
        {
            // The ray starts 0.4 above the sole, so that it still finds the ground when the foot
            // has sunk a little into it.
            Assert.True(Physics.Ray(place + Vector3.UnitY * 0.4f, -Vector3.UnitY, out var hit, 2, Layers.Ground));
            // Where the collider has Treads, they give the height of the step at this place
            // instead of the point that the ray hit.
            return hit.Collider.Get<Treads>().IsAlive(out var treads) ? treads.GetHeightAt(place) : hit.Point.Y;
        }
    }
}
