using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A place where something lies buried.</summary>
public class DigSpot : Script
{
    private static readonly List<DigSpot> dig_list = Statics.List<DigSpot>();

    public static List<DigSpot> GetAll() => dig_list;
    public static DigSpot? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(dig_list, pos, range);

    protected override void OnCreate() => dig_list.Add(this);
    protected override void OnDestroy() => dig_list.Remove(this);

    /// <summary>Opens it, and its loot falls out.</summary>
    public void Dig() => Get<Destructible>()!.Kill();
}
