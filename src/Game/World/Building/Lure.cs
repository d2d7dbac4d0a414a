using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Draws wild animals that are within its range.</summary>
public class Lure : Script
{
    public float range = 10f;

    private static readonly List<Lure> s_lureList = Statics.List<Lure>();

    public static List<Lure> GetAll() => s_lureList;
    public static Lure? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_lureList, pos, range);

    /// <summary>The nearest one whose own range covers a place. A ghost draws nobody.</summary>
    public static Lure? GetNearestInRange(Vector3 pos) => Nearest.Among(s_lureList, 999f, pos, static (lure, from) =>
    {
        var distance = Vector3.Distance(lure.Position, from);
        return distance < lure.range && !Buildable.IsGhost(lure) ? distance : float.PositiveInfinity;
    });

    protected override void OnCreate() => s_lureList.Add(this);
    protected override void OnDestroy() => s_lureList.Remove(this);

    public void Kill() => Get<Selectable>()!.Destroy(0);
}
