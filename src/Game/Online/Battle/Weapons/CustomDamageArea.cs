using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>The area of a melee weapon. It remembers its reach, so that skills can lengthen it anew for every attack.</summary>
public class CustomDamageArea : Script
{
    public Collider areaCollider = null!;
    public SphereCollider? sphereCollider;
    public BoxCollider? boxCollider;
    public CustomDamageOnTouch damageOnTouch = null!;

    private float _initialSphereColliderRadius;
    private float _initialBoxColliderZSize;

    /// <summary>The radius of a sphere, or the depth of a box.</summary>
    public float Reach
    {
        get => sphereCollider != null ? sphereCollider.Radius : boxCollider != null ? boxCollider.Size.Z : 0;
        set
        {
            if (sphereCollider != null) sphereCollider.Radius = value;
            else if (boxCollider != null) boxCollider.Size = boxCollider.Size with { Z = value };
        }
    }

    protected override void OnCreate()
    {
        damageOnTouch = Get<CustomDamageOnTouch>()!;
        areaCollider = Get<Collider>()!;
        sphereCollider = Get<SphereCollider>();
        boxCollider = Get<BoxCollider>();
        if (sphereCollider != null) _initialSphereColliderRadius = sphereCollider.Radius;
        if (boxCollider != null) _initialBoxColliderZSize = boxCollider.Size.Z;
    }

    public virtual void ResetModifier()
    {
        Reach = sphereCollider != null ? _initialSphereColliderRadius : _initialBoxColliderZSize;
        damageOnTouch.TypedDamages.Clear();
    }
}
