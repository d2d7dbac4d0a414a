using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Something that gives items and slowly grows new ones, also while nobody is near: a fruit tree, a fishing spot.</summary>
public class ItemProvider : Script
{
    /// <summary>Game hours for one more.</summary>
    public float item_spawn_time = 2f;

    public int item_max = 3;

    /// <summary>How many it holds; what a scene sets here counts until the saved game has a value.</summary>
    public int nb_item = 1;

    /// <summary>Each gift is one of these by chance.</summary>
    public List<ItemData> items = [];

    /// <summary>Using the thing takes one.</summary>
    public bool auto_take = true;

    /// <summary>As many of them show as it holds.</summary>
    public List<SceneObject> item_models = [];

    public string take_sound = "take";

    private const float TakeSeconds = 0.5f;
    private const float HeapRadius = 0.15f;

    private UniqueID? _uniqueId;
    private ClockWait _growing = null!;
    private SlowTimer _updateTimer = SlowTimer.Start();
    private int _firstAmount;

    private string AmountKey => _uniqueId == null ? "" : _uniqueId.GetSubUID("amount");

    /// <summary>Its things lie on the ground, where something can be built once they are taken.</summary>
    public bool IsHeap => Object.Layer == Layers.Item;

    public bool HasItem() => nb_item > 0;
    public int GetNbItem() => nb_item;

    protected override void OnCreate()
    {
        _uniqueId = Get<UniqueID>();
        _growing = new(_uniqueId, "growing");
    }

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        _firstAmount = nb_item;
        if (game.HasCustomInt(AmountKey)) nb_item = game.GetCustomInt(AmountKey);
        Grow();
        ShowAmount();
    }

    protected override void OnFrame()
    {
        if (_updateTimer.Tick() && !TheGame.IsPausedNow()) Grow();
    }

    public void OnUse(PlayerCharacter player)
    {
        if (!HasItem()) return;

        player.TriggerAnim(static named => named.take_anim, Position, TakeSeconds);
        player.TriggerAction(TakeSeconds, () =>
        {
            if (IsDestroyed) return;

            RemoveItem();
            GainItem(player);
            PlayTakeSound();
        });
    }

    public void RemoveItem() => SetAmount(nb_item - 1);

    public void GainItem(PlayerCharacter player, int quantity = 1)
    {
        if (items.Count > 0) player.Inventory.GainItem(Chance.Shared.Pick(items), quantity);
    }

    public void PlayTakeSound() => TheAudio.SFX("item", GameSounds.Get(take_sound));

    private void Grow()
    {
        if (nb_item >= item_max) return;

        _growing.StartOnce();
        if (!_growing.HasPassed(item_spawn_time) || (IsHeap && FreeSpot.IsClaimed(Position, HeapRadius))) return;

        var passed = _growing.GetPassed();
        var grown = item_spawn_time > 0 ? (int)MathF.Min(passed / item_spawn_time, item_max) : 1;
        _growing.Start(alreadyPassed: passed - grown * item_spawn_time);
        SetAmount(nb_item + grown);
    }

    private void SetAmount(int amount)
    {
        nb_item = Math.Clamp(amount, 0, item_max);
        if (nb_item == item_max) _growing.Stop();
        else _growing.StartOnce();

        // A full one is as its scene brings it, and needs no place in the save.
        var game = PlayerData.LoadLast();
        if (nb_item == item_max && nb_item == _firstAmount) game.RemoveCustomInt(AmountKey);
        else game.SetCustomInt(AmountKey, nb_item);
        ShowAmount();
    }

    private void ShowAmount()
    {
        for (var i = 0; i < item_models.Count; i++) item_models[i].SetActive(i < nb_item);
        if (!auto_take) return;

        // The action key passes over a thing that does nothing when it is used.
        var use = Get<Selectable>()!.onUse;
        use.Remove(OnUse);
        if (HasItem()) use.Add(OnUse);
    }
}
