using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>Keeps a camera at a fixed offset from a fighter, and shakes it when that fighter hits or is hit.</summary>
public class FollowCamera : Script
{
    public Vector3 Offset = new(0, 14, -10);
    public float SmoothSeconds = 0.12f;

    private const float ShakeFade = 9f;
    private Vector3 _focus;
    private Vector3 _velocity;
    private float _shake;

    public Fighter? Target { get; private set; }

    protected override void OnCreate()
    {
        EventBus.Listen<CameraTargetEvent>(this, happened => Follow(happened.Target));
        EventBus.Listen<DamageTakenEvent>(this, OnHit);
    }

    protected override void OnLateFrame()
    {
        if (Time.Delta <= 0) return;

        if (Target != null) _focus = Vectors.SmoothFollow(_focus, Target.CameraTarget.Position, ref _velocity, SmoothSeconds, Time.Delta);
        _shake *= MathF.Exp(-ShakeFade * Time.Delta);
        var time = (float)Time.SinceSceneLoad;
        Position = _focus + Offset + new Vector3(MathF.Sin(time * 71), 0, MathF.Cos(time * 53)) * _shake;
    }

    /// <summary>Jumps to the first fighter that it is given and glides to later ones.</summary>
    public void Follow(Fighter fighter)
    {
        if (Target == null) _focus = fighter.CameraTarget.Position;
        Target = fighter;
        Position = _focus + Offset;
    }

    private void OnHit(DamageTakenEvent hit)
    {
        if (Target == null) return;

        if (hit.Affected == Target) _shake = MathF.Max(_shake, MathF.Min(0.3f, 0.06f + hit.Damage * 0.006f));
        else if (hit.Instigator == Target.Object) _shake = MathF.Max(_shake, hit.CurrentHealth <= 0 ? 0.25f : 0.07f);
    }
}
