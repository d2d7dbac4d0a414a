using System.Numerics;
using Quorrin.Engine;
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
    private const string Mattress = "Mattress";
    private const float StepAside = 0.4f;

    public ActionSleep()
    {
        title = "Sleep";
        iconAction = Icons.Moon;
    }

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (!select.Get<Construction>().IsAlive(out var bed)) return;

        // Still running out from the walk there, the sleeper would wake in the next step.
        character.StopMove();
        character.Sleep(this);

        var mattress = select.Object.FindChild(Mattress);
        if (mattress == null || !character.IsSleeping()) return;

        foreach (var animal in Character.GetAll()) animal.StepAside(bed);
        character.FaceTorward(character.Position + mattress.Transform.Forward);
        character.Get<AvatarVault>()!.Begin(mattress.Position, HopSeconds);
    }

    /// <summary>Puts somebody who stands on a mattress down beside it.</summary>
    public static void GetUp(PlayerCharacter character)
    {
        foreach (var bed in Construction.GetAll())
        {
            if (!bed.Object.FindChild(Mattress).IsAlive(out var mattress)) continue;
            if (Vector3.Distance(mattress.Position, character.Position) > StepAside) continue;

            var aside = bed.Transform.Right * (bed.Get<Buildable>()!.build_obstacle_radius + StepAside);
            foreach (var place in (ReadOnlySpan<Vector3>)[bed.Position + aside, bed.Position - aside])
            {
                if (!character.Get<AvatarVault>()!.HasRoomAt(place)) continue;

                character.Position = place;
                return;
            }
        }
    }
}
