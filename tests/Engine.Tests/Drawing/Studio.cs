using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Tests;

/// <summary>A world with a hidden window and a camera at (0, 0, -10) that looks ahead. Without a display the test is skipped.</summary>
internal sealed class Studio : TestWorld
{
    private static HiddenWindow? s_window;

    private readonly RenderTarget _target;

    public Camera Camera { get; }

    /// <summary>Wide enough for an object of one metre to cover 20 pixels at the origin.</summary>
    public Studio(int size = 100, bool isSoftware = true)
    {
        if (s_window == null && !HiddenWindow.TryOpen(64, 64, out s_window, out var reason)) Assert.Skip(reason);

        s_window.MakeCurrent();
        s_window.Device.IsSoftware = isSoftware;
        s_window.Device.SkinsOnGpu = !isSoftware;
        _target = new RenderTarget(size, size);
        Cameras.Quality = new Quality { HasSamples = false };
        Camera = Add<Camera>(at: new Vector3(0, 0, -10));
        Camera.IsOrthographic = true;
        Camera.HalfHeight = 2.5f;
        Camera.Target = _target;
        Camera.FarBlur = Vector3.Zero;
    }

    // Other tests draw nothing, and the next one may run on another thread.
    public override void Dispose()
    {
        try
        {
            base.Dispose();
        }
        finally
        {
            s_window!.ReleaseContext();
        }
    }

    public MeshRenderer AddBox(Vector3 at, Color color, float size = 1)
    {
        var box = Add<MeshRenderer>(at);
        box.Mesh = Shapes.Box(size);
        box.Material = new Material("box") { Color = color };
        return box;
    }

    public Picture Take()
    {
        Frame();
        return _target.ReadPixels();
    }

    /// <summary>The pixel where the camera shows a point of the world.</summary>
    public Color ColorAt(Vector3 place)
    {
        var picture = Take();
        var pixel = Camera.ToScreen(place);
        return picture[(int)pixel.X, (int)pixel.Y];
    }
}

internal static class Shapes
{
    /// <summary>A white box around its middle.</summary>
    public static Mesh Box(float size)
    {
        var mesh = new Mesh();
        List<Vector3> points = [], normals = [];
        List<int> indices = [];
        foreach (var normal in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            var side = new Vector3(normal.Y, normal.Z, normal.X);
            var up = Vector3.Cross(normal, side);
            var first = points.Count;
            foreach (var (x, y) in ((float, float)[])[(-1, -1), (1, -1), (1, 1), (-1, 1)])
            {
                points.Add((normal + side * x + up * y) * size / 2);
                normals.Add(normal);
            }
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        mesh.Points = [.. points];
        mesh.Normals = [.. normals];
        mesh.Indices = [.. indices];
        return mesh;
    }

    /// <summary>Squares of one metre that face the camera, in columns from left to right.</summary>
    public static Mesh Wall(int side)
    {
        var points = new List<Vector3>();
        var indices = new List<int>();
        for (var x = 0; x <= side; x++)
            for (var y = 0; y <= side; y++) points.Add(new Vector3(x, y, 0));
        for (var x = 0; x < side; x++)
            for (var y = 0; y < side; y++)
            {
                var first = x * (side + 1) + y;
                indices.AddRange([first, first + 1, first + side + 2, first, first + side + 2, first + side + 1]);
            }
        return new Mesh { Points = [.. points], Indices = [.. indices] };
    }
}
