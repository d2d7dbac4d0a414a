using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>A projectile's model with a bright trail, so that it can be seen and dodged from the battle's far camera.</summary>
public class MissileLook : Script
{
    private const float TrailLength = 2.2f;

    private static readonly Mesh s_trail = FlatShapes.Streak();

    private Vector3? _start;

    public static void AddTo(SceneObject missile, string model, float size, Color trailColor)
    {
        GameModels.Get(model)!.AddTo(missile).Transform.LocalScale = new Vector3(size);

        var trail = new SceneObject("Trail", missile);
        trail.Add<MissileLook>();
        FlatShapes.AddTo(trail, s_trail, trailColor.WithAlpha(0.8f));
    }

    protected override void OnEnable() => _start = null;

    // It grows with the flight, or it would stick out of the archer's back.
    protected override void OnLateFrame()
    {
        var tip = Transform.Parent!.Position;
        _start ??= tip;
        var length = Math.Clamp(Vector3.Distance(_start.Value, tip), 0.1f, TrailLength);
        Transform.LocalPosition = new Vector3(0, -0.1f, 0.5f - length);
        Transform.LocalScale = new Vector3(2, 1, length);
    }
}
