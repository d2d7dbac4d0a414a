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

    /// <summary>What is wrong with a line of the file, or null.</summary>
    public static string? FindMistake(string line)
    {
        if (string.IsNullOrWhiteSpace(line) || line.StartsWith("//")) return null;
        if (line.Split(' ', 2) is not ["walk" or "drive", var places]) return "a chain begins with walk or drive";

        try
        {
            foreach (var place in places.Split(',')) ReadPlace(place);
            return null;
        }
        catch (FormatException error)
        {
            return error.Message;
        }
    }

    private static Vector3 ReadPlace(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var first, var second]
        && float.TryParse(first, CultureInfo.InvariantCulture, out var x) && float.TryParse(second, CultureInfo.InvariantCulture, out var z)
        ? new Vector3(x, 0, z)
        : throw new FormatException($"'{text.Trim()}' is no point; write x and z, like 60.5 38");
}
