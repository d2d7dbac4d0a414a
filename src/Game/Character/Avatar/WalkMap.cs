using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Where on the island one can walk, cell by cell. It is read from the grid and from what stands on it, since no ray finds the colliders of
/// sleeping chunks.
/// </summary>
internal sealed class WalkMap
{
    /// <summary>The neighbours of a cell. Two numbers that differ by 2 are opposite sides.</summary>
    public static readonly (int X, int Z)[] Sides = [(-1, 0), (0, 1), (1, 0), (0, -1)];

    private const int Solids = 1 << Layers.Default | 1 << Layers.Structure | 1 << Layers.Wall;
    private const float Elbow = 0.3f;
    private const int ThingsAStep = 10;
    private const int Flat = -1;
    private const int NoWay = -1;

    private static readonly List<Collider> s_colliders = Statics.SceneList<Collider>();

    private readonly List<MapObjectControl> _things = [];
    private readonly List<int> _around = [];
    private Cell[] _cells = [];
    private MakeGrid _grid = null!;
    private int _rows, _columns, _rowsRead;

    private enum Kind { Land, Water, Blocked }

    public int Count => _cells.Length;

    /// <summary>What ends so low above the ground is in nobody's way.</summary>
    public float HighestStep { get; init; } = AvatarSize.Knee;

    /// <summary>What players have crafted is in the way, too.</summary>
    public bool HasBuiltThings { get; init; } = true;

    /// <summary>Begins to read the island as it is now; <see cref="Continue"/> does the work.</summary>
    public void Begin(MakeGrid grid)
    {
        _grid = grid;
        _rows = grid.rows;
        _columns = grid.columns;
        if (_cells.Length != _rows * _columns) _cells = new Cell[_rows * _columns];
        _rowsRead = 0;
        _things.Clear();
        _things.AddRange(grid.Placed.Standing);
    }

    /// <summary>Reads some cells or things. True when all have been read.</summary>
    public bool Continue()
    {
        if (_rowsRead < _rows)
        {
            ReadRow(_rowsRead++);
            return false;
        }

        for (var count = 0; count < ThingsAStep && _things.Count > 0; count++)
        {
            var thing = _things[^1];
            _things.RemoveAt(_things.Count - 1);
            if (thing != null) Lay(thing);
        }

        if (_things.Count > 0) return false;

        foreach (var built in Construction.GetAll())
            if (HasBuiltThings && built.IsBuilt()) Block(built.Object, Solids);
        return true;
    }

    /// <summary>The cell at a place, or the nearest one.</summary>
    public int CellAt(Vector3 place) =>
        Math.Clamp(GroundMap.CellOf(place.X), 0, _rows - 1) * _columns + Math.Clamp(GroundMap.CellOf(place.Z), 0, _columns - 1);

    /// <summary>The middle of a cell.</summary>
    public Vector3 PlaceOf(int cell) => new(cell / _columns, _cells[cell].Level * CubeInfoHolder.LevelHeight, cell % _columns);

    public void Close(int cell) => _cells[cell] = _cells[cell] with { Kind = Kind.Blocked };

    public bool IsBlocked(int cell) => _cells[cell].Kind == Kind.Blocked;
    public bool IsWater(int cell) => _cells[cell].Kind == Kind.Water;
    public bool IsStairs(int cell) => _cells[cell].Climbs != Flat;

    /// <summary>The neighbour on that side, or -1 where nobody can walk or swim there.</summary>
    public int Step(int cell, int side)
    {
        var (x, z) = Sides[side];
        var column = cell % _columns + z;
        var next = cell + x * _columns + z;
        if ((uint)column >= (uint)_columns || (uint)next >= (uint)_cells.Length || _cells[next].Kind == Kind.Blocked) return -1;

        var from = _cells[cell];
        var to = _cells[next];
        var isJoined = from.Climbs != Flat && to.Climbs != Flat
            ? from.Climbs == to.Climbs
            : LevelOf(from, side) == LevelOf(to, side ^ 2);
        return isJoined ? next : -1;
    }

    /// <summary>One can go from cell to cell in a straight line, without stairs and always either in water or on land.</summary>
    public bool IsOpen(Vector3 from, Vector3 to, int like)
    {
        const float spacing = 0.5f, halfWidth = 0.35f;
        var way = (to - from).Flat();
        var steps = (int)MathF.Ceiling(way.Length() / spacing);
        var side = new Vector3(way.Z, 0, -way.X).Normalized() * halfWidth;
        for (var step = 1; step <= steps; step++)
        {
            var point = from + way * step / steps;
            if (_cells[CellAt(point + side)] != _cells[like] || _cells[CellAt(point - side)] != _cells[like]) return false;
        }

        return true;
    }

    /// <summary>The cells whose middles lie between two corners. The list is used again.</summary>
    public List<int> FindAround(Vector3 min, Vector3 max)
    {
        _around.Clear();
        for (var row = Math.Max((int)MathF.Ceiling(min.X), 0); row <= Math.Min(max.X, _rows - 1); row++)
            for (var column = Math.Max((int)MathF.Ceiling(min.Z), 0); column <= Math.Min(max.Z, _columns - 1); column++)
                _around.Add(row * _columns + column);
        return _around;
    }

    private void ReadRow(int row)
    {
        for (var column = 0; column < _columns; column++)
        {
            var cell = _grid.cubeArray[row, column];
            _cells[row * _columns + column] = new Cell(cell.state == State.Water ? Kind.Water : Kind.Land, cell.height, Flat);
        }
    }

    private void Lay(MapObjectControl placed)
    {
        if (placed is BridgeInclineCollisionControl)
        {
            LayCrossing(placed);
            Block(placed.look, 1 << Layers.Wall);
        }
        else if (placed.entry is not { solid: Solid.None, template: "" })
        {
            Block(placed.look, Solids);
        }
    }

    // Bridges, jetties and stairs.
    private void LayCrossing(MapObjectControl crossing)
    {
        var solid = crossing.entry!.solid;
        if (solid is not (Solid.Arch or Solid.Deck or Solid.Slope)) return;

        var half = crossing.Size / 2;
        var reach = new Vector3(half.Length());
        var upward = crossing.Transform.ToWorldDirection(-Vector3.UnitZ);
        var climbs = solid == Solid.Slope ? Array.FindIndex(Sides, side => side.X * upward.X + side.Z * upward.Z > 0.7f) : Flat;
        foreach (var cell in FindAround(crossing.Position - reach, crossing.Position + reach))
        {
            var off = Vector3.Abs(crossing.Transform.ToLocalPoint(PlaceOf(cell)));
            if (off.X < half.X && off.Z < half.Y) _cells[cell] = new Cell(Kind.Land, _cells[cell].Level, climbs);
        }
    }

    private void Block(SceneObject thing, int layers)
    {
        thing.GetAllBelow(s_colliders);
        foreach (var collider in s_colliders)
            if (!collider.IsTrigger && collider.Enabled && Layers.Contains(layers, collider.Object.Layer)) Block(collider);
        s_colliders.Clear();
    }

    private void Block(Collider solid)
    {
        var bounds = solid.Bounds;
        foreach (var cell in FindAround(bounds.Min - new Vector3(Elbow), bounds.Max + new Vector3(Elbow)))
        {
            var place = PlaceOf(cell);
            var isInWay = bounds.Min.Y < place.Y + AvatarSize.Forehead && bounds.Max.Y > place.Y + HighestStep;
            if (isInWay && (solid is not BoxCollider box || IsAt(box, place))) Close(cell);
        }
    }

    private static int LevelOf(in Cell cell, int side) => cell.Climbs == Flat || side == (cell.Climbs ^ 2) ? cell.Level
        : side == cell.Climbs ? cell.Level + 1
        : NoWay;

    // A house may stand at an angle.
    private static bool IsAt(BoxCollider box, Vector3 place)
    {
        var off = Vector3.Abs(box.Transform.ToLocalPoint(place) - box.Center) - box.Size / 2;
        return off.X < Elbow && off.Z < Elbow;
    }

    /// <param name="Climbs">The side to which its stairs lead up.</param>
    private readonly record struct Cell(Kind Kind, int Level, int Climbs);
}
