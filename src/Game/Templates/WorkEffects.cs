/*
 * Provides the short effects of work and fighting, and the arrow in flight. Burst turns a
 * ParticleLook into a template whose particles start at a given height, and whose SpawnFX gets a
 * lifetime to match. Chips makes the looks that differ only in shape, colour and size, while the
 * puff brings its own. The arrow is built apart, from a model, a trigger and a Projectile.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What flies about during work: chips, leaves, puffs of dust, and arrows.</summary>
[Templates]
public static class WorkEffects
{
    public static readonly Template WoodChips = Burst("Wood chips", Chips(ParticleShapes.Leaf, "F3D7A4", 0.2f), height: 0.7f);
    public static readonly Template StoneChips = Burst("Stone chips", Chips(ParticleShapes.Ball, "BDB6BE", 0.12f), height: 0.45f);
    public static readonly Template Leaves = Burst("Leaves", Chips(ParticleShapes.Leaf, "7CC25A", 0.24f), height: 0.5f);
    public static readonly Template Clods = Burst("Clods", Chips(ParticleShapes.Ball, "8A5F48", 0.13f), height: 0.1f);
    public static readonly Template Stars = Burst("Stars", Chips(ParticleShapes.Star, "FFD257", 0.18f), height: 1.2f);

    /// <summary>
    /// Gravity below zero lets the dust rise, while the drag soon slows its spread.
    /// </summary>
    public static readonly Template Puff = Burst("Puff", height: 0.25f, look: new()
    {
        Burst = 16,
        Seconds = 0,
        LifeSeconds = (0.5f, 0.8f),
        Size = (0.3f, 0.5f),
        Speed = (1.6f, 2.6f),
        Spread = 0.85f,
        StartRadius = 0.3f,
        Drag = 3.5f,
        Gravity = -0.6f,
        Colors = new([(0, Color.Parse("FFF8EE"))]),
    });

    public static readonly Template Arrow = new("arrow_flying", arrow =>
    {
        arrow.Layer = Layers.Projectile;
        // The model is looked up by the object's own name. Without one the arrow still flies,
        // unseen.
        GameModels.Get(arrow.Name)?.AddTo(arrow);
        arrow.Add<SphereCollider>(tip =>
        {
            tip.Radius = 0.25f;
            tip.IsTrigger = true;
        });
        arrow.Add<Projectile>(shot =>
        {
            // At 16 a second for 1.4 seconds, a shot gets about 22 units far.
            shot.speed = 16f;
            shot.gravity = 0.08f;
            shot.duration = 1.4f;
            shot.shoot_sound = "bow";
        });
    });

    /// <summary>
    /// A size of 0.2 gives chips from 0.14 to 0.24. They keep it for 70 percent of their life, then
    /// shrink to nothing.
    /// </summary>
    private static ParticleLook Chips(Mesh shape, string color, float size) => new()
    {
        Shape = shape,
        Burst = 12,
        Seconds = 0,
        LifeSeconds = (0.55f, 0.85f),
        Size = (size * 0.7f, size * 1.2f),
        Speed = (2.4f, 3.8f),
        Spread = 0.6f,
        StartRadius = 0.25f,
        Gravity = 8f,
        Spin = 720,
        SizeOverLife = new(new CurveKey(0, 1), new CurveKey(0.7f, 1), new CurveKey(1, 0)),
        Colors = new([(0, Color.Parse(color))]),
    };

    private static Template Burst(string name, ParticleLook look, float height) => new(name, root =>
    {
        // Outlasts the longest-lived particle by 0.2 seconds, so none is cut off: chips get 1.05
        // seconds, the puff 1.
        root.Add<SpawnFX>().lifetime = look.LifeSeconds.Most + 0.2f;
        var source = new SceneObject("Particles", root);
        source.Transform.LocalPosition = Vector3.UnitY * height;
        source.Add<ParticleEffect>().Look = look;
    });
}
