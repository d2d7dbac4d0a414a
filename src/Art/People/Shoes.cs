using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>
/// Shoes and boots, always as a pair. Each is cut like a real one: a front with the toe, one piece from there around the heel, a sole.
/// Those are also the pieces in which it lies on its texture.
/// </summary>
public sealed class Shoes : Family
{
    private const float FootX = 0.084f;
    private const int Columns = 20;

    // So many to each side of the toe belong to the front.
    private const int FrontColumns = 4;

    private static readonly Ring[] s_foot =
    [
        new(0.0600f, 0.028f, 0.130f, 0.028f, -0.068f, 0.028f), new(0.0640f, 0.044f, 0.138f, 0.046f, -0.073f, 0.048f),
        new(0.0640f, 0.063f, 0.133f, 0.069f, -0.073f, 0.073f), new(0.0610f, 0.084f, 0.110f, 0.090f, -0.070f, 0.098f),
    ];

    private static readonly Ring[] s_low =
    [
        .. s_foot,
        new(0.0575f, 0.105f, 0.081f, 0.107f, -0.066f, 0.122f), new(0.0555f, 0.123f, 0.061f, 0.130f, -0.064f, 0.138f),
        new(0.0580f, 0.131f, 0.060f, 0.141f, -0.067f, 0.146f), new(0.0550f, 0.138f, 0.053f, 0.147f, -0.063f, 0.153f),
        new(0.0505f, 0.131f, 0.048f, 0.140f, -0.058f, 0.146f), new(0.0490f, 0.062f, 0.046f, 0.062f, -0.056f, 0.062f),
    ];

    private static readonly Ring[] s_high =
    [
        .. s_foot,
        new(0.0590f, 0.108f, 0.079f, 0.110f, -0.066f, 0.120f), new(0.0585f, 0.136f, 0.064f, 0.138f, -0.064f, 0.142f),
        new(0.0575f, 0.178f, 0.058f, 0.180f, -0.060f, 0.180f), new(0.0620f, 0.181f, 0.063f, 0.183f, -0.064f, 0.183f),
        new(0.0615f, 0.194f, 0.062f, 0.196f, -0.064f, 0.196f), new(0.0550f, 0.195f, 0.055f, 0.197f, -0.058f, 0.197f),
        new(0.0510f, 0.062f, 0.048f, 0.062f, -0.056f, 0.062f),
    ];

    private static readonly Ring[] s_sole =
    [
        new(0.0625f, 0, 0.132f, 0.003f, -0.070f, 0), new(0.0695f, 0.007f, 0.142f, 0.010f, -0.078f, 0.007f),
        new(0.0695f, 0.027f, 0.143f, 0.030f, -0.078f, 0.027f), new(0.0610f, 0.034f, 0.134f, 0.037f, -0.069f, 0.034f),
    ];

    public Shoes()
    {
        Add("leather_shoes", () => Leather(Color.Parse("8C5A44")), FormerShapes.LeatherShoes);
        Add("sneakers", () => Sneaker(Palette.Red), FormerShapes.Sneakers);
        Add("rain_boots", () => Boot(Palette.Mustard), FormerShapes.RainBoots);
    }

    private void Add(string name, Func<Mesh> right, Func<Model> former) => Add(name, () => Pair(right())).OncePaintedAs(former, OnFormer)
        .UpTo(1700).Far(from: 17, upTo: 400).Worn("Feet", "SkinFeet").Paintable().Unwrapped()
        .Shade(new Occlusion(0.2f, 0.5f)).Among(() => [Body.Shape.Value]);

    private static Model Pair(Mesh right) =>
        new(right.Add(right.Copy().MirrorWithTexture()).OnFeet()) { Skeleton = Body.Skeleton };

    /// <summary>The former shoes were closed. What was painted on top of them goes inside.</summary>
    private static Vertex OnFormer(Vertex vertex)
    {
        var fromLeg = new Vector3(vertex.Position.X - FootX * MathF.Sign(vertex.Position.X), 0, vertex.Position.Z);
        var isInside = vertex.Position.Y > 0.05f && fromLeg.Length() < 0.06f && Vector3.Dot(vertex.Normal, fromLeg) < 1e-4f;
        return isInside ? new Vertex(vertex.Position with { Y = 0.2f }, Vector3.UnitY) : vertex;
    }

    /// <summary>A line around the right foot: half its width, its toe and its heel, with the height of each.</summary>
    private readonly record struct Ring(float Side, float SideY, float Toe, float ToeY, float Heel, float HeelY)
    {
        /// <summary>Columns count from the toe to the right, as seen by somebody who looks at it.</summary>
        public Vector3 At(float column)
        {
            var (sin, cos) = MathF.SinCos(-column * MathF.Tau / Columns);
            var blunt = MathF.Sign(sin) * MathF.Pow(MathF.Abs(sin), 0.86f);
            return new Vector3(
                FootX + blunt * Side * (0.95f + 0.05f * cos),   // narrower at the heel
                Vectors.Lerp(SideY, cos > 0 ? ToeY : HeelY, cos * cos),
                (Toe + Heel) / 2 + cos * (Toe - Heel) / 2);
        }
    }

    /// <summary>From one column to another, which may lie to its left: then it is seen from within.</summary>
    private static Mesh Around(Ring[] rings, int from, int to)
    {
        var step = (Detail.IsFar ? 2 : 1) * Math.Sign(to - from);
        Vector3[] Row(Ring ring) => [.. Enumerable.Range(0, (to - from) / step + 1).Select(i => ring.At(from + i * step))];
        return Unwrap.Grid([.. rings.Select(Row)]);
    }

    private static Mesh Lid(Ring ring, bool isSeenFromAbove) =>
        Unwrap.Disk([[.. Enumerable.Range(0, Columns).Where(i => !Detail.IsFar || i % 2 == 0).Select(i => ring.At(i))]], isSeenFromAbove);

    /// <summary>The last two rings are its inside. From afar, it is closed.</summary>
    private static Mesh Upper(Ring[] rings, Color color, Color lining)
    {
        var outside = Detail.IsFar ? [.. rings.Where((_, i) => i % 2 == 1 || i == 0).SkipLast(1)] : rings[..^1];
        var upper = Around(outside, -FrontColumns, FrontColumns).Add(Around(outside, FrontColumns, Columns - FrontColumns));
        upper.PaintUp(color.Shaded(), color.Lit(), 0.03f, rings.Max(ring => ring.SideY));
        if (Detail.IsFar) return upper.Add(Lid(outside[^1], isSeenFromAbove: true).Paint(lining));

        var inside = Around([rings[^1], rings[^2]], Columns / 2, -Columns / 2).Add(Lid(rings[^1], isSeenFromAbove: true));
        return upper.Add(inside.Paint(lining));
    }

    private static Mesh Sole(Color color)
    {
        Ring[] rings = Detail.IsFar ? [s_sole[0], .. s_sole[2..]] : s_sole;
        return Around(rings, Columns / 2, Columns * 3 / 2).Add(Lid(rings[0], isSeenFromAbove: false)).Paint(color);
    }

    /// <summary>Bands across the front, each between two heights of the rings.</summary>
    private static Mesh Laces(Ring[] rings, Color color)
    {
        const float HalfWidth = 0.17f, Thick = 0.0045f;
        var laces = new Mesh();
        if (Detail.IsFar) return laces;

        for (var lace = 0; lace < 3; lace++)
        {
            var middle = 3.25f + lace * 0.72f;
            (float Row, float Above)[] across =
                [(-HalfWidth, -0.002f), (-HalfWidth * 0.8f, Thick), (HalfWidth * 0.8f, Thick), (HalfWidth, -0.002f)];
            laces.Add(Unwrap.Grid([.. across.Select(edge => Enumerable.Range(-2, 5).Select(i =>
                Above(rings, middle + edge.Row, i * 1.15f, Math.Abs(i) == 2 ? -0.002f : edge.Above)).ToArray())]));
        }

        return laces.Paint(color);
    }

    /// <summary>A point so many metres above the surface.</summary>
    private static Vector3 Above(Ring[] rings, float row, float column, float height)
    {
        const float Step = 0.1f;
        var point = At(row, column);
        var up = Vector3.Normalize(At(row + Step, column) - point);
        var right = Vector3.Normalize(At(row, column + Step) - point);
        return point + Vector3.Normalize(Vector3.Cross(up, right)) * height;

        Vector3 At(float row, float column) => Vector3.Lerp(rings[(int)row].At(column), rings[(int)row + 1].At(column), row % 1);
    }

    private static Mesh Sneaker(Color cloth)
    {
        var upper = Upper(s_low, cloth, Palette.Cream).PaintWhere(p => 0.102f - p.Z, Palette.WhitePaint);
        var sole = Sole(Palette.WhitePaint);
        if (!Detail.IsFar) sole.PaintBand(p => p.Y, 0.014f, 0.020f, cloth);
        return Mesh.Of(upper, Laces(s_low, Palette.WhitePaint), sole).Smooth(50);
    }

    private static Mesh Leather(Color leather)
    {
        var upper = Upper(s_low, leather, Color.Parse("E0B98F"));
        if (!Detail.IsFar) upper.PaintBand(p => p.Z, 0.098f, 0.101f, leather.Toned(0.6f));
        return Mesh.Of(upper, Laces(s_low, leather.Toned(0.6f)), Sole(Palette.Cream)).Smooth(50).Coat(Finish.Leather);
    }

    private static Mesh Boot(Color rubber)
    {
        var upper = Upper(s_high, rubber, rubber.Toned(0.8f));
        if (!Detail.IsFar) upper.PaintWhere(p => 0.1797f - p.Y, rubber.Lighter(0.35f));
        return Mesh.Of(upper, Sole(rubber.Toned(0.8f))).Smooth(50).Coat(Finish.Glazed);
    }
}
