using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A way out of the scene, and the place where those arrive who come in by it.</summary>
public class ExitZone : Script
{
    /// <summary>From 1 on.</summary>
    public int entry_index;

    /// <summary>From here to where people arrive.</summary>
    public Vector3 entry_offset;

    private static readonly List<ExitZone> s_all = Statics.List<ExitZone>();

    public static ExitZone? GetIndex(int index)
    {
        foreach (var exit in s_all)
            if (exit.entry_index == index) return exit;

        return null;
    }

    protected override void OnCreate() => s_all.Add(this);
    protected override void OnDestroy() => s_all.Remove(this);
}
