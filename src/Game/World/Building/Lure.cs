using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Draws wild animals that are within its range.</summary>
public class Lure : Script
{
    public float range = 10f;

    private static readonly List<Lure> lure_list = Statics.List<Lure>();

    public static List<Lure> GetAll() => lure_list;
    public static Lure? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(lure_list, pos, range);

    /// <summary>The nearest one whose own range covers a place. A ghost draws nobody.</summary>
    public static Lure? GetNearestInRange(Vector3 pos) => Nearest.Among(lure_list, 999f, pos, static (lure, from) =>
    {
        var distance = Vector3.Distance(lure.Position, from);
        return distance < lure.range && !Buildable.IsGhost(lure) ? distance : float.PositiveInfinity;
    });

    protected override void OnCreate() => lure_list.Add(this);
    protected override void OnDestroy() => lure_list.Remove(this);

    public void Kill() => Get<Selectable>()!.Destroy(0);
}
