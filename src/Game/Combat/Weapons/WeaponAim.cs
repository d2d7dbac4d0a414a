using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Combat;

/// <summary>Finds where a weapon's owner aims: at the pointer, along a stick, or where a brain says.</summary>
[HookOrder(-50)]
public class WeaponAim : Script
{
    private Weapon _weapon = null!;

    /// <summary>Flat; zero until there is something to aim at. It stays as it is while this component is disabled.</summary>
    public Vector3 Direction { get; private set; }

    protected override void OnCreate() => _weapon = Get<Weapon>()!;

    protected override void OnFrame()
    {
        ComputeAim();
        if (Direction != Vector3.Zero) Rotation = Angles.Look(Direction);
    }

    public void AimAlong(Vector3 direction)
    {
        if (Enabled && direction.Flat() != Vector3.Zero) Direction = direction.Flat().Normalized();
    }

    protected void ComputeAim()
    {
        var owner = _weapon.Owner;
        if (owner == null || !owner.IsPlayer) return;

        var input = owner.Input;
        if (input == null || !input.DetectsInput) AimAlong(owner.Forward);
        else if (input.IsMobile || Gamepad.IsInUse || Cameras.Main == null) AimByStick(input, owner);
        else AimAtPointer(Cameras.Main, owner);
    }

    private void AimByStick(FighterInput input, Fighter owner)
    {
        var stick = Gamepad.RightStick != Vector2.Zero ? Gamepad.RightStick : input.PrimaryMovement;
        AimAlong(stick == Vector2.Zero ? owner.Forward : new Vector3(stick.X, 0, stick.Y));
    }

    // Shots fly at hip height, so that is where the pointer meets the world.
    private void AimAtPointer(Camera camera, Fighter owner)
    {
        var ray = camera.RayThrough(Input.PointerPosition);
        if (ray.Direction.Y >= 0) return;

        AimAlong(ray.At((owner.Position.Y + Fighter.HipHeight - ray.Origin.Y) / ray.Direction.Y) - owner.Position);
    }
}
