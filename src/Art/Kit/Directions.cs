namespace Quorrin.Art.Kit;

/// <summary>Directions that several shapes need.</summary>
public static class Directions
{
    /// <summary>Two directions at right angles to a normal; side x up points along it.</summary>
    public static (Vector3 Side, Vector3 Up) Across(Vector3 normal)
    {
        var other = MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
        var side = Vector3.Cross(other, normal).Normalized();
        return (side, Vector3.Cross(normal, side));
    }

    /// <summary>Even directions into the half space of +z, more of them near the middle, as light falls on a surface.</summary>
    public static Vector3[] Dome(int count)
    {
        var directions = new Vector3[count];
        for (var i = 0; i < count; i++)
        {
            var share = (i + 0.5f) / count;
            var (sin, cos) = MathF.SinCos(i * GoldenAngle);
            var radius = MathF.Sqrt(share);
            directions[i] = new Vector3(radius * cos, radius * sin, MathF.Sqrt(1 - share));
        }

        return directions;
    }

    public const float GoldenAngle = 2.3999632f;
}
