/*
 * Keeps the existing zones in one shared list, which OnCreate and OnDestroy maintain and the
 * static lookups search. Trigger callbacks pass each collider through LocalPlayerOf, and only the
 * local player gets on to OnEnter or OnExit, which raise the signals. The position tests and the
 * random pick use a box stored at creation instead of asking the collider again.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A trigger that raises signals when the local player enters and leaves it.</summary>
public class Zone : Script
{
    private static readonly List<Zone> s_zoneList = Statics.List<Zone>();

    /// <summary>
    /// A copy of the collider's box from OnCreate; a collider that moves or grows later leaves it
    /// unchanged.
    /// </summary>
    private Bounds _bounds;

    public Signal<PlayerCharacter> onEnter { get; } = new();
    public Signal<PlayerCharacter> onExit { get; } = new();

    public static List<Zone> GetAll() => s_zoneList;
    public static Zone? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_zoneList, pos, range);
    /// <summary>
    /// Has comes first because the result of Get is dereferenced; zones without an id are skipped.
    /// </summary>
    public static Zone? Get(string uid) => s_zoneList.Find(zone => zone.Object.Has<UniqueID>() && zone.Get<UniqueID>()!.unique_id == uid);

    public bool IsInside(Vector3 pos) => IsInsideXZ(pos) && pos.Y > _bounds.Min.Y && pos.Y < _bounds.Max.Y;
    public bool IsInsideXZ(Vector3 pos) => pos.X > _bounds.Min.X && pos.X < _bounds.Max.X && pos.Z > _bounds.Min.Z && pos.Z < _bounds.Max.Z;

    /// <summary>
    /// Each axis draws its own number, or the points would all lie on one diagonal. With X from 2
    /// to 6, a draw of 0.25 gives 3.
    /// </summary>
    public Vector3 PickRandomPosition() =>
        _bounds.Min + _bounds.Size * new Vector3(Chance.Shared.Value, Chance.Shared.Value, Chance.Shared.Value);

    /// <summary>Null for anybody and anything else.</summary>
    internal static PlayerCharacter? LocalPlayerOf(Collider collider)
    {
        var player = collider.Object.GetAbove<PlayerCharacter>();
        return player == PlayerCharacter.GetFirst() ? player : null;
    }

    protected override void OnCreate()
    {
        s_zoneList.Add(this);
        _bounds = Get<Collider>()!.Bounds;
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

    protected override void OnDestroy() => s_zoneList.Remove(this);

    public void OnEnter(PlayerCharacter player) => onEnter.Raise(player);
    public void OnExit(PlayerCharacter player) => onExit.Raise(player);
}
