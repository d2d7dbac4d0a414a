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

    private PlayerCharacter character = null!;
    private AnimalRide? riding_animal;
    private bool _isOnAnimal, _isOnVehicle;
    private float characterPreviousYPosition;

    public bool IsRiding() => _isOnAnimal || _isOnVehicle;
    public AnimalRide? GetAnimal() => riding_animal == null ? null : riding_animal;
    public PlayerCharacter GetCharacter() => character;
    public float GetCharacterPreviousYPosition() => characterPreviousYPosition;

    protected override void OnCreate()
    {
        character = Get<PlayerCharacter>()!;
        characterPreviousYPosition = Position.Y;
    }

    protected override void OnPhysicsStep() => FollowMount();

    protected override void OnFrame()
    {
        if (!_isOnAnimal) return;

        FollowMount();
        if (riding_animal == null || character.IsDead() || (!TheGame.IsPausedNow() && character.IsReleasePressed())) StopRide();
    }

    /// <summary>For vehicles; a ride on an animal goes on.</summary>
    public void SetIsRiding(bool value) => _isOnVehicle = value;

    public void SetCharacterPreviousYPosition(float yPosition) => characterPreviousYPosition = yPosition;

    public void RideNearest() => RideAnimal(AnimalRide.GetNearest(Position, MountReach));

    public void RideAnimal(AnimalRide? animal)
    {
        if (animal == null || IsRiding() || !character.IsMovementEnabled()) return;

        _isOnAnimal = true;
        riding_animal = animal;
        character.SetDoingAction(true);
        character.DisableMovement();
        character.DisableCollider();
        character.StopMove();
        FollowMount();
        animal.SetRider(character);
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onLongClick.Add(OnLongClick);
    }

    /// <summary>Gets off the animal.</summary>
    public void StopRide()
    {
        if (!_isOnAnimal) return;

        var animal = GetAnimal();
        _isOnAnimal = false;
        riding_animal = null;
        if (animal != null)
        {
            animal.StopRide();
            Position = FindPlaceBeside(animal.Transform);
        }

        character.SetDoingAction(false);
        character.StopMove();
        character.EnableMovement();
        character.EnableCollider();
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onLongClick.Remove(OnLongClick);
    }

    /// <summary>Goes back to the height that was remembered, too.</summary>
    public void StopRide(EquipItem eitem)
    {
        Position = Position with { Y = characterPreviousYPosition };
        StopRide();
    }

    private void OnLongClick(Vector3 pos)
    {
        if (character.IsControlsEnabled()) StopRide();
    }

    private void FollowMount()
    {
        if (riding_animal == null) return;

        Transform.SetPose(riding_animal.GetRideRoot(), riding_animal.Rotation);
        character.facing = riding_animal.Transform.Forward;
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
