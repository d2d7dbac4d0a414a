using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// On a wall of a room: what hangs on it. The wall runs along z at the low x edge of its cell, and its face looks along x.
/// </summary>
public class WallHandler : Script
{
    private const float MinDistance = 0.5f;

    public SceneObject?[] wallDecoration = new SceneObject?[4];

    /// <summary>Plain, with a window, or with a door.</summary>
    public int Mode { get; private set; }

    public bool IsHung => Array.Exists(wallDecoration, static hung => hung != null);

    public void Show(int mode)
    {
        var control = Get<MapObjectControl>()!;
        var meshes = ((WallEntry)control.entry!).meshes;
        Mode = Math.Clamp(mode, 0, meshes.Length - 1);
        GetBelow<Quorrin.Engine.Drawing.MeshRenderer>(inactiveToo: true)!.Mesh = meshes[Mode];
    }

    public bool HasRoomAt(Vector3 place)
    {
        foreach (var hung in wallDecoration)
            if (hung != null && Vector3.Distance(hung.Position, place) <= MinDistance) return false;
        return true;
    }

    public void Hang(SceneObject decoration) =>
        wallDecoration[Math.Max(0, Array.FindLastIndex(wallDecoration, hung => hung == null))] = decoration;
}
