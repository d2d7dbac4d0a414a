using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>An arrow in flight. Its trigger hurts the first thing that can be shot, and passes through all else.</summary>
public class Projectile : Script
{
    public int damage = 1;
    public float speed = 10f;

    /// <summary>Seconds until it is gone.</summary>
    public float duration = 10f;

    /// <summary>How much its direction sinks in a second.</summary>
    public float gravity = 0.2f;

    public string shoot_sound = "";
    public Vector3 dir;
    public PlayerCharacter? shooter;

    private Vector3 _curveDir;
    private float _curveDist;
    private float _timer;

    protected override void OnCreate() => TheAudio.SFX("projectile", GameSounds.Get(shoot_sound));

    // With the physics steps, which look for overlaps: in one long frame it would jump over its target.
    protected override void OnPhysicsStep()
    {
        if (TheGame.IsPausedNow()) return;

        var flown = _timer * speed;
        var isCurving = _curveDist > 0.01f && flown < _curveDist;
        var heading = isCurving ? Vectors.Lerp(_curveDir, dir, flown / _curveDist) : dir;
        if (!isCurving) dir.Y -= gravity * Time.Step;
        Transform.SetPose(Position + heading * speed * Time.Step, Angles.Look(heading));

        _timer += Time.Step;
        if (_timer > duration) Object.Destroy();
    }

    protected override void OnTriggerBegin(Collider other)
    {
        var target = other.Get<Destructible>();
        if (Object.IsPendingDestroy || target == null || !target.CanAttackRanged() || shooter == null) return;

        target.TakeDamage(shooter, damage);
        Object.Destroy();
    }

    /// <summary>It sets off in another direction, and has bent into its own a little beyond that distance.</summary>
    public void SetInitialCurve(Vector3 dir, float dist = 10f)
    {
        _curveDir = dir;
        _curveDist = dist * 1.25f;
    }
}
