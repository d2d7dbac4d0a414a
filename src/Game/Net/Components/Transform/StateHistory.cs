using System.Numerics;
using Corvane.Netcode.Transport;

namespace Corvane.Scene.Components;

/// <summary>
/// What was told about an object in the last second, in the order in which it was true. Filled and read on different threads.
/// </summary>
public sealed class StateHistory
{
    // Times are only estimated. Two that seem closer than this would tell of a wild speed.
    private const float ShortestGap = 0.03f;
    private const float UsualGap = 0.3f;

    private readonly Lock _lock = new();
    private SyncState[] _ring = new SyncState[8];
    private int _first, _count;

    public bool IsEmpty => _count == 0;

    /// <summary>Puts a state in its place by time. The length of the past that is kept counts back from the newest.</summary>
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

            // One state from before stays, so that the whole time lies between two.
            var start = At(_count - 1).Time - past;
            while (_count > 2 && At(1).Time <= start) DropFirst();
            return late;
        }
    }

    /// <summary>Forgets what was true after a time.</summary>
    public void Trim(HostTimestamp end)
    {
        lock (_lock)
            while (_count > 0 && At(_count - 1).Time > end) _count--;
    }

    /// <summary>The value at a time: between the two that were told around it, or beyond the last two.</summary>
    /// <param name="longestGap">Over a longer silence nothing is made up; the older value holds until the newer one was true.</param>
    /// <param name="longestGuess">So long a movement goes on without news; then it stops where it is.</param>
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
        quantity.Snap > 0 && quantity.Distance(from, to) > quantity.Snap * Math.Max(1, gap / UsualGap);

    /// <summary>The two neighbours in time that tell of a quantity: around the time, or the nearest to it.</summary>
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

    private void DropFirst()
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
