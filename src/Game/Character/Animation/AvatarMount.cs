using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Shows what is under a rider, who leans into curves on wheels. Animals live in their owner's game only, so the copy of a player who rides
/// one gets a horse of its own.
/// </summary>
public class AvatarMount : Script
{
    /// <summary>Looks like a horse and does nothing; it has a spot "Seat".</summary>
    public Template stand_in = null!;

    /// <summary>The rider's own spot that belongs on a seat, and on which a vehicle hangs.</summary>
    public SceneObject seat_spot = null!;

    // For each degree a second of a turn, and at most.
    private const float LeanForTurn = 0.05f, DeepestLean = 14f;

    private static readonly int[] s_onWheels = [NameHash.Of("Ride"), NameHash.Of("RideScooter"), NameHash.Of("PushScooter")];

    private PlayerCharacter _character = null!;
    private Animator _animator = null!;
    private SceneObject? _standIn;
    private Transform? _saddle;
    private bool _isMounted;
    private float _lean, _lastYaw;

    protected override void OnCreate()
    {
        _character = GetAbove<PlayerCharacter>()!;
        _animator = Get<Animator>()!;
    }

    // After the bones are posed, so that the rider rocks with the animal's back.
    protected override void OnLateFrame()
    {
        var isMounted = _animator.IsSet("RideAnimal");
        if (isMounted != _isMounted) Mount(isMounted);
        if (_saddle != null) Position += _saddle.Position - seat_spot.Position;

        // A vehicle is put aside while its rider swims, sleeps, works or hugs somebody.
        var isOnWheels = s_onWheels.Contains(_animator.GetNextState(0).Hash);
        seat_spot.SetActive(isOnWheels);
        Lean(isOnWheels && _animator.IsSet("Move"));
    }

    private void Lean(bool isDriving)
    {
        var yaw = _character.Transform.Euler.Y;
        var turned = Angles.Difference(_lastYaw, yaw);
        _lastYaw = yaw;
        if (Time.Delta <= 0 || !isDriving && _lean == 0) return;

        var wanted = isDriving ? Math.Clamp(-turned / Time.Delta * LeanForTurn, -DeepestLean, DeepestLean) : 0;
        _lean = MathF.Abs(wanted - _lean) < 0.05f ? wanted : Vectors.Lerp(_lean, wanted, 1 - MathF.Exp(-8 * Time.Delta));
        Transform.LocalRotation = Angles.FromEuler(0, 0, _lean);
    }

    private void Mount(bool isMounted)
    {
        _isMounted = isMounted;
        _saddle = null;
        Transform.LocalPosition = Vector3.Zero;
        if (_standIn != null) _standIn.Destroy();
        if (!isMounted) return;

        var animal = _character.Riding!.GetAnimal().IsAlive(out var real) ? real.Object : AddStandIn();
        _saddle = new TransformCatalog(animal.Transform)["Seat"];
    }

    private SceneObject AddStandIn() => _standIn = stand_in.MakeUnder(_character.Object);
}
