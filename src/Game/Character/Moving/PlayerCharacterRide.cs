/*
 * Takes the avatar from walking into an animal's saddle and back. RideAnimal switches off its
 * movement and collider and starts a hop; from then on FollowMount, run in physics steps and
 * frames, derives the pose from the animal's seat while OnFrame counts the hop from 0 to 1.
 * StopRide gives control back and, if the animal still exists, sends the avatar to a free place
 * beside it. A worn vehicle is only a flag here, set through SetIsRiding: it blocks mounting, but
 * moves nothing.
 */
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Puts the avatar on an animal, keeps it in the saddle and lets it off again. A worn vehicle counts as riding too.</summary>
public class PlayerCharacterRide : Script
{
    private const float MountReach = 2f;
    private const float StepAside = 0.85f, StepHeight = 0.7f;
    private const float HopSeconds = 0.3f;

    // Beside the animal if there is room, else behind or before it.
    private static readonly Vector3[] s_sides = [-Vector3.UnitX, Vector3.UnitX, -Vector3.UnitZ, Vector3.UnitZ];

    private PlayerCharacter _character = null!;
    private AnimalRide? _ridingAnimal;
    private bool _isOnAnimal, _isOnVehicle;
    /// <summary>
    /// The height at creation until SetCharacterPreviousYPosition replaces it.
    /// </summary>
    private float _characterPreviousYPosition;
    /// <summary>
    /// Measured from the seat, not a place in the world, so the hop's path travels along with an
    /// animal that is already walking.
    /// </summary>
    private Vector3 _hopFrom;
    private Quaternion _turnFrom;
    /// <summary>
    /// Share of the hop that is done: 0.15 of its 0.3 seconds give 0.5. It stays at 1 once seated.
    /// </summary>
    private float _hopped = 1;

    public bool IsOnVehicle => _isOnVehicle;

    /// <summary>On its way into the saddle. The animal can be steered already.</summary>
    public bool IsHopping => _isOnAnimal && _hopped < 1;

    /// <summary>On an animal, or wearing a vehicle.</summary>
    public bool IsRiding() => _isOnAnimal || _isOnVehicle;
    public AnimalRide? GetAnimal() => _ridingAnimal == null ? null : _ridingAnimal;
    public PlayerCharacter GetCharacter() => _character;
    public float GetCharacterPreviousYPosition() => _characterPreviousYPosition;

    protected override void OnCreate()
    {
        _character = Get<PlayerCharacter>()!;
        _characterPreviousYPosition = Position.Y;
    }

    protected override void OnPhysicsStep() => FollowMount();

    protected override void OnFrame()
    {
        if (!_isOnAnimal) return;

        // A pause halts the hop and ignores the release key, but death or a lost animal ends the
        // ride even then.
        if (!TheGame.IsPausedNow()) _hopped = MathF.Min(1, _hopped + Time.Delta / HopSeconds);
        FollowMount();
        if (_ridingAnimal == null || _character.IsDead() || (!TheGame.IsPausedNow() && _character.IsReleasePressed())) StopRide();
    }

    /// <summary>For vehicles; a ride on an animal goes on.</summary>
    public void SetIsRiding(bool value) => _isOnVehicle = value;

    public void SetCharacterPreviousYPosition(float yPosition) => _characterPreviousYPosition = yPosition;

    public void RideNearest() => RideAnimal(AnimalRide.GetNearest(Position, MountReach));

    public void RideAnimal(AnimalRide? animal)
    {
        if (animal == null || IsRiding() || !_character.IsMovementEnabled()) return;

        _isOnAnimal = true;
        _ridingAnimal = animal;
        _character.SetDoingAction(true);
        _character.DisableMovement();
        _character.DisableCollider();
        _character.StopMove();
        // Must be taken before FollowMount below, which already overwrites the position and
        // rotation.
        _hopFrom = Position - animal.GetRideRoot();
        _turnFrom = Rotation;
        _hopped = 0;
        if (_character.Animation.IsAlive(out var animation)) _character.TriggerAnim(animation.jump_anim);
        FollowMount();
        animal.SetRider(_character);
        // StopRide removes it again. The check at the top of each method keeps this to one handler
        // a ride.
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onLongClick.Add(OnLongClick);
    }

    /// <summary>Gets off the animal.</summary>
    public void StopRide()
    {
        if (!_isOnAnimal) return;

        var animal = GetAnimal();
        // Cleared before anything else is called: a nested StopRide then returns at once, and
        // FollowMount can no longer pull the avatar back to the seat.
        _isOnAnimal = false;
        _ridingAnimal = null;
        if (animal != null)
        {
            animal.StopRide();
            GetOff(FindPlaceBeside(animal.Transform));
        }

        _character.SetDoingAction(false);
        _character.StopMove();
        _character.EnableMovement();
        // Asked after GetOff, which may have begun a vault; the collider then stays off here. The
        // dead are placed without one.
        if (!_character.IsVaulting) _character.EnableCollider();
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onLongClick.Remove(OnLongClick);
    }

    private void GetOff(Vector3 place)
    {
        if (_character.IsDead()) Position = place;
        else Get<AvatarVault>()!.Begin(place, HopSeconds);
    }

    /// <summary>Goes back to the height that was remembered, too.</summary>
    public void StopRide(EquipItem eitem)
    {
        // The height comes first because StopRide does nothing without an animal, as when only a
        // vehicle was worn.
        Position = Position with { Y = _characterPreviousYPosition };
        StopRide();
    }

    private void OnLongClick(Vector3 pos)
    {
        if (_character.IsControlsEnabled()) StopRide();
    }

    private void FollowMount()
    {
        if (_ridingAnimal == null) return;

        var seat = _ridingAnimal.GetRideRoot();
        Transform.SetPose(
            AvatarVault.FindPlace(seat + _hopFrom, seat, _hopped), Quaternion.Slerp(_turnFrom, _ridingAnimal.Rotation, _hopped));
        _character.facing = _ridingAnimal.Transform.Forward;
    }

    private Vector3 FindPlaceBeside(Transform animal)
    {
        // The near side first: behind the animal the player would lose sight of the avatar.
        var isRightNear = TheCamera.Get().IsAlive(out var camera) && Vector3.Dot(animal.Right, camera.GetFacingFront()) < -0.1f;
        var flank = animal.Position + Vector3.UnitY * StepHeight;
        foreach (var side in s_sides)
        {
            // Negating swaps both pairs in s_sides, so right is tried before left. The ray down
            // starts 0.7 above the animal's origin and is 1.4 long: at height 10 it finds ground
            // between 10.7 and 9.3.
            var way = animal.ToWorldDirection(isRightNear ? -side : side) * StepAside;
            if (!PhysicsTool.RaycastCollision(flank, way, out _)
                && Physics.Ray(flank + way, -Vector3.UnitY, out var hit, 2 * StepHeight, Layers.Ground)
                && Get<AvatarVault>()!.HasRoomAt(hit.Point))
                return hit.Point;
        }

        // With no side free it gets off where it is.
        return Position;
    }
}
