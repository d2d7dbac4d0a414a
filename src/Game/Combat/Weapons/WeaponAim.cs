using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Combat;

/// <summary>Finds where a weapon's owner aims: at the pointer, along a stick, or where a brain says.</summary>
[HookOrder(-50)]
public class WeaponAim : Script
{
    /// <summary>Hides the mouse pointer while the local player fights. It shows over the interface, in a pause and after death.</summary>
    public bool HidesPointer;

    private Weapon _weapon = null!;
    private bool _isPointerHidden;

    /// <summary>Flat; zero until there is something to aim at. It stays as it is while this component is disabled.</summary>
    public Vector3 Direction { get; private set; }

    protected override void OnCreate() => _weapon = Get<Weapon>()!;

    protected override void OnFrame()
    {
        UpdatePointer();
        ComputeAim();
        if (Direction != Vector3.Zero) Rotation = Angles.Look(Direction);
    }

    protected override void OnDisable() => SetPointerHidden(false);

    public void AimAlong(Vector3 direction)
    {
        if (Enabled && direction.Flat() != Vector3.Zero) Direction = direction.Flat().Normalized();
    }

    protected void UpdatePointer() => SetPointerHidden(HidesPointer && IsLocalPlayerFighting() && !Pointer.IsOverInterface);

    protected void ComputeAim()
    {
        var owner = _weapon.Owner;
        if (owner == null || !owner.IsPlayer) return;

        var input = owner.Input;
        if (input == null || !input.DetectsInput) AimAlong(owner.Forward);
        else if (input.IsMobile || Gamepad.IsInUse || Cameras.Main == null) AimByStick(input, owner);
        else AimAtPointer(Cameras.Main, owner);
    }

    private bool IsLocalPlayerFighting()
    {
        var owner = _weapon.Owner;
        return owner != null && !owner.IsDead && owner.Input != null && owner.Input.DetectsInput && Time.Delta > 0;
    }

    // Every fighter has an aim, and only the one that hid the pointer may show it again.
    private void SetPointerHidden(bool isHidden)
    {
        if (isHidden || _isPointerHidden) Cursor.IsVisible = !isHidden;
        _isPointerHidden = isHidden;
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
