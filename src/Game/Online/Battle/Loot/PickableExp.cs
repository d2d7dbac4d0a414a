using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>An orb of experience, taken at a touch.</summary>
public class PickableExp : CustomPickableItem
{
    public int ExpToGive = 10;

    public bool Picked { get; private set; }

    protected override void OnTriggerBegin(Collider other)
    {
        Toucher = other.Object;
        PickItem(Toucher);
    }

    // Nobody has to stand on it.
    protected override void OnTriggerStay(Collider other) { }

    protected override void Pick(SceneObject? picker)
    {
        if (picker == null || !picker.Has<Fighter>()) return;

        ExpEvent.Trigger(ExpMethods.Add, ExpToGive, picker);
        Picked = true;
    }
}
