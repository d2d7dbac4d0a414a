using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>
/// Finds ways for those who walk by themselves. It knows the ground as it was when <see cref="Bake()"/> was called; before that there are
/// no paths, and walkers go straight.
/// </summary>
public static class Navigation
{
    /// <summary>The only kind of ground there is so far.</summary>
    public const int Walkable = 1;

    // A point a little off the ground or in a wall still belongs to the spot beside it.
    private const float Snap = 1f;

    private static WalkableGrid? s_grid;
    private static PathFinder? s_finder;

    static Navigation() => Statics.OnReset(Forget);

    /// <summary>Looks at all still colliders of the scene and finds out where one can walk.</summary>
    public static void Bake() => Bake(PhysicsWorld.GetStillBounds());

    /// <summary>The same for a part of the scene, on the colliders of some layers.</summary>
    public static void Bake(Bounds area, int mask = Layers.AllMask)
    {
        Forget();
        if (area.IsEmpty) return;

        s_grid = new GridBaker(area, mask).Bake();
        s_finder = new PathFinder(s_grid);
    }

    /// <summary>
    /// Fills the list with the corners of the shortest way, the start first. False when the goal can't be reached; then the way ends as
    /// near to it as one can get, or there is none at all.
    /// </summary>
    public static bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners, int areas = Walkable)
    {
        corners.Clear();
        if (s_grid == null || (areas & Walkable) == 0) return false;

        var start = s_grid.FindNearest(from, Snap);
        if (start < 0) return false;

        var goal = s_grid.FindNearest(to, Snap);
        var isComplete = goal >= 0 && s_grid.AreConnected(start, goal);
        if (!isComplete) goal = s_grid.FindNearestReachable(start, to);

        corners.Add(from);
        s_finder!.AddCorners(start, goal, corners);
        corners.Add(s_grid.ClosestPoint(goal, to));
        return isComplete;
    }

    /// <summary>The nearest point to walk on within a distance, or false.</summary>
    public static bool FindNearest(Vector3 point, float distance, out Vector3 found)
    {
        var spot = s_grid == null ? -1 : s_grid.FindNearest(point, distance);
        found = spot < 0 ? Vector3.Zero : s_grid!.ClosestPoint(spot, point);
        return spot >= 0;
    }

    internal static float GetHeight(Vector3 point) => s_grid == null ? point.Y : s_grid.GetHeight(point);

    /// <summary>The scene that it knew is gone.</summary>
    internal static void Forget()
    {
        s_grid = null;
        s_finder = null;
    }
}
