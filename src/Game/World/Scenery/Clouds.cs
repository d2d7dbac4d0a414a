using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A ring of clouds above the horizon. It drifts slowly and moves with the camera, so nobody ever gets to it.</summary>
[HookOrder(2)]   // After LightManager, which tells how wet it is.
public class Clouds : Script
{
    private const float RainGrowth = 0.7f;

    private static readonly Color s_rainTint = Color.Parse("BCC6D6");

    private const int Count = 22;
    private const int Shapes = 4;
    private const float DegreesPerSecond = 0.12f;

    /// <summary>Degrees by which the ring stays turned, for a picture that wants a clear sky in some place; null lets it drift.</summary>
    public float? FixedTurn { get; set; }

    private readonly List<(Transform Place, Vector3 Scale, Renderer Look)> _clouds = [];
    private float _turn, _wetness;

    protected override void OnCreate()
    {
        var chance = new Chance(seed: 5);
        for (var i = 0; i < Count; i++)
        {
            if (GameModels.Get($"cloud_{i % Shapes + 1}") is not { } model) continue;

            var isHigh = i % 2 == 0;
            var turn = Angles.FromEuler(0, (i + chance.Range(-0.3f, 0.3f)) * 360 / Count, 0);
            var place = isHigh ? new Vector3(0, chance.Range(12f, 26f), 190) : new Vector3(0, chance.Range(2f, 6f), 220);
            var cloud = model.AddTo(Object).Transform;
            cloud.SetLocalPose(Vector3.Transform(place, turn), turn);
            cloud.LocalScale = new Vector3(1, 0.85f, 1) * (isHigh ? chance.Range(2.8f, 4f) : chance.Range(1.8f, 2.8f));
            _clouds.Add((cloud, cloud.LocalScale, cloud.Object.GetBelow<Renderer>()!));
        }
    }

    protected override void OnLateFrame()
    {
        // They race over whoever sleeps.
        var speed = TheGame.Get().IsAlive(out var game) ? game.speed_multiplier * game.speed_multiplier : 1;
        _turn = (_turn + Time.Delta * DegreesPerSecond * speed) % 360;
        if (_wetness != Scenery.Main.Air.Light.Wetness) ShowRain(Scenery.Main.Air.Light.Wetness);
        var camera = Cameras.Main;
        if (camera == null) return;

        var eye = camera.Position;
        Transform.SetPose(eye with { Y = eye.Y * 0.8f }, Angles.FromEuler(0, FixedTurn ?? _turn, 0));
    }

    // In the rain they are dark, and nearly join.
    private void ShowRain(float wetness)
    {
        _wetness = wetness;
        foreach (var (place, scale, look) in _clouds)
        {
            place.LocalScale = scale * new Vector3(1 + RainGrowth * wetness, 1 + RainGrowth * wetness / 2, 1);
            look.Tint = Color.Lerp(Color.White, s_rainTint, wetness);
        }
    }
}
