using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Finds the aim without turning the weapon: the whole fighter turns instead.</summary>
public class CustomWeaponAim3D : WeaponAim
{
    protected override void OnFrame()
    {
        UpdatePointer();
        if (Time.Delta > 0) ComputeAim();
    }
}
