using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Takes portraits of models on a clear ground, for item icons and lists.</summary>
public static class ModelPicture
{
    private const float FieldOfView = 20f;
    private const float Margin = 1.06f;

    private static readonly Quality s_quality = new() { HasMirror = false, HasFarBlur = false, HasBloom = false, HasSmoothEdges = false, ShadowMapSize = 512 };

    /// <summary>Seen from the front, a little from the right and above.</summary>
    public static readonly Vector3 UsualSide = new(0.55f, 0.5f, 1f);

    /// <summary>Draws the model so that it fills the square. Without a graphics device the picture is clear.</summary>
    public static Picture Take(Model model, int size, Vector3? side = null)
    {
        using var target = new RenderTarget(size, size, model.Name);
        if (GraphicsDevice.Current is not { } device) return target.ReadPixels();

        var scenery = new Scenery();
        scenery.Air.Set(Daylight.Studio);
        var bounds = Place(model, scenery);
        device.Draw(scenery, s_quality, ViewOf(bounds, side ?? UsualSide), 0, target);
        return target.ReadPixels();
    }

    private static Bounds Place(Model model, Scenery scenery)
    {
        var bounds = Bounds.Empty;
        var places = new Matrix4x4[model.Nodes.Length];
        for (var i = 0; i < places.Length; i++)
        {
            var node = model.Nodes[i];
            places[i] = node.Place * (node.Parent < 0 ? Matrix4x4.Identity : places[node.Parent]);
            if (node.Mesh == null || node.IsSpare) continue;

            scenery.Add(node.Mesh, node.Material!, places[i]);
            bounds = bounds.With(node.Mesh.Bounds.Transformed(places[i]));
        }
        return bounds.IsEmpty ? new Bounds(Vector3.Zero, Vector3.One) : bounds;
    }

    private static Viewpoint ViewOf(Bounds bounds, Vector3 side)
    {
        var radius = bounds.Extents.Length() * Margin;
        var distance = radius / MathF.Sin(FieldOfView / 2 * Angles.ToRadians);
        var lens = Viewpoint.Perspective(FieldOfView, 1f, MathF.Max(0.05f, distance - radius * 2), distance + radius * 2);
        var view = Viewpoint.LookingAt(bounds.Center + side.Normalized() * distance, bounds.Center, lens);
        view.HasClearGround = true;
        return view;
    }
}
