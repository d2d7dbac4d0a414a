using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// An item that lies in the world. One that was dropped there is in the saved game; of one that the scene brings, only its taking is.
/// </summary>
public class Item : Craftable
{
    public ItemData data = null!;
    public int quantity = 1;

    /// <summary>Whoever comes nearer takes it without a click; 0 for never.</summary>
    public float auto_collect_range;

    public bool snap_to_ground = true;
    public string take_audio = "take";
    public Template? take_fx;

    /// <summary>It was dropped or made while the game ran.</summary>
    public bool was_spawned;

    public Signal onTake { get; } = new();
    public Signal onDestroy { get; } = new();

    private static readonly List<Item> s_itemList = Statics.List<Item>();

    private Selectable _selectable = null!;
    private UniqueID _id = null!;

    // A saved one lies where it lay. The ground under it may not have arrived yet.
    private bool _isOnGround;

    public DroppedItemData? SaveData => PlayerData.LoadLast().GetDroppedItem(GetUID());

    public static new List<Item> GetAll() => s_itemList;
    public static List<Item> GetAllOf(ItemData data) => s_itemList.FindAll(item => item.data == data);
    public static Item? GetByUID(string uid) => FindByUID<Item>(uid).IsAlive(out var item) && !item.IsPendingDestroy ? item : null;
    public static int CountInRange(Vector3 pos, float range) => s_itemList.Count(item => Vector3.Distance(item.Position, pos) < range);
    public static int CountInRange(ItemData data, Vector3 pos, float range) =>
        s_itemList.Count(item => item.data == data && Vector3.Distance(item.Position, pos) < range);
    public static new Item? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_itemList, pos, range);

    public override IdData? GetData() => data;
    public Selectable GetSelectable() => _selectable;
    public string GetUID() => _id.unique_id;
    public bool HasUID() => _id.HasUID();
    public bool HasGroup(GroupData? group) => data.HasGroup(group) || _selectable.HasGroup(group);

    /// <summary>
    /// Where something lands that falls out of a thing: in no rock, cliff or water. Without such a spot, where the thing is.
    /// </summary>
    public static Vector3 PickSpotAround(Vector3 place)
    {
        const int tries = 10;
        var knee = new Vector3(0, 0.3f, 0);
        for (var i = 0; i < tries; i++)
        {
            var (sin, cos) = MathF.SinCos(Chance.Shared.Range(0f, MathF.Tau));
            var spot = place + new Vector3(cos, 0, sin) * Chance.Shared.Range(0.5f, 1f);
            var isBeyondEdge = Physics.Ray(place + knee, spot - place, out _, 1.2f, 1 << Layers.Cells | 1 << Layers.WaterObstacle);
            if (!isBeyondEdge && !FreeSpot.IsBlocked(spot + knee, 0.2f, 1 << Layers.Structure | 1 << Layers.Cells, null)) return spot;
        }

        return place;
    }

    /// <summary>Lays a new stack down, and saves it with the game.</summary>
    public static Item Create(ItemData data, Vector3 pos, int quantity) =>
        Create(data, pos, quantity, data.durability, UniqueID.GenerateUniqueID());

    /// <summary>
    /// Lays down a stack that somebody held; it stays as worn as it was, and keeps its id unless something else has that.
    /// </summary>
    public static Item Create(ItemData data, Vector3 pos, int quantity, float durability, string uid)
    {
        var game = PlayerData.LoadLast();
        if (uid == "" || game.GetDroppedItem(uid) != null || game.IsObjectRemoved(uid) || UniqueID.HasID(uid))
            uid = UniqueID.GenerateUniqueID();

        game.AddDroppedItem(data.id, SceneNav.GetCurrentScene(), pos, quantity, durability, uid);
        var item = Spawn(uid, null)!;
        item._isOnGround = false;
        return item;
    }

    /// <summary>The ground at a place has become higher or lower, and what lies there goes with it.</summary>
    public static void SettleAround(Vector3 place)
    {
        const float Reach = 1;
        foreach (var item in s_itemList)
            if (item.snap_to_ground && Vector3.Distance(item.Position, place) < Reach) item.DropToGround();
    }

    /// <summary>Puts a saved one back. Null when it lies in another scene or its definition is gone.</summary>
    public static Item? Spawn(string uid, SceneObject? parent)
    {
        if (PlayerData.LoadLast().GetDroppedItem(uid) is not { } saved || ItemData.Get(saved.item_id) is not { } data) return null;

        var restored = Restore(ItemTemplates.Of(data).Name, uid, saved.scene, saved.pos, Quaternion.Identity, parent);
        if (restored == null) return null;

        var item = restored.Get<Item>()!;
        item.data = data;
        item.quantity = saved.quantity;
        item.was_spawned = true;
        item._isOnGround = true;
        return item;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        s_itemList.Add(this);
        _selectable = Get<Selectable>()!;
        _id = Get<UniqueID>()!;
        _selectable.onUse.Add(OnUse);
    }

    protected override void OnFirstFrame()
    {
        if (!was_spawned && PlayerData.LoadLast().IsObjectRemoved(GetUID())) Object.Destroy();
        else if (snap_to_ground && !_isOnGround) DropToGround();

        // Nearly all only lie there, and need no frames for that.
        if (auto_collect_range > 0.1f) StartRoutine(WaitForCollector);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_itemList.Remove(this);
    }

    public override void SavePlace()
    {
        if (SaveData is { } saved) saved.pos = Position;
    }

    /// <summary>Its model comes flying from a place. The item itself lies here already.</summary>
    public void HopFrom(Vector3 origin)
    {
        const float Seconds = 0.45f, Height = 0.6f;
        if (Object.ChildCount == 0) return;

        var looks = Object.GetChild(0).Transform;
        var rest = looks.LocalPosition;
        var start = origin - Position;
        Tween.Count(
            1, 0, Seconds, left => looks.LocalPosition = rest + start * left + Vector3.UnitY * (4 * Height * left * (1 - left)), this)
            .With(Easing.Linear);
    }

    public void OnUse(PlayerCharacter player)
    {
        if (player != PlayerCharacter.GetFirst()) return;

        if (player.Inventory.CanTakeItem(data, quantity)) player.Inventory.TakeItem(this);
        else PlayerCharacterInventory.ShowBackpackFull();
    }

    /// <summary>Called by the inventory that has stored it.</summary>
    public void TakeItem()
    {
        onTake.Raise();
        DestroyItem();
        TheAudio.SFX("item", GameSounds.Get(take_audio));
        take_fx?.Make(Position);
    }

    /// <summary>It has gone bad: what it came in is left.</summary>
    public void SpoilItem()
    {
        if (data.container_data is { } container) Create(container, Position, quantity);
        DestroyItem();
    }

    /// <summary>An animal has eaten one of them.</summary>
    public void EatItem()
    {
        quantity--;
        if (SaveData is { } saved) saved.quantity = quantity;
        if (quantity <= 0) DestroyItem();
    }

    /// <summary>Takes it out of the world for good.</summary>
    public void DestroyItem()
    {
        if (was_spawned) PlayerData.LoadLast().RemoveDroppedItem(GetUID());
        else PlayerData.LoadLast().RemoveObject(GetUID());

        s_itemList.Remove(this);
        onDestroy.Raise();
        Object.Destroy();
    }

    /// <param name="dist">How far below it the ground lies; negative when it has sunk into it, 0 when there is none.</param>
    public bool DetectGrounded(out float dist)
    {
        const float Lift = 0.5f, Slack = 0.1f, Deepest = 20f, Highest = 5f;

        var isAbove = Physics.Ray(Position + Vector3.UnitY * Lift, -Vector3.UnitY, out var below, Lift + Deepest, Layers.Ground);
        dist = isAbove ? below.Distance - Lift
            : Physics.Ray(Position + Vector3.UnitY * Highest, -Vector3.UnitY, out var above, Highest + Slack, Layers.Ground)
                ? above.Distance - Highest
                : 0;
        return isAbove && dist <= Slack;
    }

    private void DropToGround()
    {
        // Beds and plants are in the ground of a field. What falls from them lies on top of it.
        const float DeepestBed = 0.15f;
        if (!DetectGrounded(out var distance) || (was_spawned && distance > -DeepestBed)) Position -= Vector3.UnitY * distance;
        Position = Position with { Y = Footing.GetSeenHeight(Position) };
        SavePlace();
    }

    private async Task WaitForCollector()
    {
        while (!IsPendingDestroy)
        {
            await Wait.Until(IsPlayerNear);
            PlayerCharacter.GetFirst()!.Inventory.AutoTakeItem(this);
        }
    }

    private bool IsPlayerNear() =>
        !IsPendingDestroy && Object.IsActiveInHierarchy && !TheGame.IsPausedNow()
        && PlayerCharacter.GetFirst().IsAlive(out var player) && Vector3.Distance(player.Position, Position) < auto_collect_range;
}
