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

    private const float Slender = 1.3f;

    // To the right: at the top left a slot says how worn a tool is, and would hide its head.
    private const float LeanDegrees = -40f;

    private static readonly Quality s_quality = new()
    {
        HasMirror = false,
        HasFarBlur = false,
        HasBloom = false,
        HasSmoothEdges = false,
        ShadowMapSize = 512,
        FarModelBias = 0,
    };

    /// <summary>Draws the model so that it fills the square. Without a graphics device the picture is clear.</summary>
    /// <param name="turn">Stands it up or turns its good side to the front.</param>
    /// <param name="mayLean">A rod would be a hair in its square; leaning, it is half as long again.</param>
    public static Picture Take(Model model, int size, Quaternion? turn = null, bool mayLean = false)
    {
        if (GraphicsDevice.Current is not { } device) return new Picture(size, size);

        var pose = Matrix4x4.CreateFromQuaternion(turn ?? Quaternion.Identity);
        var view = Viewpoint.LookingAt(
            BestSide(model.Outline(pose).Size, mayLean) * Distance, Vector3.Zero,
            Viewpoint.Orthographic(Radius / Filling, 1, 1, Distance * 2));
        view.HasClearGround = true;

        var fit = Fit(model, pose, view.Turn, mayLean);
        var scenery = new Scenery();
        scenery.Air.Set(Daylight.Studio);
        foreach (var (node, place) in model.ShownParts()) scenery.Add(node.Mesh!, node.Material!, place * fit);

        using var target = new RenderTarget(size, size, model.Name);
        device.Draw(scenery, s_quality, view, 0, target);
        return target.ReadPixels();
    }

    /// <summary>From the front, a little from the side and above. An axe or a cow shows its flank instead, and a shell its top.</summary>
    private static Vector3 BestSide(Vector3 size, bool isFromLeft)
    {
        var around = (size.Z > size.X * 1.25f ? 62 : 20) * (isFromLeft ? -1 : 1);
        var above = size.Y * 2.5f < MathF.Min(size.X, size.Z) ? 50 : 24;
        return Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(-above, around, 0));
    }

    /// <summary>Brings what the eye sees of the model into the middle of the picture and to its rim.</summary>
    private static Matrix4x4 Fit(Model model, Matrix4x4 pose, Quaternion eye, bool mayLean)
    {
        var toEye = pose * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(eye));
        var seen = model.Outline(toEye);
        if (seen.IsEmpty) return Matrix4x4.Identity;

        if (mayLean && seen.Extents.Y > seen.Extents.X * Slender)
        {
            toEye *= Matrix4x4.CreateRotationZ(LeanDegrees * Angles.ToRadians);
            seen = model.Outline(toEye);
        }

        var scale = Radius / MathF.Max(seen.Extents.X, seen.Extents.Y);
        return toEye * Matrix4x4.CreateTranslation(-seen.Center) * Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(eye);
    }
}
