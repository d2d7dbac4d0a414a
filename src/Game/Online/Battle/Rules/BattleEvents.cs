using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;

namespace Combat.Addons;

public enum ModifyValueUnit { FixedValue = 0, Percentage = 1 }

public enum ElementType : byte { Fire = 0, Water = 1, Lightning = 2 }

public enum POTION_TYPE { HEALTH = 0, SHIELD = 1 }

public enum RestrictedAreaState { OnBeforeNarrow = 0, OnNarrow = 1, OnAfterNarrow = 2 }

/// <summary>Current is where the shield's segment ends on a health label.</summary>
public record struct ShieldChangeEvent(CustomHealth AffectedShield, float Current, float Min, float Max)
{
    public static void Trigger(CustomHealth affectedHealth, float current, float min, float max) =>
        EventBus.Raise(new ShieldChangeEvent(affectedHealth, current, min, max));
}

/// <summary>The instigator is null when no fighter is to blame.</summary>
public record struct CharacterDeathEvent(Fighter Owner, Fighter? Instigator)
{
    public static void Trigger(Fighter owner, Fighter? instigator) => EventBus.Raise(new CharacterDeathEvent(owner, instigator));
}

/// <summary>A player has left an online match; their fighter falls right after this.</summary>
public record struct FighterLeftEvent(Fighter Fighter)
{
    /// <summary>The death has to reach the others before the fighter goes.</summary>
    public const float SecondsUntilGone = 2;
}

public record struct CharacterChangeWeaponEvent(Weapon? NewWeapon, Fighter Owner)
{
    public static void Trigger(Weapon? newWeapon, Fighter owner) => EventBus.Raise(new CharacterChangeWeaponEvent(newWeapon, owner));
}

/// <summary>Puts potions into a fighter's store, or takes them out.</summary>
public record struct LootEvent(Potion Potion, int Count, Fighter Owner)
{
    public static void Trigger(Potion potion, int count, Fighter owner) => EventBus.Raise(new LootEvent(potion, count, owner));
}

public record struct ChangedPotionCountEvent(POTION_TYPE Type, int Count, int Max)
{
    public static void Trigger(POTION_TYPE type, int count, int max) => EventBus.Raise(new ChangedPotionCountEvent(type, count, max));
}

/// <summary>A warning carries the seconds left; a narrowing carries the centre and the radius that it leads to.</summary>
public record struct RestrictedAreaEvent(
    RestrictedAreaState restrictedAreaState, float timeLeftBeforeNarrow, Vector3 currentAreaCenter, float currentAreaRadius)
{
    public static void Trigger(RestrictedAreaState restrictedAreaState, float timeLeftBeforeNarrow, float x, float y, float z,
        float currentAreaRadius) =>
        EventBus.Raise(new RestrictedAreaEvent(restrictedAreaState, timeLeftBeforeNarrow, new Vector3(x, y, z), currentAreaRadius));
}
