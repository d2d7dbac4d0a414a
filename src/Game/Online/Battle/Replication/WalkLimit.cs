using System.Numerics;
using Combat;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// Lets the server's copy of a player go no faster than they can run, along the ground, and around what stands in the way, even when their
/// game claims to have gone through it.
/// </summary>
public sealed class WalkLimit(Func<float> speed, float savedSeconds) : SpeedLimit(speed, savedSeconds)
{
    private const double SecondsBetweenSearches = 0.25;
    private const float CornerDistance = 0.05f;

    // The arena is flat. Steps and slopes of its ground are lower than this.
    private const float HighestStep = 0.3f;

    // Who leans on an obstacle stands a little nearer to it than paths lead.
    private const float Leaning = 0.5f;

    private readonly List<Vector3> _corners = [];
    private double _nextSearch;
    private int _next;
    private float? _ground;

    /// <summary>It stays where it is while the wanted place lies in an obstacle.</summary>
    protected override Vector3 FindNextPoint(Vector3 from, Vector3 wanted)
    {
        _ground ??= from.Y;
        wanted.Y = Math.Clamp(wanted.Y, _ground.Value - HighestStep, _ground.Value + HighestStep);
        if (Arena.IsInSight(from, wanted)) return wanted;

        if (Time.Now >= _nextSearch) Search(from, wanted);
        while (_next < _corners.Count && Vectors.FlatDistance(from, _corners[_next]) < CornerDistance) _next++;
        return _next < _corners.Count ? _corners[_next] with { Y = wanted.Y } : from;
    }

    private void Search(Vector3 from, Vector3 wanted)
    {
        _nextSearch = Time.Now + SecondsBetweenSearches;
        _next = 0;
        if (!Navigation.FindNearest(wanted, Leaning, out _) || !Navigation.FindPath(from, wanted, _corners)) _corners.Clear();
    }
}
