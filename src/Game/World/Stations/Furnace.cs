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

    private static readonly List<Furnace> furnace_list = Statics.List<Furnace>();

    private UniqueID? unique_id;
    private ItemData? prev_item;
    private ItemData? current_item;
    private int current_quantity;
    private float timer;
    private float duration;
    private ActionProgress? progress;

    public bool HasItem() => current_item != null;
    public int CountItemSpace() => quantity_max - current_quantity;

    /// <summary>There is room, and no batch of something else.</summary>
    public bool CanMake(ItemData? product) => CountItemSpace() > 0 && (current_item == null || current_item == product);

    public string GetUID() => unique_id == null ? "" : unique_id.unique_id;
    public bool HasUID() => GetUID() != "";
    public string GetItemUID() => KeyOf("item");
    public string GetTimerUID() => KeyOf("timer");
    public string GetDurationUID() => KeyOf("duration");
    public string GetQuantityUID() => KeyOf("quantity");

    public static List<Furnace> GetAll() => furnace_list;
    public static Furnace? GetNearestInRange(Vector3 pos, float range = 999f) => Nearest.Among(furnace_list, pos, range);

    private Vector3 Mouth => spawn_point == null ? Position : spawn_point.Position;

    protected override void OnCreate()
    {
        furnace_list.Add(this);
        unique_id = Get<UniqueID>();
        Get<Selectable>()!.onDestroy.Add(Spill);
    }

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        if (ItemData.Get(game.GetCustomString(GetItemUID())) is { } product)
        {
            current_item = product;
            current_quantity = game.GetCustomInt(GetQuantityUID());
            timer = game.GetCustomFloat(GetTimerUID());
            duration = game.GetCustomFloat(GetDurationUID());
        }

        Show();
    }

    protected override void OnFrame()
    {
        if (current_item == null) return;

        timer += TheGame.HoursThisFrame();
        PlayerData.LoadLast().SetCustomFloat(GetTimerUID(), timer);
        if (progress != null) progress.manual_value = timer / duration;
        if (timer > duration) FinishItem();
    }

    protected override void OnDestroy() => furnace_list.Remove(this);

    /// <summary>Starts a batch, or adds to it and starts it anew. Answers how many of the products it took on.</summary>
    /// <param name="duration">Game hours.</param>
    public int PutItem(ItemData item, ItemData create, float duration, int quantity)
    {
        if (quantity <= 0 || !CanMake(create)) return 0;

        var accepted = Math.Min(CountItemSpace(), quantity);
        prev_item = item;
        current_item = create;
        current_quantity += accepted;
        this.duration = duration;
        timer = 0;

        var game = PlayerData.LoadLast();
        game.SetCustomString(GetItemUID(), create.id);
        game.SetCustomInt(GetQuantityUID(), current_quantity);
        game.SetCustomFloat(GetDurationUID(), duration);
        game.SetCustomFloat(GetTimerUID(), 0);
        Show();
        Play(put_audio);
        return accepted;
    }

    public void FinishItem()
    {
        if (current_item == null) return;

        Item.Create(current_item, Mouth, current_quantity).HopFrom(Position);
        EndBatch();
        Play(finish_audio);
    }

    private string KeyOf(string detail) => unique_id == null ? "" : unique_id.GetSubUID(detail);

    // The ore comes back, not the bars. The saved game knows only the product, so its recipe is looked up.
    private void Spill()
    {
        foreach (var ore in prev_item == null ? ItemData.GetAll() : [prev_item])
        {
            if (ore.actions.OfType<ActionFurnace>().FirstOrDefault(action => action.melt_item == current_item) is not { } recipe) continue;

            Item.Create(ore, Mouth, current_quantity * recipe.melt_item_quantity).HopFrom(Position);
            break;
        }

        EndBatch();
    }

    private void EndBatch()
    {
        prev_item = null;
        current_item = null;
        current_quantity = 0;
        timer = 0;

        var game = PlayerData.LoadLast();
        game.RemoveCustomString(GetItemUID());
        game.RemoveCustomInt(GetQuantityUID());
        game.RemoveCustomFloat(GetDurationUID());
        game.RemoveCustomFloat(GetTimerUID());
        Show();
    }

    private void Show()
    {
        if (active_fx != null) active_fx.SetActive(HasItem());

        var animator = GetBelow<Animator>();
        if (animator != null) animator.Set("Active", HasItem());

        if (!HasItem() && progress != null) progress.Object.Destroy();
        if (!HasItem()) progress = null;
        else if (progress == null && progress_template != null && duration * 3600 > ShortestBarSeconds) AddProgress(progress_template);
    }

    private void AddProgress(Template template)
    {
        progress = template.MakeUnder(Object).Get<ActionProgress>()!;
        progress.manual = true;
    }

    private void Play(string sound)
    {
        if (Get<Selectable>()!.IsNearCamera(HearingRange)) TheAudio.SFX("furnace", GameSounds.Get(sound));
    }
}
