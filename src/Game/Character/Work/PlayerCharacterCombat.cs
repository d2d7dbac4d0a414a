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

    private PlayerCharacter character = null!;
    private PlayerCharacterAttribute character_attr = null!;
    private bool is_dead;

    public Signal onDamaged { get; } = new();
    public Signal onDeath { get; } = new();

    public PlayerCharacter GetCharacter() => character;
    public bool IsDead() => is_dead;
    public int CountTotalKilled(CraftData craftable) => character.Data.GetKillCount(craftable.id);

    public int GetArmor()
    {
        var armor = base_armor;
        foreach (var (_, entry) in character.EquipData.items) armor += entry.GetItem()?.armor ?? 0;
        return armor + Vectors.Round(character_attr.GetBonusEffectTotal(BonusType.ArmorBoost) * armor);
    }

    protected override void OnCreate()
    {
        character = Get<PlayerCharacter>()!;
        character_attr = Get<PlayerCharacterAttribute>()!;
    }

    public void TakeDamage(int damage)
    {
        if (is_dead || !character.IsLocal) return;

        var shielded = character_attr.GetBonusEffectTotal(BonusType.Invulnerable);
        damage = Math.Max(damage - GetArmor(), 1);
        damage -= Vectors.Round(shielded * damage);
        if (shielded > 0.5f || damage < 1) return;

        character_attr.AddAttribute(AttributeType.Health, -damage);
        character.Inventory.UpdateAllEquippedItemsDurability(weapon: false, -1);
        character.StopSleep();

        var camera = TheCamera.Get();
        if (camera != null) camera.Shake(2f, 0.5f);
        PlayFeedback(hit_fx, hit_sound);
        onDamaged.Raise();
    }

    public void Kill()
    {
        if (is_dead) return;

        is_dead = true;
        CancelAttack();
        character.CancelAction();
        character.StopSleep();
        character.StopMove();
        PlayFeedback(death_fx, death_sound);
        onDeath.Raise();
    }

    public void ResetKillCount(CraftData craftable) => character.Data.ResetKillCount(craftable.id);
    public void ResetKillCount() => character.Data.ResetKillCount();

    private void PlayFeedback(Template? effect, string sound)
    {
        TheAudio.SFX("player", GameSounds.Get(sound));
        effect?.Make(Position);
    }
}
