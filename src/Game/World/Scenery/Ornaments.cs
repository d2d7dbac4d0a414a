/*
 * Dresses a model's copy by the names of its children, which mark the spots for lamps, smoke,
 * steam, spray, fire and writing. Add looks the model up by the copy's name, fills the spots and
 * then plays one clip of the model. Write is a separate step for signs, and Play can also be
 * called alone. The looks and the animation plans are shared by all copies, so a change to one
 * shows everywhere.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Brings a copy of a model to life: lanterns shine at night, chimneys smoke, fires burn, fountains play, sails turn, animals breathe.
/// </summary>
public static class Ornaments
{
    /// <summary>
    /// One plan for each clip, made when it is first played and then shared by the copies that play
    /// it. The weak table does not keep a clip alive, even though the plan refers to it.
    /// </summary>
    private static readonly ConditionalWeakTable<Clip, AnimationPlan> s_plans = [];

    /// <summary>
    /// About three puffs hang over a chimney at once: 0.8 a second, each living some 3.9 seconds.
    /// </summary>
    private static readonly ParticleLook s_smoke = new()
    {
        Loops = true,
        PerSecond = 0.8f,
        LifeSeconds = (3.6f, 4.2f),
        Size = (0.42f, 0.56f),
        Speed = (0.5f, 0.6f),
        Direction = new(0.3f, 1, 0),
        Spread = 0.08f,
        Colors = new([(0, Color.Parse("FFF8EE"))]),
    };

    private static readonly ParticleLook s_steam = new()
    {
        Loops = true,
        PerSecond = 3,
        LifeSeconds = (0.9f, 1.3f),
        Size = (0.09f, 0.15f),
        Speed = (0.35f, 0.45f),
        Spread = 0.15f,
        StartRadius = 0.12f,
        Colors = new([(0, Color.Parse("FFF8EE"))]),
    };

    private static readonly ParticleLook s_flames = new()
    {
        Shape = ParticleShapes.Flame,
        Material = ParticleShapes.Glowing,
        Loops = true,
        PerSecond = 13,
        LifeSeconds = (0.5f, 0.75f),
        Size = (0.34f, 0.5f),
        Speed = (0.3f, 0.55f),
        Spread = 0.12f,
        StartRadius = 0.1f,
        Spin = 90,
        IsUpright = true,
        Colors = new([(0, Color.White), (1, Color.Parse("FFB09A"))]),
    };

    private static readonly ParticleLook s_sparks = new()
    {
        Shape = ParticleShapes.Spark,
        Material = ParticleShapes.Glowing,
        Loops = true,
        PerSecond = 2.5f,
        LifeSeconds = (1.2f, 2),
        Size = (0.02f, 0.035f),
        Speed = (0.5f, 0.9f),
        Spread = 0.3f,
        StartRadius = 0.12f,
        Colors = new([(0, Color.Parse("FFE08A")), (1, Color.Parse("F0622B"))]),
    };

    /// <summary>
    /// A drop thrown straight up at 3 against a gravity of 9.8 is back at its starting height after
    /// about 0.61 seconds, so a life of 0.68 to 0.76 lets it fall a little lower before it
    /// vanishes.
    /// </summary>
    private static readonly ParticleLook s_spray = new()
    {
        Loops = true,
        PerSecond = 22,
        LifeSeconds = (0.68f, 0.76f),
        Size = (0.06f, 0.09f),
        Speed = (2.9f, 3.1f),
        Spread = 0.22f,
        StartRadius = 0.01f,
        Gravity = 9.8f,
        Colors = new([(0, Color.White), (1, Color.Parse("BDEFEA"))]),
    };

    /// <summary>The copy is one that <see cref="Model.AddTo"/> made; its name tells the model.</summary>
    public static void Add(SceneObject copy)
    {
        // A copy without children, or with a name that GameModels does not know, is left as it is,
        // without an error. Renaming a copy before this call therefore costs it its effects.
        if (copy.ChildCount == 0 || GameModels.Get(copy.Name) is not { } model) return;

        // Street lamps stand alone; the lantern of a house is weaker, and so is each of several on one post.
        AddAtSpots(copy, areWeak: copy.FindChild("Smoke") != null || copy.FindChild("Light.2") != null);
        // Only one clip plays, the first that exists in this order, so a model with both "turn"
        // and "idle" turns.
        if ((model.FindClip("turn") ?? model.FindClip("idle") ?? model.FindClip("fly")) is { } clip) Play(copy, clip);
    }

    /// <summary>Writes on all boards of a sign.</summary>
    public static void Write(SceneObject copy, string text)
    {
        for (var i = 0; i < copy.ChildCount; i++)
            if (copy.GetChild(i) is var board && board.Name.StartsWith("Text")) WriteOn(board, text);
    }

    private static void WriteOn(SceneObject board, string text)
    {
        var writing = board.Add<WorldText>(writing => writing.Tint = Color.Parse("301A14"));
        // Show runs once now for the first text and again whenever the language changes, since a
        // translation may differ in length.
        Languages.Changed.Add(writing, Show);
        Show();
        board.Add<SpriteShadow>();

        void Show()
        {
            var shown = Languages.Translate(text);
            // Up to 7 characters keep the full height of 0.26; from 8 on, the height shrinks with
            // the length, to 0.25 for 8 and 0.2 for 10. An empty text gives infinity in this
            // division, and so 0.26.
            writing.LineHeight = MathF.Min(0.26f, 2f / shown.Length);
            writing.Text = shown;
        }
    }

    /// <summary>Plays one clip over and over. Neighbours begin at different moments.</summary>
    public static void Play(SceneObject copy, Clip clip)
    {
        var animator = copy.Get<Animator>();
        // An animator that is already there is used again, so a second call changes the clip
        // instead of adding another animator.
        if (animator == null) animator = copy.Add<Animator>();
        animator.Plan = s_plans.GetValue(clip, PlanFor);
        animator.Play(clip.Name, time: Chance.Shared.Value);
    }

    private static AnimationPlan PlanFor(Clip clip)
    {
        var plan = new AnimationPlan();
        var state = plan.AddLayer("Body").Add(clip.Name, clip);
        // A clip that does not loop by itself is led back into its own state, with a blend of 0.4
        // seconds to soften the jump from its end to its start.
        if (!clip.Loops) state.ChangeTo(state).Taking(0.4f);
        return plan;
    }

    private static void AddAtSpots(SceneObject copy, bool areWeak)
    {
        for (var i = 0; i < copy.ChildCount; i++)
        {
            var spot = copy.GetChild(i);
            // Lamps go by the beginning of the name, so "Light.2" counts too, while the other
            // spots need the exact name. A lamp less than 1 above the copy's origin is weak in any
            // case.
            if (spot.Name.StartsWith("Light")) AddLamp(spot, isWeak: areWeak || spot.Transform.LocalPosition.Y < 1);
            else if (spot.Name == "Smoke") spot.Add<ParticleEffect>(smoke => smoke.Look = s_smoke);
            else if (spot.Name == "Steam") spot.Add<ParticleEffect>(steam => steam.Look = s_steam);
            else if (spot.Name == "Spray") spot.Add<ParticleEffect>(spray => spray.Look = s_spray);
            else if (spot.Name == "Fire") AddFire(spot);
        }
    }

    private static void AddLamp(SceneObject spot, bool isWeak)
    {
        var lamp = spot.Add<Light>();
        lamp.Range = isWeak ? 5.5f : 7.5f;
        lamp.Strength = isWeak ? 1.2f : 2.6f;
        // No colour is set here: the ObjectLightingManager announces the lamp in its first frame,
        // and a LightManager that listens then gives it the colour of its lamp preset.
        spot.Add<ObjectLightingManager>().lights = [lamp];
    }

    private static void AddFire(SceneObject spot)
    {
        spot.Add<ParticleEffect>(flames => flames.Look = s_flames);
        var glow = new SceneObject("Glow", spot);
        glow.Transform.LocalPosition = Vector3.UnitY * 0.5f;
        glow.Add<ParticleEffect>(sparks => sparks.Look = s_sparks);
        // Makes a light of its own on the glow, half a unit above the spot. It is not announced
        // like a lamp, and so keeps the colour of fire.
        glow.Add<Firelight>();
    }
}
