using System.Numerics;
using System.Runtime.CompilerServices;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// An animal that trots after its player. It takes the way that the player took, so it needs no body to get round walls and up stairs.
/// </summary>
public class Pet : Script
{
    /// <summary>It sets off when its player is farther away.</summary>
    public float follow_range = 1.6f;

    private const float StopRange = 1f;
    private const float LostRange = 12f;
    private const float FootprintMetres = 0.3f;
    private const float TurnDegreesPerSecond = 540f;

    private static readonly ConditionalWeakTable<Model, AnimationPlan> s_plans = [];

    private readonly Queue<Vector3> _trail = [];
    private PlayerCharacter? _master;
    private Animator _animator = null!;
    private Vector3 _lastFootprint;
    private bool _isMoving;

    public static AnimationPlan PlanFor(Model model) => s_plans.GetValue(model, static model =>
    {
        var plan = new AnimationPlan().Flag("Move");
        var body = plan.AddLayer("Body");
        var idle = body.Add("Idle", model.FindClip("idle")!);
        var run = body.Add("Run", model.FindClip("run") ?? model.FindClip("walk")!);
        idle.ChangeTo(run).When("Move");
        run.ChangeTo(idle).Unless("Move");
        return plan;
    });

    protected override void OnCreate() => _animator = GetBelow<Animator>()!;

    protected override void OnFrame()
    {
        if (_master == null || TheGameplay.Get().isMenuScene) return;

        var goal = _master.Position;
        var distance = Vector3.Distance(goal, Position);
        if (distance > LostRange) CatchUp(goal);
        if (Vector3.Distance(goal, _lastFootprint) > FootprintMetres) _trail.Enqueue(_lastFootprint = goal);

        _isMoving = _trail.Count > 0 && distance > (_isMoving ? StopRange : follow_range);
        _animator.Set("Move", _isMoving);
        if (_isMoving) Trot(Math.Clamp(distance * 2.4f, 1.5f, 12f) * Time.Delta);
    }

    public void TamePet(PlayerCharacter player)
    {
        _master = player;
        _lastFootprint = player.Position;
    }

    private void CatchUp(Vector3 goal)
    {
        _trail.Clear();
        Position = _lastFootprint = goal;
    }

    private void Trot(float metres)
    {
        var at = Position;
        while (_trail.TryPeek(out var next) && Vector3.Distance(at, next) <= metres)
        {
            metres -= Vector3.Distance(at, next);
            at = _trail.Dequeue();
        }

        if (_trail.TryPeek(out var ahead)) at += (ahead - at).Normalized() * metres;

        var way = (at - Position).Flat();
        if (way != Vector3.Zero) Rotation = Angles.TurnToward(Rotation, Angles.Look(way), TurnDegreesPerSecond * Time.Delta);
        Position = at;
    }
}
