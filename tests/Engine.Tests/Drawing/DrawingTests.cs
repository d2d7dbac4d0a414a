/*
 * Draws small scenes and reads colours back from the picture, to check hiding, fading, shadows,
 * water, lamps, textures and quality levels. The two derived classes pass their kind of shader to
 * the base class, and xUnit runs the inherited tests once for each. Results are judged by ratios
 * and brightness more than by exact colours, which leaves room for differences between shaders and
 * levels. A test opens its studio first, then sets the static quality and scenery, and then looks;
 * only the test of the day cycle draws nothing.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Tests;

public class SoftwareDrawingTests() : DrawingTests(isSoftware: true);
public class GpuDrawingTests() : DrawingTests(isSoftware: false);

/// <summary>They run once with the shaders for machines without a GPU, and once with those that graphics cards get.</summary>
public abstract class DrawingTests(bool isSoftware)
{
    private static readonly Color s_red = new(0.9f, 0.1f, 0.1f), s_blue = new(0.1f, 0.1f, 0.9f);

    [Fact]
    public void Near_things_hide_far_ones_and_everything_stands_where_it_should()
    {
        using var studio = OpenStudio();
        studio.AddBox(new Vector3(1, 1, 0), s_red);
        // Reaches 1.1 from its centre, up to y = 2.1, so it shows above the red box at y = 1.8.
        studio.AddBox(new Vector3(1, 1, 3), s_blue, size: 2.2f);

        Assert.True(IsRed(studio.ColorAt(new Vector3(1, 1, 0))));
        Assert.True(IsBlue(studio.ColorAt(new Vector3(1, 1.8f, 0))));
        Assert.False(IsRed(studio.ColorAt(new Vector3(-1, 1, 0))));
    }

    [Fact]
    public void A_thing_that_fades_shows_what_is_behind_it()
    {
        using var studio = OpenStudio();
        var front = studio.AddBox(Vector3.Zero, s_red);
        studio.AddBox(new Vector3(0, 0, 3), s_blue);

        front.Opacity = 0.05f;
        Assert.True(IsBlue(studio.ColorAt(Vector3.Zero)));
        front.Opacity = 0.95f;
        Assert.True(IsRed(studio.ColorAt(Vector3.Zero)));
    }

    [Fact]
    public void The_lit_pane_of_a_lantern_fades_along_with_its_frame()
    {
        using var studio = OpenStudio();
        Scenery.Main.Air.Set(Daylight.Dusk);
        var pane = studio.AddBox(new Vector3(-1, 0, 0), Color.White);
        // The array needs one value for each point. The frame gets none and is otherwise the same
        // white box.
        pane.Mesh!.Surfaces = Array.ConvertAll(pane.Mesh.Points, _ => 0xFF00u);
        var frame = studio.AddBox(new Vector3(1, 0, 0), Color.White);
        studio.AddBox(new Vector3(0, 0, 5), new Color(0.2f, 0.2f, 0.2f), size: 5);
        Assert.True(FindGlow() > 0.2f);

        pane.Opacity = 0.1f;
        frame.Opacity = 0.1f;
        // At a tenth of the opacity the glow has to shrink with the pane. The lower bound of 0
        // also keeps the pane from turning darker than the frame.
        Assert.InRange(FindGlow(), 0, 0.06f);

        // Light that falls on both boxes cancels out in the difference, which leaves what the pane
        // gives off by itself.
        float FindGlow() => Brightness(studio.ColorAt(pane.Position)) - Brightness(studio.ColorAt(frame.Position));
    }

    [Theory]
    [InlineData("Low")]
    [InlineData("Ultra")]
    public void The_outline_of_a_thing_is_whole_behind_one_that_has_faded(string level)
    {
        using var studio = OpenStudio(400);
        Cameras.Quality = Quality.Named(level)!.Value;
        studio.AddBox(new Vector3(0, 0, 5), s_blue, size: 5);
        studio.AddBox(Vector3.Zero, s_red).IsOutlined = true;
        var faded = studio.AddBox(new Vector3(0, 0, -3), s_blue, size: 2);
        // The near box covers the whole outline while it is solid. Without this check, a line that
        // shines through everything would pass the next one.
        Assert.False(HasLine());

        faded.Opacity = 0.02f;
        Assert.True(HasLine());

        bool HasLine()
        {
            var picture = studio.Take();
            // Looks at pixels 200 to 299 of the middle row, from the centre of the picture to the
            // right, where the scan must cross the outline. Red and blue have a mean of about 0.37
            // before lighting, well below 0.7.
            return Enumerable.Range(200, 100).Any(x => Brightness(picture[x, 200]) > 0.7f);
        }
    }

    [Fact]
    public void A_silhouette_tints_only_what_hides_it()
    {
        using var studio = OpenStudio();
        var (hidden, seen) = (Vector3.Zero, new Vector3(2, 0, 0));
        // Stands before the first box only. The second one is in plain view and serves as the
        // counterpart.
        studio.AddBox(new Vector3(0, 0, -3), s_blue);
        var boxes = new[] { studio.AddBox(hidden, s_red), studio.AddBox(seen, s_red) };
        var before = (studio.ColorAt(hidden), studio.ColorAt(seen));

        foreach (var box in boxes) box.ShowsThrough = true;
        // The covered spot must gain at least 0.15 of red, while the open one may gain at most
        // 0.08 of blue, although both boxes have the same setting.
        Assert.InRange(studio.ColorAt(hidden).R, before.Item1.R + 0.15f, 1);
        Assert.InRange(studio.ColorAt(seen).B, 0, before.Item2.B + 0.08f);
    }

    [Fact]
    public void What_moves_is_hidden_or_changes_its_colour_is_drawn_so_in_the_same_frame()
    {
        using var studio = OpenStudio();
        var box = studio.AddBox(Vector3.Zero, s_red);
        Assert.True(IsRed(studio.ColorAt(Vector3.Zero)));

        box.Position = new Vector3(1.5f, 0, 0);
        Assert.False(IsRed(studio.ColorAt(Vector3.Zero)));
        Assert.True(IsRed(studio.ColorAt(box.Position)));

        box.Material.Color = s_blue;
        Assert.True(IsBlue(studio.ColorAt(box.Position)));

        box.Object.Layer = 5;
        // All bits are set but the fifth, so the camera leaves out just the layer that the box was
        // moved to.
        studio.Camera.LayerMask = ~(1 << 5);
        Assert.False(IsBlue(studio.ColorAt(box.Position)));

        // -1 has all bits set and brings the layer back. What hides the box next is its inactive
        // object alone.
        studio.Camera.LayerMask = -1;
        box.Object.SetActive(false);
        Assert.False(IsBlue(studio.ColorAt(box.Position)));
    }

    [Theory]
    [InlineData("Low")]
    [InlineData("High")]
    public void Shadows_fall_away_from_the_sun_and_fade_with_their_thing_until_they_are_switched_off(string level)
    {
        using var studio = OpenStudio();
        Cameras.Quality = Quality.Named(level)!.Value;
        // With a size of 20 and its centre at -10, its top lies at y = 0, the height of the places
        // that are looked at.
        var ground = studio.AddBox(new Vector3(0, -10, 0), new Color(0.5f, 0.5f, 0.5f), size: 20);
        var box = studio.AddBox(new Vector3(0, 1.5f, 0), s_red);
        Scenery.Main.Air.SunDirection = Vector3.UnitY;
        studio.Camera.Transform.SetPose(new Vector3(0, 8, -8), Angles.FromEuler(45, 0, 0));
        // In the shadow, but not hidden by the box: the camera looks down at 45 degrees, so the
        // line of sight passes 1 above the ground at about z = -1.4, in front of the box.
        var below = new Vector3(0, 0, -0.4f);
        var beside = new Vector3(1.8f, 0, -0.4f);

        Assert.True(Brightness(studio.ColorAt(below)) < Brightness(studio.ColorAt(beside)) * 0.8f);

        box.Opacity = 0.2f;
        // At this opacity the shadow has to be weaker than the solid one, which stayed below 0.8,
        // and yet still be visible.
        Assert.InRange(Brightness(studio.ColorAt(below)) / Brightness(studio.ColorAt(beside)), 0.8f, 0.98f);
        // Nearly solid again, or the checks that follow would find hardly any shadow to switch
        // off.
        box.Opacity = 0.99f;

        ground.ReceivesShadows = false;
        Assert.Equal(Brightness(studio.ColorAt(beside)), Brightness(studio.ColorAt(below)), 0.03f);

        ground.ReceivesShadows = true;
        // The ground takes shadows again by now, so this tests the switch of the camera by itself.
        studio.Camera.HasShadows = false;
        Assert.Equal(Brightness(studio.ColorAt(beside)), Brightness(studio.ColorAt(below)), 0.06f);
    }

    [Fact]
    public void A_near_model_does_not_lie_in_the_shadow_of_its_far_one()
    {
        using var studio = OpenStudio();
        Cameras.Quality = Quality.Ultra();
        var ground = studio.AddBox(new Vector3(0, -2, 0), new Color(0.5f, 0.5f, 0.5f), size: 4);
        Scenery.Main.Air.SunDirection = Vector3.UnitY;
        studio.Camera.Transform.SetPose(new Vector3(0, 8, -8), Angles.FromEuler(45, 0, 0));
        // Measured before there is a far model, as the value to come back to.
        var lit = Brightness(studio.ColorAt(Vector3.Zero));

        // The far box is larger: its top lies at -2 + 2.5 = 0.5, above the ground at 0. If it cast
        // the shadow while the near model is drawn, the ground would lie in the dark. The camera
        // is about 11 away, far below 100.
        ground.Mesh!.FarMesh = Shapes.Box(5);
        ground.Mesh.FarFrom = 100;
        Assert.Equal(lit, Brightness(studio.ColorAt(Vector3.Zero)), 0.02f);
    }

    [Fact]
    public void Near_and_far_model_are_both_drawn_while_one_takes_the_place_of_the_other()
    {
        using var studio = OpenStudio();
        Cameras.Quality = Quality.Low();
        // Without a target the camera draws to the screen, and Triangles asks for the count at
        // that size.
        studio.Camera.Target = null;
        studio.Camera.IsOrthographic = false;
        studio.Camera.FieldOfView = 38;
        var box = studio.AddBox(Vector3.Zero, s_red);
        box.Mesh!.FarMesh = Shapes.Box(1.1f);
        box.Mesh.FarFrom = 30;
        studio.Play(0.1f);
        Assert.Equal(12, Triangles());

        studio.Camera.Position = new Vector3(0, 0, -25);
        studio.Frame();
        // Both models are boxes of 12 triangles, so 24 means that both are drawn during the change
        // and 12 that one is left. The count does not tell which one.
        Assert.Equal(24, Triangles());
        studio.Play(0.5f);
        Assert.Equal(12, Triangles());

        static int Triangles() => GraphicsDevice.Current is { } device ? device.TrianglesOf(device.ScreenWidth, device.ScreenHeight) : 0;
    }

    [Theory]
    [InlineData("Low")]
    [InlineData("Ultra")]
    public void Of_a_large_mesh_only_what_is_in_the_picture_is_drawn_and_nothing_is_missing_there(string level)
    {
        const int side = 60;
        using var studio = OpenStudio();
        Cameras.Quality = Quality.Named(level)!.Value with { HasShadows = false, HasOcclusion = false };
        // The wall grows from its corner to the right and up, so this offset centres it on the
        // origin, from -30 to 30.
        var wall = studio.AddBox(new Vector3(-side / 2, -side / 2, 0), s_red);
        wall.Mesh = Shapes.Wall(side);

        // The second eye stands 3 from the right edge, so that other parts of the wall have to be
        // chosen than in the middle.
        foreach (var eye in (Vector3[])[new(0, 0, -10), new(side / 2 - 3, 9, -10)])
        {
            studio.Camera.Position = eye;
            var picture = studio.Take();
            // Both diagonals cross the whole picture, so a missing block shows up as a pixel that
            // is not red.
            for (var i = 0; i < 100; i++) Assert.True(IsRed(picture[i, i]) && IsRed(picture[i, 99 - i]), $"{eye} {i}");
            // The lower bound proves that something was counted, the upper one limits how much of
            // the wall may be drawn.
            if (GraphicsDevice.Current!.IsSoftware) Assert.InRange(GraphicsDevice.Current.TrianglesOf(100, 100), 50, side * side);
        }

        // It bends out of the blocks that it had.
        for (var i = 0; i < wall.Mesh.Points.Length; i++) wall.Mesh.Points[i].X += 10;
        // The points were changed in place, so the mesh has to be told. The wall now reaches x =
        // 40 and the camera looks at 37, where there was nothing before.
        wall.Mesh.ApplyShape();
        studio.Camera.Position = new Vector3(side / 2 + 7, 0, -10);
        Assert.True(IsRed(studio.ColorAt(studio.Camera.Position with { Z = 0 })));
    }

    [Fact]
    public void Light_worked_out_for_points_comes_from_every_lamp_that_reaches_them()
    {
        using var studio = OpenStudio();
        Cameras.Quality = Quality.Low() with { HasShadows = false };
        Scenery.Main.Air.Set(Daylight.Night);
        studio.AddBox(Vector3.Zero, s_red);
        // Taken before any lamp is added, so the rise that follows is the lamp's own.
        var dark = Brightness(studio.ColorAt(Vector3.Zero));

        var lamp = Scenery.Main.AddLamp(new Vector3(0, 0, -3), 4, Vector3.One * 3);
        var lit = Brightness(studio.ColorAt(Vector3.Zero));
        Assert.True(lit > dark + 0.1f);

        // These are nearer to what the camera looks at, but shine on nothing.
        studio.Camera.FocusDistance = 1;
        // If only a few lamps near the focus were used for a point, these twelve would push out
        // the one that lights the box, and it would turn dark.
        for (var i = 0; i < 12; i++) Scenery.Main.AddLamp(new Vector3(0, 0, -9), 0.1f, Vector3.One);
        Assert.Equal(lit, Brightness(studio.ColorAt(Vector3.Zero)), 0.001f);
    }

    [Fact]
    public void Ground_under_a_low_sun_does_not_darken_the_soft_edge_of_a_shadow()
    {
        using var studio = OpenStudio();
        Cameras.Quality = new Quality { HasSamples = false, HasOcclusion = false };
        studio.AddBox(new Vector3(0, -10, 0), new Color(0.5f, 0.5f, 0.5f), size: 20);
        studio.AddBox(new Vector3(8, 4, 0), s_red);
        // The light comes down 2 across for each 1 of height, so the shadow of the box at x = 8
        // and height 4 falls on x = 0.
        Scenery.Main.Air.SunDirection = Vector3.Normalize(new Vector3(2, 1, 0));
        studio.Camera.Transform.SetPose(new Vector3(0, 8, -8), Angles.FromEuler(45, 0, 0));

        float At(float z) => Brightness(studio.ColorAt(new Vector3(0, 0, z)));
        // Places the soft edge between the middle of the shadow, 0, and the open ground, 1. As a
        // ratio it does not depend on how bright the sun is.
        var share = (At(0.5f) - At(0)) / (At(1.5f) - At(0));
        Assert.InRange(share, 0.63f, 1);
    }

    [Theory]
    [InlineData("Low")]
    [InlineData("Ultra")]
    public void Deep_water_hides_its_bed_and_shallow_water_does_not(string level)
    {
        using var studio = OpenStudio();
        Cameras.Quality = Quality.Named(level)!.Value;
        // Its top is flat at y = -1. Deep and shallow water differ only by the distance in the
        // shore map, not by the bed.
        var bed = studio.AddBox(new Vector3(0, -10, 0), s_red, size: 18);
        studio.Camera.Transform.SetPose(new Vector3(0, 10, 0), Angles.FromEuler(90, 0, 0));
        var shore = new ShoreMap(-4, -4, 8, 8, texelsPerMetre: 1);
        // Columns 0 to 3 cover x from -4 to 0, the left half of the picture, and count as far from
        // the shore.
        for (var row = 0; row < shore.Rows; row++)
            for (var column = 0; column < shore.Columns; column++) shore.Set(column, row, distance: column < 4 ? 9 : 0.3f, openSea: 1);
        var surface = new Mesh { Points = [new(-4, 0, -4), new(-4, 0, 4), new(4, 0, 4), new(4, 0, -4)], Indices = [0, 1, 2, 0, 2, 3] };
        Scenery.Main.Add(new Water(surface, shore, height: 0));

        var before = studio.Take();
        bed.Material.Color = s_blue;
        var after = studio.Take();
        // Only the bed changes its colour between the pictures. Column 20 lies over deep water and
        // must stay as it was, while column 80 must lose red.
        Assert.Equal(before[20, 50].R, after[20, 50].R, 0.05f);
        Assert.InRange(after[80, 50].R, 0, before[80, 50].R - 0.1f);
    }

    [Fact]
    public void The_sun_shines_all_day_and_never_jumps()
    {
        var before = DayCycle.At(6);
        for (var minute = 6 * 60 + 1; minute < 20 * 60; minute++)
        {
            var now = DayCycle.At(minute / 60f);
            // Compares neighbouring minutes. For directions of length 1, 0.03 is a turn of about
            // 1.7 degrees.
            Assert.True(Vector3.Distance(before.SunDirection, now.SunDirection) < 0.03f, $"It jumps {minute} minutes after midnight.");
            // Between 8 and 17 o'clock, both left out, the light of the sun must be that of full
            // day. Outside these hours it may change.
            var fades = minute is > 8 * 60 and < 17 * 60 && Vector3.Distance(Daylight.Day.Sun, now.Sun) > 0.01f;
            Assert.False(fades, $"It fades {minute} minutes after midnight.");
            before = now;
        }
    }

    [Theory]
    [InlineData("Low")]
    [InlineData("Ultra")]
    public void Without_shadows_what_stands_on_the_ground_still_darkens_it(string level)
    {
        using var studio = OpenStudio();
        // With both effects off, the footprint is what is left to darken the ground.
        Cameras.Quality = Quality.Named(level)!.Value with { HasShadows = false, HasOcclusion = false };
        studio.AddBox(new Vector3(0, -10, 0), new Color(0.5f, 0.5f, 0.5f), size: 20);
        var thing = studio.AddBox(Vector3.Zero, s_red, size: 0.2f);
        // Far wider than the box of 0.2: z = -0.4 lies within it and x = 1.8 outside, so the box
        // itself cannot be what darkens the first place.
        thing.Mesh!.Footprint = new Bounds(new(-1, 0, -1), new(1, 1, 1));
        Scenery.Main.Air.SunDirection = Vector3.UnitY;
        studio.Camera.Transform.SetPose(new Vector3(0, 8, -8), Angles.FromEuler(45, 0, 0));

        Assert.True(Brightness(studio.ColorAt(new(0, 0, -0.4f))) < Brightness(studio.ColorAt(new(1.8f, 0, -0.4f))) * 0.85f);

        // The spot goes with it, and not at once.
        thing.Opacity = 0.9f;
        Assert.True(Brightness(studio.ColorAt(new(0, 0, -0.4f))) < Brightness(studio.ColorAt(new(1.8f, 0, -0.4f))) * 0.88f);

        // An eye that is in the spot sees it, too.
        studio.Camera.Transform.SetPose(new Vector3(0, 0.1f, -0.9f), Angles.FromEuler(15, 0, 0));
        var dark = Brightness(studio.ColorAt(new(0, 0, -0.4f)));
        // Gives the same view without the spot. From this low eye, a comparison with a place
        // beside it would mix in other differences.
        thing.Mesh.Footprint = null;
        Assert.True(dark < Brightness(studio.ColorAt(new(0, 0, -0.4f))) * 0.88f);
    }

    [Fact]
    public void Light_worked_out_for_points_looks_the_same_with_and_without_a_light_mask()
    {
        using var studio = OpenStudio();
        Scenery.Main.Air.FogStart = 2;
        Scenery.Main.Air.FogEnd = 30;
        studio.Camera.IsOrthographic = false;
        studio.AddBox(new Vector3(-1, 0, 0), s_red);
        studio.AddBox(new Vector3(2, 0, 8), s_red).Material.MainTexture = new Texture(new Picture(4, 4, Color.White));
        Cameras.Quality = Quality.Low() with { HasShadows = false };
        // One box is near and plain, the other farther off, deeper in the fog and textured, so the
        // two ways of lighting are compared for both.
        foreach (var place in (Vector3[])[new(-1, 0, 0), new(2, 0, 8)])
        {
            Cameras.Quality.HasOcclusion = true;
            var masked = studio.ColorAt(place);
            Cameras.Quality.HasOcclusion = false;
            var plain = studio.ColorAt(place);
            Assert.Equal(masked.R, plain.R, 0.01f);
            Assert.Equal(masked.B, plain.B, 0.01f);
        }
    }

    [Fact]
    public void Every_quality_level_and_effect_can_be_switched_while_running()
    {
        using var studio = OpenStudio();
        studio.AddBox(Vector3.Zero, s_red).IsOutlined = true;
        studio.Camera.IsOrthographic = false;
        studio.Camera.FieldOfView = 28;
        studio.Camera.FarBlur = new Vector3(5, 10, 0.5f);

        // The order goes up and down, so that effects have to be both set up and taken away again.
        foreach (var level in (string[])["Ultra", "Low", "High", "Medium"])
        {
            Cameras.Quality = Quality.Named(level)!.Value;
            Assert.True(IsRed(studio.ColorAt(Vector3.Zero)), level);
        }

        // The changes add up on top of the last level. The size of the shadow map changes while
        // shadows are off and comes into use when the last step turns them on again.
        foreach (var change in (Action[])[
            () => Cameras.Quality.HasSamples = true, () => Cameras.Quality.HasOcclusion = false, () => Cameras.Quality.HasShadows = false,
            () => Cameras.Quality.HasBloom = true, () => Cameras.Quality.HasAutoExposure = true, () => Cameras.Quality.HasGrading = false,
            () => Cameras.Quality.HasSmoothEdges = false, () => Cameras.Quality.ShadowMapSize = 512, () =>
                Cameras.Quality.HasShadows = true])
        {
            change();
            Assert.True(IsRed(studio.ColorAt(Vector3.Zero)));
        }
    }

    [Fact]
    public void A_canvas_can_be_copied_again_and_again_without_changing_a_bit()
    {
        using var studio = OpenStudio(64);
        var picture = new Picture(64, 64);
        // The fixed seed gives the same bytes in each run, with all sorts of alpha values among
        // them.
        new Random(7).NextBytes(picture.Bytes);
        var canvas = AddCanvas(studio, picture);

        for (var i = 0; i < 3; i++)
        {
            var copy = studio.Take();
            // Compares with the first picture, not with the last copy, so that small errors cannot
            // creep in round by round.
            Assert.True(picture.Pixels.SequenceEqual(copy.Pixels));
            canvas.Material.MainTexture = new Texture(copy) { HasSmallCopies = false };
        }
    }

    [Fact]
    public void Paint_on_a_clear_canvas_stays_visible()
    {
        using var studio = OpenStudio(64);
        AddCanvas(studio, new Picture(64, 64, Color.FromBytes(255, 255, 255, 0)));
        var brush = studio.Add<SpriteRenderer>();
        brush.Sprite = new Sprite(new Texture(new Picture(8, 8, Color.White)));
        brush.Size = Vector2.One;
        brush.Tint = new Color(1, 0, 0, 0.5f);

        var once = studio.ColorAt(Vector3.Zero);

        // Half-clear red over clear white: alpha is 0.5 + 0 * 0.5 = 0.5, and green 0 * 0.5 + 1 *
        // 0.5 = 0.5. Red is 1 in both and stays 1.
        Assert.Equal(0.5f, once.A, 0.01f);
        Assert.Equal(1f, once.R, 0.01f);
        Assert.Equal(0.5f, once.G, 0.01f);
    }

    [Fact]
    public void A_painted_surface_shows_its_picture_and_only_its_tint_once_that_is_gone()
    {
        using var studio = OpenStudio();
        var box = studio.AddBox(Vector3.Zero, s_red);
        // The mesh needs one spot for each point. They may all be zero, as the picture has a
        // single colour.
        box.Mesh!.TextureSpots = new Vector2[box.Mesh.Points.Length];
        // The alpha of 0 must not make the surface vanish or lose its blue.
        var texture = new Texture(new Picture(4, 4, new Color(0.1f, 0.1f, 1, 0)));
        box.Material.Color = Color.White;
        box.Material.MainTexture = texture;
        Assert.True(IsBlue(studio.ColorAt(Vector3.Zero)));

        box.Material.Color = s_red;
        texture.Dispose();
        Assert.True(IsRed(studio.ColorAt(Vector3.Zero)));
    }

    [Fact]
    public void A_steady_frame_with_moving_things_makes_no_garbage()
    {
        using var studio = OpenStudio();
        var boxes = Enumerable.Range(0, 50).Select(i => studio.AddBox(new Vector3(i % 5 - 2, i / 5 * 0.3f - 1, 0), s_red, 0.2f)).ToArray();
        Cameras.Quality = new Quality();

        long LeastGarbage()
        {
            // The least of 30 frames leaves out garbage that comes only now and then, such as that
            // of the first frames.
            var least = long.MaxValue;
            for (var frame = 0; frame < 30; frame++)
            {
                // Moving the boxes before the measurement starts keeps the frame from reusing what
                // it knew about them.
                foreach (var box in boxes) box.Position += new Vector3(0.001f, 0, 0);
                var before = GC.GetAllocatedBytesForCurrentThread();
                studio.Frame();
                least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
            }
            return least;
        }

        var drawn = LeastGarbage();
        // Without its camera the studio still runs its frames. Equal numbers mean that the drawing
        // itself adds nothing.
        studio.Camera.Object.SetActive(false);
        Assert.Equal(LeastGarbage(), drawn);
    }

    private Studio OpenStudio(int size = 100) => new(size, isSoftware);

    /// <summary>Fills the view of the camera exactly, pixel on pixel.</summary>
    private static MeshRenderer AddCanvas(Studio studio, Picture picture)
    {
        studio.Camera.IsPlain = true;
        // Makes the view 1 high, just like the canvas. A picture with as many pixels as the studio
        // then falls pixel on pixel.
        studio.Camera.HalfHeight = 0.5f;
        var canvas = studio.Add<MeshRenderer>(at: new Vector3(0, 0, 1));
        // The texture spots follow the order of the points, with 0 at the bottom, as pictures
        // begin with their bottom row.
        canvas.Mesh = new Mesh
        {
            Points = [new(-0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0)],
            TextureSpots = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            Indices = [0, 1, 2, 0, 2, 3],
        };
        canvas.Material = new Material("canvas") { MainTexture = new Texture(picture) { HasSmallCopies = false } };
        return canvas;
    }

    /// <summary>
    /// A ratio holds in shade as well as in light, and black or grey is neither red nor blue.
    /// </summary>
    private static bool IsRed(Color color) => color.R > color.G * 1.5f && color.R > color.B * 1.5f;
    private static bool IsBlue(Color color) => color.B > color.R * 1.5f && color.B > color.G * 1.3f;
    private static float Brightness(Color color) => (color.R + color.G + color.B) / 3;
}
