using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// Where it snaps to, and whether it may stand there.
public partial class Buildable
{
    public int floor_layer = Footing.Mask;
    public int obstacle_layer = FreeSpot.Solids;

    /// <summary>It is in the ground and not on top of a field, as beds and plants are.</summary>
    public bool is_rooted;

    /// <summary>The room that it needs, and how far apart the floor is probed.</summary>
    public float build_obstacle_radius = 0.4f;

    /// <summary>How far above and below its foot floor still counts.</summary>
    public float build_ground_dist = 0.4f;

    /// <summary>All five probes must find floor, not just one.</summary>
    public bool build_flat_floor;

    /// <summary>A rule of its own, for what has no solid body to be in the way.</summary>
    public Func<Vector3, bool>? may_stand_at;

    /// <summary>Said when the player chooses a spot where it may not stand.</summary>
    public string refusal = "There is no room for it here";

    // Neighbours on the grid may touch each other without overlapping.
    private const float Slack = 0.03f;

    // What differs less is the same ground.
    private const float Precision = 0.01f;

    private static readonly Vector3[] s_probes = [Vector3.Zero, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    private int RestingLayers => is_rooted ? Footing.Earth : floor_layer;

    public void FindAutoPosition()
    {
        var (place, turn) = FindAutoPose(Position, Rotation);
        Transform.SetPose(place, turn);
    }

    /// <summary>Where it would stand if somebody pointed at a place. It stays where it is.</summary>
    /// <param name="turn">As the ghost is turned before it snaps.</param>
    public (Vector3 Place, Quaternion Turn) FindAutoPose(Vector3 pointed, Quaternion turn)
    {
        if (IsGrid())
        {
            pointed = FindGridPosition(pointed);
            turn = FindGridRotation(turn);
        }

        // Lifted onto a cliff, a ladder would lead nowhere.
        if (!Object.Has<Ladder>()) return (FindBuildPosition(pointed, RestingLayers), turn);
        if (Ladder.TryLean(pointed, out var foot, out var leaning)) return (foot, leaning);

        Footing.TryFind(pointed, build_ground_dist, build_distance, floor_layer, out var floor);
        return (floor, turn);
    }

    public Vector3 FindGridPosition(Vector3 pos) => grid_size < 0.1f
        ? pos
        : new Vector3(MathF.Round(pos.X / grid_size) * grid_size, pos.Y, MathF.Round(pos.Z / grid_size) * grid_size);

    public Quaternion FindGridRotation(Quaternion rot)
    {
        var degrees = Angles.ToEuler(rot);
        return Angles.FromEuler(degrees with { Y = MathF.Round(degrees.Y / 90) * 90 });
    }

    /// <summary>Puts a place onto the highest floor around it. Without any it stays.</summary>
    public Vector3 FindBuildPosition(Vector3 pos, int mask) =>
        ProbeFloor(pos, build_distance, mask) is { Hits: > 0 } floor ? pos with { Y = floor.Highest } : pos;

    /// <summary>
    /// Where it stands now that others may have changed the ground: still there if it was put onto this ground, else on top of it. Null in
    /// water, and below something new of the island.
    /// </summary>
    public Vector3? FindFoot(Vector3 place)
    {
        // From the water, a ladder leans on its bank.
        if (Footing.FindGround(place, RestingLayers) is not { } middle)
            return Object.Has<Ladder>() && CheckValidFloorBuilt(place) ? place : null;

        var floor = ProbeFloor(place with { Y = middle }, build_ground_dist, RestingLayers);
        var isSameGround = place.Y > floor.Lowest - Precision && place.Y < floor.Highest + Precision;
        var foot = isSameGround ? place : place with { Y = MathF.Round(floor.Highest, 3) };
        return FreeSpot.IsBuriedAt(foot) ? null : foot;
    }

    public bool CheckIfCanBuild() => CanStandAt(Position);

    /// <summary>The player may choose a place by pointing there.</summary>
    public bool CanBuildAt(Vector3 pointed) => CanStandAt(FindAutoPose(pointed, Rotation).Place);

    /// <summary>The one answer to whether there is room and floor for it at a place, also for <see cref="Homestead"/>.</summary>
    public bool MayStandAt(Vector3 place) => Footing.IsReadyAround(place, build_obstacle_radius)
        && !CheckIfOverlap(place) && CheckValidFloor(place) && may_stand_at?.Invoke(place) != false;

    /// <inheritdoc cref="CheckIfOverlap(Vector3)"/>
    public bool CheckIfOverlap() => CheckIfOverlap(Position);

    /// <summary>Players are never in the way.</summary>
    public bool CheckIfOverlap(Vector3 place)
    {
        var mask = obstacle_layer & ~floor_layer;
        foreach (var collider in Solids)
        {
            var halfSize = Vector3.Max(collider.Bounds.Extents - new Vector3(Slack), new Vector3(Slack));
            if (FreeSpot.IsBlocked(place, halfSize, mask, Object) || FreeSpot.IsCovered(place, halfSize)) return true;
        }

        return build_obstacle_radius > 0.01f
            && (FreeSpot.IsBlocked(place, build_obstacle_radius, mask, Object)
                || FreeSpot.IsPlanted(place, build_obstacle_radius, Object)
                || FreeSpot.IsCovered(place, new Vector3(build_obstacle_radius)));
    }

    public bool CheckIfFlatGround() =>
        !build_flat_floor || ProbeFloor(Position, build_ground_dist, Footing.StaticLayers).Hits == s_probes.Length;

    public bool CheckValidFloor() => CheckValidFloor(Position);

    public bool CheckValidFloor(Vector3 place) =>
        ProbeFloor(place, build_ground_dist, Footing.StaticLayers).OnFloor >= (build_flat_floor ? s_probes.Length : 1);

    /// <summary>Looks through whatever stands on the floor, since that is the thing itself.</summary>
    public bool CheckValidFloorBuilt() => CheckValidFloorBuilt(Position);

    /// <inheritdoc cref="CheckValidFloorBuilt()"/>
    public bool CheckValidFloorBuilt(Vector3 place) => ProbeFloor(place, build_ground_dist, floor_layer).OnFloor > 0;

    /// <summary>With a gamepad the ghost stands ahead of the builder, which must not be beyond a wall.</summary>
    public bool CheckIfAccessible() => IsAccessible(Position);

    private bool CanStandAt(Vector3 place) => MayStandAt(place) && IsAccessible(place);

    private bool IsAccessible(Vector3 place)
    {
        if (!IsOnGamepad || _positionSet) return true;
        if (_buildingCharacter == null) return false;

        var from = _buildingCharacter.GetColliderCenter();
        return !PhysicsTool.RaycastCollision(from, place + Vector3.UnitY * build_ground_dist - from, out var hit)
            || hit.Object.GetAbove<Buildable>() == this;
    }

    // From so far above its foot to as far below it as floor counts.
    private (int Hits, int OnFloor, float Lowest, float Highest) ProbeFloor(Vector3 place, float above, int mask)
    {
        var found = (Hits: 0, OnFloor: 0, Lowest: float.PositiveInfinity, Highest: float.NegativeInfinity);
        foreach (var probe in s_probes)
        {
            var top = place + Vector3.UnitY * above + probe * build_obstacle_radius;
            if (!Physics.Ray(top, -Vector3.UnitY, out var hit, above + build_ground_dist, mask)) continue;

            found.Hits++;
            if (Footing.IsSite(hit, floor_layer)) found.OnFloor++;
            found.Lowest = MathF.Min(found.Lowest, hit.Point.Y);
            found.Highest = MathF.Max(found.Highest, hit.Point.Y);
        }
        return found;
    }
}
