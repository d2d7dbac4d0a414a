using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Water that runs from the spout of a can while its holder is at work.</summary>
public class Pouring : Script
{
    /// <summary>The last drops are still in the air for so long after the work.</summary>
    public const float AfterSeconds = 0.45f;

    // The can is tipped a moment after the movement has begun.
    private const float FromSeconds = 0.3f;

    private static readonly ParticleLook s_water = new()
    {
        Loops = true,
        PerSecond = 90,
        LifeSeconds = (0.35f, AfterSeconds),
        Size = (0.04f, 0.07f),
        Speed = (1.2f, 1.7f),
        Direction = Vector3.UnitY,
        Spread = 0.2f,
        StartRadius = 0.03f,
        Gravity = 7,
        Colors = new([(0, Color.Parse("D8F4FF")), (1, Color.Parse("6CC4F2"))]),
    };

    private ParticleEffect _water = null!;
    private float _seconds;

    /// <summary>Lets a worn tool pour while its wearer waters. Nothing for one without a spout.</summary>
    public static void AddTo(SceneObject worn, SceneObject looks)
    {
        if (!looks.FindChild("Spout").IsAlive(out var spout)) return;

        spout.SetActive(false);
        spout.Add<Pouring>()._water = spout.Add<ParticleEffect>(water =>
        {
            water.Look = s_water;
            water.StartsAlone = false;
        });
        worn.Add<ItemAnimFX>(effect =>
        {
            effect.anim = "Water";
            effect.fx = spout;
        });
    }

    protected override void OnEnable() => _seconds = 0;

    protected override void OnFrame()
    {
        _seconds += Time.Delta;
        var isAtWork = GetAbove<PlayerCharacter>().IsAlive(out var player)
            && (player.Enabled ? player.IsDoingAction() : _seconds < ActionWaterPlant.Seconds);
        if (!isAtWork && _water.IsPlaying) _water.Stop();
        if (_seconds <= FromSeconds || _seconds - Time.Delta > FromSeconds || !isAtWork) return;

        _water.Play();
        PositionalSound.Play("plant", "pour", Position);
    }
}
