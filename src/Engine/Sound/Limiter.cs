namespace Quorrin.Engine;

/// <summary>
/// Keeps the sum of all sounds below full scale. It hears everything a moment before the player does, so the volume has already gone down
/// softly when a loud sound comes, and nothing is clipped.
/// </summary>
internal sealed class Limiter(int rate)
{
    // Between two samples the wave may rise a little higher.
    private const float Ceiling = 0.84f;

    private const float AheadSeconds = 0.005f;
    private const float ReleaseSeconds = 0.25f;

    private readonly float[] _ahead = new float[2 * AheadOf(rate)];
    private readonly float[] _gains = [.. Enumerable.Repeat(1f, AheadOf(rate))];
    private readonly float _release = 1 / (ReleaseSeconds * rate);
    private double _sumOfGains = AheadOf(rate);
    private float _lowest = 1;
    private int _held;
    private int _at;

    /// <param name="samples">Left and right in turn.</param>
    public void Apply(Span<float> samples)
    {
        for (var i = 0; i < samples.Length; i += 2)
        {
            // The mean of the lowest gains reaches each of them just when its sample comes out.
            var gain = NeededGain(MathF.Max(MathF.Abs(samples[i]), MathF.Abs(samples[i + 1])));
            _sumOfGains += gain - _gains[_at];
            _gains[_at] = gain;
            var mean = (float)(_sumOfGains / _gains.Length);

            var (left, right) = (_ahead[2 * _at], _ahead[2 * _at + 1]);
            _ahead[2 * _at] = samples[i];
            _ahead[2 * _at + 1] = samples[i + 1];
            samples[i] = left * mean;
            samples[i + 1] = right * mean;
            _at = _at + 1 == _gains.Length ? 0 : _at + 1;
        }
    }

    private static int AheadOf(int rate) => (int)(AheadSeconds * rate);

    private float NeededGain(float peak)
    {
        var needed = peak > Ceiling ? Ceiling / peak : 1;
        if (needed <= _lowest)
        {
            _lowest = needed;
            _held = 2 * _gains.Length;
        }
        else if (_held > 0)
        {
            _held--;
        }
        else
        {
            _lowest = MathF.Min(needed, _lowest + (1 - _lowest) * _release);
        }

        return _lowest;
    }
}
