using System.Numerics;
using Corvane.Netcode.Transport;

namespace Corvane.Scene.Components;

/// <summary>Bounds how far something moves in a time. Distance that is not used is saved up, for bursts and for late messages.</summary>
/// <param name="speed">In metres a second.</param>
/// <param name="savedSeconds">The distance of so many seconds can be saved up.</param>
public class SpeedLimit(Func<float> speed, float savedSeconds)
{
    private HostTimestamp? _lastStep;
    private float _metresLeft;

    /// <summary>The wanted place, or the farthest that is allowed on the way to it.</summary>
    public Vector3 Step(Vector3 from, Vector3 wanted, HostTimestamp now)
    {
        var seconds = _lastStep is { } last ? (float)(now - last).Seconds : savedSeconds;
        _lastStep = now;
        _metresLeft = Math.Min(_metresLeft + speed() * seconds, speed() * savedSeconds);

        if (!float.IsFinite(Vector3.Distance(from, wanted))) return from;

        var next = FindNextPoint(from, wanted);
        var distance = Vector3.Distance(from, next);
        var step = Math.Min(distance, _metresLeft);
        _metresLeft -= step;
        return step == distance ? next : from + (next - from) * (step / distance);
    }

    /// <summary>The next point on the way to a place.</summary>
    protected virtual Vector3 FindNextPoint(Vector3 from, Vector3 wanted) => wanted;
}
