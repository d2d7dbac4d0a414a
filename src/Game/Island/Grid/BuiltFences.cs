using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>A fence that a player has crafted. The map does not know it, but the island's own fences join it.</summary>
public interface IBuiltFence
{
    /// <summary>It goes on into a fence of that model.</summary>
    /// <param name="way">From the other fence to this one.</param>
    bool Joins(string model, Vector3 way);

    void Reshape();
}

/// <summary>The crafted fences of the scene, one to a cell.</summary>
public static class BuiltFences
{
    private static readonly Dictionary<(int, int, int), IBuiltFence> s_standing = Statics.Map<(int, int, int), IBuiltFence>();

    public static void Add(IBuiltFence fence, Vector3 place) => s_standing[CellOf(place)] = fence;

    public static void Remove(IBuiltFence fence, Vector3 place)
    {
        if (ReferenceEquals(s_standing.GetValueOrDefault(CellOf(place)), fence)) s_standing.Remove(CellOf(place));
    }

    /// <summary>A fence of this model at a place goes on into a crafted one beside it.</summary>
    public static bool GoesOn(Vector3 place, Vector3 way, string model) =>
        s_standing.TryGetValue(CellOf(place + way), out var neighbour) && neighbour.Joins(model, way);

    /// <summary>Does nothing where none stands.</summary>
    public static void ReshapeAt(Vector3 place)
    {
        if (s_standing.TryGetValue(CellOf(place), out var standing)) standing.Reshape();
    }

    // The height counts in levels: the top of a terrace lies halfway between two metres.
    private static (int, int, int) CellOf(Vector3 place) =>
        (Vectors.Round(place.X), Vectors.Round(place.Y / CubeInfoHolder.LevelHeight), Vectors.Round(place.Z));
}
