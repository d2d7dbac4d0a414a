using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Lies down in a bed until the player moves again.</summary>
public class ActionSleep : SAction
{
    // What the needs gain in a game hour of sleep.
    public float sleep_hp_hour;
    public float sleep_energy_hour;
    public float sleep_hunger_hour;
    public float sleep_hapiness_hour;

    /// <summary>How much faster the game's clock runs meanwhile.</summary>
    public float sleep_speed_mult = 8f;

    private const float HopSeconds = 0.35f;

    public ActionSleep()
    {
        title = "Sleep";
        iconAction = Icons.Moon;
    }

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (!select.Object.Has<Construction>()) return;

        // Still running out from the walk there, the sleeper would wake in the next step.
        character.StopMove();
        character.Sleep(this);

        var mattress = select.Object.FindChild("Mattress");
        if (mattress == null || !character.IsSleeping()) return;

        character.FaceTorward(character.Position + mattress.Transform.Forward);
        character.Get<AvatarVault>()!.Begin(mattress.Position, HopSeconds);
    }
}
