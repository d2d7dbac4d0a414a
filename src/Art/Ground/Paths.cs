using Quorrin.Art.Workshop;

namespace Quorrin.Art.Ground;

/// <summary>Pieces of a path, as the grid joins them: left is -x, up is +z. They lie on the ground at y = 0.</summary>
public sealed class Paths : Family
{
    private const float Half = 0.40f, Proud = 0.035f;

    public Paths()
    {
        AddPath("path_lone", () => Shape());
        AddPath("path_end", () => Shape(left: true));
        AddPath("path_straight", () => Shape(left: true, right: true));
        AddPath("path_corner", () => Shape(left: true, up: true));
        AddPath("path_tee", () => Shape(left: true, up: true, right: true));
        AddPath("path_curve", Curve);
        AddPath("path_cross", () => Shape(true, true, true, true));
        Add("soil", () => new Model(Soil())).UpTo(500).CastsNoShadow().Shade(new Occlusion(0.12f, 0.5f));
        Add("dig_spot", () => new Model(DigSpot())).UpTo(420).CastsNoShadow().Shade(new Occlusion(0.15f, 0.5f));
    }

    private void AddPath(string name, Func<Vector2[]> outline) => Add(name, () => new Model(Piece(outline())))
        .UpTo(640).CastsNoShadow().Shade(new Occlusion(0.1f, 0.3f));

    /// <summary>A square in the middle with arms to the borders of the cell.</summary>
    public static Vector2[] Shape(bool left = false, bool up = false, bool right = false, bool down = false)
    {
        var points = new List<Vector2>();
        AddSide(new(0, -1), down);
        AddSide(new(1, 0), right);
        AddSide(new(0, 1), up);
        AddSide(new(-1, 0), left);
        return points.ToArray().Rounded(0.14f, 3);

        // Counter-clockwise: each side gives its corner, or the two ends of its arm.
        void AddSide(Vector2 away, bool isOpen)
        {
            var along = new Vector2(-away.Y, away.X);
            if (isOpen) points.AddRange([(away - along) * Half, away * 0.56f - along * Half, away * 0.56f + along * Half]);
            else points.Add((away - along) * Half);
        }
    }

    /// <summary>A quarter of a ring around the corner between left and up.</summary>
    private static Vector2[] Curve()
    {
        var outer = Enumerable.Range(0, 11).Select(i => Around(-96 + i * 10.2f, 0.5f + Half));
        var inner = Enumerable.Range(0, 5).Select(i => Around(6 - i * 25.5f, 0.5f - Half));
        return [.. outer, .. inner];

        static Vector2 Around(float degrees, float radius)
        {
            var (sin, cos) = MathF.SinCos(degrees * Angles.ToRadians);
            return new Vector2(-0.5f, 0.5f) + new Vector2(cos, sin) * radius;
        }
    }

    /// <summary>Packed earth with two flat stones.</summary>
    public static Mesh Piece(Vector2[] outline)
    {
        var path = Edging.Top(outline, Palette.Path).Add(Edging.Sweep(outline, Section.Path)).Move(0, Proud, 0);
        for (var i = 0; i < 2; i++)
        {
            var stone = Outline.Ellipse(9, 0.19f, 0.14f, turn: i * 70).Select((p, k) => p * Scatter.Between(0.90f, 1.08f, i, k)).ToArray();
            path.Add(Shapes.Board(stone, 0.05f, 0.018f, hasBack: false).Turn(90, 0, 0)
                .Move(i == 0 ? -0.17f : 0.14f, Proud + 0.01f, i == 0 ? 0.12f : -0.15f)
                .Paint(i == 0 ? Palette.StoneLight : Palette.Stone));
        }

        return path;
    }

    /// <summary>A tilled cell with two ridges along x. The game darkens its material when it is watered.</summary>
    private static Mesh Soil()
    {
        var outline = Outline.Rectangle(0.98f, 0.98f, 0.04f, 2);
        var soil = Edging.Top(outline, Palette.Soil).Add(Edging.Sweep(outline, Section.Soil)).Move(0, 0.05f, 0);
        foreach (var z in new[] { -0.25f, 0.25f })
        {
            // In a field it lies on ridges of the same shape: steep ends part the two.
            var rings = Enumerable.Range(-3, 7).Select(i => Enumerable.Range(0, 7).Select(k =>
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * k / 6);
                var x = Math.Abs(i) == 3 ? 0.475f * Math.Sign(i) : i * 0.23f;
                var size = Math.Abs(i) == 3 ? 0.3f : 1;
                return new Vector3(x, 0.01f + sin * 0.105f * size, z + cos * 0.19f * size * (1 + 0.05f * MathF.Sin(x * 14)));
            }).ToArray());
            soil.Add(Shapes.Sheath([.. rings], 60).PaintUp(Palette.Soil.Shaded(), Palette.SoilRidge, 0.03f, 0.11f));
        }

        return soil.DropHidden();
    }

    /// <summary>Loose earth with a cross of sticks: somebody has buried something.</summary>
    private static Mesh DigSpot()
    {
        var earth = Shapes.Lathe(14, [(0, 0), (0.36f, 0), (0.30f, 0.05f), (0.17f, 0.10f), (0, 0.12f)],
            (angle, _) => 1 + 0.08f * MathF.Sin(angle * 3) + 0.05f * MathF.Cos(angle * 5), crease: 70)
            .PaintUp(Palette.Soil, Palette.SoilRidge, 0, 0.1f);
        for (var i = 0; i < 5; i++)
            earth.Add(Shapes.Ball(Scatter.Between(0.03f, 0.05f, i), 1).Move(0, 0.02f, 0.36f).Turn(0, i * 77, 0).Paint(Palette.SoilRidge));
        foreach (var turn in new[] { 40, -50 }) earth.Add(Shapes.Box(0.40f, 0.035f, 0.07f, 0.01f).Turn(0, turn, 0).Move(0, 0.125f, 0)
            .Paint(Palette.Cream));
        return earth.DropHidden();
    }
}
