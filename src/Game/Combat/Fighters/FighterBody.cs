using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>Moves and turns a fighter through the physics: it walks, falls, bumps into things and is pushed by impacts.</summary>
public class FighterBody : Script
{
    /// <summary>In metres a second, each second.</summary>
    public float Acceleration = 55f;

    /// <summary>An impact of strength s carries s divided by this many metres.</summary>
    public float ImpactFade = 8f;

    /// <summary>The velocity that the fighter wants.</summary>
    public Vector3 WantedVelocity;

    /// <summary>Flat, and of length 1.</summary>
    public Vector3 Heading = Vector3.UnitZ;

    private Body _body = null!;
    private Vector3 _walking;
    private Vector3 _impact;

    public Collider Collider { get; private set; } = null!;

    protected override void OnCreate()
    {
        _body = Get<Body>()!;
        Collider = Get<Collider>()!;
        Heading = Transform.Forward;
    }

    protected override void OnPhysicsStep()
    {
        _walking = Vectors.MoveToward(_walking, WantedVelocity, Acceleration * Time.Step);

        // It may fall but never rise, or a crowd would squeeze it onto a wall.
        _body.Velocity = _walking + _impact + Vector3.UnitY * MathF.Min(_body.Velocity.Y, 0);
        _body.TurnTo(Angles.Look(Heading));
        _impact *= 1 - ImpactFade * Time.Step;
    }

    /// <summary>Adds a velocity along the ground that fades.</summary>
    public void Impact(Vector3 direction, float strength) => _impact += direction.Flat().Normalized() * strength;

    public void ResetForces() => _impact = Vector3.Zero;

    /// <summary>Without speeding up or slowing down.</summary>
    public void SetVelocity(Vector3 velocity)
    {
        _walking = velocity;
        WantedVelocity = velocity;
    }

    public void Stop()
    {
        SetVelocity(Vector3.Zero);
        ResetForces();
    }

    /// <summary>Switched off, the fighter stays where it is and everything passes through it.</summary>
    public void SetSolid(bool isSolid)
    {
        Collider.Enabled = isSolid;
        _body.Enabled = isSolid;
        Enabled = isSolid;
    }
}
