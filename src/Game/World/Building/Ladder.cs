using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Something to climb, from whichever of its two sides is free.</summary>
public class Ladder : Script
{
    /// <summary>The step over its top, as the climber sees it: z is ahead.</summary>
    public Vector3 top_jump_offset;

    // From the face of the cliff to the middle of its foot, as wide as the climber's step over the top wants it.
    private const float FootDistance = 0.25f;

    // So far from the face, before it or on top, one still points at it.
    private const float PointingReach = 0.7f;

    private const float KneeHeight = 0.4f, MostlyUpright = 0.3f;
    private const int Ways = 8;

    private Collider _collide = null!;

    public Bounds GetBounds() => _collide.Bounds;

    /// <summary>How far somebody stands before or behind it.</summary>
    public Vector3 GetOffsetDir(Vector3 player_pos) => Transform.Forward * Vector3.Dot(player_pos - Position, Transform.Forward);

    public bool IsSideBlocked(Vector3 dir) => Vector3.Dot(dir, Transform.Forward) > 0 ? IsFrontBlocked() : IsBackBlocked();

    // Measured when asked: in its first frame it may be a ghost, or the cliff behind it has not arrived.
    public bool IsFrontBlocked() => IsBlocked(Transform.Forward);
    public bool IsBackBlocked() => IsBlocked(-Transform.Forward);

    /// <summary>Finds where it leans on the face of the cliff that somebody points at. False when there is none.</summary>
    public static bool TryLean(Vector3 pointed, out Vector3 foot, out Quaternion turn)
    {
        foot = pointed;
        turn = Quaternion.Identity;
        var nearest = PointingReach;
        for (var way = 0; way < Ways; way++)
        {
            var (sin, cos) = MathF.SinCos(way * MathF.Tau / Ways);
            foreach (var height in (ReadOnlySpan<float>)[KneeHeight, -KneeHeight])
            {
                if (!TryFindFace(pointed + Vector3.UnitY * height, new(sin, 0, cos), out var face, out var found)) continue;

                var distance = Vectors.FlatDistance(face.Point, pointed);
                if (distance >= nearest) continue;

                nearest = distance;
                foot = found;
                turn = Angles.Look(face.Normal.Flat());
            }
        }
        return nearest < PointingReach;
    }

    protected override void OnCreate()
    {
        _collide = GetBelow<Collider>()!;
        Get<Selectable>()!.onUse.Add(ClimbLadder);
    }

    public void ClimbLadder(PlayerCharacter player)
    {
        if (player.Climbing != null) player.Climbing.Climb(this);
    }

    // The cells of a hill have faces inside it, too, and those of a boardwalk below the sand. Nobody can stand before those.
    private static bool TryFindFace(Vector3 at, Vector3 outwards, out Hit face, out Vector3 foot)
    {
        const int mask = 1 << Layers.Cells;
        foot = at;
        if (!Physics.Ray(at + outwards * PointingReach, -outwards, out face, 2 * PointingReach, mask)
            || MathF.Abs(face.Normal.Y) > MostlyUpright)
            return false;

        var before = face.Point + face.Normal.Flat().Normalized() * FootDistance;
        if (Physics.OverlapsSphere(before, FootDistance / 2, mask)
            || Footing.FindGround(before) > before.Y
            || !Physics.Ray(before, -Vector3.UnitY, out var floor, CubeInfoHolder.LevelHeight, Footing.Mask))
            return false;

        foot = floor.Point;
        return true;
    }

    private bool IsBlocked(Vector3 side) =>
        Physics.Ray(Position + Vector3.UnitY * 0.5f, side, out _, 1f, ~(1 << Layers.Player | 1 << Layers.Creature));
}
