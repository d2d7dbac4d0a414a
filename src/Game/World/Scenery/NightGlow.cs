/*
 * Owns one light and a few swarms of fireflies, and moves them in each late frame to a point taken
 * from the camera's target, so that they travel with the view. The Stars value of the current air
 * drives both the light's strength and the swarms. Without a camera the light goes off and the
 * rest stays as it was.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// After dark, fireflies keep the player company, and a faint light from behind keeps them from being a black shape between two lamps.
/// </summary>
public class NightGlow : Script
{
    private static readonly ParticleLook s_fireflies = new()
    {
        Shape = ParticleShapes.Spark,
        Loops = true,
        PerSecond = 0.9f,
        LifeSeconds = (4, 6),
        Size = (0.035f, 0.055f),
        Speed = (0.15f, 0.35f),
        Spread = 0.9f,
        StartRadius = 1,
        Colors = new([(0, Color.Parse("FFE3A0"))]),
    };

    /// <summary>
    /// Relative to this object, which hangs 2.2 above the point that the camera gives; -1.2 brings
    /// the swarms down again.
    /// </summary>
    private static readonly Vector3[] s_swarmPlaces = [new(-4.5f, -1.2f, 5), new(4, -1.2f, 6.5f), new(-2, -1.2f, 11), new(6, -1.2f, 12)];

    private ParticleEffect[] _swarms = [];
    private Light _light = null!;

    protected override void OnCreate()
    {
        _light = Object.Add<Light>(light =>
        {
            light.Color = Color.Parse("FFE9CF");
            light.Range = 7;
        });
        _swarms = Array.ConvertAll(s_swarmPlaces, AddSwarm);
    }

    protected override void OnLateFrame()
    {
        var camera = TheCamera.Get();
        _light.Enabled = camera != null;
        if (camera == null) return;

        Transform.SetPose(camera.GetTargetPosOffsetFace(-2.2f) + Vector3.UnitY * 2.2f, camera.GetRotation());
        var darkness = Scenery.Main.Air.Light.Stars;
        _light.Strength = float.Lerp(0.35f, 0.9f, darkness);
        foreach (var swarm in _swarms)
        {
            // Stars has to be exactly 0 to stop a swarm. IsPlaying is asked first so that Play is
            // not called again in each frame.
            if (darkness == 0) swarm.Stop();
            else if (!swarm.IsPlaying) swarm.Play();
        }
    }

    private ParticleEffect AddSwarm(Vector3 place)
    {
        var swarm = new SceneObject("Fireflies", Object);
        swarm.Transform.LocalPosition = place;
        return swarm.Add<ParticleEffect>(effect =>
        {
            effect.Look = s_fireflies;
            effect.StartsAlone = false;
        });
    }
}
