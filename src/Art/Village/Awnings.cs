namespace Quorrin.Art.Village;

/// <summary>Striped cloth over doors and counters.</summary>
internal static class Awnings
{
    /// <summary>Leans from the wall at the origin forward and down, and ends in round tongues.</summary>
    public static Mesh Slanted(float width, float reach, float drop, Color one, Color other)
    {
        var cloth = new Mesh();
        var count = Math.Max(3, (int)MathF.Round(width / 0.30f)) | 1;
        var stripe = width / count;
        var length = MathF.Sqrt(reach * reach + drop * drop);
        var slope = MathF.Atan2(drop, reach) * Angles.ToDegrees;
        for (var i = 0; i < count; i++)
        {
            var x = stripe * (i + 0.5f) - width / 2;
            var color = i % 2 == 0 ? one : other;
            cloth.Add(Shapes.Box(stripe, 0.035f, length, 0.008f).Move(0, 0, length / 2).Turn(slope, 0, 0).Move(x, 0, 0).Paint(color));
            cloth.Add(Wood.Panel(Wood.Arch(stripe, 0.20f), 0.03f, 0.008f, color.Toned(0.94f)).Turn(0, 0, 180)
                .Move(x, -drop + 0.015f, reach));
        }

        return cloth;
    }

    /// <summary>A round tent roof with a scalloped rim: its rim is at y = 0, its tip so high above.</summary>
    public static Mesh Round(float radius, float height, int stripes, Color one, Color other)
    {
        var tent = Shapes.Lathe(stripes * 4, [(0.90f, 0.0f), (1, -0.16f), (1.02f, -0.15f), (1, 0.02f), (0.55f, 0.40f), (0.20f, 0.78f),
            (0, 1)],
            (angle, row) => row is 1 or 2 ? 1 : 1, crease: 35);
        tent.Bend(p => p.Y < 0 ? p with { Y = p.Y * (0.45f + 0.55f * MathF.Abs(MathF.Sin(MathF.Atan2(p.Z, p.X) * stripes / 2))) } : p);
        tent.Paint(one).PaintWhere(p => MathF.Sin(MathF.Atan2(p.Z, p.X) * stripes / 2) * p.Flat().Length(), other);
        return tent.Scale(radius, height, radius);
    }
}
