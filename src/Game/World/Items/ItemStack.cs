using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Something that holds a count of one item, such as a trough of fodder.</summary>
public class ItemStack : Script
{
    public ItemData? item;

    /// <summary>What it holds at the first visit.</summary>
    public int item_start;

    /// <summary>Whoever adds to it keeps to this.</summary>
    public int item_max = 20;

    /// <summary>Shown while it is not empty.</summary>
    public SceneObject? item_mesh;

    private static readonly List<ItemStack> s_stackList = Statics.List<ItemStack>();

    public static List<ItemStack> GetAll() => s_stackList;
    public static ItemStack? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_stackList, pos, range);

    public string GetUID() => Get<UniqueID>()!.unique_id;
    public string GetCountUID() => Get<UniqueID>()!.GetSubUID("count");
    public int GetItemCount() => PlayerData.LoadLast().GetCustomInt(GetCountUID());

    protected override void OnCreate() => s_stackList.Add(this);
    protected override void OnFirstFrame() => SetCount(PlayerData.LoadLast().HasCustomInt(GetCountUID()) ? GetItemCount() : item_start);
    protected override void OnDestroy() => s_stackList.Remove(this);

    public void AddItem(int value) => SetCount(GetItemCount() + value);
    public void RemoveItem(int value) => SetCount(Math.Max(0, GetItemCount() - value));

    private void SetCount(int count)
    {
        PlayerData.LoadLast().SetCustomInt(GetCountUID(), count);
        if (item_mesh != null) item_mesh.SetActive(count > 0);
    }
}
