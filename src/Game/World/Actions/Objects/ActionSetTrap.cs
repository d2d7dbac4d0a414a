/*
 * Activates a Trap that isn't active, and isn't offered while it is.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Sets a trap again that has sprung.</summary>
public class ActionSetTrap : SAction
{
    public ActionSetTrap()
    {
        title = "Set the trap";
        iconAction = Icons.Target;
    }

    /// <summary>
    /// Has comes first, because IsActive would throw on the null of a thing without a Trap.
    /// </summary>
    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        select.Object.Has<Trap>() && !select.Get<Trap>()!.IsActive();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var trap = select.Get<Trap>();
        if (trap != null) trap.Activate();
    }
}
