using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>
/// Shows what is under a rider. Animals live in their owner's game only, so the copy of a player who rides one gets a horse of its own.
/// </summary>
public class AvatarMount : Script
{
    /// <summary>Looks like a horse and does nothing; it has a spot "Seat".</summary>
    public Template stand_in = null!;

    /// <summary>The rider's own spot that belongs on a seat, and on which a vehicle hangs.</summary>
    public SceneObject seat_spot = null!;

    private static readonly int s_seated = NameHash.Of("Ride"), s_standing = NameHash.Of("RideScooter");

    private PlayerCharacter _character = null!;
    private Animator _animator = null!;
    private SceneObject? _standIn;
    private Transform? _saddle;
    private bool _isMounted;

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
        var pose = _animator.GetNextState(0).Hash;
        seat_spot.SetActive(pose == s_seated || pose == s_standing);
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
