using System.Numerics;
using Corvane.Netcode.Transport;
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Region;

/// <summary>
/// Follows an avatar, no faster than players run, and past the hidden diamonds. Whoever says that they are somewhere else has to wait until
/// they can have walked there.
/// </summary>
internal sealed class Footsteps(Vector3 start, IReadOnlyList<DiamondPlace> diamonds, HostTimestamp startTime)
{
    private const float Reach = 8;   // metres
    private const float FastestMetresPerSecond = 10;

    private readonly bool[] _isNear = new bool[diamonds.Count];
    private Vector3 _place = start;
    private HostTimestamp _time = startTime;

    /// <summary>Where the avatar has last arrived. Null before its first step.</summary>
    public Vector3? Arrival { get; private set; }

    /// <summary>Adds the ids of the diamonds that have come within reach since the last call.</summary>
    public void Follow(Vector3 avatar, HostTimestamp now, List<string> reached)
    {
        var way = avatar - _place;
        var farthest = FastestMetresPerSecond * (float)(now - _time).Seconds;
        var hasArrived = way.Length() <= farthest;
        _place = hasArrived ? avatar : _place + Vector3.Normalize(way) * farthest;
        _time = now;
        if (hasArrived) Arrival = avatar;

        for (var i = 0; i < diamonds.Count; i++)
        {
            var isNear = Vector3.Distance(_place, new(diamonds[i].x, diamonds[i].y, diamonds[i].z)) <= Reach;
            if (isNear && !_isNear[i]) reached.Add(diamonds[i].id);
            _isNear[i] = isNear;
        }
    }
}
