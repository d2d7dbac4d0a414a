using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Finds a way on dry land round what stands between two places, where no ways were baked. It looks only so far, since it answers at once.
/// </summary>
public static class Detour
{
    private const float CellSize = 0.5f;
    private const float Clearance = 0.36f;
    private const float BodyRadius = 0.3f;
    private const float ChestHeight = 0.55f;
    private const float HighestStep = 0.45f;
    private const float Reach = 0.5f;
    private const float ReachOfSolid = 1.1f;
    private const int MostCells = 700;
    private const int Obstacles = 1 << Layers.Structure | 1 << Layers.Default | 1 << Layers.Wall | 1 << Layers.Cells;

    private static readonly (int X, int Z)[] s_ways = [(1, 0), (0, 1), (-1, 0), (0, -1), (1, 1), (-1, 1), (-1, -1), (1, -1)];
    private static readonly Dictionary<(int X, int Z), Place> s_places = Statics.Map<(int X, int Z), Place>();
    private static readonly PriorityQueue<(int X, int Z), float> s_open = new();
    private static readonly List<Collider> s_found = Statics.List<Collider>();

    /// <summary>The corners, the goal last. Null when there is no way, or a longer one than it looks for.</summary>
    public static Vector3[]? Find(Vector3 from, Vector3 to)
    {
        s_places.Clear();
        s_open.Clear();
        var reach = Look(to, to.Y) == null ? ReachOfSolid : Reach;
        s_places[default] = new Place(from, 0, default);
        s_open.Enqueue(default, 0);
        while (s_open.TryDequeue(out var cell, out _) && s_places.Count < MostCells)
        {
            if (Vectors.FlatDistance(s_places[cell].Feet!.Value, to) <= reach) return [.. Straighten(cell), to];

            Expand(cell, from, to);
        }

        return null;
    }

    private static void Expand((int X, int Z) cell, Vector3 from, Vector3 to)
    {
        var here = s_places[cell];
        foreach (var (x, z) in s_ways)
        {
            var next = (cell.X + x, cell.Z + z);
            var length = here.Length + CellSize * (x != 0 && z != 0 ? 1.414f : 1);
            if (s_places.TryGetValue(next, out var known) && (known.Feet == null || known.Length <= length)) continue;

            // Not diagonally past a corner.
            if (x != 0 && z != 0 && (IsClosed((cell.X + x, cell.Z)) || IsClosed((cell.X, cell.Z + z)))) continue;

            var feet = known.Feet ?? Look(from + new Vector3(next.Item1, 0, next.Item2) * CellSize, here.Feet!.Value.Y);
            s_places[next] = new Place(feet, length, cell);
            if (feet != null) s_open.Enqueue(next, length + Vectors.FlatDistance(feet.Value, to));
        }
    }

    private static bool IsClosed((int X, int Z) cell) => !s_places.TryGetValue(cell, out var place) || place.Feet == null;

    // Where one would stand there, coming from a height; null without room or floor.
    private static Vector3? Look(Vector3 place, float height)
    {
        if (!Footing.TryFind(place with { Y = height }, HighestStep, HighestStep, Footing.Mask, out var floor)) return null;

        Physics.OverlapSphere(floor + Vector3.UnitY * ChestHeight, Clearance, s_found, Obstacles);
        return s_found.TrueForAll(static collider => collider.IsTrigger) ? floor : null;
    }

    // Leaves out the cells between which one can walk straight.
    private static List<Vector3> Straighten((int X, int Z) last)
    {
        var cells = new List<(int X, int Z)>();
        for (var cell = last; cell != default; cell = s_places[cell].Before) cells.Add(cell);
        cells.Reverse();

        var corners = new List<Vector3>();
        (int X, int Z) corner = default;
        for (var i = 0; i < cells.Count; i++)
        {
            if (i + 1 < cells.Count && IsStraight(corner, cells[i + 1])) continue;

            corner = cells[i];
            corners.Add(s_places[corner].Feet!.Value);
        }

        return corners;
    }

    private static bool IsStraight((int X, int Z) from, (int X, int Z) to)
    {
        var start = s_places[from].Feet!.Value + Vector3.UnitY * ChestHeight;
        var way = s_places[to].Feet!.Value + Vector3.UnitY * ChestHeight - start;
        if (Physics.SweepSphere(start, BodyRadius, way.Normalized(), out _, way.Length(), Obstacles)) return false;

        var steps = 2 * Math.Max(Math.Abs(to.X - from.X), Math.Abs(to.Z - from.Z));
        for (var i = 1; i < steps; i++)
        {
            var share = i / (float)steps;
            var x = MathF.Round(Vectors.Lerp(from.X, to.X, share));
            var z = MathF.Round(Vectors.Lerp(from.Z, to.Z, share));
            if (IsClosed(((int)x, (int)z))) return false;
        }

        return true;
    }

    /// <param name="Feet">Null when nobody can stand there.</param>
    /// <param name="Length">Of the way from the start.</param>
    /// <param name="Before">The cell that one comes from.</param>
    private readonly record struct Place(Vector3? Feet, float Length, (int X, int Z) Before);
}
