/*
 * Holds one fixed recipe per battle effect: a sound name, an optional burst of particles and an
 * optional flat shape with its timing. Make builds them all in the static initialiser, and Of
 * hands out the same instance each time, so the pooled copies of an effect share it. Wave and the
 * particle helpers fill in what similar effects have in common. BattleEffects reads the sound and
 * the height, while EffectCopy draws from the rest.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>How each <see cref="BattleEffect"/> looks and sounds.</summary>
internal sealed record EffectRecipe(string Sound, ParticleLook? Particles = null, Mesh? Shape = null)
{
    private const float Ground = 0.14f;

    private static readonly Color s_magic = Color.Parse("#C9A2FF");
    private static readonly Color s_dust = Color.Parse("#FFF3DC");
    private static readonly Mesh s_ring = FlatShapes.Ring(0.78f, 1);
    /// <summary>
    /// Has to stay below the colours and the ring: static fields are set in the order they are
    /// written, and Make reads those while it fills this array.
    /// </summary>
    private static readonly EffectRecipe[] s_all = Array.ConvertAll(Enum.GetValues<BattleEffect>(), Make);

    /// <summary>
    /// Replaces the height of the position that the caller passes to BattleEffects.Play.
    /// </summary>
    public float Height { get; init; } = 0.8f;

    /// <summary>This and what follows are the shape's.</summary>
    public Color Color { get; init; } = Color.White;

    public float Seconds { get; init; } = 0.25f;
    /// <summary>
    /// Multiplied by the size given to Play: Hit at size 1 ends with a ring of radius 0.9.
    /// </summary>
    public float Size { get; init; } = 1;
    /// <summary>
    /// Part of the full size at which the shape starts; Swing opens at 0.85 and grows to 1.
    /// </summary>
    public float StartShare { get; init; } = 0.25f;

    /// <summary>Degrees that it sweeps to the left.</summary>
    public float Turn { get; init; }

    /// <summary>
    /// The enum value is the index, which holds as long as BattleEffect counts up from 0 without
    /// gaps or set values.
    /// </summary>
    public static EffectRecipe Of(BattleEffect effect) => s_all[(int)effect];

    /// <summary>
    /// Death has no arm of its own and takes the last one, so a new effect without an arm would
    /// look and sound like a death instead of failing.
    /// </summary>
    private static EffectRecipe Make(BattleEffect effect) => effect switch
    {
        BattleEffect.Swing => new("battle_swing", null, FlatShapes.Crescent(130)) { StartShare = 0.85f, Turn = 60 },
        BattleEffect.Thrust => new("battle_thrust", null, FlatShapes.Streak()) { StartShare = 0.6f },
        BattleEffect.Whirl => new("battle_whirl", null, FlatShapes.Crescent(300)) { StartShare = 0.9f, Turn = 900, Seconds = 0.7f },
        BattleEffect.BowShot => new("battle_bow"),
        BattleEffect.Cast => new("battle_cast", Sparks(s_magic, 6, 2.5f)),
        BattleEffect.Hit => new("battle_hit", Stars(7, 6), s_ring) { Size = 0.9f, Seconds = 0.18f },
        BattleEffect.ShieldHit => new("battle_shield_hit", Sparks(Palette.Shield, 9, 6), s_ring) { Color = Palette.Shield },
        BattleEffect.ZoneHit => new("battle_zone_hit", Rising(ZoneLook.RingColor, 6)),
        BattleEffect.Dash => new("battle_dash", Puffs(8, 2, 0.4f)) { Height = 0.25f },
        BattleEffect.Shockwave => Wave("battle_blast", Puffs(18, 8, 0.5f), s_dust, 1),
        BattleEffect.Blast => Wave("battle_blast", Sparks(s_magic, 26, 10), s_magic, 1),
        BattleEffect.Heal => Wave("battle_heal", Rising(Palette.Happiness, 12), Palette.Happiness, 1.1f),
        BattleEffect.Shield => Wave("battle_shield", Rising(Palette.Shield, 12), Palette.Shield, 1.1f),
        BattleEffect.Orb => new("battle_orb", Sparks(Palette.Shield, 5, 3)) { Height = 0.5f },
        BattleEffect.TakeWeapon => Wave("battle_weapon", Rising(Color.White, 8), Color.White, 1.1f),
        BattleEffect.OpenBox => Wave("battle_box", Stars(16, 7), Palette.SunEdge, 1.8f),
        BattleEffect.Vanish => new("battle_dash", Puffs(14, 2.5f, 0.7f)) { Height = 0.5f },
        BattleEffect.LevelUp => Wave("battle_level", Rising(Palette.Sun, 22), Palette.SunEdge, 2),
        _ => Wave("battle_death", Puffs(14, 4, 0.7f), Color.White, 1.7f),
    };

    /// <summary>
    /// With the default StartShare a wave of size 2 grows from radius 0.5 to 2 in 0.4 seconds.
    /// </summary>
    private static EffectRecipe Wave(string sound, ParticleLook particles, Color color, float size) =>
        new(sound, particles, s_ring) { Height = Ground, Color = color, Size = size, Seconds = 0.4f };

    private static ParticleLook Sparks(Color color, int count, float speed) => new()
    {
        Shape = ParticleShapes.Spark,
        Burst = count,
        LifeSeconds = (0.25f, 0.45f),
        Size = (0.13f, 0.24f),
        Speed = (speed * 0.6f, speed),
        Spread = 0.8f,
        Drag = 4,
        Colors = new([(0, Color.White), (0.4f, color)]),
    };

    private static ParticleLook Stars(int count, float speed) => new()
    {
        Shape = ParticleShapes.Star,
        Burst = count,
        LifeSeconds = (0.35f, 0.55f),
        Size = (0.28f, 0.44f),
        Speed = (speed * 0.6f, speed),
        Spread = 0.65f,
        Gravity = 9,
        Drag = 2,
        Spin = 400,
        Colors = new([(0, Palette.SunEdge), (1, Palette.Sun)]),
    };

    /// <summary>
    /// Sets no Shape, so the particles keep the default of ParticleLook.
    /// </summary>
    private static ParticleLook Puffs(int count, float speed, float size) => new()
    {
        Burst = count,
        LifeSeconds = (0.35f, 0.6f),
        Size = (size * 0.6f, size),
        Speed = (speed * 0.5f, speed),
        Spread = 0.85f,
        StartRadius = 0.3f,
        Drag = 5,
        Colors = new([(0, s_dust)]),
    };

    private static ParticleLook Rising(Color color, int count) => new()
    {
        Shape = ParticleShapes.Spark,
        Burst = count,
        LifeSeconds = (0.5f, 0.9f),
        Size = (0.12f, 0.2f),
        Speed = (1.5f, 3.2f),
        Direction = Vector3.UnitY,
        Spread = 0.15f,
        StartRadius = 0.65f,
        Colors = new([(0, color)]),
    };
}
