using Quorrin.Engine;

namespace Corvane.Scene.Components;

/// <summary>The interpolation delay of an object. It grows with the latency, or every position would be extrapolated.</summary>
internal sealed class InterpolationDelay
{
    private const float Reserve = 0.08f;      // seconds in which a lost state is followed by two more
    private const float Longest = 0.5f;
    private const float MaxSpeedChange = 0.1f; // nobody sees a walk that is a tenth faster or slower

    private volatile float _latency;
    private float _extra;

    /// <summary>Adds the latency of a received state to the average. On any thread.</summary>
    public void AddLatency(float seconds) => _latency += (Math.Clamp(seconds, 0, Longest) - _latency) * 0.1f;

    /// <summary>Call it once a frame. Returns the delay in seconds, which is never below the usual one.</summary>
    public float Update(float usual)
    {
        var step = MaxSpeedChange * Time.Delta;
        _extra += Math.Clamp(Math.Max(_latency + Reserve - usual, 0) - _extra, -step, step);
        return usual + _extra;
    }
}
