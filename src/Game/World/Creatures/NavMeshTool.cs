using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Answers a question for a way within the call.</summary>
public static class NavMeshTool
{
    public static void CalculatePath(Vector3 from, Vector3 to, int layerMask, Action<NavMeshToolPath> callback)
    {
        var corners = new List<Vector3>();
        var success = Navigation.FindPath(from, to, corners, layerMask);
        callback(new NavMeshToolPath(from, to, layerMask, completed: true, success, [.. corners]));
    }
}

/// <summary>Without success, the path ends as near to the goal as one can get, or is empty.</summary>
public sealed record NavMeshToolPath(Vector3 from, Vector3 to, int layerMask, bool completed, bool success, Vector3[] path);
