/*
 * Keeps the player's armour, damage taken and death. OnCreate fetches the character and its
 * attributes, which armour, damage and death all rely on, so it has to run first. TakeDamage
 * lowers health and raises onDamaged; Kill is a separate step that sets the dead flag, stops what
 * the character is doing and raises onDeath. Once that flag is set, both return at once.
 */
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The side of a player that chops, mines, shoots and can be hurt.</summary>
public partial class PlayerCharacterCombat : Script
{
    public int base_armor;
    public Template? hit_fx;
    public Template? death_fx;
    public string hit_sound = "";
    public string death_sound = "";

    private PlayerCharacter _character = null!;
    private PlayerCharacterAttribute _characterAttr = null!;
    private bool _isDead;

    public Signal onDamaged { get; } = new();
    public Signal onDeath { get; } = new();

    public PlayerCharacter GetCharacter() => _character;
    public bool IsDead() => _isDead;
    public int CountTotalKilled(CraftData craftable) => _character.Data.GetKillCount(craftable.id);

    public int GetArmor()
    {
        var armor = base_armor;
        foreach (var (_, entry) in _character.EquipData.items) armor += entry.GetItem()?.armor ?? 0;
        // The boost is a share of the summed armour: 0.5 on 10 gives 15, on 0 nothing.
        return armor + Vectors.Round(_characterAttr.GetBonusEffectTotal(BonusType.ArmorBoost) * armor);
    }

    protected override void OnCreate()
    {
        _character = Get<PlayerCharacter>()!;
        _characterAttr = Get<PlayerCharacterAttribute>()!;
    }

    public void TakeDamage(int damage)
    {
        if (_isDead || !_character.IsLocal) return;

        var shielded = _characterAttr.GetBonusEffectTotal(BonusType.Invulnerable);
        // Armour leaves at least 1 of a hit. Damage 10 against armour 4 leaves 6, and a shield of
        // 0.5 halves that to 3. Above 0.5 the hit is dropped whole, without wear or sound.
        damage = Math.Max(damage - GetArmor(), 1);
        damage -= Vectors.Round(shielded * damage);
        if (shielded > 0.5f || damage < 1) return;

        _characterAttr.AddAttribute(AttributeType.Health, -damage);
        _character.Inventory.UpdateAllEquippedItemsDurability(weapon: false, -1);
        _character.StopSleep();

        var camera = TheCamera.Get();
        if (camera != null) camera.Shake(2f, 0.5f);
        PlayFeedback(hit_fx, hit_sound);
        onDamaged.Raise();
    }

    public void Kill()
    {
        if (_isDead) return;

        // Set before the calls below, so a Kill or TakeDamage that they or a listener trigger does
        // nothing.
        _isDead = true;
        CancelAttack();
        _character.CancelAction();
        _character.StopSleep();
        _character.StopMove();
        PlayFeedback(death_fx, death_sound);
        onDeath.Raise();
    }

    public void ResetKillCount(CraftData craftable) => _character.Data.ResetKillCount(craftable.id);
    public void ResetKillCount() => _character.Data.ResetKillCount();

    private void PlayFeedback(Template? effect, string sound)
    {
        TheAudio.SFX("player", GameSounds.Get(sound));
        effect?.Make(Position);
    }
}
