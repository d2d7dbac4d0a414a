using System.Runtime.CompilerServices;

namespace KorvelEngine.Editor;

/// <summary>
/// A picture of numbers that can be softened, and turned into distances. It is worked on line by line and in place, on all processors:
/// the shore of the island has over a million texels, and the player waits for it.
/// </summary>
/// <param name="room">An array that is large enough and that nobody needs any more; its values stay until they are written.</param>
internal sealed class DistanceMap(int width, int depth, float[]? room = null)
{
    private const float Far = 3000;

    // One line for each x.
    private readonly float[] _values = room ?? new float[width * depth];

    public int Width => width;
    public int Depth => depth;

    public Span<float> Line(int i) => _values.AsSpan(i * depth, depth);

    public float Sample(float x, float z)
    {
        x = Math.Clamp(x, 0, width - 1.001f);
        z = Math.Clamp(z, 0, depth - 1.001f);
        var (i, j) = ((int)x, (int)z);
        var (a, b) = (x - i, z - j);
        var at = i * depth + j;
        return float.Lerp(float.Lerp(_values[at], _values[at + 1], b), float.Lerp(_values[at + depth], _values[at + depth + 1], b), a);
    }

    /// <summary>
    /// Replaces each value by how many texels it is from where the picture changes from below to above a half; positive above.
    /// </summary>
    public void Measure()
    {
        MeasureAcrossLines();
        Parallel.For(0, width, () => new Envelope(depth), (i, _, envelope) => envelope.Apply(Line(i)), _ => { });
    }

    /// <summary>Averages each texel with those around it.</summary>
    public void Soften(int reach, int times)
    {
        for (; times > 0; times--)
        {
            Parallel.For(0, width, i => SoftenLine(Line(i), reach));
            SoftenAcrossLines(reach);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void SoftenLine(Span<float> line, int reach)
    {
        Span<float> old = stackalloc float[line.Length];
        line.CopyTo(old);
        var sum = old[0] * reach;
        var share = 1f / (2 * reach + 1);
        var last = line.Length - 1;
        for (var i = 0; i <= reach; i++) sum += old[Math.Min(i, last)];
        for (var i = 0; i <= last; i++)
        {
            line[i] = sum * share;
            sum += old[Math.Min(i + reach + 1, last)] - old[Math.Max(i - reach, 0)];
        }
    }

    /// <summary>Keeps the lines that were overwritten for as long as they count.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void SoftenAcrossLines(int reach)
    {
        var sums = new float[depth];
        var kept = new float[(reach + 1) * depth];
        var share = 1f / (2 * reach + 1);
        for (var i = -reach; i <= reach; i++)
        {
            var line = Line(Math.Clamp(i, 0, width - 1));
            for (var j = 0; j < depth; j++) sums[j] += line[j];
        }
        for (var i = 0; i < width; i++)
        {
            var line = Line(i);
            line.CopyTo(Kept(i));
            var coming = i == width - 1 ? Kept(i) : Line(Math.Min(i + reach + 1, width - 1));
            var going = Kept(Math.Max(i - reach, 0));
            for (var j = 0; j < line.Length; j++)
            {
                line[j] = sums[j] * share;
                sums[j] = sums[j] + coming[j] - going[j];
            }
        }

        Span<float> Kept(int i) => kept.AsSpan(i % (reach + 1) * depth, depth);
    }

    /// <summary>Measures for each texel how many lines away the nearest one of the other side is; negative below a half.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void MeasureAcrossLines()
    {
        var values = _values.AsSpan(0, width * depth);
        foreach (ref var value in values) value = value > 0.5f ? Far : -Far;
        for (var at = depth; at < values.Length; at++) values[at] = Nearer(values[at], values[at - depth]);
        for (var at = values.Length - depth - 1; at >= 0; at--) values[at] = Nearer(values[at], values[at + depth]);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Nearer(float own, float beside) => own > 0
        ? beside < 0 ? 1 : beside + 1 < own ? beside + 1 : own
        : beside > 0 ? -1 : beside - 1 > own ? beside - 1 : own;

    /// <summary>Finishes a line: the true distance is the lowest of the parabolas that stand on the squares of those across.</summary>
    private sealed class Envelope(int count)
    {
        private readonly float[] _across = new float[count], _squares = new float[count], _borders = new float[count + 1];
        private readonly int[] _feet = new int[count];

        public Envelope Apply(Span<float> line)
        {
            line.CopyTo(_across);
            Apply(line, side: 1);
            Apply(line, side: -1);
            return this;
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private void Apply(Span<float> line, float side)
        {
            for (var i = 0; i < count; i++) _squares[i] = _across[i] * side > 0 ? _across[i] * _across[i] : 0;
            FindParabolas();
            for (int i = 0, k = 0; i < count; i++)
            {
                while (_borders[k + 1] < i) k++;
                if (_across[i] * side > 0)
                    line[i] = side * (MathF.Sqrt((i - _feet[k]) * (float)(i - _feet[k]) + _squares[_feet[k]]) - 0.5f);
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private void FindParabolas()
        {
            var last = 0;
            _feet[0] = 0;
            _borders[0] = float.NegativeInfinity;
            _borders[1] = float.PositiveInfinity;
            for (var i = 1; i < count; i++)
            {
                var border = Crossing(i, _feet[last]);
                while (last > 0 && border <= _borders[last]) border = Crossing(i, _feet[--last]);
                if (border > _borders[last]) last++;
                _feet[last] = i;
                _borders[last] = last == 0 ? float.NegativeInfinity : border;
                _borders[last + 1] = float.PositiveInfinity;
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        private float Crossing(int a, int b) => (_squares[a] + a * (float)a - _squares[b] - b * (float)b) / (2f * (a - b));
    }
}
