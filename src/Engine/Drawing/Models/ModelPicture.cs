using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Takes pictures of models on a clear ground, for item icons and lists.</summary>
public static class ModelPicture
{
    private const float Filling = 0.93f;

    // Whatever its real size, a model stands in the studio with this radius, so that all get the same shadows.
    private const float Radius = 1f;
    private const float Distance = 8f;

    // A rod would be a hair in its square; leaning, it is half as long again.
    private const float Slender = 1.9f;
    private const float LeanDegrees = 40f;

    private static readonly Quality s_quality = new() { HasMirror = false, HasFarBlur = false, HasBloom = false, HasSmoothEdges = false, ShadowMapSize = 512 };

    /// <summary>Seen from the front, 20 degrees from the side and 24 from above.</summary>
    public static readonly Vector3 UsualSide = new(0.312f, 0.407f, 0.858f);

    /// <summary>Draws the model so that it fills the square. Without a graphics device the picture is clear.</summary>
    public static Picture Take(Model model, int size, Vector3? side = null)
    {
        if (GraphicsDevice.Current is not { } device) return new Picture(size, size);

        var view = Viewpoint.LookingAt((side ?? UsualSide).Normalized() * Distance, Vector3.Zero, Viewpoint.Orthographic(Radius / Filling, 1, 1, Distance * 2));
        view.HasClearGround = true;

        var fit = Fit(model, view.Turn);
        var scenery = new Scenery();
        scenery.Air.Set(Daylight.Studio);
        foreach (var (node, place) in model.ShownParts()) scenery.Add(node.Mesh!, node.Material!, place * fit);

        using var target = new RenderTarget(size, size, model.Name);
        device.Draw(scenery, s_quality, view, 0, target);
        return target.ReadPixels();
    }

    /// <summary>Brings what the eye sees of the model into the middle of the picture and to its rim.</summary>
    private static Matrix4x4 Fit(Model model, Quaternion eye)
    {
        var toEye = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(eye));
        var seen = model.Outline(toEye);
        if (seen.IsEmpty) return Matrix4x4.Identity;

        if (seen.Extents.Y > seen.Extents.X * Slender)
        {
            toEye *= Matrix4x4.CreateRotationZ(LeanDegrees * Angles.ToRadians);
            seen = model.Outline(toEye);
        }

        var scale = Radius / MathF.Max(seen.Extents.X, seen.Extents.Y);
        return toEye * Matrix4x4.CreateTranslation(-seen.Center) * Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(eye);
    }
}
