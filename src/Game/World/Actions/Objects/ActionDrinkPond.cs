/*
 * Plays the take animation, keeps the avatar busy for half a second and then adds the five drink
 * amounts to its needs.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Drinks from a well or a pond.</summary>
public class ActionDrinkPond : SAction
{
    /// <summary>
    /// These amounts are added once per drink, and one that isn't set is 0.
    /// </summary>
    public float drink_hp;
    public float drink_energy;
    public float drink_hunger;
    public float drink_thirst;
    public float drink_happy;

    private const float Seconds = 0.5f;

    public ActionDrinkPond()
    {
        title = "Drink";
        iconAction = Icons.WaterDrop;
    }

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        character.TriggerAnim(static named => named.take_anim, select.Position);
        // The needs change in the callback, at the end of the movement and not at the click;
        // Attributes is also read only then.
        character.TriggerAction(Seconds, () => Drink(character.Attributes!));
    }

    private void Drink(PlayerCharacterAttribute needs)
    {
        needs.AddAttribute(AttributeType.Health, drink_hp);
        needs.AddAttribute(AttributeType.Energy, drink_energy);
        needs.AddAttribute(AttributeType.Hunger, drink_hunger);
        needs.AddAttribute(AttributeType.Thirst, drink_thirst);
        needs.AddAttribute(AttributeType.Happiness, drink_happy);
        TheAudio.SFX("player", GameSounds.Get("drink"));
    }
}
