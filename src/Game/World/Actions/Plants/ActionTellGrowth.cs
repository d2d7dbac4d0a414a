namespace KorvelEngine;

/// <summary>Says what a plant is waiting for, when nothing else can be done with it.</summary>
public class ActionTellGrowth : ActionExplain
{
    public override bool CanDoAction(PlayerCharacter character, Selectable select) => true;

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var plant = select.Get<Plant>()!;
        PlayerMessage.Show(plant.HasFruit() ? "You are too tired to harvest"
            : plant.HasWater() ? TellNextStage(plant)
            : "It is thirsty. Take the watering can in your hand");
    }

    // Each stage wants water once, and only the last one is a harvest.
    private static string TellNextStage(Plant plant) => (plant.IsNearlyRipe, plant.time_type) switch
    {
        (true, TimeType.GameDays) => "It has water, and will be ripe tomorrow",
        (true, _) => "It has water, and will be ripe in a few minutes",
        (false, TimeType.GameDays) => "It has water. Tomorrow it will be taller, and thirsty again",
        _ => "It has water. In a few minutes it will be taller, and thirsty again",
    };
}
