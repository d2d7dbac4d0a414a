using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>
/// Moves an object along X and Y and turns it around Z only. The <see cref="Body"/> that comes with it has the mass and the surface, and
/// meets everything else that is solid.
/// </summary>
public sealed class Body2D : Component
{
    /// <summary>1 falls as everything does, 0 not at all, and below 0 it rises.</summary>
    public float GravityScale { get => Body.GravityScale; set => Body.GravityScale = value; }

    /// <summary>Only scripts move it; it pushes others and nothing pushes it.</summary>
    public bool IsKinematic { get => Body.IsKinematic; set => Body.IsKinematic = value; }

    /// <summary>In metres a second.</summary>
    public Vector2 Velocity { get => Body.Velocity.AsVector2(); set => Body.Velocity = new(value, 0); }

    /// <summary>In degrees a second.</summary>
    public float AngularVelocity
    {
        get => Body.AngularVelocity.Z * Angles.ToDegrees;
        set => Body.AngularVelocity = new(0, 0, value * Angles.ToRadians);
    }

    private Body Body
    {
        get
        {
            if (field != null) return field;

            field = Get<Body>()!;
            if (field == null) field = Object.Add<Body>();
            field.IsFlat = true;
            return field;
        }
    }

    protected internal override void OnCreate() => _ = Body;

    /// <summary>Goes there within the next physics step. A kinematic body pushes away what stands in its way.</summary>
    public void MoveTo(Vector2 position) => Body.MoveTo(new(position, Position.Z));

    /// <summary>Turns to an angle in degrees within the next physics step.</summary>
    public void TurnTo(float angle) => Body.TurnTo(Angles.FromEuler(0, 0, angle));
}
