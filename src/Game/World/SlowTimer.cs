using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Comes due about twice a second, each at its own moments, so that a herd or a field does not think in one frame.</summary>
internal struct SlowTimer
{
    private float _seconds;

    public static SlowTimer Start() => new() { _seconds = Chance.Shared.Range(0f, 0.5f) };

    /// <summary>Once a frame; true when it is due.</summary>
    public bool Tick()
    {
        _seconds += Time.Delta;
        if (_seconds <= 0.5f) return false;

        _seconds = Chance.Shared.Range(-0.1f, 0.1f);
        return true;
    }
}
