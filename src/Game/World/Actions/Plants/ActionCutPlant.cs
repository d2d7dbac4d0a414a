namespace KorvelEngine;

/// <summary>Cuts a plant back to its first stage. Its loot falls every time, so only ripe stages offer this.</summary>
public class ActionCutPlant : AAction
{
    private const float Seconds = 0.5f;

    public ActionCutPlant() => title = "Cut";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) => select.Object.Has<Plant>();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var plant = select.Get<Plant>();
        if (plant == null || character.IsDoingAction()) return;

        character.TriggerAnim(static named => named.take_anim, plant.Position);
        character.TriggerAction(Seconds, () =>
        {
            if (plant == null || plant.IsDead()) return;

            plant.GetDestructible().KillFX();
            plant.GetDestructible().SpawnLoots();
            plant.GrowPlant(0);
        });
    }
}
