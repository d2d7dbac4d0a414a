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

    private const float ThickestPath = 0.1f;

    private static readonly Vector3[] s_probes = [Vector3.Zero, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    /// <summary>Its height is that of these layers.</summary>
    public int RestingLayers => is_rooted ? Footing.Earth : floor_layer;

    public void FindAutoPosition()
    {
        if (Object.Has<Ladder>())
        {
            Lean();
            return;
        }

        if (IsGrid()) Transform.SetPose(FindGridPosition(Position), FindGridRotation(Rotation));
        Position = FindBuildPosition(Position, RestingLayers);
    }

    // Lifted onto a cliff it would lead nowhere.
    private void Lean()
    {
        if (Ladder.TryLean(Position, out var foot, out var turn)) Transform.SetPose(foot, turn);
        else if (Footing.TryFind(Position, build_ground_dist, build_distance, floor_layer, out var floor)) Position = floor;
    }

    public Vector3 FindGridPosition(Vector3 pos) => grid_size < 0.1f
        ? pos
        : new Vector3(MathF.Round(pos.X / grid_size) * grid_size, pos.Y, MathF.Round(pos.Z / grid_size) * grid_size);

    public Quaternion FindGridRotation(Quaternion rot)
    {
        var degrees = Angles.ToEuler(rot);
        return Angles.FromEuler(degrees with { Y = MathF.Round(degrees.Y / 90) * 90 });
    }

    /// <summary>Lifts a place onto the highest floor around it. What is rooted sinks through the path that is pointed at.</summary>
    public Vector3 FindBuildPosition(Vector3 pos, int mask)
    {
        var top = pos + Vector3.UnitY * build_distance;
        var drop = is_rooted ? build_distance + ThickestPath : build_distance;
        foreach (var probe in s_probes)
            if (Physics.Ray(top + probe * build_obstacle_radius, -Vector3.UnitY, out var hit, build_distance + build_ground_dist, mask))
                drop = MathF.Min(drop, hit.Distance);

        return top - Vector3.UnitY * drop;
    }

    public bool CheckIfCanBuild() => IsFloorKnown() && !CheckIfOverlap() && CheckIfFlatGround() && CheckValidFloor() && CheckIfAccessible()
        && may_stand_at?.Invoke(Position) != false;

    /// <summary>Players are never in the way.</summary>
    public bool CheckIfOverlap()
    {
        var mask = obstacle_layer & ~floor_layer;
        foreach (var collider in Solids)
        {
            var halfSize = Vector3.Max(collider.Bounds.Extents - new Vector3(Slack), new Vector3(Slack));
            if (FreeSpot.IsBlocked(Position, halfSize, mask, Object) || FreeSpot.HasHeapAt(Position, halfSize)) return true;
        }

        return build_obstacle_radius > 0.01f
            && (FreeSpot.IsBlocked(Position, build_obstacle_radius, mask, Object)
                || FreeSpot.IsPlanted(Position, build_obstacle_radius, Object)
                || FreeSpot.HasHeapAt(Position, new Vector3(build_obstacle_radius)));
    }

    public bool CheckIfFlatGround()
    {
        if (!build_flat_floor) return true;

        foreach (var probe in s_probes)
            if (!Footing.Probe(ProbeStart(probe), 2 * build_ground_dist, out _)) return false;

        return true;
    }

    public bool CheckValidFloor()
    {
        var onFloor = 0;
        foreach (var probe in s_probes)
            if (Footing.Probe(ProbeStart(probe), 2 * build_ground_dist, out var hit) && Footing.IsFloor(hit, floor_layer)) onFloor++;

        return build_flat_floor ? onFloor == s_probes.Length : onFloor > 0;
    }

    /// <summary>Looks through whatever stands on the floor, since that is the thing itself.</summary>
    public bool CheckValidFloorBuilt()
    {
        foreach (var probe in s_probes)
            if (Physics.Ray(ProbeStart(probe), -Vector3.UnitY, out var hit, 2 * build_ground_dist, floor_layer)
                && Footing.IsFloor(hit, floor_layer))
                return true;

        return false;
    }

    /// <summary>With a gamepad the ghost stands ahead of the builder, which must not be beyond a wall.</summary>
    public bool CheckIfAccessible()
    {
        if (!IsOnGamepad || _positionSet) return true;
        if (_buildingCharacter == null) return false;

        var from = _buildingCharacter.GetColliderCenter();
        return !PhysicsTool.RaycastCollision(from, ProbeStart(Vector3.Zero) - from, out var hit) || IsOwn(hit.Object);
    }

    // The probes may reach into the next chunk.
    private bool IsFloorKnown()
    {
        foreach (var probe in s_probes)
            if (!Footing.IsReadyAt(ProbeStart(probe))) return false;

        return true;
    }

    private Vector3 ProbeStart(Vector3 probe) => Position + Vector3.UnitY * build_ground_dist + probe * build_obstacle_radius;

    private bool IsOwn(SceneObject part) => part.GetAbove<Buildable>() == this;
}
