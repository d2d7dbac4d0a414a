using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>Chance that always falls the same way in the same place, for every player.</summary>
internal static class PlaceDice
{
    /// <summary>Between 0 and 1.</summary>
    public static float Roll(Vector3 place, int roll)
    {
        var hash = (uint)(int)(place.X * 4) * 374761393u + (uint)(int)(place.Z * 4) * 668265263u + (uint)roll * 2246822519u;
        hash = (hash ^ hash >> 13) * 1274126177u;
        return ((hash ^ hash >> 16) & 0xFFFF) / 65535f;
    }
}
