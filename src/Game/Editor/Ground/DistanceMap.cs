/*
 * Turns a grid of floats into signed distances, and can blur such a grid in place. Measure asks
 * SquaresTo for the squared distance to either side of the line; that runs Envelope along one axis
 * and then along the other, which together give the distance in the plane. Values holds zeros
 * until Measure has run, and Sample reads between its texels. Texel (i, j) lies at i * depth + j
 * throughout.
 */
namespace KorvelEngine.Editor;

/// <summary>How far each texel is from the line where a picture changes from below to above a half; positive above.</summary>
internal sealed class DistanceMap(int width, int depth)
{
    /// <summary>
    /// Stands for "none found". It is finite because Crossing subtracts two such values, and
    /// infinity less infinity would be no number.
    /// </summary>
    private const float Far = 1e7f;

    public int Width => width;
    public int Depth => depth;

    /// <summary>In texels.</summary>
    public float[] Values { get; } = new float[width * depth];

    public float Sample(float x, float z)
    {
        // Stops short of the last texel so that i + 1 stays inside: a width of 100 gives at most
        // 98.999, hence i = 98. Each side needs at least two texels, or Clamp throws.
        x = Math.Clamp(x, 0, width - 1.001f);
        z = Math.Clamp(z, 0, depth - 1.001f);
        var (i, j) = ((int)x, (int)z);
        var (a, b) = (x - i, z - j);
        var at = i * depth + j;
        return float.Lerp(float.Lerp(Values[at], Values[at + 1], b), float.Lerp(Values[at + depth], Values[at + depth + 1], b), a);
    }

    public void Measure(float[] picture)
    {
        var toAbove = SquaresTo(picture, isAbove: true);
        var toBelow = SquaresTo(picture, isAbove: false);
        // The line runs midway between texels, hence the half: two neighbours on either side of it
        // have a squared distance of 1 and get 0.5 and -0.5.
        for (var i = 0; i < Values.Length; i++)
            Values[i] = picture[i] > 0.5f ? MathF.Sqrt(toBelow[i]) - 0.5f : 0.5f - MathF.Sqrt(toAbove[i]);
    }

    /// <summary>Averages each texel with those around it.</summary>
    public void Soften(float[] picture, int reach, int times)
    {
        var line = new float[Math.Max(width, depth)];
        for (; times > 0; times--)
        {
            for (var i = 0; i < width; i++) SoftenLine(picture, i * depth, 1, depth, reach, line);
            for (var j = 0; j < depth; j++) SoftenLine(picture, j, depth, width, reach, line);
        }
    }

    private static void SoftenLine(float[] picture, int start, int step, int count, int reach, float[] line)
    {
        for (var i = 0; i < count; i++) line[i] = picture[start + i * step];
        var sum = line[0] * reach;
        for (var i = 0; i <= reach; i++) sum += line[Math.Min(i, count - 1)];
        for (var i = 0; i < count; i++)
        {
            picture[start + i * step] = sum / (2 * reach + 1);
            sum += line[Math.Min(i + reach + 1, count - 1)] - line[Math.Max(i - reach, 0)];
        }
    }

    /// <summary>The squared distance of each texel to the nearest one on a side of the line.</summary>
    private float[] SquaresTo(float[] picture, bool isAbove)
    {
        var squares = new float[picture.Length];
        for (var i = 0; i < squares.Length; i++) squares[i] = picture[i] > 0.5f == isAbove ? 0 : Far;

        var envelope = new Envelope(Math.Max(width, depth));
        for (var i = 0; i < width; i++) envelope.Apply(squares, i * depth, 1, depth);
        for (var j = 0; j < depth; j++) envelope.Apply(squares, j, depth, width);
        return squares;
    }

    /// <summary>Replaces a line of squares by the lowest of the parabolas that stand on them.</summary>
    private sealed class Envelope(int longest)
    {
        /// <summary>
        /// The parabola on _feet[k] is the lowest from _borders[k] to _borders[k + 1], so there is
        /// one border more than there are feet.
        /// </summary>
        private readonly float[] _line = new float[longest], _borders = new float[longest + 1];
        private readonly int[] _feet = new int[longest];

        public void Apply(float[] squares, int start, int step, int count)
        {
            for (var i = 0; i < count; i++) _line[i] = squares[start + i * step];
            FindParabolas(count);
            for (int i = 0, k = 0; i < count; i++)
            {
                while (_borders[k + 1] < i) k++;
                squares[start + i * step] = (i - _feet[k]) * (float)(i - _feet[k]) + _line[_feet[k]];
            }
        }

        private void FindParabolas(int count)
        {
            var last = 0;
            (_feet[0], _borders[0], _borders[1]) = (0, float.NegativeInfinity, float.PositiveInfinity);
            for (var i = 1; i < count; i++)
            {
                // A new parabola that undercuts the last one before that one's own stretch begins
                // hides it entirely, so the last is dropped and the crossing is taken with the one
                // before.
                var border = Crossing(i, _feet[last]);
                while (last > 0 && border <= _borders[last]) border = Crossing(i, _feet[--last]);
                if (border > _borders[last]) last++;
                (_feet[last], _borders[last], _borders[last + 1]) = (i, last == 0 ? float.NegativeInfinity : border, float.PositiveInfinity);
            }
        }

        private float Crossing(int a, int b) => (_line[a] + a * (float)a - _line[b] - b * (float)b) / (2f * (a - b));
    }
}
