/*
 * Potions that act on the toucher's CustomHealth as soon as they are picked. The base class finds
 * the health and marks the potion as picked, while the subclasses decide through Restore whether
 * health or shield grows.
 */
using KorvelEngine;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>A potion that is drunk at a touch.</summary>
public abstract class PickablePotion : Pickable
{
    public Potion potion = new();
    public int Count = 1;

    public bool Picked { get; private set; }

    public override bool CheckIfPickable() => base.CheckIfPickable() && Toucher!.Has<CustomHealth>();

    protected override void Pick(SceneObject? picker)
    {
        var health = picker != null ? picker.Get<CustomHealth>() : null;
        // Without health nothing is restored and Picked stays false.
        if (health == null) return;

        Restore(health);
        Picked = true;
    }

    protected abstract void Restore(CustomHealth health);
}

public class PickableHP : PickablePotion
{
    public bool OnlyForPlayerCharacter;

    /// <summary>
    /// The base check comes first, so TouchingFighter is read only after it has passed.
    /// </summary>
    public override bool CheckIfPickable() => base.CheckIfPickable() && (!OnlyForPlayerCharacter || TouchingFighter!.IsPlayer);

    protected override void Restore(CustomHealth health) => health.ReceiveHealth(potion.Resume, Object);
}

public class PickableShield : PickablePotion
{
    protected override void Restore(CustomHealth health) => health.ReceiveShield(potion.Resume);
}
