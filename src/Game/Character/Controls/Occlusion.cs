using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What an object hides from a camera, and how see-through it is. The object is given by all its renderers.</summary>
public static class Occlusion
{
    private const float ThinMetres = 0.5f;

    /// <summary>How many points of a body the object hides.</summary>
    /// <param name="points">Metres to the right of the feet, as the camera sees them, and above them.</param>
    public static int CountHidden(this List<Renderer> parts, Transform camera, Vector3 feet, ReadOnlySpan<Vector2> points)
    {
        var hidden = 0;
        foreach (var point in points)
            if (parts.AreBetween(camera.Position, feet + camera.Right * point.X + Vector3.UnitY * point.Y)) hidden++;

        return hidden;
    }

    // From the lens, which sees the outside of things. A roof has none below its eaves.
    public static bool AreBetween(this List<Renderer> parts, Vector3 lens, Vector3 point)
    {
        foreach (var part in parts)
            if (part.IsCrossedBy(lens, point)) return true;

        return false;
    }

    /// <summary>In metres from the start of a ray to the foremost of them; null when it passes them all by more than a margin.</summary>
    public static float? FindDistance(this List<Renderer> parts, Ray ray, float reach, float margin = 0)
    {
        float? nearest = null;
        foreach (var part in parts)
            if (part.FindDistance(ray, nearest ?? reach, margin) is { } distance) nearest = distance;

        return nearest;
    }

    /// <summary>A fence, lamp or trunk: one sees the ground behind it.</summary>
    public static bool IsThin(this Collider body) =>
        body.Object.Layer == Layers.Structure && MathF.Min(body.Bounds.Size.X, body.Bounds.Size.Z) < ThinMetres;

    public static void SetOpacity(this List<Renderer> parts, float opacity)
    {
        foreach (var part in parts)
            if (part != null) part.Opacity = opacity;
    }
}
