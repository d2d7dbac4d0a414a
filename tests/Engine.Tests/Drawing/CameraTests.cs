/*
 * Checks how cameras map between world, viewport and pixels, which camera counts as the main one,
 * and what is drawn when the window is paused or resized. The mapping tests need only a bare test
 * world, while the window tests draw real pictures in a studio. Quality, the main camera, the
 * paused state and the graphics device are reached through static members, so the tests change
 * them only after their world or studio is open.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Engine.Tests;

public class CameraTests
{
    public static TheoryData<string, Action<Camera>> Lenses => new()
    {
        { "perspective", _ => { } },
        { "long lens", camera => camera.FocalLength = 80 },
        { "shifted lens", camera => camera.LensShift = new Vector2(0.2f, -0.1f) },
        { "orthographic", camera => camera.IsOrthographic = true },
        { "half way between both", camera =>
            camera.Projection = (Viewpoint.Perspective(60, 2, 0.3f, 90) + Viewpoint.Orthographic(9, 2, 0.3f, 90)) * 0.5f },
    };

    [Theory]
    [MemberData(nameof(Lenses))]
    public void Points_rays_and_pixels_agree(string lens, Action<Camera> setLens)
    {
        using var world = new TestWorld();
        var camera = world.Add<Camera>(at: new Vector3(3, 4, -5));
        camera.Transform.Euler = new Vector3(20, 30, 5);
        camera.Target = new RenderTarget(400, 200, lens);
        setLens(camera);
        var point = new Vector3(5, 3, 4);

        var pixel = camera.ToScreen(point);
        var ray = camera.RayThrough(new Vector2(pixel.X, pixel.Y));

        Assert.Equal(0, Vector3.Distance(point, camera.ToWorld(pixel)), 0.01f);
        Assert.Equal(0, Vector3.Distance(point, ray.At(Vector3.Distance(ray.Origin, point))), 0.01f);
        // The third number of a pixel is the depth along the view direction in world units. It is
        // neither the straight distance to the point nor a share from 0 to 1, and ToWorld gets it
        // back along with X and Y.
        Assert.Equal(Vector3.Dot(point - camera.Position, camera.Transform.Forward), pixel.Z, 0.001f);
    }

    [Fact]
    public void The_picture_has_right_on_the_right_and_up_at_the_top()
    {
        using var world = new TestWorld();
        var camera = world.Add<Camera>();

        Assert.Equal(new Vector3(0.5f, 0.5f, 10), camera.ToViewport(new Vector3(0, 0, 10)));
        Assert.True(camera.ToViewport(new Vector3(1, 0, 10)).X > 0.5f);
        Assert.True(camera.ToViewport(new Vector3(0, 1, 10)).Y > 0.5f);
        Assert.True(camera.ToViewport(new Vector3(0, 0, -10)).Z < 0);
    }

    [Fact]
    public void The_main_camera_is_the_active_one()
    {
        using var world = new TestWorld();
        var editor = world.Add<Camera>();
        var player = world.Add<Camera>();
        player.IsMain = true;
        editor.IsMain = true;

        // The editor camera was made main last and wins until it is switched off. Then the other
        // one that is marked as main takes over.
        editor.Object.SetActive(false);

        Assert.Same(player, Cameras.Main);
    }

    [Fact]
    public void A_minimised_window_has_nothing_drawn_and_then_shows_what_has_changed_meanwhile()
    {
        using var studio = new Studio();
        var box = studio.AddBox(Vector3.Zero, Color.Black);
        var before = studio.ColorAt(Vector3.Zero);

        App.SetPaused(true);
        box.Material.Color = Color.White;
        Assert.Equal(before, studio.ColorAt(Vector3.Zero));

        App.SetPaused(false);
        Assert.NotEqual(before, studio.ColorAt(Vector3.Zero));
    }

    [Fact]
    public void Only_the_last_size_of_a_window_takes_memory_and_pictures_of_other_sizes_keep_theirs()
    {
        using var studio = new Studio(size: 100);
        Cameras.Quality = Quality.Low();
        studio.AddBox(Vector3.Zero, Color.White);
        // This second camera is given no target and draws at the size of the screen, while the
        // studio's own picture stays at 100 x 100.
        studio.Add<Camera>(at: studio.Camera.Position);
        var device = GraphicsDevice.Current!;
        device.SetScreenSize(60, 40);
        studio.Frame();
        // A box has 6 sides of 2 triangles.
        Assert.Equal(12, device.TrianglesOf(60, 40));

        device.SetScreenSize(64, 64);
        // No frame comes between, so the old size must be given up as soon as the new one is set.
        Assert.Equal(0, device.TrianglesOf(60, 40));
        Assert.Equal(12, device.TrianglesOf(100, 100));
    }
}
