using System.Globalization;
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A point of a chain that walkers or vehicles follow.</summary>
public class Waypoint : Component
{
    public Waypoint? previousWaypoint;
    public Waypoint? nextWaypoint;
    public float width = 3;

    /// <summary>Side ways, and the chance of taking one of them.</summary>
    public List<Waypoint> branches = [];

    public float branchRatio = 0.5f;

    public Vector3 GetPosition() => Position;

    /// <summary>Makes the chains of one kind from lines like "walk 1 2, 3 4". Points at the same place branch into each other.</summary>
    public static SceneObject AddChains(SceneObject parent, IEnumerable<string> lines, string kind)
    {
        var holder = new SceneObject($"Waypoints to {kind}", parent);
        foreach (var line in lines.Where(line => line.StartsWith(kind + ' ')))
        {
            Waypoint? before = null;
            foreach (var place in line[kind.Length..].Split(','))
            {
                var point = new SceneObject("Waypoint", holder) { Position = ReadPlace(place) }.Add<Waypoint>();
                point.previousWaypoint = before;
                if (before != null) before.nextWaypoint = point;
                before = point;
            }
        }

        var all = holder.GetAllBelow<Waypoint>();
        foreach (var point in all) point.branches = all.FindAll(other => other != point && other.Position == point.Position);
        return holder;
    }

    private static Vector3 ReadPlace(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var x, var z]
        ? new Vector3(float.Parse(x, CultureInfo.InvariantCulture), 0, float.Parse(z, CultureInfo.InvariantCulture))
        : throw new FormatException($"waypoints.txt: '{text.Trim()}' is no point; write x and z, like 60.5 38.");
}
