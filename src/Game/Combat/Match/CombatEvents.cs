using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

public enum MatchEventType { Pause, Unpause, PlayerDeath, LevelComplete }

/// <summary>The state of the match changed. The origin is the player who died or won.</summary>
public record struct MatchEvent(MatchEventType Type, Fighter? Origin)
{
    public static void Trigger(MatchEventType type, Fighter? origin = null) => EventBus.Raise(new MatchEvent(type, origin));
}

public record struct HealthChangeEvent(Health AffectedHealth, float NewHealth);

public enum LifeEventType { Death, Revive }

public record struct LifeEvent(Health AffectedHealth, LifeEventType Type);

/// <summary>Something that is worth points was killed.</summary>
public record struct AddPointsEvent(int Points);

/// <summary>Raised for every hit, before the death that it may cause.</summary>
public record struct DamageTakenEvent(Fighter? Affected, SceneObject? Instigator, float CurrentHealth, float Damage, float PreviousHealth);

/// <summary>A weapon made an ordinary attack.</summary>
public record struct WeaponUseEvent(Weapon Weapon);

/// <summary>A weapon ran its skill 1 or 2, for a player or for the computer.</summary>
public record struct WeaponSkillUseEvent(Weapon Weapon, int Index);

public record struct PickEvent(Pickable Item, SceneObject? Picker);

/// <summary>Asks the screens for a number that rises from a place in the world. An intensity of 1 is the usual size.</summary>
public record struct FloatingTextEvent(Vector3 Position, string Text, Vector3 Direction, Color Color, float Intensity);

/// <summary>The camera follows this fighter from now on.</summary>
public record struct CameraTargetEvent(Fighter Target);
