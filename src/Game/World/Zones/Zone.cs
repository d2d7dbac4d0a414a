using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A trigger that raises signals when the local player enters and leaves it.</summary>
public class Zone : Script
{
    private static readonly List<Zone> zone_list = Statics.List<Zone>();

    private Bounds bounds;

    public Signal<PlayerCharacter> onEnter { get; } = new();
    public Signal<PlayerCharacter> onExit { get; } = new();

    public static List<Zone> GetAll() => zone_list;
    public static Zone? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(zone_list, pos, range);
    public static Zone? Get(string uid) => zone_list.Find(zone => zone.Object.Has<UniqueID>() && zone.Get<UniqueID>()!.unique_id == uid);

    public bool IsInside(Vector3 pos) => IsInsideXZ(pos) && pos.Y > bounds.Min.Y && pos.Y < bounds.Max.Y;
    public bool IsInsideXZ(Vector3 pos) => pos.X > bounds.Min.X && pos.X < bounds.Max.X && pos.Z > bounds.Min.Z && pos.Z < bounds.Max.Z;

    public Vector3 PickRandomPosition() =>
        bounds.Min + bounds.Size * new Vector3(Chance.Shared.Value, Chance.Shared.Value, Chance.Shared.Value);

    /// <summary>Null for anybody and anything else.</summary>
    internal static PlayerCharacter? LocalPlayerOf(Collider collider)
    {
        var player = collider.Object.GetAbove<PlayerCharacter>();
        return player == PlayerCharacter.GetFirst() ? player : null;
    }

    protected override void OnCreate()
    {
        zone_list.Add(this);
        bounds = Get<Collider>()!.Bounds;
    }

    protected override void OnTriggerBegin(Collider other)
    {
        var player = LocalPlayerOf(other);
        if (player != null) OnEnter(player);
    }

    protected override void OnTriggerEnd(Collider other)
    {
        var player = LocalPlayerOf(other);
        if (player != null) OnExit(player);
    }

    protected override void OnDestroy() => zone_list.Remove(this);

    public void OnEnter(PlayerCharacter player) => onEnter.Raise(player);
    public void OnExit(PlayerCharacter player) => onExit.Raise(player);
}
