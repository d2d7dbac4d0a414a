using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Puts the avatar on an animal, keeps it in the saddle and lets it off again. A worn vehicle counts as riding too.</summary>
public class PlayerCharacterRide : Script
{
    private const float MountReach = 2f;
    private const float StepAside = 0.85f, StepHeight = 0.7f;

    // Beside the animal if there is room, else behind or before it.
    private static readonly Vector3[] s_sides = [-Vector3.UnitX, Vector3.UnitX, -Vector3.UnitZ, Vector3.UnitZ];

    private PlayerCharacter _character = null!;
    private AnimalRide? _ridingAnimal;
    private bool _isOnAnimal, _isOnVehicle;
    private float _characterPreviousYPosition;

    public bool IsOnVehicle => _isOnVehicle;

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
        FollowMount();
        animal.SetRider(_character);
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onLongClick.Add(OnLongClick);
    }

    /// <summary>Gets off the animal.</summary>
    public void StopRide()
    {
        if (!_isOnAnimal) return;

        var animal = GetAnimal();
        _isOnAnimal = false;
        _ridingAnimal = null;
        if (animal != null)
        {
            animal.StopRide();
            Position = FindPlaceBeside(animal.Transform);
        }

        _character.SetDoingAction(false);
        _character.StopMove();
        _character.EnableMovement();
        _character.EnableCollider();
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onLongClick.Remove(OnLongClick);
    }

    /// <summary>Goes back to the height that was remembered, too.</summary>
    public void StopRide(EquipItem eitem)
    {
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

        Transform.SetPose(_ridingAnimal.GetRideRoot(), _ridingAnimal.Rotation);
        _character.facing = _ridingAnimal.Transform.Forward;
    }

    private Vector3 FindPlaceBeside(Transform animal)
    {
        // The near side first: behind the animal the player would lose sight of the avatar.
        var isRightNear = TheCamera.Get().IsAlive(out var camera) && Vector3.Dot(animal.Right, camera.GetFacingFront()) < -0.1f;
        var flank = animal.Position + Vector3.UnitY * StepHeight;
        foreach (var side in s_sides)
        {
            var way = animal.ToWorldDirection(isRightNear ? -side : side) * StepAside;
            if (!PhysicsTool.RaycastCollision(flank, way, out _)
                && Physics.Ray(flank + way, -Vector3.UnitY, out var hit, 2 * StepHeight, Layers.Ground)
                && Get<AvatarVault>()!.HasRoomAt(hit.Point))
                return hit.Point;
        }

        return Position;
    }
}
