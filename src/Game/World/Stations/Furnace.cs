/*
 * Holds one batch at a time: the product, its quantity and its duration, mirrored in the saved
 * game under keys made from the UniqueID. PutItem fills the batch and starts the wait, OnFrame
 * watches it, and FinishItem drops the products. If the Selectable is destroyed first, Spill
 * returns the ingredients instead. Both endings go through EndBatch, which clears the fields, the
 * wait and the saved keys, and Show brings effect, animator and progress bar into line.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>Turns a batch of one thing into another over some time, and drops the result before its mouth.</summary>
public class Furnace : Script
{
    public SceneObject? spawn_point;

    /// <summary>Products in one batch.</summary>
    public int quantity_max = 1;

    public SceneObject? active_fx;
    public string put_audio = "";
    public string finish_audio = "";

    /// <summary>Has an <see cref="ActionProgress"/>.</summary>
    public Template? progress_template;

    private const float HearingRange = 10f;
    private const float ShortestBarSeconds = 0.1f;

    private static readonly List<Furnace> s_furnaceList = Statics.List<Furnace>();

    private UniqueID? _uniqueId;
    /// <summary>
    /// The ingredient of the running batch. It isn't saved, so it is null after loading even while
    /// a batch is under way.
    /// </summary>
    private ItemData? _prevItem;
    private ItemData? _currentItem;
    private int _currentQuantity;
    private ClockWait _melting = null!;
    /// <summary>
    /// Game hours for the whole batch, whatever its quantity.
    /// </summary>
    private float _duration;
    private ActionProgress? _progress;

    public bool HasItem() => _currentItem != null;
    public int CountItemSpace() => quantity_max - _currentQuantity;

    /// <summary>There is room, and no batch of something else.</summary>
    public bool CanMake(ItemData? product) => CountItemSpace() > 0 && (_currentItem == null || _currentItem == product);

    public string GetUID() => _uniqueId == null ? "" : _uniqueId.unique_id;
    public bool HasUID() => GetUID() != "";
    public string GetItemUID() => KeyOf("item");
    public string GetTimerUID() => KeyOf("timer");
    public string GetDurationUID() => KeyOf("duration");
    public string GetQuantityUID() => KeyOf("quantity");

    public static List<Furnace> GetAll() => s_furnaceList;
    public static Furnace? GetNearestInRange(Vector3 pos, float range = 999f) => Nearest.Among(s_furnaceList, pos, range);

    private Vector3 Mouth => spawn_point == null ? Position : spawn_point.Position;

    protected override void OnCreate()
    {
        s_furnaceList.Add(this);
        _uniqueId = Get<UniqueID>();
        _melting = new(_uniqueId, "timer");
        Get<Selectable>()!.onDestroy.Add(Spill);
    }

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        // The wait isn't started here: PutItem would begin the time anew, whereas a loaded batch
        // goes on with its own.
        if (ItemData.Get(game.GetCustomString(GetItemUID())) is { } product)
        {
            _currentItem = product;
            _currentQuantity = game.GetCustomInt(GetQuantityUID());
            _duration = game.GetCustomFloat(GetDurationUID());
        }

        Show();
    }

    protected override void OnFrame()
    {
        if (_currentItem == null) return;

        if (_progress != null) _progress.manual_value = _melting.GetPassed() / _duration;
        // A batch that is due stays in the furnace until the footing is ready, and is tried again
        // each frame.
        if (_melting.HasPassed(_duration) && Footing.IsReadyAt(Position)) FinishItem();
    }

    protected override void OnDestroy() => s_furnaceList.Remove(this);

    /// <summary>Starts a batch, or adds to it and starts it anew. Answers how many of the products it took on.</summary>
    /// <param name="duration">Game hours.</param>
    public int PutItem(ItemData item, ItemData create, float duration, int quantity)
    {
        if (quantity <= 0 || !CanMake(create)) return 0;

        // With room for 4, 3 inside and 2 offered, 1 is accepted. The answer can thus be less than
        // what was asked for.
        var accepted = Math.Min(CountItemSpace(), quantity);
        _prevItem = item;
        _currentItem = create;
        _currentQuantity += accepted;
        // The latest duration replaces the old one for everything inside. Adding to a 2-hour batch
        // after 1.5 hours makes all of it wait the full new duration.
        _duration = duration;
        _melting.Start();

        var game = PlayerData.LoadLast();
        game.SetCustomString(GetItemUID(), create.id);
        game.SetCustomInt(GetQuantityUID(), _currentQuantity);
        game.SetCustomFloat(GetDurationUID(), duration);
        Show();
        Play(put_audio);
        return accepted;
    }

    public void FinishItem()
    {
        if (_currentItem == null) return;

        // Has to come before EndBatch, which clears the product and the quantity.
        Item.Create(_currentItem, Mouth, _currentQuantity).HopFrom(Position);
        EndBatch();
        Play(finish_audio);
    }

    private string KeyOf(string detail) => _uniqueId == null ? "" : _uniqueId.GetSubUID(detail);

    // The ore comes back, not the bars. The saved game knows only the product, so its recipe is looked up.
    private void Spill()
    {
        // With the ingredient known, only that one is searched. After loading, all items are gone
        // through and the first with a matching recipe is taken, which needn't be the one that was
        // put in.
        foreach (var ore in _prevItem == null ? ItemData.GetAll() : [_prevItem])
        {
            if (ore.actions.OfType<ActionFurnace>().FirstOrDefault(action => action.melt_item == _currentItem) is not { } recipe) continue;

            // Three products with a recipe quantity of 2 give back 6 of the ingredient.
            Item.Create(ore, Mouth, _currentQuantity * recipe.melt_item_quantity).HopFrom(Position);
            break;
        }

        EndBatch();
    }

    private void EndBatch()
    {
        _prevItem = null;
        _currentItem = null;
        _currentQuantity = 0;
        _melting.Stop();

        var game = PlayerData.LoadLast();
        // Without this, the next load would bring the finished batch back.
        game.RemoveCustomString(GetItemUID());
        game.RemoveCustomInt(GetQuantityUID());
        game.RemoveCustomFloat(GetDurationUID());
        Show();
    }

    private void Show()
    {
        if (active_fx != null) active_fx.SetActive(HasItem());

        var animator = GetBelow<Animator>();
        if (animator != null) animator.Set("Active", HasItem());

        if (!HasItem() && _progress != null) _progress.Object.Destroy();
        // Dropping the reference lets the next batch get a bar of its own.
        if (!HasItem()) _progress = null;
        else if (_progress == null && progress_template != null && _duration * 3600 > ShortestBarSeconds) AddProgress(progress_template);
    }

    private void AddProgress(Template template)
    {
        _progress = template.MakeUnder(Object).Get<ActionProgress>()!;
        // OnFrame feeds this bar with the share of the duration that has passed.
        _progress.manual = true;
    }

    private void Play(string sound)
    {
        if (Get<Selectable>()!.IsNearCamera(HearingRange)) TheAudio.SFX("furnace", GameSounds.Get(sound));
    }
}
