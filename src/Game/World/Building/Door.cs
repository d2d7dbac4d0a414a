using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>Opens and closes when it is used. Every visit finds it closed.</summary>
public class Door : Script
{
    public bool opened;

    protected override void OnFirstFrame() => Get<Selectable>()!.onUse.Add(OnUse);

    public void OnUse(PlayerCharacter player)
    {
        opened = !opened;

        var collide = GetBelow<Collider>();
        if (collide != null) collide.IsTrigger = opened;

        var animator = GetBelow<Animator>();
        if (animator != null) animator.Set("Open", opened);
    }
}
