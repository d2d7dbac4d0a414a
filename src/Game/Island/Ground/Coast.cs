using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// Where wide water meets the land: a soft line along the cells, with a beach that slopes into it. Streams and ponds have banks instead and
/// count as land here.
/// </summary>
public sealed class Coast
{
    /// <summary>Where the sea and streams stand.</summary>
    public const float SeaLevel = -0.42f;

    /// <summary>Of streams, and of ponds on every level: enough to swim.</summary>
    public const float StreamDepth = 0.55f;

    /// <summary>The map goes on so far into the sea.</summary>
    public const int Margin = 14;

    private const int TexelsInMetre = 4;
    private const int SoftReach = 3;

    // Under its banks the bed of a stream goes on so far.
    private const float BankWidth = 1.2f;

    /// <summary>Water that is nowhere narrower than this is sea.</summary>
    private const int WideWater = 5;

    /// <summary>Water of a mouth that is this near to sand belongs to the sea, or the sand would end in steps of a cell.</summary>
    private const int SandReach = 2;

    /// <summary>The shore is measured so far up a stream, or its line would cross the mouth.</summary>
    private const int MouthLength = 4;

    /// <summary>Up to so many cells of narrow water at the sea are a bay; more are the mouth of a stream.</summary>
    private const int LargestBay = 12;

    private readonly GroundMap _map;
    private readonly bool[] _isSea;
    private readonly bool[] _isMouth;
    private readonly DistanceMap _inland;

    /// <param name="before">Of the same map at an earlier moment. As long as the sea is the same, nothing is measured again.</param>
    public Coast(GroundMap map, Coast? before = null)
    {
        _map = map;
        _isSea = FindSea();
        JoinBays();
        JoinSandyMouths();
        _isMouth = Spread(IsSeaOnMap, all: false, MouthLength);
        for (var i = 0; i < _isMouth.Length; i++) _isMouth[i] &= IsStream(i / map.Columns, i % map.Columns);
        if (before != null && HasSeaOf(before))
        {
            _inland = before._inland;
            return;
        }

        _inland = new DistanceMap((map.Rows + 2 * Margin) * TexelsInMetre, (map.Columns + 2 * Margin) * TexelsInMetre);
        Measure();
    }

    public bool HasSeaOf(Coast other) =>
        _isSea.AsSpan().SequenceEqual(other._isSea) && _isMouth.AsSpan().SequenceEqual(other._isMouth);

    public bool IsSea(int row, int column) =>
        row < 0 || column < 0 || row >= _map.Rows || column >= _map.Columns || _isSea[row * _map.Columns + column];

    public bool IsStream(int row, int column) => IsLowWater(row, column) && !IsSea(row, column);

    /// <summary>One of the four cells around the nearest crossing is a stream.</summary>
    public bool IsBesideStream(float x, float z)
    {
        var (row, column) = ((int)MathF.Floor(x), (int)MathF.Floor(z));
        return IsStream(row, column) || IsStream(row + 1, column) || IsStream(row, column + 1) || IsStream(row + 1, column + 1);
    }

    /// <summary>The height of sand, sea bed and stream beds, for those who draw them and for those who walk on them.</summary>
    public float GetSandHeight(float x, float z)
    {
        var sand = GetSandHeight(GetInland(x, z));
        return float.Lerp(sand, MathF.Min(sand, SeaLevel - StreamDepth), GetStreamBed(x, z));
    }

    /// <summary>1 in the bed of a stream, 0 far away from it. Towards a beach it ends at the border of the stream's cells.</summary>
    public float GetStreamBed(float x, float z)
    {
        var distance = GetDistanceToStream(x, z);
        return distance < BankWidth
            ? (1 - Vectors.SmoothStep(0, BankWidth, distance)) * (1 - Vectors.SmoothStep(0.05f, 0.55f, GetBeachShare(x, z)))
            : 0;
    }

    /// <summary>Metres from the waterline of the sea, negative in the sea.</summary>
    public float GetInland(float x, float z) =>
        _inland.Sample((x + Margin + 0.5f) * TexelsInMetre - 0.5f, (z + Margin + 0.5f) * TexelsInMetre - 0.5f) / TexelsInMetre;

    /// <summary>Far from streams: a soft beach, then down by one metre in four.</summary>
    private static float GetSandHeight(float inland) => SeaLevel - 0.075f + 0.30f * Vectors.SmoothStep(-0.4f, 2.2f, inland)
        + (inland > 0 ? 0.01f * MathF.Min(inland, 3) : MathF.Max(-1.9f, inland * 0.26f));

    private float GetDistanceToStream(float x, float z)
    {
        var nearest = float.PositiveInfinity;
        var (row, column) = (GroundMap.CellOf(x), GroundMap.CellOf(z));
        for (var i = row - 2; i <= row + 2; i++)
        {
            for (var j = column - 2; j <= column + 2; j++)
            {
                if (!IsStream(i, j)) continue;

                var way = new Vector2(MathF.Max(MathF.Abs(x - i) - 0.5f, 0), MathF.Max(MathF.Abs(z - j) - 0.5f, 0));
                nearest = MathF.Min(nearest, way.Length());
            }
        }
        return nearest;
    }

    /// <summary>Of a little more than the square metre around a place, so that steps of one cell become a soft line.</summary>
    private float GetBeachShare(float x, float z)
    {
        const float aside = 0.15f;
        return (Share(x - aside, z - aside) + Share(x - aside, z + aside) + Share(x + aside, z - aside) + Share(x + aside, z + aside)) / 4;

        float Share(float x, float z)
        {
            var (row, column) = ((int)MathF.Floor(x), (int)MathF.Floor(z));
            return float.Lerp(
                float.Lerp(IsBeach(row, column), IsBeach(row + 1, column), x - row),
                float.Lerp(IsBeach(row, column + 1), IsBeach(row + 1, column + 1), x - row), z - column);
        }

        float IsBeach(int i, int j) => _map[i, j].IsBeach ? 1 : 0;
    }

    private bool[] FindSea()
    {
        var isMiddle = Spread(IsLowWater, all: true);
        var isSea = Spread((row, column) => IsOutside(row, column) || isMiddle[row * _map.Columns + column], all: false);

        // The sea outside of the map does not reach over land at its edge.
        for (var row = 0; row < _map.Rows; row++)
            for (var column = 0; column < _map.Columns; column++) isSea[row * _map.Columns + column] &= IsLowWater(row, column);
        return isSea;
    }

    private bool IsLowWater(int row, int column) => _map[row, column] is { IsWater: true, Height: 0 };

    private void JoinBays()
    {
        var isKnown = new bool[_isSea.Length];
        var narrow = new List<(int Row, int Column)>();
        for (var row = 0; row < _map.Rows; row++)
        {
            for (var column = 0; column < _map.Columns; column++)
            {
                narrow.Clear();
                var touchesSea = false;
                Reach(row, column);
                for (var i = 0; i < narrow.Count; i++)
                {
                    var (x, z) = narrow[i];
                    Reach(x - 1, z);
                    Reach(x + 1, z);
                    Reach(x, z - 1);
                    Reach(x, z + 1);
                }
                if (!touchesSea || narrow.Count > LargestBay) continue;

                foreach (var (x, z) in narrow) _isSea[x * _map.Columns + z] = true;

                void Reach(int x, int z)
                {
                    if (IsSea(x, z))
                    {
                        touchesSea = true;
                        return;
                    }
                    if (!IsStream(x, z) || isKnown[x * _map.Columns + z]) return;

                    isKnown[x * _map.Columns + z] = true;
                    narrow.Add((x, z));
                }
            }
        }
    }

    private void JoinSandyMouths()
    {
        var isNearSand = Spread((row, column) => _map[row, column].IsBeach, all: false, SandReach);
        var found = new Queue<int>();
        for (var i = 0; i < _isSea.Length; i++)
            if (_isSea[i]) Reach(i);
        while (found.TryDequeue(out var next)) Reach(next);

        void Reach(int cell)
        {
            var (row, column) = (cell / _map.Columns, cell % _map.Columns);
            Join(row - 1, column);
            Join(row + 1, column);
            Join(row, column - 1);
            Join(row, column + 1);
        }

        void Join(int row, int column)
        {
            var cell = row * _map.Columns + column;
            if (!IsStream(row, column) || !isNearSand[cell]) return;

            _isSea[cell] = true;
            found.Enqueue(cell);
        }
    }

    private bool IsOutside(int row, int column) => row < 0 || column < 0 || row >= _map.Rows || column >= _map.Columns;

    /// <summary>For each cell, whether something holds for all of the square around it, or for any part of that.</summary>
    private bool[] Spread(Func<int, int, bool> holds, bool all, int reach = WideWater / 2)
    {
        var result = new bool[_map.Rows * _map.Columns];
        for (var row = 0; row < _map.Rows; row++)
        {
            for (var column = 0; column < _map.Columns; column++)
            {
                var found = all;
                for (var i = -reach; i <= reach && found == all; i++)
                    for (var j = -reach; j <= reach && found == all; j++) found = holds(row + i, column + j);
                result[row * _map.Columns + column] = found;
            }
        }
        return result;
    }

    private bool IsSeaOnMap(int row, int column) => !IsOutside(row, column) && IsSea(row, column);
    private bool IsWide(int row, int column) => IsSea(row, column) || _isMouth[row * _map.Columns + column];

    private void Measure()
    {
        for (var i = 0; i < _inland.Width; i++)
        {
            var line = _inland.Line(i);
            for (var j = 0; j < line.Length; j += TexelsInMetre)
                line.Slice(j, TexelsInMetre).Fill(IsWide(i / TexelsInMetre - Margin, j / TexelsInMetre - Margin) ? 0 : 1);
        }
        _inland.Soften(SoftReach, times: 3);
        _inland.Measure();
        _inland.Soften(1, times: 2);
    }
}
