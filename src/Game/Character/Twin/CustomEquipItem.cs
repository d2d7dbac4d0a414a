namespace KorvelEngine;

/// <summary>Something that a fighter wears. Pets and vehicles stay at home, and the hand is kept free for weapons.</summary>
public class CustomEquipItem : EquipItem
{
    protected override void OnCreate() => Enabled = TheGameplay.Get().isBattleRoyaleScene;

    protected override void OnLateFrame()
    {
        if (target != null && target.slot is EquipSlot.Pet or EquipSlot.Vehicle or EquipSlot.Hand) Object.DestroyNow();
        else base.OnLateFrame();
    }
}
