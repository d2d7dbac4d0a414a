using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A place where something lies buried.</summary>
public class DigSpot : Script
{
    private static readonly List<DigSpot> s_digList = Statics.List<DigSpot>();

    public static List<DigSpot> GetAll() => s_digList;
    public static DigSpot? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_digList, pos, range);

    protected override void OnCreate() => s_digList.Add(this);
    protected override void OnDestroy() => s_digList.Remove(this);

    /// <summary>Opens it, and its loot falls out.</summary>
    public void Dig() => Get<Destructible>()!.Kill();
}
