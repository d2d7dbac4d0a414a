using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>Flies straight until it hits something or its life time is over. It sweeps its way, so no frame is too long for it.</summary>
public class Missile : Poolable
{
    /// <summary>In metres a second.</summary>
    public float Speed = 18;

    public float Radius = 0.25f;
    public Vector3 Direction = Vector3.UnitZ;

    private static readonly List<Collider> s_touching = Statics.SceneList<Collider>();

    public Weapon? Weapon { get; private set; }
    public TouchDamage Damage { get; private set; } = null!;

    protected float InitialSpeed { get; private set; }

    /// <summary>Switches a pooled copy on at a place. Null for a copy that is missing or no missile.</summary>
    public static Missile? Launch(SceneObject? copy, Vector3 position, Weapon? weapon, Fighter? owner)
    {
        if (copy == null) return null;

        var missile = copy.Get<Missile>();
        if (missile == null)
        {
            Log.Error($"{copy.Name} is trying to spawn objects that don't have a PoolableObject component.", copy);
            return null;
        }

        copy.Position = position;
        copy.SetActive(true);
        missile.Weapon = weapon;
        missile.SetOwner(owner != null ? owner.Object : null);
        return missile;
    }

    protected override void OnCreate()
    {
        Damage = Get<TouchDamage>()!;
        InitialSpeed = Speed;
    }

    protected override void OnFrame()
    {
        if (Time.Delta <= 0) return;

        if (Fly(Speed * Time.Delta)) base.OnFrame();
        else Release();
    }

    public virtual void SetDirection(Vector3 newDirection, Quaternion newRotation)
    {
        Direction = newDirection.Normalized();
        Rotation = newRotation;
        Damage.KnockbackDirection = Direction;
    }

    private void SetOwner(SceneObject? owner)
    {
        Damage.Owner = owner;
        Damage.ClearIgnored();
        if (owner != null) Damage.Ignore(owner);
    }

    // False when the flight is over. A sweep passes over whoever has walked into the missile since the last frame.
    private bool Fly(float distance)
    {
        Physics.OverlapSphere(Position, Radius, s_touching, Damage.TargetLayerMask & ~Arena.ObstacleMask);
        foreach (var collider in s_touching)
            if (Damage.Touch(collider)) return false;

        var start = Position;
        if (Physics.SweepSphere(start, Radius, Direction, out var hit, distance, Damage.TargetLayerMask))
        {
            Position = start + Direction * hit.Distance;
            if (Damage.Touch(hit.Collider)) return false;
        }

        Position = start + Direction * distance;
        return true;
    }
}
