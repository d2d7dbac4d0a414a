using System.Collections.Concurrent;
using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// All pieces of one style of edge. Which one is needed follows from the four cells around a crossing: bit 0 for the cell with the smaller
/// x and z, then on towards larger x, larger z and back.
/// </summary>
internal sealed class GroundPieces
{
    public const int All = Crossing.AllCells;

    // Of a hanging rim.
    private const int PointsInWave = 3;

    private readonly GroundPiece[] _round = new GroundPiece[All + 1], _sharp = new GroundPiece[All + 1], _wide = new GroundPiece[All + 1];

    // By turn, and how the outline bends at its two ends.
    private readonly GroundPiece[,,] _straight = new GroundPiece[4, 3, 3];

    // Made when they are needed first: there are as many as there are ways in which steps follow each other.
    private readonly ConcurrentDictionary<Crossing, GroundPiece> _soft = [];

    private static readonly Vector2[] s_aroundInner = [Corner(-1, 1), Corner(0, 1), Corner(1, 1), Corner(1, 0), Corner(1, -1)];

    private readonly EdgeStyle _style;
    private readonly bool _isFar;

    /// <param name="isFar">With few triangles, for those who look from afar.</param>
    public GroundPieces(EdgeStyle style, bool isFar)
    {
        _style = style;
        _isFar = isFar;
        foreach (var isSharp in new[] { false, true }) Fill(isSharp ? _sharp : _round, isSharp);
        FillWide();
    }

    public GroundPiece Get(Crossing crossing)
    {
        if (crossing.Ends != null) return _soft.GetOrAdd(crossing, MakeSoft);
        if (crossing.IsStraight)
            return _straight[Crossing.TurnOfStraight(crossing.Cells), (int)crossing.First, (int)crossing.Last];

        var pieces = crossing.Corner switch
        {
            CornerSize.Sharp => _sharp,
            CornerSize.Wide => _wide,
            _ => _round,
        };
        return pieces[crossing.Cells];
    }

    private void Fill(GroundPiece[] pieces, bool isSharp)
    {
        var steps = !_isFar ? 9 : isSharp ? 1 : 2;
        var outer = MakePiece(Outline.Outer(_style.Inset, steps, isSharp), Corner(-0.7f, -0.7f), [Corner(-1, -1)]);
        var inner = MakePiece(Outline.Inner(_style.Inset, steps, isSharp), Corner(0.6f, 0.6f), s_aroundInner);

        pieces[0] = new();
        pieces[All] = MakeFlat();
        for (var turn = 0; turn < 4; turn++)
        {
            pieces[1 << turn] = outer.Turned(turn);
            pieces[All & ~(1 << turn)] = inner.Turned(turn);
        }
        pieces[0b0101] = outer.With(outer.Turned(2));
        pieces[0b1010] = outer.Turned(1).With(outer.Turned(3));
    }

    private void FillWide()
    {
        var steps = _isFar ? 2 : 9;
        var outer = MakePiece(Outline.Wide(_style.Inset, steps, isOuter: true), Corner(-0.95f, -0.95f), [Corner(-1, -1)]);
        var inner = MakePiece(Outline.Wide(_style.Inset, steps, isOuter: false), Corner(0.6f, 0.6f), s_aroundInner);
        for (var turn = 0; turn < 4; turn++)
        {
            _wide[1 << turn] = outer.Turned(turn);
            _wide[All & ~(1 << turn)] = inner.Turned(turn);
        }

        foreach (var first in Enum.GetValues<Bend>())
        {
            foreach (var last in Enum.GetValues<Bend>())
            {
                var straightSteps = !_isFar ? 12 : first == last && first == Bend.None ? 1 : 2;
                var outline = Outline.Straight(_style.Inset, straightSteps, first, last);
                var straight = MakePiece(outline, Corner(0, -0.7f), [Corner(1, -1), Corner(0, -1), Corner(-1, -1)]);
                for (var turn = 0; turn < 4; turn++) _straight[turn, (int)first, (int)last] = straight.Turned(turn);
            }
        }
    }

    private GroundPiece MakeSoft(Crossing crossing)
    {
        var outline = Outline.Soft(_style.Inset, steps: _isFar ? 1 : _style.Scallops > 0 ? 12 : 4, crossing.Curve);
        var piece = BitOperations.PopCount((uint)crossing.Cells) switch
        {
            1 => MakePiece(outline, Corner(-1, -1), [Corner(-1, -1)]),
            3 => MakePiece(outline, Corner(0.8f, 0.8f), s_aroundInner),
            _ => MakePiece(outline, Corner(0, -1), [Corner(1, -1), Corner(0, -1), Corner(-1, -1)]),
        };
        return piece.Turned(crossing.Turn);
    }

    private static Vector2 Corner(float x, float z) => new Vector2(x, z) / 2;

    private GroundPiece MakeFlat()
    {
        var piece = new GroundPiece();
        var steps = _isFar ? 1 : 2;
        for (var i = 0; i <= steps; i++)
            for (var j = 0; j <= steps; j++) AddFlat(piece, new Vector2(i, j) / steps - new Vector2(0.5f));
        for (var i = 0; i < steps; i++)
        {
            for (var j = 0; j < steps; j++)
            {
                var first = i * (steps + 1) + j;
                piece.AddTriangle(first, first + 1, first + steps + 2);
                piece.AddTriangle(first, first + steps + 2, first + steps + 1);
            }
        }
        return piece;
    }

    /// <param name="middle">A place from which the whole surface can be seen.</param>
    /// <param name="border">The corners of the surface behind the outline, on from its end.</param>
    private GroundPiece MakePiece(Outline outline, Vector2 middle, Vector2[] border)
    {
        var piece = new GroundPiece();
        AddSurface(piece, middle, [.. outline.Points.Select(point => point.Place - point.Out * _style.Margin), .. border]);
        AddRim(piece, outline);
        if (_style.Wall.Length > 0) AddWall(piece, outline);
        return piece;
    }

    private static void AddSurface(GroundPiece piece, Vector2 middle, Vector2[] around)
    {
        var first = AddFlat(piece, middle);
        foreach (var point in around) AddFlat(piece, point);
        for (var i = 0; i < around.Length; i++) piece.AddTriangle(first, first + 1 + i, first + 1 + (i + 1) % around.Length);
    }

    private static int AddFlat(GroundPiece piece, Vector2 place) => piece.Add(new(new(place.X, 0, place.Y), Vector3.UnitY, null, 1));

    private void AddRim(GroundPiece piece, Outline outline)
    {
        var rim = _style.Rim;
        if (!_isFar) AddRows(piece, outline, rim, [.. Enumerable.Range(0, rim.Length)], _style.Scallops);
        else if (_style.Scallops == 0) AddRows(piece, outline, rim, [0, rim.Length / 2, rim.Length - 1], 0);
        else
        {
            AddRows(piece, outline, rim, [0, rim.Length - 4, rim.Length - 3], 0);
            for (var i = 1; i < outline.Points.Length; i++) AddFringe(piece, outline, i);
        }
    }

    /// <summary>From afar only the outermost part of a rim hangs in waves. Nobody sees what is below it.</summary>
    /// <param name="end">The point of the outline that it leads to.</param>
    private void AddFringe(GroundPiece piece, Outline outline, int end)
    {
        var row = _style.Rim.Length - 3;
        var from = outline.Points[end - 1];
        var to = outline.Points[end];
        var first = piece.Add(CornerAt(from, _style.Rim, row, 0));
        var last = piece.Add(CornerAt(to, _style.Rim, row, 0));
        var hanging = AddHanging(0);
        var steps = Math.Max(1, (int)MathF.Round((to.Share - from.Share) * outline.Waves * PointsInWave));
        for (var step = 0; step < steps; step++)
        {
            if (step == steps / 2) piece.AddTriangle(first, last, hanging);
            var next = AddHanging((step + 1f) / steps);
            piece.AddTriangle(step < steps / 2 ? first : last, hanging, next);
            hanging = next;
        }

        int AddHanging(float share)
        {
            var point = new OutlinePoint(Vector2.Lerp(from.Place, to.Place, share), Vector2.Lerp(from.Out, to.Out, share).Normalized(),
                float.Lerp(from.Share, to.Share, share));
            return piece.Add(CornerAt(point, _style.Rim, row + 1, outline.WaveAt(point) * _style.Scallops));
        }
    }

    /// <summary>It has no waves, so every third point is enough, and from afar the first and the last row of each paint.</summary>
    private void AddWall(GroundPiece piece, Outline outline)
    {
        var wall = _style.Wall;
        var last = outline.Points.Length - 1;
        if (!_isFar) outline = outline with { Points = [.. outline.Points.Where((_, i) => i % 3 == 0 || i == last)] };

        // It reaches up behind the fringe, or one could look in between them from below.
        else if (_style.Scallops > 0) wall = [wall[0] with { Up = _style.Rim[^4].Up }, .. wall[1..]];

        var first = piece.Corners.Count;
        AddRows(piece, outline, wall, [.. Enumerable.Range(0, wall.Length).Where(i => !_isFar || IsEndOfPaint(wall, i))], 0);
        for (var i = first; i < piece.Corners.Count; i++)
            piece.Corners[i] = piece.Corners[i] with { Openness = OpennessAt(piece.Corners[i].Place.Y, wall[^1].Up) };
    }

    private static bool IsEndOfPaint(EdgeRow[] rows, int i) =>
        i == 0 || i == rows.Length - 1 || rows[i - 1].Paint != rows[i].Paint || rows[i + 1].Paint != rows[i].Paint;

    /// <summary>Walls are darker at their foot and below the rim.</summary>
    private static float OpennessAt(float height, float lowest) =>
        float.Lerp(0.62f, 1, Vectors.SmoothStep(0, 0.5f, height - lowest)) * float.Lerp(0.8f, 1, Vectors.SmoothStep(0, 0.35f, -height));

    /// <param name="shown">The places of those rows that are drawn.</param>
    private static void AddRows(GroundPiece piece, Outline outline, EdgeRow[] rows, int[] shown, float scallops)
    {
        var first = piece.Corners.Count;
        foreach (var point in outline.Points)
            foreach (var row in shown) piece.Add(CornerAt(point, rows, row, outline.WaveAt(point) * scallops));

        for (var i = first; i + shown.Length < piece.Corners.Count; i++)
        {
            if ((i - first + 1) % shown.Length == 0) continue;

            piece.AddTriangle(i, i + shown.Length, i + shown.Length + 1);
            piece.AddTriangle(i, i + shown.Length + 1, i + 1);
        }
    }

    private static PieceCorner CornerAt(OutlinePoint point, EdgeRow[] rows, int row, float wave)
    {
        var place = point.Place + point.Out * rows[row].Out;
        return new(new(place.X, rows[row].Up - wave * Hanging(row, rows.Length), place.Y), NormalOf(point, rows, row), rows[row].Paint, 1);
    }

    private static Vector3 NormalOf(OutlinePoint point, EdgeRow[] rows, int row)
    {
        var above = rows[Math.Max(0, row - 1)];
        var below = rows[Math.Min(rows.Length - 1, row + 1)];
        var normal = new Vector2(above.Up - below.Up, below.Out - above.Out).Normalized();
        return new(point.Out.X * normal.X, normal.Y, point.Out.Y * normal.X);
    }

    /// <summary>The two lowest rows hang, the one above follows a little.</summary>
    private static float Hanging(int row, int rows) => (rows - row) switch { 1 or 2 => 1, 3 => 0.4f, _ => 0 };
}
