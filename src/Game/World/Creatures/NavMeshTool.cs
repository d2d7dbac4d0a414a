using System.Collections.Concurrent;
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Finds paths for the avatar and for animals.</summary>
public static class NavMeshTool
{
    private static readonly ConcurrentQueue<NavMeshToolPath> s_threadList = new();

    /// <summary>Calls back before it returns.</summary>
    public static void CalculatePath(Vector3 from, Vector3 to, int layerMask, Action<NavMeshToolPath> callback)
    {
        var request = new NavMeshToolPath { from = from, to = to, layerMask = layerMask };
        s_threadList.Enqueue(request);
        CalculateThread();
        callback(request);
    }

    /// <summary>Answers the oldest waiting request, on the calling thread.</summary>
    public static void CalculateThread()
    {
        if (!s_threadList.TryDequeue(out var request)) return;

        var corners = new List<Vector3>();
        request.success = Navigation.FindPath(request.from, request.to, corners, request.layerMask);
        request.path = [.. corners];
        request.completed = true;
    }
}

/// <summary>A request for a path, and its answer.</summary>
public sealed class NavMeshToolPath
{
    public Vector3 from;
    public Vector3 to;
    public int layerMask;
    public bool completed;
    public bool success;

    /// <summary>The corners. Without success they end as near to the goal as one can get, or there are none.</summary>
    public Vector3[] path = [];
}
