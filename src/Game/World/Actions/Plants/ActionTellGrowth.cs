namespace KorvelEngine;

/// <summary>Says what a plant is waiting for, when nothing else can be done with it.</summary>
public class ActionTellGrowth : ActionExplain
{
    public override bool CanDoAction(PlayerCharacter character, Selectable select) => true;

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var plant = select.Get<Plant>()!;
        PlayerMessage.Show(plant.HasFruit() ? "You are too tired to harvest"
            : !plant.HasWater() ? "It is thirsty. Take the watering can in your hand"
            : plant.time_type == TimeType.GameDays ? "It has water. Come back tomorrow"
            : "It has water. Come back in a few minutes");
    }
}
