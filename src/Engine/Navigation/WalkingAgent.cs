using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Walks its object to a destination, around obstacles where the ground is baked and straight where it isn't.</summary>
public sealed class WalkingAgent : Component
{
    private readonly List<Vector3> _corners = [];
    private int _next;

    /// <summary>In metres a second.</summary>
    public float Speed { get; set; } = 3.5f;

    /// <summary>In degrees a second. It walks where it wants to whatever it looks at.</summary>
    public float TurnSpeed { get; set; } = 120f;

    /// <summary>In metres a second, each second; it brakes as fast as it starts.</summary>
    public float Acceleration { get; set; } = 8f;

    /// <summary>So near to the destination it stops.</summary>
    public float StoppingDistance { get; set; }

    public Vector3 Velocity { get; private set; }

    /// <summary>Setting it finds the way at once.</summary>
    public Vector3 Destination
    {
        get;
        set
        {
            field = value;
            _next = 1;
            if (Navigation.FindPath(Position, value, _corners) || _corners.Count > 0) return;
            _corners.Add(Position);
            _corners.Add(value);
        }
    }

    protected internal override void OnFrame()
    {
        if (Time.Delta <= 0f) return;

        var left = GetDistanceLeft();
        if (left <= StoppingDistance || _next >= _corners.Count)
        {
            Velocity = Vector3.Zero;
            return;
        }

        var speed = MathF.Min(Velocity.Length() + Acceleration * Time.Delta, Speed);
        speed = MathF.Min(speed, MathF.Sqrt(2f * Acceleration * (left - StoppingDistance)) + 0.1f);
        Walk(MathF.Min(speed * Time.Delta, left - StoppingDistance));
    }

    private float GetDistanceLeft()
    {
        if (_next >= _corners.Count) return 0f;

        var left = Vectors.FlatDistance(Position, _corners[_next]);
        for (var i = _next + 1; i < _corners.Count; i++) left += Vectors.FlatDistance(_corners[i - 1], _corners[i]);
        return left;
    }

    private void Walk(float distance)
    {
        var start = Position;
        var position = Position;
        while (distance > 0f && _next < _corners.Count)
        {
            var way = Vectors.FlatDistance(position, _corners[_next]);
            position = way <= distance ? _corners[_next++] : Vector3.Lerp(position, _corners[_next], distance / way);
            distance -= way;
        }

        position.Y = Navigation.GetHeight(position);
        Velocity = (position - start) / Time.Delta;
        var facing = Velocity.Flat() == Vector3.Zero ? Rotation : Angles.Look(Velocity.Flat());
        Transform.SetPose(position, Angles.TurnToward(Rotation, facing, TurnSpeed * Time.Delta));
    }
}
