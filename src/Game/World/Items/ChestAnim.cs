/*
 * Compares the chest's id with Storage.OpenUid in each frame and eases the lid towards its open or
 * its first rotation.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Holds a chest's lid open while somebody looks into it.</summary>
public class ChestAnim : Script
{
    public Transform chest_lid = null!;

    private const float Speed = 10f;

    private static readonly Quaternion s_swing = Angles.FromEuler(-90, 0, 0);

    private Quaternion _startRot;
    private UniqueID _id = null!;

    protected override void OnFirstFrame()
    {
        _startRot = chest_lid.LocalRotation;
        _id = Get<UniqueID>()!;
    }

    protected override void OnFrame()
    {
        var isOpen = _id.unique_id != "" && Storage.OpenUid == _id.unique_id;
        var wanted = isOpen ? s_swing * _startRot : _startRot;
        // Each frame covers a share of what is left, a sixth at 60 frames a second; the cap at 1
        // keeps a slow frame from overshooting.
        if (Angles.Between(chest_lid.LocalRotation, wanted) > 0.2f)
            chest_lid.LocalRotation = Quaternion.Slerp(chest_lid.LocalRotation, wanted, MathF.Min(1, Speed * Time.Delta));
    }
}
