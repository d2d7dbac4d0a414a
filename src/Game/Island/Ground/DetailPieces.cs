/*
 * Builds little meshes around the origin, with y up and the ground at 0, as lists of corners and
 * of triangles that refer to them by index. Stones, cobble, board and cushion are outlines in x
 * and z which MakePlate raises into plates; ridge, tuft and flower place their corners directly.
 * The constructor chooses how many corners outlines and ridge get from whether the pieces are seen
 * from afar, and MakePlate reads the same choice from a field. Tuft and flowers are the same at
 * both distances.
 */
using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The small things that <see cref="GroundDetails"/> strews on the ground. From afar the flat ones have no sides.</summary>
internal sealed class DetailPieces
{
    public const float CobbleThickness = 0.022f, BoardThickness = 0.025f;

    private readonly bool _isFar;

    public GroundPiece[] Stones { get; }
    public GroundPiece Cobble { get; }
    public GroundPiece Board { get; }
    public GroundPiece Ridge { get; }

    /// <summary>White, to be shaded like the lawn around it.</summary>
    public GroundPiece Cushion { get; }

    /// <inheritdoc cref="Cushion"/>
    public GroundPiece Tuft { get; } = MakeTuft();

    /// <summary>Of the meadow, in their colours.</summary>
    public GroundPiece[] Flowers { get; } =
        [.. new[] { "F4F0E6", "F2B7C6", "FFD24A", "7C8CE8", "E8604F" }.Select(color => MakeFlower(GroundPaint.Of(color)))];

    public DetailPieces(bool isFar)
    {
        // Has to come before the plates are made, since MakePlate reads it. The initialisers of
        // Tuft and Flowers have already run by now, which works because their makers are static.
        _isFar = isFar;
        Stones = [MakeStone(0, GroundPaint.StoneLight), MakeStone(1, GroundPaint.StoneWarm), MakeStone(2, GroundPaint.StonePale)];
        Cobble = MakePlate(isFar ? Rectangle(0.46f, 0.46f) : CutSquare(0.24f, 0.06f), CobbleThickness, GroundPaint.StoneLight);
        Board = MakePlate(Rectangle(0.98f, 0.225f), BoardThickness, GroundPaint.WoodLight);
        Ridge = MakeRidge(isFar ? 2 : 5);
        // The factor stays between 0.65 and 1.07, so the outline waves but never comes near the
        // middle. Twelve corners are 30 degrees apart and still meet each crest and trough of the
        // threefold wave.
        Cushion = MakePlate(
            Round(isFar ? 12 : 24, angle => 0.86f + 0.14f * MathF.Sin(angle * 3) + 0.07f * MathF.Cos(angle * 5)), 0.016f, Vector3.One);
    }

    private static Vector2[] Rectangle(float width, float depth) =>
        [new(-width / 2, -depth / 2), new(width / 2, -depth / 2), new(width / 2, depth / 2), new(-width / 2, depth / 2)];

    private static Vector2[] CutSquare(float half, float cut) =>
    [
        new(cut - half, -half), new(half - cut, -half), new(half, cut - half), new(half, half - cut),
        new(half - cut, half), new(cut - half, half), new(-half, half - cut), new(-half, cut - half),
    ];

    /// <summary>A little longer than wide.</summary>
    private static Vector2[] Round(int corners, Func<float, float> radiusAt) =>
    [
        .. Enumerable.Range(0, corners).Select(i => i * MathF.Tau / corners)
            .Select(angle => new Vector2(MathF.Cos(angle) * 1.15f, MathF.Sin(angle)) * radiusAt(angle)),
    ];

    private GroundPiece MakeStone(int kind, Vector3 paint) =>
        MakePlate(Round(7, angle => 0.20f + 0.05f * PlaceDice.Roll(new(kind, 0, angle), 3)), 0.03f, paint);

    /// <summary>
    /// The outline must run around the origin in order and have no corner on it, because corners
    /// are pulled inwards along their direction from there.
    /// </summary>
    private GroundPiece MakePlate(Vector2[] around, float height, Vector3 paint)
    {
        const float Bevel = 0.022f;
        var piece = new GroundPiece();
        foreach (var corner in around)
        {
            // The pull is towards the middle, not square to the edge: a corner of the board moves
            // about 0.021 along its length but only 0.005 across.
            var inner = corner - corner.Normalized() * (_isFar ? Bevel / 2 : Bevel);
            piece.Add(new(new(inner.X, height, inner.Y), Vector3.UnitY, paint, 1));
        }

        var count = around.Length;
        // Up to eight corners, the fan starts at corner 0 and needs no middle: four corners give
        // (0, 1, 2) and (0, 2, 3). A longer outline, such as the wavy cushion, gets a corner in
        // the middle and one triangle per side, the last of which wraps around to corner 0.
        if (count > 8) AddFan(piece, piece.Add(new(new(0, height, 0), Vector3.UnitY, paint, 1)), 0, count);
        else AddFan(piece, 0, 1, count - 1);
        if (_isFar) return piece;

        // Counted only now, as the fan may have added a middle corner: the lower ring then begins
        // at count + 1 instead of count.
        var first = piece.Corners.Count;
        foreach (var corner in around)
            piece.Add(new(new(corner.X, 0, corner.Y), new Vector3(corner.Normalized().X, 1.4f, corner.Normalized().Y).Normalized(),
                paint * 0.95f, 0.9f));
        for (var i = 0; i < count; i++) AddQuad(piece, i, (i + 1) % count, first + (i + 1) % count, first + i);
        return piece;

        void AddFan(GroundPiece plate, int middle, int from, int to)
        {
            for (var i = from; i < to; i++) plate.AddTriangle(middle, i, (i + 1) % count);
        }
    }

    private static GroundPiece MakeRidge(int sides)
    {
        var piece = new GroundPiece();
        for (var j = 0; j <= sides; j++)
        {
            var (sin, cos) = MathF.SinCos(j * MathF.PI / sides);
            // Runs from -0.02 at both feet, which are thus sunk into the ground, to 0.085 at the
            // crest. With two sides the cross-section is a plain roof.
            var height = sin * 0.105f - 0.02f;
            var color = Vector3.Lerp(GroundPaint.Furrow, GroundPaint.Ridge, Vectors.SmoothStep(0, 0.09f, height));
            foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.5f])
                piece.Add(new(new(x, height, cos * 0.19f), new Vector3(0, sin * 0.19f + 0.05f, cos * 0.105f).Normalized(), color,
                    0.75f + 0.25f * sin));
        }
        // Each step added two corners, so step j begins at index 2j, and a quad joins it to the
        // next pair.
        for (var j = 0; j < sides * 2; j += 2) AddQuad(piece, j, j + 1, j + 3, j + 2);
        return piece;
    }

    /// <summary>Five blades that lean outwards, seen from both sides and lit like the lawn.</summary>
    private static GroundPiece MakeTuft()
    {
        var piece = new GroundPiece();
        for (var i = 0; i < 5; i++)
        {
            // 2.4 radians are about 137 degrees, so the blades spread around without lying on one
            // another. The first two stand steep and tall, the other three lower and further out.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var away = new Vector3(cos, 0, sin);
            var side = new Vector3(-sin, 0, cos) * 0.026f;
            var tip = i < 2 ? away * 0.04f + Vector3.UnitY * 0.16f : away * 0.1f + Vector3.UnitY * 0.11f;
            var left = piece.Add(new(away * 0.02f - side, Vector3.UnitY, new Vector3(0.74f, 0.77f, 0.76f), 0.9f));
            var right = piece.Add(piece.Corners[left] with { Place = away * 0.02f + side });
            var top = piece.Add(new(tip, Vector3.UnitY, new Vector3(1.02f, 0.92f, 0.98f), 1));
            // The same three corners in both orders, so that a blade shows from either side while
            // its upright normals remain.
            piece.Triangles.AddRange([left, right, top, left, top, right]);
        }
        return piece;
    }

    /// <summary>Six petals around a yellow middle, on a bent stem.</summary>
    private static GroundPiece MakeFlower(Vector3 petals)
    {
        const float height = 0.17f;
        var piece = new GroundPiece();
        var middle = piece.Add(new(new(0, height, 0), Vector3.UnitY, GroundPaint.Of("F7C548"), 1));
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            // Long and short reach take turns, so twelve corners make six petals.
            var reach = i % 2 == 0 ? 0.095f : 0.05f;
            // The cosine tilts the blossom: its rim is at 0.202 towards positive x and at 0.162
            // opposite.
            piece.Add(new(new(cos * reach, height + 0.012f + cos * 0.02f, sin * reach), Vector3.UnitY, petals, 1));
        }
        for (var i = 0; i < 12; i++) piece.AddTriangle(middle, middle + 1 + i, middle + 1 + (i + 1) % 12);

        var stem = GroundPaint.Of("5F9A44");
        var left = piece.Add(new(new(-0.012f, 0, 0.02f), Vector3.UnitY, stem, 0.9f));
        var right = piece.Add(new(new(0.012f, 0, 0.02f), Vector3.UnitY, stem, 0.9f));
        // A corner of its own at the place of the middle, because the stem has another colour.
        var top = piece.Add(new(new(0, height, 0), Vector3.UnitY, stem, 1));
        piece.Triangles.AddRange([left, right, top, left, top, right]);
        return piece;
    }

    /// <summary>
    /// The four corners must follow one another around the quad, as it is split along the line from
    /// a to c.
    /// </summary>
    private static void AddQuad(GroundPiece piece, int a, int b, int c, int d)
    {
        piece.AddTriangle(a, b, c);
        piece.AddTriangle(a, c, d);
    }
}
