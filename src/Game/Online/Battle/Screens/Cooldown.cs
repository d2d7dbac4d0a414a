using Combat;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>A wait in game time, as bars and buttons show it. The default one is over.</summary>
internal readonly record struct Cooldown(double Start, float Seconds)
{
    public float SecondsLeft => (float)Math.Max(0, Start + Seconds - Time.Now);

    /// <summary>From 0 at its start to 1.</summary>
    public float Readiness => Seconds > 0 ? 1 - SecondsLeft / Seconds : 1;

    public static Cooldown Of(float seconds) => new(Time.Now, seconds);

    /// <summary>From an attack to the next.</summary>
    public static Cooldown Of(Weapon weapon) => Of(weapon.TimeBetweenUses + weapon.DelayBeforeUse);
}
