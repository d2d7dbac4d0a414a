using System.Numerics;
using Corvane.Netcode.Transport;

namespace Corvane.Scene.Components;

/// <summary>The states of an object in the last second, ordered by their time. Written and read on different threads.</summary>
public sealed class StateHistory
{
    // Times are estimates: from two states that seem closer than this, the speed would be far too high.
    private const float ShortestGap = 0.03f;
    private const float DefaultGap = 0.3f;

    private readonly Lock _lock = new();
    private SyncState[] _ring = new SyncState[8];
    private int _first, _count;

    public bool IsEmpty => _count == 0;

    /// <summary>Inserts a state by its time. The span that is kept counts back from the newest.</summary>
    /// <returns>By how much it is older than the newest; zero or less when it is the newest.</returns>
    public HostTimespan Add(in SyncState state, HostTimespan past)
    {
        lock (_lock)
        {
            var late = _count == 0 ? HostTimespan.Zero : At(_count - 1).Time - state.Time;
            if (_count == _ring.Length) Grow();
            var place = _count++;
            for (; place > 0 && At(place - 1).Time > state.Time; place--) At(place) = At(place - 1);
            At(place) = state;

            // One older state stays, so that the whole span can be interpolated.
            var start = At(_count - 1).Time - past;
            while (_count > 2 && At(1).Time <= start) RemoveOldest();
            return late;
        }
    }

    /// <summary>Removes the states after a time.</summary>
    public void Trim(HostTimestamp end)
    {
        lock (_lock)
            while (_count > 0 && At(_count - 1).Time > end) _count--;
    }

    /// <summary>The value at a time, interpolated between its neighbours or extrapolated from the last two.</summary>
    /// <param name="longestGap">A longer gap is not interpolated: the older value holds until the time of the newer one.</param>
    /// <param name="longestGuess">The longest extrapolation, after which the value stays as it is.</param>
    public bool TryRead(SyncQuantity quantity, HostTimestamp time, float longestGap, float longestGuess, out Vector4 value)
    {
        value = default;
        lock (_lock)
        {
            if (!TryFindPair(quantity.Bit, time, out var before, out var after)) return false;

            var (from, to) = (At(before).Values[quantity.Index], At(after).Values[quantity.Index]);
            var gap = (float)(At(after).Time - At(before).Time).Seconds;
            var passed = Math.Clamp((float)(time - At(before).Time).Seconds, 0, gap + longestGuess);
            if (gap <= 0) value = to;
            else if (longestGap > 0 && gap > longestGap || IsJump(quantity, from, to, gap)) value = passed < gap ? from : to;
            else value = quantity.Blend(from, to, passed <= gap ? passed / gap : 1 + (passed - gap) / Math.Max(gap, ShortestGap));
            return true;
        }
    }

    /// <summary>Where states were lost in between, a longer step is still a movement.</summary>
    private static bool IsJump(SyncQuantity quantity, Vector4 from, Vector4 to, float gap) =>
        quantity.Snap > 0 && quantity.Distance(from, to) > quantity.Snap * Math.Max(1, gap / DefaultGap);

    /// <summary>The two neighbours in time that contain a quantity: around the time, or the nearest to it.</summary>
    private bool TryFindPair(SyncHeader bit, HostTimestamp time, out int before, out int after)
    {
        before = -1;
        after = -1;
        for (var i = _count - 1; i >= 0; i--)
        {
            if ((At(i).Header & bit) == 0) continue;

            after = before < 0 ? i : before;
            before = i;
            if (before != after && At(before).Time <= time) break;
        }

        return before >= 0;
    }

    private ref SyncState At(int index) => ref _ring[(_first + index) & (_ring.Length - 1)];

    private void RemoveOldest()
    {
        _first = (_first + 1) & (_ring.Length - 1);
        _count--;
    }

    private void Grow()
    {
        var larger = new SyncState[_ring.Length * 2];
        for (var i = 0; i < _count; i++) larger[i] = At(i);
        _ring = larger;
        _first = 0;
    }
}
