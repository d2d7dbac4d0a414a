using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>One foot of an avatar: where the clip wants it, and where it stands.</summary>
internal sealed class AvatarFoot
{
    // So high above the ground the sole counts as set down, and as lifted again.
    private const float TouchHeight = 0.026f, LeaveHeight = 0.034f;

    // How far from its place in the clip a foot stays before it takes a step there.
    private const float StandingSlack = 0.035f, MovingSlack = 0.17f, LongestSlack = 0.5f;

    private const float StepSeconds = 0.2f, StepHeight = 0.05f;
    private const float HighestStair = 0.3f;
    private const int Ground = Layers.Ground | 1 << Layers.Default;

    // How far before the body a foot comes down, and how far away that can be from a lifted one.
    private const float HalfStride = 0.32f, LongestReach = 0.35f;

    // From the ankle.
    private static readonly Vector3 s_ball = new(0, -0.065f, 0.075f), s_heel = new(0, -0.080f, -0.030f);

    private readonly Limb _leg;
    private Vector3 _ankle, _offset, _place, _stepFrom;
    private float _rise, _floor, _stepped = 1;
    private bool _isDown;

    public bool IsStepping => _stepped < 1;

    private Vector3 Goal => _ankle + _offset + Vector3.UnitY * (_rise + StepHeight * MathF.Sin(_stepped * MathF.PI));

    public AvatarFoot(TransformCatalog bones, string side) =>
        _leg = new Limb(bones["UpperLeg." + side], bones["LowerLeg." + side], bones["Foot." + side]);

    /// <summary>Forgets where it stood.</summary>
    public void Free()
    {
        _isDown = false;
        _offset = Vector3.Zero;
        _rise = 0;
        _stepped = 1;
    }

    /// <summary>Reads the clip's pose and decides where the foot is instead.</summary>
    /// <param name="body">The animated model.</param>
    /// <param name="isMoving">The legs walk or run.</param>
    /// <param name="mayStep">The other foot is on the ground.</param>
    public void Follow(Transform body, bool isMoving, bool mayStep)
    {
        var floor = body.Position.Y;
        _ankle = _leg.End.Position;
        var ball = _leg.End.ToWorldPoint(s_ball);
        var height = MathF.Min(ball.Y, _leg.End.ToWorldPoint(s_heel).Y) - floor;
        var wasDown = _isDown;
        _isDown = height < (wasDown ? LeaveHeight : TouchHeight);

        if (IsStepping) Step(ball);
        else if (_isDown) Stand(ball, wasDown, isMoving, mayStep);
        else _offset *= MathF.Exp(-15 * Time.Delta);

        // A lifted foot is carried up and down with the body, one on the ground stays where it is.
        if (_isDown && wasDown) _rise -= floor - _floor;
        _floor = floor;
        var ground = FindGround(ball + _offset, floor);
        if (!_isDown && isMoving) ground = MathF.Max(ground, FindGround(FindLanding(ball, body), floor));
        var rise = Math.Clamp(ground - floor, -HighestStair, HighestStair);
        _rise = Vectors.Lerp(_rise, rise, 1 - MathF.Exp(-(rise > _rise ? 60 : 25) * Time.Delta));
    }

    /// <summary>How much too high the hips are for the leg.</summary>
    public float FindMissingReach()
    {
        var way = _leg.Root - Goal;
        var aside = MathF.Min(way.Flat().Length(), _leg.Length);
        return way.Y - MathF.Sqrt(_leg.Length * _leg.Length - aside * aside);
    }

    public void Place(float weight) =>
        _leg.Reach(Vector3.Lerp(_ankle, Goal, weight), _leg.End.Forward + Vector3.UnitY * 0.3f);

    private void Stand(Vector3 ball, bool wasDown, bool isMoving, bool mayStep)
    {
        if (!wasDown) _place = ball + _offset;
        _offset = (_place - ball).Flat();
        if (_offset.Length() > LongestSlack) Free();
        if (!mayStep || _offset.Length() < (isMoving ? MovingSlack : StandingSlack)) return;

        _stepFrom = _offset;
        _stepped = 0;
    }

    private void Step(Vector3 ball)
    {
        _stepped = MathF.Min(1, _stepped + Time.Delta / StepSeconds);
        _offset = _stepFrom * (1 - Vectors.SmoothStep(0.1f, 0.9f, _stepped));
        _place = ball + _offset;
    }

    // Upstairs a foot rises before it gets there.
    private static Vector3 FindLanding(Vector3 ball, Transform body)
    {
        var ahead = body.Forward;
        return ball + ahead * Math.Clamp(HalfStride - Vector3.Dot(ball - body.Position, ahead), 0, LongestReach);
    }

    // The colliders of stairs are slopes.
    private static float FindGround(Vector3 place, float floor)
    {
        var knee = place with { Y = floor + AvatarSize.Knee };
        if (!Physics.Ray(knee, -Vector3.UnitY, out var hit, AvatarSize.Knee + HighestStair, Ground)) return floor;

        var ground = hit.Collider.Get<Treads>().IsAlive(out var treads) ? treads.GetHeightAt(place) : hit.Point.Y;
        return Footing.GetSeenHeight(place with { Y = ground });
    }
}
